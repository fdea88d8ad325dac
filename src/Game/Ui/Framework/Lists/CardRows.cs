using OVMod.Engine.Ui;

namespace OVMod.UI;

public static class CardRows
{
    /// <summary>Fills a list that has several cards in each row. Cards that are left over in the last row are hidden.</summary>
    public static void ShowCards<TCard, T>(this OVUIWrapContent list, IReadOnlyList<T> things, int inRow, Action<TCard, T> fill) where TCard : Component =>
        list.Show((things.Count + inRow - 1) / inRow, (row, number) =>
        {
            var at = number * inRow;
            foreach (var card in row.GetAllBelow<TCard>(true))
            {
                card.Node.SetActive(at < things.Count);
                if (at < things.Count)
                    fill(card, things[at++]);
            }
        });
}
