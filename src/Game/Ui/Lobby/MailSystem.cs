using OVMod.Template;

namespace OVMod;

/// <summary>The player's mails.</summary>
public sealed partial class MailSystem : SystemSingleton<MailSystem>
{
    /// <summary>How many mails the client knows of; it drives the badge.</summary>
    public uint Count { get; set; }

    /// <summary>The server has sent another mail.</summary>
    public static void IncMailCount()
    {
        if (IsValidInstance)
            Instance!.Count++;
    }
}
