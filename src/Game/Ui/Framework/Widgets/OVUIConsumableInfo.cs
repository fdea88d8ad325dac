/*
 * Draws one consumable into labels, an icon and a grade display. SetInfo stores the object and
 * draws it, and the same drawing runs again on enabling and on the asset message if
 * m_autoSyncCount is set.
 */
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>Shows one consumable: icon, name, grade and count.</summary>
public sealed class OVUIConsumableInfo : Component
{
    private Sprite? m_iconSprite;
    private Label? m_labelName, m_labelComment, m_labelGrade, m_labelCount;
    private OVUIGrade? m_gradeDisplayer;
    private bool m_autoSyncCount = true;

    /// <summary>
    /// The caller's object, not a copy, so a redraw shows its current count.
    /// </summary>
    public OVConsumable? Consumable { get; private set; }
    public int Index { get; set; } = -1;

    public void SetInfo(OVConsumable consumable)
    {
        Consumable = consumable;
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        // Enabling or a message can come before SetInfo.
        if (Consumable is not { } consumable)
            return;
        m_labelName.Print(OVConsumable.Name(consumable.m_type));
        m_labelComment.Print(OVConsumable.Comment(consumable));
        m_labelGrade.Print(Utils.Format("★{0}", consumable.m_grade));
        m_labelCount.Print(Utils.Format("x{0:n0}", consumable.m_count));
        // Grade 0 means that there is no grade to show, so both displays are hidden instead of
        // showing a zero.
        m_labelGrade.Reveal(consumable.m_grade != 0);
        m_gradeDisplayer.Reveal(consumable.m_grade != 0);
        if (consumable.m_grade != 0)
            m_gradeDisplayer.OrNull()?.SetGrade(consumable.m_grade);
        if (m_iconSprite.Alive())
            m_iconSprite.Name = consumable.m_icon;
    }

    public void UpdateCount() => UpdateStatus();

    protected override void OnStart()
    {
        if (m_autoSyncCount)
            Bus.Listen(Message.UPDATE_ASSETS, UpdateCount);
    }

    protected override void OnEnable()
    {
        if (m_autoSyncCount)
            UpdateStatus();
    }
}
