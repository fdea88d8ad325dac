namespace OVMod.Data;

public sealed partial class BattlePointTable
{
    /// <summary>Seconds that the unit takes to explore a battle point.</summary>
    public int CalculateExploreTime(uint destination, Instance.Character unit, double realmEffValue) => CalculateExploreTime(
        KeyInt2Str(destination), unit.StatController.GetStatValue(Stats.Type.EXPLORE_DEC, Stats.ClampType.RAWFLOAT), realmEffValue);
}
