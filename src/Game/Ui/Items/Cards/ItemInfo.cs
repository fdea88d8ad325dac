using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The card of an item as the catalogue knows it: picture, name, grade. What its template leaves out is not shown.</summary>
public class ItemInfo : Component
{
    private const uint MostShown = 9_999_999;
    private const float GrowSeconds = 0.4f;

    protected Sprite? m_iconSprite;
    protected Label? m_labelName, m_labelGrade, m_labelComment, m_labelCount;
    protected OVUIGrade? m_grade;
    protected OVUIVocation? m_vocationDisplayer;
    protected StatInfo? m_statList;

    /// <summary>What it is and who can use it, in words.</summary>
    private Label? m_labelKind;
    private bool m_usingDetailTip = true;
    protected Node? m_validObjects, m_invalidObjects;
    protected int m_count = 1;

    public Item? Reference { get; private set; }

    public bool SetDBItem(Item? item) => SetDBItem(item, 1);

    /// <summary>False for an empty card.</summary>
    public bool SetDBItem(Item? item, int count)
    {
        (Reference, m_count) = (item, count);
        m_validObjects.Reveal(item is not null);
        m_invalidObjects.Reveal(item is null);
        if (item is null)
        {
            if (m_iconSprite.Alive())
                m_iconSprite.Name = "";
            m_labelName.Print("");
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
        if (m_labelName.Alive())
        {
            m_labelName.Text = item.Category != "POINTS" ? item.Name
                : Utils.Format(item.Type is "GAME_POINTS" or "CASH_POINTS" ? "{0:n0}" : "x{0}", m_count);
            m_labelName.Color = ColorTable.Get(Utils.Format("RARITY_{0}", item.Grade > 0 ? item.Grade - 1 : item.Rarity));
        }
        m_labelKind.OrNull()?.Text = KindOf(item);
        m_statList.OrNull()?.SetStatList(item.BaseStatList(0));
        m_labelGrade.PrintOrHide(item.Grade > 0 ? Utils.Format("{0}", item.Grade) : null);
        m_grade.OrNull()?.SetGrade(item.Grade);
        m_vocationDisplayer.OrNull()?.Build(item.Category == "GEAR" ? null : item.Vocation);
        UpdateComment();
    }

    public void OnTip()
    {
        if (Reference is not { } item)
            return;
        var text = Prompt.Graded(item.Grade, item.Name);
        if (GetDesc() is { Length: > 0 } words)
            text += "\n[C8C8C8FF]" + words;
        if (m_usingDetailTip && item.BaseStatList(0) is { Count: > 0 } stats)
            text += "\n[C8C8C8FF]" + Stats.Collection.MakeStatString(stats, true);
        Prompt.Tip(text);
    }

    public void ShowStats(bool visible) => m_statList.Reveal(visible);

    /// <summary>The picture grows out of nothing.</summary>
    public void PlayActivateAnimation()
    {
        if (!m_iconSprite.Alive())
            return;
        m_iconSprite.Node.Scale = Vector3.Zero;
        OVTransform.ScaleTo(m_iconSprite.Node, Vector3.One, GrowSeconds);
    }

    public void UpdateComment() => m_labelComment.PrintOrHide(GetDesc());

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
        var text = count <= MostShown ? Utils.Format("{0}", count) : MostShown + "[FFFF00]+[FFFFFF]";
        m_labelCount.PrintOrHide(necessaryCount == 0 ? text
            : Utils.Format("[{0}]{1}/[00FF00]{2:n0}[FFFFFF]", count < necessaryCount ? "FF0000" : "00FF00", text, necessaryCount));
    }

    public void DisableCount() => m_labelCount.Reveal(false);

    private static string KindOf(Item item)
    {
        if (!item.IsWearable())
            return "";
        var place = TextTable.Localization(item.Parts);
        var users = item.Category == "GEAR" ? item.Type : item.Vocation is "" or "COMMON" ? "" : item.Vocation;
        return users.Length == 0 ? place : $"{place}, {string.Join(" / ", users.Split('|').Select(TextTable.Localization))}";
    }
}
