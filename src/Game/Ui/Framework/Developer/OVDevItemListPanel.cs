/*
 * Fills the item browser's card grid and shows the ids of the cards a tester has ticked. The
 * category and grade handlers act through Choose and ChooseGrade, and _updateList reads the
 * resulting MainFilter and m_grade to rebuild the grid. OnSelectedAdd gathers the ticked ids and
 * starts Request, which steps through them in the status label.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>The list of the testers' item browser: a category, a grade, and cards to tick.</summary>
public sealed class OVDevItemListPanel : OVUIInvenListPanel
{
    private const float SecondsEach = 0.5f;

    private OVUIScrollViewGridHelper? m_itemScrollViewHelper;
    private Label? m_labelStatus;
    private uint m_grade = 1;
    private bool m_requestable = true;

    public void OnSelectedCharacter() => Choose("CHARACTER");

    public void OnSelectedWeapon() => Choose(Configure.ITEM_WEAPON);

    public void OnSelectedSkill() => Choose(Configure.ITEM_TECHNIQUE);

    public void OnSelectedCore() => Choose(Configure.ITEM_CORE);

    public void OnSelectedBackpack() => Choose(Configure.ITEM_BACKPACK);

    public void OnSelectedPilot() => Choose("PILOT");

    public void OnSelectedGear() => Choose(Configure.ITEM_GEAR);

    public void OnSelectedRankup() => Choose(Configure.ITEM_PROMOTE);

    public void OnSelectedComponent() => Choose(Configure.ITEM_COMPONENT);

    public void OnSelectedConsumable() => Choose(Configure.ITEM_CONSUMABLE);

    public void OnSelectedGatchaTicket() => Choose("GACHA");

    public void OnSelectedPackageTicket() => Choose("PACKAGE");

    public void OnSelectedGrade1() => ChooseGrade(1);

    public void OnSelectedGrade2() => ChooseGrade(2);

    public void OnSelectedGrade3() => ChooseGrade(3);

    public void OnSelectedGrade4() => ChooseGrade(4);

    public void OnSelectedGrade5() => ChooseGrade(5);

    public void OnSelectedGrade6() => ChooseGrade(6);

    public void SetGradeFilter(uint grade)
    {
        // The early return spares a rebuild when the grade is already in use, as with grade 1 at
        // the start.
        if (m_grade == grade)
            return;
        m_grade = grade;
        OnUpdateList();
    }

    /// <summary>Unticks the chosen items and shows their ids one after another. There is no request that would add the items.</summary>
    public void OnSelectedAdd()
    {
        var ids = new List<string>();
        // Without a living grid the loop has nothing to visit, so no routine starts.
        foreach (var element in m_itemScrollViewHelper.OrNull()?.Elements ?? [])
        {
            if (element.Node.GetBelow<Toggle>(true) is not { Value: true } toggle)
                continue;
            if (element.Get<ItemInfo>()?.Reference is { Key: { } id })
                ids.Add(id);
            // Unticked whether or not an id was found, so the next press begins with an empty
            // choice.
            toggle.Value = false;
        }
        if (ids.Count > 0)
            Run(Request(ids));
    }

    protected override IEnumerator<Wait> _updateList()
    {
        if (!m_itemScrollViewHelper.Alive())
            yield break;
        m_itemScrollViewHelper.Clear();
        // The names in this pattern must stay compile-time constants, or it will not compile. The
        // categories in it, and GACHA, are queried with grade 0: COMPONENT passes 0 even while
        // grade 4 is chosen, and GEAR passes 4.
        var hasGrades = MainFilter is not (Configure.ITEM_PROMOTE or Configure.ITEM_COMPONENT or Configure.ITEM_CONSUMABLE) && !"GACHA".EndsWith(MainFilter, StringComparison.Ordinal);
        var items = ItemTable.IsRegistered ? ItemTable.Instance.GetItemList(MainFilter, "", hasGrades ? m_grade : 0, "") : [];
        foreach (var item in items)
            m_itemScrollViewHelper.Add(false)?.Get<ItemInfo>()?.SetDBItem(item);
        // Counts the items found, not the cards made, so a card that could not be added still
        // counts.
        SetElementCount(items.Count);
        yield return Wait.Frame;
        m_itemScrollViewHelper.ResetPosition();
    }

    private void Choose(string category)
    {
        if (Toggle.Current is { Value: true })
            SetFilter(category);
    }

    private void ChooseGrade(uint grade)
    {
        // Reacts to the toggle that goes on and ignores the one that goes off, which would
        // otherwise bring its own grade back.
        if (Toggle.Current is { Value: true })
            SetGradeFilter(grade);
    }

    /// <summary>
    /// Works through the list at half a second per id, so four ids take two seconds. The label
    /// keeps the last id until the loop has ended and is then emptied.
    /// </summary>
    private IEnumerator<Wait> Request(List<string> ids)
    {
        foreach (var id in ids)
        {
            m_requestable = true;
            m_labelStatus.Print(id);
            yield return Wait.Seconds(SecondsEach);
            DialogManager.CloseWaitingDialog();
        }
        if (m_requestable && m_labelStatus.Alive())
            m_labelStatus.Text = "";
    }
}
