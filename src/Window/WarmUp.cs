using System.Reflection;
using System.Runtime.CompilerServices;
using OVMod.Engine;
using OVMod.Engine.Text;
using OVMod.Network;

namespace OVMod.Window;

/// <summary>
/// The runtime compiles a method when it is first called: a dialog's first opening or a technique's first use would stand
/// still for that. So a thread beside the game compiles them all while the title shows.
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

        // Readers and writers of the records on the wire are compiled from their declarations.
        foreach (var record in types.Where(type => type is { IsValueType: true, IsEnum: false, IsNested: false, Namespace: nameof(PacketDef) or nameof(PacketDataDef) }))
            RuntimeHelpers.RunClassConstructor(typeof(RecordLayout<>).MakeGenericType(record).TypeHandle);
    }
}
