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
}
