using System.Globalization;
using System.Runtime.CompilerServices;
using OVMod.Engine;

namespace OVMod.Tests.Support;

/// <summary>Each test process begins on a Wednesday morning, with its game and all of its servers: no test depends on the hour.</summary>
internal static class TestClock
{
    private static readonly DateTime s_begin = new(2026, 9, 9, 9, 0, 0, DateTimeKind.Utc);

#pragma warning disable CA2255 // a test process has no other place that comes before all of its tests
    [ModuleInitializer]
#pragma warning restore CA2255
    internal static void Set() =>
        Environment.SetEnvironmentVariable(SystemClock.Variable, (s_begin - DateTime.UtcNow).TotalSeconds.ToString("0", CultureInfo.InvariantCulture));
}
