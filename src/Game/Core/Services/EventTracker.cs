using OVMod.Template;

namespace OVMod;

/// <summary>Would pass events to a tracking service of the publisher's own; none is connected.</summary>
public sealed class EventTracker : SystemSingleton<EventTracker>
{
    public static void Track(string name, IReadOnlyDictionary<string, string>? parameters) { }
}
