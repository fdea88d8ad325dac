using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>The gallery's inventory list, with the player's items of one category and a header for each grade.</summary>
public sealed class OwnedItemListPanel : OVUIInvenListPanel
{
    public void OnFilter(object? category) => SetFilter(category as string);

    /// <summary>Removes the row without selling the item.</summary>
    public override void OnSellElement(OVInvenElement element) => Remove(element.GetElementId());

    protected override IEnumerator<Wait> _updateList()
    {
        CleanupList();
        if (m_scrollViewHelper is not OVUIScrollViewTableHelper table || PlayerManager.LocalPlayer is not { } player)
            yield break;
        var items = player.Inventory.GetList().Where(item => item.Reference?.Category == MainFilter).ToList();
        foreach (var grade in items.GroupBy(item => item.Reference!.Grade).OrderByDescending(grade => grade.Key))
        {
            table.AddHeader(false)?.GetBelow<Label>().Print(Utils.Format("Grade {0}", grade.Key));
            foreach (var item in grade)
                table.Add(false)?.Get<OwnedItemElement>()?.SetItem(this, item);
        }
        SetElementCount(items.Count);
        yield return Wait.Frame;
        ResetList();
    }
}
