/*
 * Changes a unit's decal, skin and gear types. The requests name the unit by its own id and the
 * decal or skin by its data id. The handlers work from the ids in the answer, not from the objects
 * of the request, and look the unit up again in the local inventory. The point totals are applied
 * even when the unit is no longer found.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;
using Unit = OVMod.Instance.Character;

namespace OVMod.Network;

// Decals, skins, and the gear types that a unit can wear.
public partial class HttpNetworkManager
{
    public const string Cmd_AttachDecal = "attachdecal";
    public const string Cmd_ChangeSkin = "changeskin";
    public const string Cmd_ChangeGearSlot = "changegearslot";

    public bool ReqDecalAttach(Unit character, Data.Decal decal, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_AttachDecal,
        (idx, token) => new REQ_DECALATTACH { UserIdx = idx, szToken = token, UnitId = character.Id, DecalRefId = decal.Id },
        AnsDecalAttach, ReceiveCall);

    public bool ReqSkinChange(Unit character, CharacterSkin skin, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_ChangeSkin,
        (idx, token) => new REQ_SKINCHANGE { UserIdx = idx, szToken = token, UnitId = character.Id, SkinRefId = skin.Id },
        AnsSkinChange, ReceiveCall);

    /// <summary>Draws new gear types for the body parts that are not locked.</summary>
    public bool ReqGearSlotChange(Unit character, bool lockBody, bool lockArms, bool lockLegs, ReceiveCallback? ReceiveCall) => Ask(
        EHttpVer.POST, Cmd_ChangeGearSlot, (idx, token) => new REQ_GEARSLOTCHANGE
        {
            UserIdx = idx,
            szToken = token,
            UnitId = character.Id,
            LockArms = (byte)(lockArms ? 1 : 0),
            LockBody = (byte)(lockBody ? 1 : 0),
            LockLegs = (byte)(lockLegs ? 1 : 0),
        }, AnsGearSlotChange, ReceiveCall);

    private static IRecv AnsDecalAttach(byte[] data) => Decode(data, (ANS_DECALATTACH ans, List<POINT_INFO> points) =>
    {
        // With no local player or no such unit, the chain stops and only the points below are
        // applied.
        Local?.CharacterInventory.Find(ans.UnitId)?.SetDecal(ans.DecalRefId);
        Apply(points);
    });

    private static IRecv AnsSkinChange(byte[] data) => Decode(data, (ANS_SKINCHANGE ans, List<POINT_INFO> points) =>
    {
        if (Local?.CharacterInventory.Find(ans.UnitId) is { } unit)
        {
            // The order matters: the base stats are rebuilt with the new skin in place, and the
            // message goes out last, so listeners find both finished.
            unit.SetSkin(CharacterSkinTable.Instance.Find(ans.SkinRefId));
            unit.BuildBaseStats();
            Bus.Send(Message.UPDATE_CHARACTER_SKIN, unit.Id);
        }
        Apply(points);
    });

    private static IRecv AnsGearSlotChange(byte[] data) => Decode(data, (ANS_GEARSLOTCHANGE ans, List<POINT_INFO> points, List<EQUIP_INFO> equips) => InGroup((player, group) =>
    {
        // Messages are gathered in the group while the unit changes; if the unit is missing, none
        // of the three gear messages is added.
        if (player.CharacterInventory.Find(ans.UnitId) is { } unit)
        {
            // The new types are set before the items are taken off. Only slots whose entry names
            // an item are emptied: of three entries with one empty EquipId, two slots are passed
            // to UnequipItems.
            unit.GearBodyType = (GearType)ans.GearBody;
            unit.GearArmsType = (GearType)ans.GearArms;
            unit.GearLegsType = (GearType)ans.GearLegs;
            // These items no longer fit.
            unit.UnequipItems([.. equips.Where(equip => equip.EquipId.Length > 0).Select(equip => equip.Slot)]);
            group.Add(Message.CHARACTER_UPDATE_GEAR_SLOTS);
            group.Add(Message.UPDATE_ITEM_LIST);
            group.Add(Message.UPDATE_CHARACTER_EQUIPMENTS);
        }
        player.UpdatePoints(points, group, true);
    }));
}
