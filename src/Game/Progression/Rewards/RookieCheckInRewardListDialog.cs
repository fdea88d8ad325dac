using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The rewards for a new player's first check-ins. A reward received today is shown with an animation.</summary>
public class RookieCheckInRewardListDialog : Dialog
{
    public sealed class RewardInfo
    {
        public ArticleInfo? m_rewardInfo;
        public Label? m_dayLabel;
        public Node? m_claimedObject, m_readyObject;
    }

    /// <summary>How far the cell of the last received day is raised above the row.</summary>
    private const float Rise = 10;

    private RewardInfo[] m_checkInRewards = [];

    /// <summary>The highlight on the cell of the last day received.</summary>
    private Node? m_effectGroup;

    /// <summary>Says when the next day begins. After the last reward it is hidden.</summary>
    private DayEnd? m_dayEnd;
    private bool m_rewarded;
    private uint m_days;
    private bool m_inputOff;

    /// <summary>Sets the number of check-ins; the last one has just been rewarded.</summary>
    public void SetDays(uint days) => (m_days, m_rewarded) = (days, true);

    public override void Close()
    {
        m_effectGroup.Reveal(false);
        base.Close();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_days = Math.Min(PlayerManager.LocalPlayer?.RookieDays ?? 0, (uint)m_checkInRewards.Length);
        m_effectGroup.Reveal(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_dayEnd.Reveal(m_days < m_checkInRewards.Length);
        for (var day = 1u; day <= m_checkInRewards.Length; day++)
        {
            var cell = m_checkInRewards[day - 1];
            if (cell.m_dayLabel.Alive())
                cell.m_dayLabel.Text = TextTable.Format("DAY", day);
            if (RookieRewardTable.Instance.Find(Utils.Format("{0}", day)) is { } reward)
                cell.m_rewardInfo.OrNull()?.SetArticle(reward.Type, reward.Value);
            cell.m_claimedObject.Reveal(m_days >= day);
            cell.m_readyObject.Reveal(m_days < day);
            if (m_rewarded && day == m_days && cell.m_rewardInfo.Alive())
                cell.m_rewardInfo.Node.Scale = Vector3.Zero;
        }
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        if (m_rewarded && CurrentCell is { } cell)
            Run(Enter(cell));
        else
            PlaceEffect();
    }

    protected override void OnDestroy()
    {
        SwitchInput(true);
        base.OnDestroy();
    }

    private Node? CurrentCell => m_days > 0 && m_days <= m_checkInRewards.Length ? m_checkInRewards[m_days - 1].m_rewardInfo.OrNull()?.Node : null;

    private IEnumerator<Wait> Enter(Node cell)
    {
        SwitchInput(false);
        cell.Scale = new Vector3(1.5f);
        OVTransform.ScaleTo(cell, Vector3.One, 0.5f);
        yield return Wait.RealSeconds(0.5f);
        OVTransform.MoveTo(cell, cell.Position + new Vector3(0, Rise, 0), 0.25f, "linear", isLocal: true);
        PlaceEffect();
        yield return Wait.RealSeconds(0.5f);
        DialogManager.Notice("RECEIVED_REWARD_FOR_ROOKIE");
        SwitchInput(true);
    }

    private void PlaceEffect()
    {
        if (!m_effectGroup.Alive() || CurrentCell is not { } cell)
            return;
        m_effectGroup.Attach(cell);
        m_effectGroup.SetActive(true);
    }

    /// <summary>Switches input on again, also when the dialog closes during its entrance.</summary>
    private void SwitchInput(bool on)
    {
        if (m_inputOff != on)
            return;
        m_inputOff = !on;
        OVUISystem.EnableInput = on;
    }
}
