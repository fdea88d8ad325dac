using OVMod.Data;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Decides which cards of units and items carry the marks for a possible upgrade or promotion.</summary>
internal static class Recipes
{
    /// <summary>Whether the player has a recipe's price and all its materials.</summary>
    public static bool CanPay(LocalPlayer player, Reproduce? recipe)
    {
        if (recipe is null || !player.HaveAsset(recipe.Currency, recipe.Cost))
            return false;
        foreach (var material in recipe.MaterialList)
            if (!(player.Inventory.FindWithRef(material.id)?.Count >= material.count))
                return false;
        return true;
    }

    /// <summary>The next upgrade of a unit or, after the last one, its promotion.</summary>
    private static Reproduce? Next(Instance.Character unit) =>
        (Reproduce?)UpgradeTable.Instance.Find(unit, unit.Upgrade) ?? PromotionTable.Instance.Find(unit.Reference?.PromotionRef);

    /// <summary>The ids of the materials that a unit's next upgrade or promotion needs and that the player has too few of.</summary>
    public static IEnumerable<string> Lacking(LocalPlayer player, Instance.Character unit) => (Next(unit)?.MaterialList ?? [])
        .Where(material => player.Inventory.CountWithRef(material.id) < material.count).Select(static material => material.id);

    /// <summary>Whether neither a unit nor anything that it wears can rise any further.</summary>
    public static bool IsFullyGrown(LocalPlayer player, Instance.Character unit) => unit.IsPromotable && Next(unit) is null
        && unit.GetEquippedItems().TrueForAll(id => player.Inventory.Find(id) is not { } item || item.Upgrade >= item.MaxUpgradeStep);

    /// <summary>
    /// Whether the player can now upgrade or promote a unit, or something that it wears. The promotion of a piece of its complete
    /// set does not count, because it breaks the set.
    /// </summary>
    public static bool CanGrow(LocalPlayer player, Instance.Character unit) =>
        (unit.IsUpgradable ? player.IsUnlockUpgradeSystem : player.IsUnlockPromoteSystem && unit.IsPromotable) && CanPay(player, Next(unit))
        || unit.GetEquippedItems().Exists(id => player.Inventory.Find(id) is { } item
            && (ItemInstanceInfo.IsUpgradable(item) || (ItemInstanceInfo.IsPromotable(item) && !(unit.IsSetFill && unit.IsSetItem(item.EquippedSlot)))));
}
