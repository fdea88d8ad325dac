using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The card of an item from the item table: picture, name, grade and more. Fields that the template does not set are not shown.</summary>
public class ItemInfo : Component
{
    private const uint MostShown = 9_999_999;
    private const float GrowSeconds = 0.4f;
    private const string AnyVocation = "COMMON";

    protected Sprite? m_iconSprite;
    protected Label? m_labelName, m_labelGrade, m_labelComment, m_labelCount;

    /// <summary>The chosen or needed part of a stack, on small cards. There both numbers are shortened, and without it they stand side by side.</summary>
    private Label? m_labelChosen;
    protected OVUIGrade? m_grade;
    protected OVUIVocation? m_vocationDisplayer;
    protected StatInfo? m_statList;

    /// <summary>The slot of a wearable item, and the vocations or the gear type that it fits.</summary>
    private Label? m_labelKind;

    /// <summary>Where a material is found.</summary>
    private Label? m_labelSource;
    private Label? m_gearPartsLabel;
    private Sprite? m_gearPartsSprite, m_partialMark;

    /// <summary>The technique that the item carries. Hidden for technique items.</summary>
    private TechniqueSlot? m_techSlot;

    private bool m_usingDetailTip = true, m_displayZeroCount;
    protected Node? m_validObjects, m_invalidObjects;
    protected int m_count = 1;

    public Item? Reference { get; private set; }

    public virtual void Reset() => SetDBItem(null);

    public bool SetDBItem(Item? item) => SetDBItem(item, 1);

    /// <summary>Shows an item, or with null an empty card. Returns false for an empty card.</summary>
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
            m_gearPartsSprite.Reveal(false);
            m_gearPartsLabel.Reveal(false);
            m_partialMark.Reveal(false);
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
        m_labelKind.Print(GetKind(item));
        if (m_labelSource.Alive())
            m_labelSource.Text = ItemSource.Of(item);
        m_statList.OrNull()?.SetStatList(item.BaseStatList(0));
        var mark = item.NeedVocationMark() is { } vocation and not AnyVocation ? vocation : "";
        m_partialMark.Reveal(mark.Length > 0);
        if (mark.Length > 0)
            m_partialMark.OrNull()?.Name = "MARK_" + mark;
        UpdateComment();
        SetGrade(item.Grade);
        var technique = item.Category == "TECHNIQUE" ? null : TechniqueTable.Instance.Find(item.Technique);
        m_techSlot.Reveal(technique is not null);
        m_techSlot.OrNull()?.SetTechnique(technique, item);
        var isGear = item.Category == "GEAR";
        m_gearPartsSprite.Reveal(isGear);
        m_gearPartsLabel.PrintOrHide(isGear ? TextTable.Localization(item.Parts) : null);
        if (isGear)
        {
            m_gearPartsSprite.OrNull()?.Color = Configure.Instance.GetColor($"GEAR_PARTS_{item.Parts}_COLOR");
            m_vocationDisplayer.Reveal(false);
            return;
        }
        m_vocationDisplayer.OrNull()?.Build(item.Vocation == AnyVocation ? null : item.Vocation);
        ResetSpriteDepth();
    }

    public void SetGrade(uint grade)
    {
        m_labelGrade.PrintOrHide(grade > 0 ? Utils.Format("{0}", grade) : null);
        m_grade.OrNull()?.SetGrade(grade);
    }

    public virtual void ResetSpriteDepth() => m_vocationDisplayer.OrNull()?.ResetDepth();

    public void OnTip()
    {
        if (Reference is not { } item)
            return;
        var text = Prompt.Graded(item.Grade, item.Name);
        if (item.Category != "TECHNIQUE" && GetDesc() is { Length: > 0 } words)
            text += "\n[C8C8C8FF]" + words;
        if (m_usingDetailTip && item.BaseStatList(0) is { Count: > 0 } stats)
        {
            text += "\n[C8C8C8FF]" + Stats.Collection.MakeStatString(stats, true);
            if (StatsLookupTable.Instance.Find(item.Id) is { Variation: > 1 })
                text += "\n" + TextTable.Localization("ITEM_VARIES");
        }
        Prompt.Tip(text);
    }

    public void ShowStats(bool visible) => m_statList.Reveal(visible);

    /// <summary>Lets the picture grow from nothing to its full size.</summary>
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

    /// <summary>Shows the count of a stackable item. A necessary count above 0 stands beside it; the count is red while it is lower.</summary>
    public void SetCount(uint count, uint necessaryCount)
    {
        if (Reference is not { IsStackable: true })
        {
            DisableCount();
            return;
        }
        if (count == 0 && necessaryCount == 0 && !m_displayZeroCount)
            return;
        if (m_labelChosen.Alive())
        {
            m_labelCount.PrintOrHide(ShortNumber(count));
            m_labelChosen.PrintOrHide(necessaryCount > 0 ? ShortNumber(necessaryCount) : null);
            return;
        }
        var text = count <= MostShown ? Utils.Format("{0}", count) : MostShown + "[FFFF00]+[FFFFFF]";
        m_labelCount.PrintOrHide(necessaryCount == 0 ? text
            : Utils.Format("[{0}]{1}/[00FF00]{2:n0}[FFFFFF]", count < necessaryCount ? "FF0000" : "00FF00", text, necessaryCount));
    }

    public void DisableCount()
    {
        m_labelCount.Reveal(false);
        m_labelChosen.Reveal(false);
    }

    /// <summary>What the item is worn as, and by whom.</summary>
    protected virtual string GetKind(Item item) => KindOf(item);

    /// <summary>A number of five digits and more in thousands, or in Korean in ten thousands.</summary>
    private static string ShortNumber(uint number) =>
        number < 10_000 ? Utils.Format("{0}", number) : TextTable.Format("NUMBER_SHORT", number / 100 / 10.0, number / 1000 / 10.0);

    private static string KindOf(Item item)
    {
        if (!item.IsWearable())
            return "";
        var place = TextTable.Localization(item.Parts);
        var users = item.Category == "GEAR" ? item.Type : item.Vocation is "" or AnyVocation ? "" : item.Vocation;
        return users.Length == 0 ? place : $"{place}, {string.Join(" / ", users.Split('|').Select(TextTable.Localization))}";
    }
}
