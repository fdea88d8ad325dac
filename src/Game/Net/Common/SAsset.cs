using OVMod;

namespace Common;

/// <summary>
/// What an answer grants. The Set lists are the new amounts, which the player takes over; the Add maps say how
/// much of each that is more than before, for the reward screens.
/// </summary>
public struct SAsset
{
    public uint Lev, Exp;
    public List<TICKET_INFO>? SetTicketInfo;
    public List<POINT_INFO>? SetPointInfo;
    public List<ITEM_INFO>? SetItemInfo;
    public List<DECAL_INFO>? SetDecalInfo;
    public List<SUnitInfo>? SetUnitInfo;
    public Dictionary<uint, int>? AddTicketInfo;
    public Dictionary<uint, int>? AddPointInfo;
    public Dictionary<string, int>? AddItemInfo;

    /// <summary>Call this before the answer is applied to the player, because the increases are computed from the old amounts.</summary>
    public static SAsset Create(
        uint Lev,
        uint Exp,
        List<TICKET_INFO>? TicketInfo,
        List<POINT_INFO>? PointInfo,
        List<ITEM_INFO>? ItemInfo,
        List<DECAL_INFO>? DecalInfo,
        List<SUnitInfo>? UnitInfo) => new()
        {
            Lev = Lev,
            Exp = Exp,
            SetTicketInfo = TicketInfo,
            SetPointInfo = PointInfo,
            SetItemInfo = ItemInfo,
            SetDecalInfo = DecalInfo,
            SetUnitInfo = UnitInfo,
            AddTicketInfo = PlayerManager.LocalPlayer?.Increase_Ticket(TicketInfo),
            AddPointInfo = PlayerManager.LocalPlayer?.Increase_Point(PointInfo),
            AddItemInfo = PlayerManager.LocalPlayer?.Increase_Item(ItemInfo),
        };
}
