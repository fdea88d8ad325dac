using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Checks that the hangar and the inventory have room for articles, and tells the player when they have not.</summary>
internal static class FreeSpace
{
    /// <summary>
    /// Returns whether everything fits. With <paramref name="alwaysTestsUnits"/>, an overfull hangar fails the check even
    /// if the articles include no unit.
    /// </summary>
    public static bool Check(IEnumerable<(string Article, uint Amount)> things, bool alwaysTestsUnits = false)
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return false;
        var places = Places.For(things, id => player.Inventory.CountWithRef(id) > 0);
        if (!places.FitUnits(player.CharacterInventory.Count, player.CharInvenSize) || (alwaysTestsUnits && player.CharacterInventory.Count > player.CharInvenSize))
            DialogManager.Message("NOT_ENOUGH_SPACE_FOR_CHARACTER");
        else if (!places.FitItems(player.Inventory.Count, player.ItemInvenSize))
            DialogManager.Message("NOT_ENOUGH_SPACE_TO_SAVE_NEW_EQUIPMENT");
        else
            return true;
        return false;
    }
}
