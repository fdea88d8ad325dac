using OVMod.Data;

namespace OVMod.UI;

/// <summary>Checks that the hangar and the inventory have room for articles, and shows a message box when they have not.</summary>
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
        long units = 0, items = 0;
        foreach (var (id, amount) in things)
        {
            if (ArticleTable.Instance.Find(id) is not { } article)
                continue;
            if (article.IsCharacter)
                units += amount;
            else if (article.Item is { } item)
                items += !item.IsStackable ? amount : player.Inventory.CountWithRef(item.Id) > 0 ? 0 : 1;
        }
        if ((units > 0 || alwaysTestsUnits) && player.CharacterInventory.Count + units > player.CharInvenSize)
        {
            DialogManager.Message("NOT_ENOUGH_SPACE_FOR_CHARACTER");
            return false;
        }
        if (items <= 0 || player.Inventory.Count + items <= player.ItemInvenSize)
            return true;
        DialogManager.Message("NOT_ENOUGH_SPACE_TO_SAVE_NEW_EQUIPMENT");
        return false;
    }
}
