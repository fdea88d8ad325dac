/*
 * Draws a catalogue row on a card and is the base for cards of owned units. SetCharacter stores
 * the row and calls the virtual UpdateStatus, which toggles the parts for a filled or empty card
 * and then fills in the texts, colours and icons. Labels and sprites are tested before use, so one
 * class serves templates with different parts. GradeLook does the grade's sprites on behalf of
 * SetGrade.
 */
using System.Globalization;
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A card of a unit as the catalogue knows it. Whatever its template leaves out is not shown.</summary>
public partial class CharInfo : Component
{
    private Sprite? m_iconSprite;
    private Label? m_labelName, m_labelGrade, m_labelComment, m_maxLevelLabel;
    private GradeLook? m_grade;
    private Sprite? m_vocationIcon;
    private Label? m_vocationLabel;
    private bool m_usingSmallVocationIcon = true;
    private Node? m_validObjects, m_invalidObjects, m_selectedObject;
    private bool m_isSelected;

    public Data.Character? DBCharacter { get; private set; }

    /// <summary>The card's place in its row.</summary>
    public int Index { get; set; } = -1;

    public virtual void SetCharacter(Data.Character? row)
    {
        DBCharacter = row;
        UpdateStatus();
    }

    public void SetSelected(bool selected)
    {
        // Kept apart from the row, so a card that gets another unit stays selected until this is
        // called again.
        m_isSelected = selected;
        UpdateSelectedStatus();
    }

    public void UpdateSelectedStatus() => m_selectedObject.OrNull()?.SetActive(m_isSelected);

    public virtual void UpdateIcon()
    {
        if (DBCharacter is not null)
            IconTable.SetIconToUISprite(m_iconSprite, DBCharacter);
    }

    public virtual void UpdateStatus()
    {
        var row = DBCharacter;
        m_validObjects.OrNull()?.SetActive(row is not null);
        m_invalidObjects.OrNull()?.SetActive(row is null);
        m_vocationIcon.OrNull()?.Node.SetActive(row is not null);
        SetGrade(row?.Grade ?? 0);
        Show(m_labelName, row?.Name);
        Show(m_labelComment, row?.Desc);
        if (row is null)
        {
            if (m_iconSprite.Alive())
                m_iconSprite.Name = "";
            return;
        }
        // The colour names count from 0 and grades from 1, so grade 1 takes RARITY_0.
        if (m_labelName.Alive())
            m_labelName.Color = ColorTable.Get(Utils.Format("RARITY_{0}", row.Grade - 1));
        // The name is built from the vocation in lower case: a vocation "Abc" gives
        // sysicon_vocation_abc_s, or the same without _s when the small icon is off.
        if (m_vocationIcon.Alive())
            m_vocationIcon.Name = $"sysicon_vocation_{row.Vocation.ToLowerInvariant()}{(m_usingSmallVocationIcon ? "_s" : "")}";
        Show(m_vocationLabel, TextTable.Localization(row.Vocation));
        Show(m_maxLevelLabel, row.MaxLevel.ToString(CultureInfo.InvariantCulture));
        UpdateIcon();
    }

    /// <summary>
    /// Changes only the look and leaves DBCharacter alone, so a caller can show a grade that the
    /// row does not have. Grade 0 hides the label.
    /// </summary>
    public void SetGrade(uint grade)
    {
        m_labelGrade.OrNull()?.Node.SetActive(grade > 0);
        Show(m_labelGrade, Utils.Format("{0}", grade));
        m_grade.OrNull()?.SetGrade(grade);
    }

    protected static void Show(Label? label, string? text)
    {
        if (label.Alive())
            label.Text = text ?? "";
    }
}

/// <summary>Gives sprites the look of a grade: each is named like its own name with the number at the end.</summary>
public sealed class GradeLook : Component
{
    private Sprite[] m_sprites = [];
    /// <summary>
    /// Format strings that run parallel to m_sprites: entry i names sprite i, so there must be at
    /// least as many names as sprites. "star_{0}" with grade 3 becomes "star_3".
    /// </summary>
    private string[] m_names = [];

    public void SetGrade(uint grade)
    {
        for (var i = 0; i < m_sprites.Length; i++)
            if (m_sprites[i].Alive())
                m_sprites[i].Name = Utils.Format(m_names[i], grade);
    }
}
