using OVMod.Data;

namespace OVMod.UI;

/// <summary>Whether the player has room for things; says so when not.</summary>
internal static class FreeSpace
{
    public static bool Check(IEnumerable<(string Article, uint Amount)> things)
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
        if (units > 0 && player.CharacterInventory.Count + units > player.CharInvenSize)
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
