using OVMod.Data;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Whether the player could make something better right now: what the marks on the cards say.</summary>
public static class Recipes
{
    public static bool HasMaterials(Reproduce? recipe)
    {
        if (recipe is null || PlayerManager.LocalPlayer is not { } player || !player.HaveAsset(recipe.Currency, recipe.Cost))
            return false;
        foreach (var material in recipe.MaterialList)
            if (!(player.Inventory.FindWithRef(material.id)?.Count >= material.count))
                return false;
        return true;
    }

    public static bool CanUpgrade(Refered thing) =>
        PlayerManager.LocalPlayer is { IsUnlockUpgradeSystem: true } && HasMaterials(UpgradeTable.Instance.Find(thing, thing.Upgrade));

    public static bool CanPromote(Refered thing, string? promotionRef) =>
        PlayerManager.LocalPlayer is { IsUnlockPromoteSystem: true } && thing.Upgrade >= thing.MaxUpgradeStep && HasMaterials(PromotionTable.Instance.Find(promotionRef));
}
