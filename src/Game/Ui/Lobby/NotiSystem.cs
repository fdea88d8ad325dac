using OVMod.Template;

namespace OVMod;

/// <summary>The notices of the operators.</summary>
public sealed partial class NotiSystem : SystemSingleton<NotiSystem>;
