using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>One row of it.</summary>
public sealed class OVUIConsumableInfo : Component
{
    private Sprite? m_iconSprite;
    private Label? m_labelName, m_labelComment, m_labelGrade, m_labelCount;
    private OVUIGrade? m_gradeDisplayer;
    private bool m_autoSyncCount = true;

    public OVConsumable? Consumable { get; private set; }
    public int Index { get; set; } = -1;

    public void SetInfo(OVConsumable consumable)
    {
        Consumable = consumable;
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        if (Consumable is not { } consumable)
            return;
        Write(m_labelName, OVConsumable.Name(consumable.m_type));
        Write(m_labelComment, OVConsumable.Comment(consumable));
        Write(m_labelGrade, Utils.Format("★{0}", consumable.m_grade));
        Write(m_labelCount, Utils.Format("x{0:n0}", consumable.m_count));
        m_labelGrade.OrNull()?.Node.SetActive(consumable.m_grade != 0);
        m_gradeDisplayer.OrNull()?.Node.SetActive(consumable.m_grade != 0);
        if (consumable.m_grade != 0)
            m_gradeDisplayer.OrNull()?.SetGrade(consumable.m_grade);
        if (m_iconSprite.Alive())
            m_iconSprite.Name = consumable.m_icon;

        static void Write(Label? label, string text)
        {
            if (label.Alive())
                label.Text = text;
        }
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

    protected override void OnDestroy() => Bus.Unlisten(Message.UPDATE_ASSETS, UpdateCount);
}
