using OVMod.Instance;

namespace OVMod.Ach;

// What players do, as far as achievements count it.
public sealed partial class AchievementManager
{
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
