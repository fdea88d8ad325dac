using System.Globalization;

namespace OVMod.Engine;

/// <summary>
/// The computer's clock, as the game and the server read it. The variable OVMOD_CLOCK sets it so many seconds ahead, or back, for
/// this process and the servers that it starts: so tests always begin on the same morning.
/// </summary>
public static class SystemClock
{
    public const string Variable = "OVMOD_CLOCK";

    private static readonly TimeSpan s_ahead = TimeSpan.FromSeconds(
        double.TryParse(Environment.GetEnvironmentVariable(Variable), CultureInfo.InvariantCulture, out var seconds) ? seconds : 0);

    public static DateTime UtcNow => DateTime.UtcNow + s_ahead;
}
