/*
 * Feeds two members with the same unit, one at full durability and one at a tenth, through the
 * update that describes other players, and compares the resulting stats. The tables must be loaded
 * first, and Dispose clears the members and tables because both are shared by the whole process.
 */
using Common;
using OVMod.Data;
using OVMod.Network;
using PacketDataDef;

namespace OVMod.Tests.Game.Live;

public sealed class WornUnitTests : IDisposable
{
    private const uint Level = 8;

    public WornUnitTests() => RealTables.Load();

    public void Dispose()
    {
        RtBManager.Instance.RemoveMemberInfo();
        TableManager.Clear();
    }

    [Fact]
    public void A_worn_unit_is_as_weak_for_the_others_as_for_its_owner()
    {
        var most = CharacterLevelTable.Instance.GetLevelInfo(Level, 0)!.Durability;
        // The user ids differ so that the second update does not replace the first member.
        var (fresh, worn) = (Seen(1001, most), Seen(1002, most / 10));
        // If the configured loss were 0.3, a life of 1000 would have to become 700; the tolerance
        // of 1 absorbs rounding.
        Assert.Equal(fresh.MaxLife * (1 - Configure.Instance.DurDecLifeValue), worn.MaxLife, 1f);
        Assert.True(worn.TotalAttack < fresh.TotalAttack);
    }

    /// <summary>The unit of another member, as this game sees it.</summary>
    private static Stats.Controller Seen(ulong user, uint durability)
    {
        var unit = new UNIT_INFO { Idx = "7", UnitRefId = "unit-terrapinG1", Lev = Level, DurValue = durability, DurUpdatedTime = UCTime.Now.ToString("yyyy-MM-dd HH:mm:ss", Utils.Culture) };
        RtBManager.Instance.UpdateMemberInfo(user, "Ben", new SUnitInfo { UnitInfo = unit, EquipInfo = [] }, [], 0, 1);
        return RtBManager.Instance.GetMemberInfo(user)!.Unit!.StatController;
    }
}
