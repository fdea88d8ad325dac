using OVMod.Template;

namespace OVMod;

/// <summary>
/// Hands analytics events to every outside service that is registered. One that fails is logged; the game's own action
/// and the other services go on.
/// </summary>
public sealed class ThirdPartyManager : SystemSingleton<ThirdPartyManager>
{
    private readonly List<ThirdParty.Module> m_table = [];

    public bool Register<T>() where T : ThirdParty.Module, new()
    {
        m_table.Add(new T());
        return true;
    }

    public void Event(SystemEvent systemEvent, Dictionary<string, string>? eventParams = null) =>
        Tell(module => module.OnEvent(systemEvent, eventParams));

    public void Event(string eventName, Dictionary<string, string>? eventParams = null) =>
        Tell(module => module.OnEvent(eventName, eventParams));

    public void Revenue(string storeSpecificId, string isoCurrencyCode, decimal localizedPrice) =>
        Tell(module => module.OnRevenue(storeSpecificId, isoCurrencyCode, localizedPrice));

    protected override void Initialize()
    {
        base.Initialize();
        Register<ThirdParty.FirebaseModule>();
        Register<ThirdParty.SingularModule>();
        Tell(module => module.Initialize());
    }

    private void Tell(Action<ThirdParty.Module> call)
    {
        foreach (var module in m_table)
        {
            try
            {
                call(module);
            }
            catch (Exception e)
            {
                Logger.Error($"{module.GetType().FullName}: {e}");
            }
        }
    }
}
