using System.Globalization;
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The card of a catalogue unit. Fields that the template does not set are not shown.</summary>
public class CharInfo : Component
{
    private Sprite? m_iconSprite;

    /// <summary>A picture of the whole unit; the sprite's own atlas has one named after the unit's icon.</summary>
    private Sprite? m_figureSprite;
    protected StatInfo? m_statList;
    private Label? m_labelName, m_labelGrade, m_labelComment, m_maxLevelLabel;
    private OVUIGrade? m_grade;
    private Sprite? m_vocationIcon;
    private Label? m_vocationLabel;
    private bool m_usingSmallVocationIcon = true;

    /// <summary>Whether the name has its grade's colour. In a battle red and green tell the sides apart.</summary>
    private bool m_colorsName = true;
    private Node? m_validObjects, m_invalidObjects, m_selectedObject;
    private bool m_isSelected;

    public Data.Character? DBCharacter { get; private set; }

    /// <summary>The card's index in its row, counted from 0.</summary>
    public int Index { get; set; } = -1;

    /// <summary>Whether the card lists the base stats of the table row. False where it lists an owned unit's stats.</summary>
    protected virtual bool ShowsRowStats => true;

    /// <summary>The skin in which the card shows the unit; null for the unit's own colours.</summary>
    protected virtual CharacterSkin? Skin => null;

    public virtual void SetCharacter(Data.Character? row)
    {
        DBCharacter = row;
        UpdateStatus();
    }

    public virtual void CopyFrom(CharInfo source) => SetCharacter(source.DBCharacter);

    public void SetSelected(bool selected)
    {
        m_isSelected = selected;
        UpdateSelectedStatus();
    }

    public void UpdateSelectedStatus() => m_selectedObject.Reveal(m_isSelected);

    public virtual void UpdateIcon()
    {
        if (DBCharacter is not { } row)
            return;
        IconTable.SetIconToUISprite(m_iconSprite, row);
        m_figureSprite.OrNull()?.Name = row.Icon;
        IconTable.Paint(m_iconSprite, Skin);
        IconTable.Paint(m_figureSprite, Skin);
    }

    public virtual void UpdateStatus()
    {
        var row = DBCharacter;
        m_validObjects.Reveal(row is not null);
        m_invalidObjects.Reveal(row is null);
        m_vocationIcon.Reveal(row is not null);
        SetGrade(row?.Grade ?? 0);
        m_labelName.Print(row?.Name);
        m_labelComment.Print(row?.Desc);
        if (row is null)
        {
            if (m_iconSprite.Alive())
                m_iconSprite.Name = "";
            IconTable.Paint(m_iconSprite, null);
            return;
        }
        if (m_colorsName && m_labelName.Alive())
            m_labelName.Color = ColorTable.Get(Utils.Format("RARITY_{0}", row.Grade - 1));
        if (m_vocationIcon.Alive())
            m_vocationIcon.Name = $"sysicon_vocation_{row.Vocation.ToLowerInvariant()}{(m_usingSmallVocationIcon ? "_s" : "")}";
        m_vocationLabel.Print(TextTable.Localization(row.Vocation));
        m_maxLevelLabel.Print(row.MaxLevel.ToString(CultureInfo.InvariantCulture));
        if (ShowsRowStats)
            m_statList.OrNull()?.SetVariants(row.Variants);
        UpdateIcon();
    }

    public void SetGrade(uint grade)
    {
        m_labelGrade.Reveal(grade > 0);
        m_labelGrade.Print(Utils.Format("{0}", grade));
        m_grade.OrNull()?.SetGrade(grade);
    }

    public void OnSetInfo()
    {
        if (DBCharacter is { SetInfo: not null } row)
            DialogManager.Open<CharSetInfoDialog>("CHARACTER_SET_INFO")?.SetCharacter(row);
        else
            DialogManager.Message("THE_CHARACTER_DOES_NOT_HAVE_THE_SET");
    }

    public void OnTip()
    {
        if (DBCharacter is { } row)
            Prompt.Tip(Prompt.Graded(row.Grade, row.Name));
    }

    /// <summary>Opens the description at the unit's grade 1, because that is the grade at which units are built.</summary>
    public void OnInfo()
    {
        if (DBCharacter is { } row)
            DialogManager.Open<CharDescDialog>("CHARACTER_DESC_DIALOG")?.SetCharacter(
                CharacterTable.GetList(row.Category, row.Vocation, 1).Find(first => first.Group == row.Group) ?? row);
    }

    public void OnRankLevelTip() => Prompt.Tip(TextTable.Localization("CHARACTER_LEVEL_PER_GRADE_TIP"));
}
