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

    /// <summary>The analytics of the sign-in service; here a part of the local event log.</summary>
    public sealed class FirebaseModule : Module
    {
        public override void OnEvent(SystemEvent systemEvent, Dictionary<string, string>? eventParams) => OnEvent(systemEvent.ToString(), eventParams);

        public override void OnEvent(string name, Dictionary<string, string>? eventParams) => EventLog.Write("analytics", name, eventParams);
    }

    /// <summary>The second attribution service, the one that also hears of revenue.</summary>
    public sealed class SingularModule : Module
    {
        private const string Service = "revenue-attribution";

        public override void OnEvent(SystemEvent systemEvent, Dictionary<string, string>? eventParams) => OnEvent(systemEvent.ToString(), eventParams);

        public override void OnEvent(string name, Dictionary<string, string>? eventParams) => EventLog.Write(Service, name, eventParams);

        public override void OnRevenue(string storeSpecificId, string isoCurrencyCode, decimal localizedPrice) =>
            EventLog.Write(Service, string.Create(System.Globalization.CultureInfo.InvariantCulture, $"revenue {isoCurrencyCode} {(double)localizedPrice}"));
    }
}
