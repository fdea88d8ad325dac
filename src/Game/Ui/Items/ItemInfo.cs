/*
 * Draws an item's catalogue data on whichever widgets the template has. SetDBItem stores the item,
 * switches between the filled and the empty look, and runs UpdateStatus for the texts and grade
 * before it sets the icon. SetCount is a separate step that reads Reference, so it must follow
 * SetDBItem.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The card of an item as the catalogue knows it: picture, name, grade. What its template leaves out is not shown.</summary>
public partial class ItemInfo : Component
{
    private const uint MostShown = 9_999_999;

    protected Sprite? m_iconSprite;
    protected Label? m_labelName, m_labelGrade, m_labelComment, m_labelCount;
    protected OVUIGrade? m_grade;
    protected GradeLook? m_gradeLook;
    protected OVUIVocation? m_vocationDisplayer;
    protected Node? m_validObjects, m_invalidObjects;
    /// <summary>
    /// Used here for the name of POINTS items; the count label gets its number through SetCount.
    /// </summary>
    protected int m_count = 1;

    public Item? Reference { get; private set; }

    public bool SetDBItem(Item? item) => SetDBItem(item, 1);

    /// <summary>False for an empty card.</summary>
    public bool SetDBItem(Item? item, int count)
    {
        (Reference, m_count) = (item, count);
        m_validObjects.OrNull()?.SetActive(item is not null);
        m_invalidObjects.OrNull()?.SetActive(item is null);
        if (item is null)
        {
            if (m_iconSprite.Alive())
                m_iconSprite.Name = "";
            DisableCount();
            return false;
        }
        UpdateStatus();
        IconTable.SetIconToUISprite(m_iconSprite, item);
        return true;
    }

    public virtual void UpdateStatus()
    {
        if (Reference is not { } item)
            return;
        // POINTS items show their amount in place of a name: 1500 is printed with digit grouping
        // for GAME_POINTS and CASH_POINTS, and as x1500 for other types.
        if (m_labelName.Alive())
            m_labelName.Text = item.Category != "POINTS" ? item.Name
                : Utils.Format(item.Type is "GAME_POINTS" or "CASH_POINTS" ? "{0:n0}" : "x{0}", m_count);
        // Grade 0 passes null, which hides the label, while the two grade displays below still
        // receive the 0.
        ShowOrHide(m_labelGrade, item.Grade > 0 ? Utils.Format("{0}", item.Grade) : null);
        m_grade.OrNull()?.SetGrade(item.Grade);
        m_gradeLook.OrNull()?.SetGrade(item.Grade);
        m_vocationDisplayer.OrNull()?.SetVocation(item);
        UpdateComment();
    }

    public void UpdateComment() => ShowOrHide(m_labelComment, GetDesc());

    /// <summary>
    /// A TECHNIQUE item takes its text from the technique table; if no entry is found there, the
    /// item's own Desc is used. Without an item the result is null, and UpdateComment hides the
    /// label.
    /// </summary>
    public virtual string? GetDesc() =>
        Reference is { Category: "TECHNIQUE" } item && TechniqueTable.Instance.Find(item.Technique) is { } technique
            ? technique.MakeDesc(0)
            : Reference?.Desc;

    /// <summary>How many there are, and if not 0 how many are wanted of them. Only stacks are counted.</summary>
    public void SetCount(uint count, uint necessaryCount)
    {
        if (Reference is not { IsStackable: true })
        {
            DisableCount();
            return;
        }
        if (count == 0 && necessaryCount == 0)
            return;
        // 9999999 is still printed in full; from 10000000 on the label shows 9999999 and a plus
        // sign.
        var text = count <= MostShown ? Utils.Format("{0}", count) : MostShown + "[FFFF00]+[FFFFFF]";
        // Having 3 of 5 wanted gives 3/5 with the 3 in FF0000; having 5 of 5 turns it to 00FF00.
        ShowOrHide(m_labelCount, necessaryCount == 0 ? text
            : Utils.Format("[{0}]{1}/[00FF00]{2:n0}[FFFFFF]", count < necessaryCount ? "FF0000" : "00FF00", text, necessaryCount));
    }

    public void DisableCount() => m_labelCount.OrNull()?.Node.SetActive(false);

    protected static void ShowOrHide(Label? label, string? text)
    {
        if (!label.Alive())
            return;
        label.Text = text ?? "";
        label.Node.SetActive(!string.IsNullOrEmpty(text));
    }
}
