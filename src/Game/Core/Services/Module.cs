/*
 * Gives each service empty handlers, so that a subclass overrides just the calls it needs while
 * ThirdPartyManager can send it all of them.
 */
namespace OVMod.ThirdParty;

/// <summary>One outside service.</summary>
public abstract class Module
{
    public bool IsValid { get; set; }

    public virtual bool Initialize()
    {
        Logger.Trace("Initialized third party - module type: " + GetType().FullName);
        return true;
    }

    public virtual void OnInitCompleted() => IsValid = true;

    public virtual void OnInitFailed()
    {
        IsValid = false;
        Logger.Error("Failed to Initialize third party module - type: " + GetType().FullName);
    }

    public virtual void OnApplicationPause(bool status) { }

    /// <summary>
    /// Does not forward to the overload that takes a name; a subclass that wants both kinds must
    /// override both or link them itself.
    /// </summary>
    public virtual void OnEvent(SystemEvent systemEvent, Dictionary<string, string>? eventParams) { }

    public virtual void OnEvent(string name, Dictionary<string, string>? eventParams) { }

    public virtual void OnRevenue(string storeSpecificId, string isoCurrencyCode, decimal localizedPrice) { }
}
