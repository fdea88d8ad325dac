using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A new page of the diary. Its reward can be claimed when the text has been typed out.</summary>
public class StoryDialog : Dialog
{
    private Label? m_descLabel;
    private Typewriter? m_typeWriter;
    private AchievementInfo? m_achievementInfo;
    private Button? m_confirmButton;
    private bool m_started;
    private Ach.Achievement? m_achievement;

    public void SetAchievement(Ach.Achievement achievement) => m_achievement = achievement;

    /// <summary>Shows the rest of the text at once.</summary>
    public void OnHurry() => m_typeWriter.OrNull()?.Finish();

    /// <summary>Claims the page's reward. The button stays enabled, so that the player can try again after a refusal.</summary>
    public void OnConfirm()
    {
        if (m_achievement is not { IsCompletion: true } page)
            return;
        AchievementManager.Instance!.Claim(page, answer =>
        {
            // The reward dialog calls this dialog's close callbacks.
            if (answer.DataAsset is { } reward && RewardDialog.Open(TextTable.Localization("ACHIEVEMENT_COLLECT_REWARD"), reward) is { } dialog)
            {
                dialog.AddCloseCallback(OnCloseCallback);
                OnCloseCallback = null;
            }
            if (this.Alive())
                Close();
        });
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_descLabel.Print("");
        m_confirmButton.Allow(false);
        m_typeWriter?.Finished.Add(() => m_confirmButton.Allow(m_started));
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_descLabel.Print(m_achievement?.Reference?.Comment ?? "");
        m_typeWriter.OrNull()?.ResetToBeginning();
        m_started = true;
        m_achievementInfo.OrNull()?.SetAchievement(m_achievement?.Reference);
    }
}
