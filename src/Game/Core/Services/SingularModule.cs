/*
 * Writes the events and revenue that ThirdPartyManager hands on to the local event log, under a
 * service name of its own.
 */
namespace OVMod.ThirdParty;

/// <summary>The second attribution service, which also gets the revenue.</summary>
public sealed class SingularModule : Module
{
    private const string Service = "revenue-attribution";

    public override void OnEvent(SystemEvent systemEvent, Dictionary<string, string>? eventParams) => OnEvent(systemEvent.ToString(), eventParams);

    public override void OnEvent(string name, Dictionary<string, string>? eventParams) => EventLog.Write(Service, name, eventParams);

    /// <summary>
    /// The invariant culture keeps a point as decimal sign, and the cast to double drops trailing
    /// zeros: 5.00 is written as 5.
    /// </summary>
    public override void OnRevenue(string storeSpecificId, string isoCurrencyCode, decimal localizedPrice) =>
        EventLog.Write(Service, string.Create(System.Globalization.CultureInfo.InvariantCulture, $"revenue {isoCurrencyCode} {(double)localizedPrice}"));
}
