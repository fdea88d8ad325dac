using OVMod.Template;

namespace OVMod;

/// <summary>The notices of the operators.</summary>
public sealed partial class NotiSystem : SystemSingleton<NotiSystem>
{
    /// <summary>Notices that wait to be read; it drives the badge.</summary>
    public uint Count { get; set; }
}
