using OVMod.Instance;
using OVMod.Template;

namespace OVMod.Ach;

/// <summary>The player's achievements.</summary>
public sealed partial class AchievementManager : SystemSingleton<AchievementManager>
{
    /// <summary>The instance for those who only count; null where nothing is counted.</summary>
    public static AchievementManager? Counters => IsValidInstance ? Instance : null;

    /// <summary>How many daily achievements were paid today.</summary>
    public uint DailyReward { get; set; }

    /// <summary>Fetches the list, unless it is fresh, and calls back.</summary>
    public bool Initialize(Action? callback)
    {
        NotBuilt.Yet();
        callback?.Invoke();
        return true;
    }

    public void InitAchievementsList(List<ACHIEVE_INFO> normal, List<ACHIEVE_INFO> daily, List<ACHIEVE_INFO> weekly) => NotBuilt.Yet();

    public void UpdateAchievementsDailyList(List<ACHIEVE_INFO> list) => NotBuilt.Yet();

    public void UpdateAchievements(List<ACHIEVE_INFO> list) => NotBuilt.Yet();

    public void ReceivedReward(string id) => NotBuilt.Yet();

    public void ASSET_COLLECT(EPOINT_TYPE assetType, uint additionalValue) => NotBuilt.Yet();

    public void PLAYER_LEVEL() => NotBuilt.Yet();

    public void ITEM_COLLECT(Item item) => NotBuilt.Yet();

    public void ITEM_EQUIP(Item item) => NotBuilt.Yet();

    public void ITEM_EQUIP_WITH_ICON(Item item) => NotBuilt.Yet();

    public void ITEM_UPGRADE(Item item, uint steps) => NotBuilt.Yet();

    public void ITEM_DISASSEMBLE(Item item) => NotBuilt.Yet();

    public void ITEM_PROMOTION(Item item) => NotBuilt.Yet();

    public void CHARACTER_COLLECT(Character unit) => NotBuilt.Yet();

    public void CHARACTER_SET_COLLECT(Character unit) => NotBuilt.Yet();

    public void CHARACTER_LEVEL() => NotBuilt.Yet();

    public void CHARACTER_UPGRADE(Character unit, uint steps) => NotBuilt.Yet();

    public void CHARACTER_PROMOTION(Character unit) => NotBuilt.Yet();

    public void CHARACTER_DISASSEMBLE(Character unit) => NotBuilt.Yet();

    public void CHARACTER_COMBINATION(Character unit) => NotBuilt.Yet();

    public void CHARACTER_REPAIR(Character unit) => NotBuilt.Yet();

    public void BADGE_COLLECT() => NotBuilt.Yet();
}
