/*
 * Fills in the stage, time and daily mode of a finished battle and turns the player's choice into
 * a bus message. SetResultInfo stores the scene and its stage before it calls UpdateInfo, which
 * subclasses extend. The buttons only record a choice and close the dialog; OnClosed then sends
 * the message through Leave.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Base of the result dialogs. It shows how the battle ended and asks the player where to go next.</summary>
public class PlayResultDialog : Dialog
{
    public enum UserChoice { None = 0, Confirm = 1, Retry = 2 }

    protected Label? m_labelStageName, m_labelRecord;
    protected DailyModeInfo? m_modeInfo;

    /// <summary>Allowed as long as the day has runs of the mode left.</summary>
    protected Button? m_againButton;
    protected Scene.Play? m_playScene;
    protected Stage? m_stage;
    protected UserChoice m_userChoice = UserChoice.Confirm;

    public virtual void SetResultInfo(Scene.Play? scene)
    {
        m_playScene = scene;
        m_stage = scene?.StageInfo;
        UpdateInfo();
    }

    protected virtual void UpdateInfo()
    {
        if (m_labelStageName.Alive() && m_stage is not null)
            m_labelStageName.Text = m_stage.Title;
        // Whole seconds are split into minutes and the rest: 125.7 seconds give 02:05.
        if (m_labelRecord.Alive() && m_playScene.Alive())
            m_labelRecord.Text = Utils.Format("{0:00}:{1:00}", (int)m_playScene.PlayTime / 60, (int)m_playScene.PlayTime % 60);
        if (!m_modeInfo.Alive())
            return;
        // A missing stage or a category that is no daily mode fails to parse, which hides the
        // mode's part.
        var isDaily = Enum.TryParse(m_stage?.Category, out EDAILY_MODES mode);
        m_modeInfo.Node.SetActive(isDaily);
        if (!isDaily)
            return;
        m_modeInfo.SetMode(mode);
        // Only a count of exactly 0 forbids another run; without a mode system the count is null
        // and the button stays allowed.
        m_againButton.Allow(Manager.GetSystem<ModeSystem>()?.GetRemainedCount(mode) != 0);
    }

    public virtual void OnSelectedConfirm() => Choose(UserChoice.Confirm);

    public void OnSelectedRetry() => Choose(UserChoice.Retry);

    /// <summary>Lets the store open when the battle is closed.</summary>
    public void OnSelectedStore()
    {
        MainStoreDialog.IsReserved = true;
        Close();
    }

    protected void Choose(UserChoice choice)
    {
        m_userChoice = choice;
        Close();
    }

    protected override void OnClosed()
    {
        // With counters, Leave goes along as a callback instead of being called here.
        if (AchievementManager.Counters is { } achievements)
            achievements.ShowAchievementNoti(Leave);
        else
            Leave();
        base.OnClosed();
    }

    private void Leave()
    {
        // None sends nothing, so that a subclass can send its own message instead.
        if (m_userChoice == UserChoice.Retry)
            Bus.Send(Message.RETRY_LEVEL);
        else if (m_userChoice == UserChoice.Confirm)
            Bus.Send(Message.END_LEVEL);
    }
}
