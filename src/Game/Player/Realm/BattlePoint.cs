/*
 * Joins a fixed map cell and its table row with the latest server record, which Update replaces as
 * a whole. Points, supplies and shares are worked out from that record on each read, so they need
 * no refresh of their own. The local and opponent views choose a side by the local player's realm
 * at the time of the read.
 */
using OVMod.Data;

namespace OVMod.Instance;

/// <summary>A battle point of the realm war with the state that the server sent last.</summary>
public sealed class BattlePoint(uint id, Point location) : IEquals
{
    private CRvRBattlePoint? m_srcPoint;

    public uint Id { get; } = id;

    public Data.BattlePoint? Reference { get; } = BattlePointTable.Instance.Find(id);

    /// <summary>The cell of the map.</summary>
    public Point Location { get; } = location;

    /// <summary>The event that is going on there; null for none.</summary>
    public Spot? Spot { get; private set; }

    public uint RedPoint => m_srcPoint?.redPoints ?? 0;

    public uint BluePoint => m_srcPoint?.bluePoints ?? 0;

    /// <summary>
    /// Reads as 1 before the first record; a maximum of 0 in a record is caught in Share.
    /// </summary>
    public uint MaxPoint => m_srcPoint?.maxPoints ?? 1;

    public float RedStatus => Share(RedPoint);

    public float BlueStatus => Share(BluePoint);

    /// <summary>
    /// A local player of no realm falls to the blue side here, and to red in OpponentStatus.
    /// </summary>
    public float LocalStatus => LocalRealm == EREALM_TYPE.REALM_RED ? RedStatus : BlueStatus;

    public float OpponentStatus => LocalRealm == EREALM_TYPE.REALM_RED ? BlueStatus : RedStatus;

    /// <summary>Like <see cref="LocalStatus"/>, but red for a player of no realm.</summary>
    public float LocalRealmShare => LocalRealm == EREALM_TYPE.REALM_BLUE ? BlueStatus : RedStatus;

    public uint[] RedSupplies => m_srcPoint is { } point ? [point.redSupSlot1, point.redSupSlot2, point.redSupSlot3] : new uint[3];

    public uint[] BlueSupplies => m_srcPoint is { } point ? [point.blueSupSlot1, point.blueSupSlot2, point.blueSupSlot3] : new uint[3];

    public List<Buff> LocalBuffList => GetBuffList(LocalRealm == EREALM_TYPE.REALM_RED ? RedSupplies : BlueSupplies);

    public List<Buff> OpponentBuffList => GetBuffList(LocalRealm == EREALM_TYPE.REALM_RED ? BlueSupplies : RedSupplies);

    private static EREALM_TYPE LocalRealm => PlayerManager.LocalPlayer?.AssignedRealm ?? EREALM_TYPE.REALM_NONE;

    public void Update(CRvRBattlePoint srcPoint)
    {
        m_srcPoint = srcPoint;
        Spot = SpotTable.Instance.Find(srcPoint.spotEvent);
    }

    /// <summary>
    /// Changes the event alone; the next Update sets it again from its own record.
    /// </summary>
    public void UpdateSpot(CRvRSpot? spot) => Spot = SpotTable.Instance.Find(spot?.spotId);

    /// <summary>The buffs of the slots that hold supplies.</summary>
    public List<Buff> GetBuffList(uint[] supplies)
    {
        var list = new List<Buff>();
        // The shorter array bounds the loop, and without a table row the bound is 0, so the list
        // stays empty.
        for (var i = 0; i < Math.Min(Reference?.SlotBuffArray.Count ?? 0, supplies.Length); i++)
            if (supplies[i] != 0 && BuffTable.Instance.Find(Reference!.SlotBuffArray[i]) is { } buff)
                list.Add(buff);
        return list;
    }

    public bool Equals(IEquals? other) => other is BattlePoint point && point.Id == Id;

    /// <summary>
    /// The cast to float comes before the division, so 30 of 120 gives 0.25 and not 0.
    /// </summary>
    private float Share(uint points) => m_srcPoint is null || MaxPoint == 0 ? 0 : (float)points / MaxPoint;
}
