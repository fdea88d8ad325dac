using System.Reflection;
using System.Runtime.CompilerServices;
using OVMod.Engine;
using OVMod.Engine.Text;
using OVMod.Network;

namespace OVMod.Window;

/// <summary>
/// Compiles the game's methods on a background thread while the title is shown. Otherwise the runtime compiles each method
/// at its first call, and the game would stop for a moment when a dialog opens for the first time.
/// </summary>
internal static class WarmUp
{
    private const BindingFlags Own = BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;

    public static void Begin() => new Thread(Run) { IsBackground = true, Name = "Warm-up", Priority = ThreadPriority.BelowNormal }.Start();

    private static void Run()
    {
        FontLibrary.PreloadFallbacks();
        Type[] types = [.. typeof(Loop).Assembly.GetTypes(), .. typeof(WarmUp).Assembly.GetTypes(), .. typeof(Boot).Assembly.GetTypes()];
        foreach (var type in types.Where(type => !type.ContainsGenericParameters && !type.IsSubclassOf(typeof(Delegate))))
            foreach (var method in (MethodBase[])[.. type.GetMethods(Own), .. type.GetConstructors(Own)])
                if (!method.ContainsGenericParameters && method.GetMethodBody() != null)
                    RuntimeHelpers.PrepareMethod(method.MethodHandle);

        // The code that reads and writes the records of requests is generated from their declarations.
        foreach (var record in types.Where(type => type is { IsValueType: true, IsEnum: false, IsNested: false, Namespace: nameof(PacketDef) or nameof(PacketDataDef) }))
            RuntimeHelpers.RunClassConstructor(typeof(RecordLayout<>).MakeGenericType(record).TypeHandle);
    }
}
