/*
 * Changes a unit's look for payment. The three handlers follow one course: they find the unit's
 * position with Barracks.At, refuse a choice that the tables or the player's data do not allow,
 * pay a Bill, and then write the unit back with Barracks.Set. The checks stand before Pay so that
 * a refused choice is not charged. The points that Pay returns go into the answer.
 */
using OVMod.Data;
using OVMod.Server.Api.Items;
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Units;

/// <summary>Requests for a unit's paint, decals, and the makes of gear that it can wear.</summary>
public static class LookRequests
{
    [Request<ANS_DECALATTACH>(EHttpVer.POST, HttpNetworkManager.Cmd_AttachDecal)]
    public static byte[] Decal(Call call)
    {
        var request = call.Read<REQ_DECALATTACH>();
        var barracks = call.My<Barracks>();
        var at = barracks.At(request.UnitId);
        var decal = DecalTable.Instance.Find(request.DecalRefId);
        // The decal must be in the table and among the player's own. The null test comes first
        // because the second one reads decal.Id.
        Refusal.Unless(decal is not null && call.My<DecalState>().All.Exists(d => d.RefId == decal.Id));
        var (points, _) = new Bill().Add(decal!.CostType, decal.Cost).Pay(call);
        barracks.Set(at, barracks.Units[at].UnitInfo with { DecalRefId = decal.Id });
        return Answer.Of(new ANS_DECALATTACH { UnitId = request.UnitId, DecalRefId = decal.Id }, points);
    }

    [Request<ANS_SKINCHANGE>(EHttpVer.POST, HttpNetworkManager.Cmd_ChangeSkin)]
    public static byte[] Skin(Call call)
    {
        var request = call.Read<REQ_SKINCHANGE>();
        var barracks = call.My<Barracks>();
        var at = barracks.At(request.UnitId);
        var unit = barracks.Units[at].UnitInfo;
        // Only the skins listed for the Implement of the unit's row are searched, so one that
        // belongs to another Implement counts as missing and is refused.
        var skin = CharacterSkinTable.Instance.FindList(UnitRules.Row(unit).Implement).Find(s => s.Id == request.SkinRefId);
        Refusal.Unless(skin is not null && skin.Id != unit.SkinRef);
        var (points, _) = new Bill().Add(skin!.PaymentType, skin.PaymentValue).Pay(call);
        barracks.Set(at, unit with { SkinRef = skin.Id });
        return Answer.Of(new ANS_SKINCHANGE { UnitId = request.UnitId, SkinRefId = skin.Id }, points);
    }

    /// <summary>Draws other makes for the parts that are not locked. Gear that does not fit any more is taken off.</summary>
    [Request<ANS_GEARSLOTCHANGE>(EHttpVer.POST, HttpNetworkManager.Cmd_ChangeGearSlot)]
    public static byte[] GearMakes(Call call)
    {
        var request = call.Read<REQ_GEARSLOTCHANGE>();
        // Any value but 0 locks a part. With LockArms 1, LockBody 0 and LockLegs 1, locks is 2,
        // the cash price is Prices.NewMakes(2), and only the body is drawn again. Three locks are
        // refused, since nothing would be left to draw.
        var locks = new[] { request.LockArms, request.LockBody, request.LockLegs }.Count(l => l != 0);
        Refusal.Unless(locks < 3);
        var barracks = call.My<Barracks>();
        var at = barracks.At(request.UnitId);
        var (points, _) = new Bill()
            .Add(EPOINT_TYPE.GAME_POINTS, Prices.NewMakesCoins)
            .Add(EPOINT_TYPE.CASH_POINTS, Prices.NewMakes(locks))
            .Pay(call);

        var unit = barracks.Units[at].UnitInfo;
        if (request.LockArms == 0)
            unit.GearArms = Barracks.OtherMake(unit.GearArms);
        if (request.LockBody == 0)
            unit.GearBody = Barracks.OtherMake(unit.GearBody);
        if (request.LockLegs == 0)
            unit.GearLegs = Barracks.OtherMake(unit.GearLegs);
        barracks.Set(at, unit);
        var bag = call.My<Bag>();
        var worn = barracks.Units[at].EquipInfo ?? [];
        var wearer = Instance.Character.Create(barracks.Units[at]);
        // The wearer is created after Set and so has the new makes. Items whose row has another
        // category than "GEAR" are not tested and stay on. The misfits are collected before the
        // removal because the answer lists them.
        var misfits = worn.FindAll(e => ItemTable.Instance.Find(bag.Items.Find(i => i.Idx == e.EquipId).ItemRefId) is { Category: "GEAR" } gear
            && !EquipRequests.IsFitting(gear, wearer, e.Slot));
        worn.RemoveAll(misfits.Contains);
        return Answer.Of(
            new ANS_GEARSLOTCHANGE { UnitId = unit.Idx, GearArms = unit.GearArms, GearBody = unit.GearBody, GearLegs = unit.GearLegs },
            points,
            misfits);
    }
}
