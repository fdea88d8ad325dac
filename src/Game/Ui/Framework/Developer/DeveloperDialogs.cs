/*
 * Holds testers' dialogs for browsing items, stepping through a unit's levels and entering a
 * unit's id. In the item panel, category and grade toggles set a filter, _updateList rebuilds the
 * cards from it, and OnSelectedAdd collects the ticked ones for Request to show. The level dialog
 * counts on its own copy of the level and does not write to the unit.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>All items of the catalogue, to pick from. For testers.</summary>
public sealed class OVDevItemListDialog : Dialog;

/// <summary>Its list: a category, a grade, and cards to tick.</summary>
public sealed class OVDevItemListPanel : OVUIInvenListPanel
{
    private const float SecondsEach = 0.5f;

    private OVUIScrollViewGridHelper? m_itemScrollViewHelper;
    private Label? m_labelStatus;
    private uint m_grade = 1;
    private bool m_requestable = true;

    public void OnSelectedCharacter() => Choose("CHARACTER");

    public void OnSelectedWeapon() => Choose("WEAPON");

    public void OnSelectedSkill() => Choose("TECHNIQUE");

    public void OnSelectedCore() => Choose("CORE");

    public void OnSelectedBackpack() => Choose("BACKPACK");

    public void OnSelectedPilot() => Choose("PILOT");

    public void OnSelectedGear() => Choose("GEAR");

    public void OnSelectedRankup() => Choose("PROMOTE");

    public void OnSelectedComponent() => Choose("COMPONENT");

    public void OnSelectedConsumable() => Choose("CONSUMABLE");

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
        // Choosing the present grade again does not rebuild the list. The grade starts at 1.
        if (m_grade == grade)
            return;
        m_grade = grade;
        OnUpdateList();
    }

    /// <summary>Takes the ticked items, one after another.</summary>
    public void OnSelectedAdd()
    {
        // The ids are copied before the routine starts, so rebuilding the cards while it runs does
        // not disturb it.
        var ids = new List<string>();
        foreach (var element in m_itemScrollViewHelper.OrNull()?.Elements ?? [])
        {
            if (element.Node.GetBelow<Toggle>(true) is not { Value: true } toggle)
                continue;
            // A card without an item key adds no id but is still unticked below.
            if (element.Get<ItemInfo>()?.Reference is { Key: { } id })
                ids.Add(id);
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
        // These categories are asked for with grade 0 instead of the chosen one: with grade 3
        // chosen, WEAPON passes 3 and PROMOTE passes 0. The GACHA test asks whether that word ends
        // with the filter, which the full word does. m_grade is kept, so it applies again on
        // return to a graded category.
        var hasGrades = MainFilter is not ("PROMOTE" or "COMPONENT" or "CONSUMABLE") && !"GACHA".EndsWith(MainFilter, StringComparison.Ordinal);
        // Without a registered table the list is empty, and the count becomes 0.
        var items = ItemTable.IsRegistered ? ItemTable.Instance.GetItemList(MainFilter, "", hasGrades ? m_grade : 0, "") : [];
        foreach (var item in items)
            m_itemScrollViewHelper.Add(false)?.Get<ItemInfo>()?.SetDBItem(item);
        SetElementCount(items.Count);
        // The frame between adding the cards and resetting the position belongs to the order: the
        // reset must come after the new cards are in place.
        yield return Wait.Frame;
        m_itemScrollViewHelper.ResetPosition();
    }

    private void Choose(string category)
    {
        // Toggle.Current has to be on, so the toggle that is switched off does not set its own
        // category.
        if (Toggle.Current is { Value: true })
            SetFilter(category);
    }

    private void ChooseGrade(uint grade)
    {
        if (Toggle.Current is { Value: true })
            SetGradeFilter(grade);
    }

    /// <summary>
    /// Shows each id for half a second, so three ids take 1.5 seconds, and closes the waiting
    /// dialog after each. It sends nothing itself.
    /// </summary>
    private IEnumerator<Wait> Request(List<string> ids)
    {
        foreach (var id in ids)
        {
            m_requestable = true;
            if (m_labelStatus.Alive())
                m_labelStatus.Text = id;
            yield return Wait.Seconds(SecondsEach);
            DialogManager.CloseWaitingDialog();
        }
        if (m_requestable && m_labelStatus.Alive())
            m_labelStatus.Text = "";
    }
}

/// <summary>A unit's level, up and down. For testers.</summary>
public sealed class OVUIDCharacterLevelModifier : Dialog
{
    private Label? m_labelLevel, m_labelExp;
    private uint m_curLevel, m_exp;
    private Instance.Character? m_character;

    public void SetCharacter(Instance.Character? unit)
    {
        m_character = unit;
        m_curLevel = unit?.Level ?? 1;
        UpdateLevel();
    }

    public void OnSelectedUp()
    {
        // The unit's MaxLevel is the ceiling. Without a unit or its row the ceiling is 0, so the
        // level becomes 0, which UpdateLevel allows for.
        m_curLevel = Math.Min(m_curLevel + 1, m_character?.Reference?.MaxLevel ?? 0);
        UpdateLevel();
    }

    public void OnSelecedDown()
    {
        // Compared before subtracting, because an unsigned 0 minus 1 would wrap to a huge level.
        m_curLevel = m_curLevel > 1 ? m_curLevel - 1 : 1;
        UpdateLevel();
    }

    public void OnSubmit() { }

    private void UpdateLevel()
    {
        // The experience shown is one more than the Exp of the level below: if level 4 has 300,
        // level 5 shows 301. Level 0, or a missing row below, shows 0. The test for 0 comes first
        // so that the subtraction cannot wrap.
        m_exp = m_curLevel > 0 && m_character?.Reference?.LevelInfo(m_curLevel - 1) is { } below ? (uint)below.Exp + 1 : 0;
        if (m_labelLevel.Alive())
            m_labelLevel.Text = Utils.Format("Lv {0}", m_curLevel);
        if (m_labelExp.Alive())
            m_labelExp.Text = Utils.Format("{0:n0}", m_exp);
    }
}

/// <summary>A unit by its id. For testers.</summary>
public sealed class OVUIDCharacterMaker : Dialog
{
    private TextInput? m_input;

    /// <summary>
    /// A null row, or one without a key, empties the field.
    /// </summary>
    public void SetCharacter(Data.Character? row)
    {
        if (m_input.Alive())
            m_input.Value = row?.Key ?? "";
    }

    public void OnSubmit() { }
}
