using System.Globalization;
using OVMod.Data;

namespace OVMod.Server.Api.RealmWar;

/// <summary>How much of a planet or cannon each realm holds. The rest belongs to the third side.</summary>
public sealed class Holding
{
    public const int Slots = 3;

    public sealed class Side
    {
        public uint Points;
        public uint[] Supplies = new uint[Slots];

        /// <summary>Takes an amount from every supply slot of the point.</summary>
        public void Consume(uint amount)
        {
            for (var slot = 0; slot < Slots; slot++)
                Supplies[slot] -= Math.Min(amount, Supplies[slot]);
        }
    }

    public uint Id, Max;
    public Side Red = new(), Blue = new();
    public string Spot = "";
    public DateTime SpotEnd;

    public Side Of(EREALM_TYPE realm) => realm == EREALM_TYPE.REALM_RED ? Red : Blue;

    public Side Against(EREALM_TYPE realm) => realm == EREALM_TYPE.REALM_RED ? Blue : Red;

    public float Share(EREALM_TYPE realm) => Max == 0 ? 0 : (float)Of(realm).Points / Max;

    public BattlePoint Row() => BattlePointTable.Instance.Find(Id)!;

    /// <summary>Gives capture points to a realm. The other realm and the third side lose them in proportion to what they hold.</summary>
    public void Capture(EREALM_TYPE realm, double amount)
    {
        var (own, other) = (Of(realm), Against(realm));
        var open = Max - own.Points;
        var gain = (uint)Math.Clamp(Math.Round(amount), 0, open);
        if (gain == 0)
            return;
        own.Points += gain;
        other.Points = Math.Min(other.Points - (uint)Math.Round((double)gain * other.Points / open), Max - own.Points);
    }

    public RVR_BATTLEPOINT_INFO Record() => new()
    {
        Id = Id.ToString(CultureInfo.InvariantCulture),
        PointId = Id,
        MaxPoints = Max,
        RedPoints = Red.Points,
        RedSupSlot1 = Red.Supplies[0],
        RedSupSlot2 = Red.Supplies[1],
        RedSupSlot3 = Red.Supplies[2],
        BluePoints = Blue.Points,
        BlueSupSlot1 = Blue.Supplies[0],
        BlueSupSlot2 = Blue.Supplies[1],
        BlueSupSlot3 = Blue.Supplies[2],
        SpotEvent = Spot,
    };
}
