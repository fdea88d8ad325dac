using OVMod.Template;

namespace OVMod
{
    /// <summary>The analytics events; their names are what the services see.</summary>
    public enum SystemEvent
    {
        shop_open = 0,
        item_purchase_try = 1,
        item_purchase_complete = 2,
        hidden_shop_open = 3,
        hidden_item_purchase_try = 4,
        hidden_item_purchase_complete = 5,
        play_time_5min = 6,
        play_time_30min = 7,
    }

    /// <summary>Hands analytics events to every outside service that is registered.</summary>
    public sealed class ThirdPartyManager : SystemSingleton<ThirdPartyManager>
    {
        private readonly List<ThirdParty.Module> m_table = [];

        public bool Register<T>() where T : ThirdParty.Module, new()
        {
            var module = new T();
            m_table.Add(module);
            return module.Initialize();
        }

        public void Event(SystemEvent systemEvent, Dictionary<string, string>? eventParams = null)
        {
            foreach (var module in m_table)
                module.OnEvent(systemEvent, eventParams);
        }

        public void Event(string eventName, Dictionary<string, string>? eventParams = null)
        {
            foreach (var module in m_table)
                module.OnEvent(eventName, eventParams);
        }

        public void Revenue(string storeSpecificId, string isoCurrencyCode, decimal localizedPrice)
        {
            foreach (var module in m_table)
                module.OnRevenue(storeSpecificId, isoCurrencyCode, localizedPrice);
        }
    }
}

namespace OVMod.ThirdParty
{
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

        public virtual void OnEvent(SystemEvent systemEvent, Dictionary<string, string>? eventParams) { }

        public virtual void OnEvent(string name, Dictionary<string, string>? eventParams) { }

        public virtual void OnRevenue(string storeSpecificId, string isoCurrencyCode, decimal localizedPrice) { }
    }
}
