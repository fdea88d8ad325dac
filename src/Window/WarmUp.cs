using System.Reflection;
using System.Runtime.CompilerServices;

namespace OVMod.Window;

/// <summary>
/// The runtime compiles a method when it is first called: a dialog's first opening or a technique's first use would stand
/// still for that. So a thread beside the game compiles them all while the title shows.
/// </summary>
internal static class WarmUp
{
    private const BindingFlags Own = BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;

    public static void Begin(params Assembly[] assemblies) => new Thread(() =>
    {
        var t = System.Diagnostics.Stopwatch.StartNew();
        foreach (Type type in assemblies.SelectMany(assembly => assembly.GetTypes()))
        {
            if (type.ContainsGenericParameters || type.IsSubclassOf(typeof(Delegate))) continue;
            foreach (MethodBase method in type.GetMethods(Own).Concat<MethodBase>(type.GetConstructors(Own)))
                if (!method.IsAbstract && !method.ContainsGenericParameters && !method.Attributes.HasFlag(MethodAttributes.PinvokeImpl))
                    RuntimeHelpers.PrepareMethod(method.MethodHandle);
        }
        Console.WriteLine($"WARM {t.Elapsed} {System.Runtime.JitInfo.GetCompiledMethodCount(true)}");
    })
    { IsBackground = true, Name = "Warm-up" }.Start();
}
