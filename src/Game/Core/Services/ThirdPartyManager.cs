/*
 * Fills a table of modules at start-up, then passes each event or revenue report to them one after
 * another, in the caller's thread. An exception from one module keeps the call from those after
 * it.
 */
using OVMod.Template;

namespace OVMod;

/// <summary>Hands analytics events to every outside service that is registered, in the order of registration.</summary>
public sealed class ThirdPartyManager : SystemSingleton<ThirdPartyManager>
{
    private readonly List<ThirdParty.Module> m_table = [];

    public bool Register<T>() where T : ThirdParty.Module, new()
    {
        m_table.Add(new T());
        return true;
    }

    /// <summary>
    /// All modules get the same dictionary, so none should change it. Nor may a handler call
    /// Register, since List.ForEach throws when the list changes meanwhile.
    /// </summary>
    public void Event(SystemEvent systemEvent, Dictionary<string, string>? eventParams = null) =>
        m_table.ForEach(module => module.OnEvent(systemEvent, eventParams));

    public void Event(string eventName, Dictionary<string, string>? eventParams = null) =>
        m_table.ForEach(module => module.OnEvent(eventName, eventParams));

    public void Revenue(string storeSpecificId, string isoCurrencyCode, decimal localizedPrice) =>
        m_table.ForEach(module => module.OnRevenue(storeSpecificId, isoCurrencyCode, localizedPrice));

    protected override void Initialize()
    {
        base.Initialize();
        Register<ThirdParty.FirebaseModule>();
        Register<ThirdParty.SingularModule>();
        m_table.ForEach(module => module.Initialize());
    }
}
