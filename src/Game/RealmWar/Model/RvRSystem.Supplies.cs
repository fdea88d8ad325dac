using HttpRecvData;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.SubSystem;

// What a captain gives to the war besides battles.
public sealed partial class RvRSystem
{
    /// <summary>The price in crystals for calling back an explorer who still needs the given seconds.</summary>
    public static int ImmediateReturnCost(int secondsLeft) => (int)Prices.ExplorerNow(secondsLeft);

    /// <summary>The share of a cannon that a realm must hold to fire it.</summary>
    public static float CannonPermit => Configure.Instance.GetSingle("RVR_CANNON_PERMIT_FACTOR", 0.4f);

    /// <summary>Donates supplies to one of a point's slots, which are 0 to 2.</summary>
    public void SupplyItemToBattlePoint(BattlePoint battlePoint, uint slot, uint count, Action? callback, Action? failed = null) =>
        ChangePoint((http, answer) => http.ReqRvRSupplyToPoint(battlePoint.Id, slot, count, answer), callback, failed);

    public void SupplyItemToRealm(string techId, uint count, Action? callback, Action? failed = null) => Order<SRvRTechListRecv>(
        (http, answer) => http.ReqRvRSupplyToRealm(techId, count, answer),
        answer =>
        {
            UpdateTechnology(LocalRealm.Type, answer.TechList ?? []);
            callback?.Invoke();
        }, failed);

    public void ActivateCannon(uint targetPoint, Action? responseCallback, Action? failed = null) =>
        ChangePoint((http, answer) => http.ReqRvRActivateCannon(targetPoint, answer), responseCallback, failed);

    private void ChangePoint(ServerRequest send, Action? callback, Action? failed) => Order<SRvRBattlePointRecv>(send, answer =>
    {
        Map.UpdateBattlePoint(answer.Point);
        callback?.Invoke();
    }, failed);
}
