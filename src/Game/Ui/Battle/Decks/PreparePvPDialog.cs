/*
 * Holds the mode and stage from SetStageInfo until OnEnter opens the matching deck, so
 * SetStageInfo must run first.
 */
using OVMod.Data;
using OVMod.UI;

namespace KW.UI;

/// <summary>Shows the active team, then opens the deck of an arena.</summary>
public class PreparePvPDialog : Dialog
{
    private LocalTeamInfoPanel? m_teamInfoPanel;
    private string m_gameMode = "";
    private Stage? m_stage;

    public void SetStageInfo(string gameMode, Stage? stage)
    {
        (m_gameMode, m_stage) = (gameMode, stage);
        UpdateInfo();
    }

    /// <summary>
    /// Mode "X" opens "DECK_X_DIALOG"; passing the stage on also reserves it in Play.Stage, which
    /// this dialog itself leaves untouched.
    /// </summary>
    public void OnEnter() => DialogManager.Open<DeckDialog>($"DECK_{m_gameMode}_DIALOG")?.SetStageInfo(m_stage);

    protected virtual void DeployActiveTeam() => m_teamInfoPanel.Reveal(OVMod.PlayerManager.LocalPlayer?.ActiveTeam is not null);

    protected virtual void UpdateInfo() => SetCaption(m_caption = m_stage?.Title ?? "");

    protected override void OnPrepareToOpen()
    {
        base.OnPrepareToOpen();
        DeployActiveTeam();
    }
}
