using OVMod.Engine.Ui;
using OVMod.Participant;

namespace OVMod.UI;

/// <summary>The buttons that exchange the fighting unit for another member of the team.</summary>
public class TagHandler : Component
{
    private const float BetweenTags = 1, NoticeSeconds = 1.5f;

    /// <summary>The rest that each waiting unit still needs. The first element belongs to the second member.</summary>
    private Sprite[] m_sliderCoolTime = [];
    private Label[] m_labelCoolTime = [];

    /// <summary>Says that the player still changes units while automatic control fights. Shown if there is another unit.</summary>
    private Node? m_autopilotNote;

    private TagmatchParticipant? m_teamTagMatchManager;
    private int[] m_dockRefTable = [];
    private double m_latestTagTime = double.MinValue;

    public bool EnableTag { get; set; }

    public void Initialize(TagmatchParticipant? side)
    {
        m_teamTagMatchManager = side;
        EnableTag = true;
        m_dockRefTable = new int[MaxTeamMember];
        UpdateDockStatus();
    }

    private static int MaxTeamMember => Configure.Instance.GetInteger("MAX_TEAM_MEMBER", 0);

    /// <summary>Assigns the members to the buttons without gaps. The first one is the unit that fights.</summary>
    public void UpdateDockStatus()
    {
        if (!m_teamTagMatchManager.Alive())
            return;
        var dock = 0;
        for (var i = 0; i < m_dockRefTable.Length; i++)
            if (m_teamTagMatchManager.GetCharacter(i) is not null)
                m_dockRefTable[dock++] = i;
        Array.Fill(m_dockRefTable, -1, dock, m_dockRefTable.Length - dock);
    }

    public void OnSecondCharacter() => ChangeCharacter(1);

    public void OnThirdCharacter() => ChangeCharacter(2);

    public bool ChangeCharacter(int dockIndex)
    {
        if (!EnableTag || !m_teamTagMatchManager.Alive() || m_teamTagMatchManager.IsChanging || GameTime.Now - m_latestTagTime < BetweenTags
            || (uint)dockIndex >= (uint)m_dockRefTable.Length || m_dockRefTable[dockIndex] < 0)
            return false;
        if (!m_teamTagMatchManager.ChangeCharacter(m_dockRefTable[dockIndex]))
        {
            DialogManager.Notification("CHARACTER_DIE_NO_CHANGE", NoticeSeconds);
            return false;
        }
        m_latestTagTime = GameTime.Now;
        return true;
    }

    /// <summary>Of the units that are fit to take over now, the one with the greatest share of its life, with its button's number; null if there is none.</summary>
    public (int Dock, Instance.Character Member)? FindFittest()
    {
        (int, Instance.Character)? fittest = null;
        var most = -1f;
        for (var dock = 1; dock < m_dockRefTable.Length && m_dockRefTable[dock] >= 0 && m_teamTagMatchManager.Alive(); dock++)
            if (m_teamTagMatchManager.GetCharacter(m_dockRefTable[dock]) is { IsReadyToFight: true } member && Relief.IsFit(member)
                && (float)member.StatController.Life / member.StatController.MaxLife is var life && life > most)
                (fittest, most) = ((dock, member), life);
        return fittest;
    }

    public void UpdateStatus()
    {
        if (!m_teamTagMatchManager.Alive())
            return;
        var hasOther = false;
        for (var dock = 1; dock < m_dockRefTable.Length && dock <= m_sliderCoolTime.Length; dock++)
        {
            var index = m_dockRefTable[dock];
            var member = index < 0 ? null : m_teamTagMatchManager.GetCharacter(index);
            hasOther |= member is { IsDie: false };
            var rests = member is { IsDie: false, IsReadyToFight: false };
            m_sliderCoolTime[dock - 1].Amount = rests ? m_teamTagMatchManager.GetMaintenanceRate(index) : 0;
            if (dock <= m_labelCoolTime.Length)
                m_labelCoolTime[dock - 1].SetNumbers(rests ? Data.TextTable.Localization("DATETIME_SEC") : "", rests ? Math.Max(0, m_teamTagMatchManager.GetMaintenanceSec(index)) : 0);
        }
        m_autopilotNote.Reveal(hasOther);
    }

    protected override void OnLateUpdate()
    {
        UpdateDockStatus();
        UpdateStatus();
    }
}
