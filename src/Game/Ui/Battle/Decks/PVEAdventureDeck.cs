using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// The deck of the campaign. A battle costs energy. If the episode's content must be downloaded first, its story is shown
/// meanwhile.
/// </summary>
public class PVEAdventureDeck : DeckDialog
{
    private Toggle? m_gold2xToggle, m_exp2xToggle;
    private Node? m_pveEventGold2x, m_pveEventExp2x;
    private StageBriefing? m_briefing;
    private bool m_navigatorHidden;

    /// <summary>Shows the episode's story while its content is downloaded, and requests the battle when the story is closed.</summary>
    public void ProcessStory()
    {
        if (m_stage is not { } stage || DialogManager.Open<EpisodeDialog>("EPISODE_DIALOG") is not { } story)
            return;
        story.SetInfo(stage.Episode + "_TITLE", stage.Episode + "_DESC", stage.Episode);
        story.AddCloseCallback(RequestIfOpen);
    }

    /// <summary>Not from the story on, because the battle is about to be requested.</summary>
    public override bool MayLeave => !m_navigatorHidden && base.MayLeave;

    protected override void OnStart()
    {
        base.OnStart();
        Mark(EBOOSTING_TYPE.CAMPAIGN_EXP_X2, m_pveEventExp2x, m_exp2xToggle);
        Mark(EBOOSTING_TYPE.CAMPAIGN_GAME_POINTS_X2, m_pveEventGold2x, m_gold2xToggle);

        static void Mark(EBOOSTING_TYPE type, Node? mark, Toggle? toggle)
        {
            var runs = PlayerManager.LocalPlayer?.IsBoosting(type) == true;
            mark.Reveal(runs);
            if (runs && toggle.Alive())
                toggle.Value = false;
        }
    }

    protected override List<Article>? GetRewardList() => m_stage is null ? null : StageInfo.GetRewardList(m_stage);

    protected override void UpdateStatus()
    {
        base.UpdateStatus();
        if (m_stage is not null)
            m_briefing.OrNull()?.Show(m_stage);
    }

    protected override bool Check()
    {
        if (!base.Check() || m_stage is not { } stage || !CheckEnergy() || !CheckRoom())
            return false;
        if (!AssetDownloader.IsValidInstance || !AssetDownloader.Instance!.IsAvailableUpdate(stage.Episode))
            return true;
        ClosePanel();
        LobbyNavigationDialog.Show(false);
        m_navigatorHidden = true;
        ProcessStory();
        return false;
    }

    protected override void Request()
    {
        base.Request();
        if (!HasBattlefield() || PlayerManager.LocalPlayer?.ActiveTeam is not { } team)
        {
            ComeBack();
            return;
        }
        ServerCall.Send((http, answer) => http.ReqPveStart(m_stage!, team, BoosterItemList, answer), () =>
        {
            IgawrksManager.Retention(Utils.Format("stage_start_{0}", m_stage!.Id));
            EnterToBattleField();
        }, () => OnRequestFailed(0), LaunchRefused);
    }

    protected override bool OnRequestFailed(int error)
    {
        ComeBack();
        return base.OnRequestFailed(error);
    }

    protected override void OnDestroy()
    {
        if (m_navigatorHidden)
            LobbyNavigationDialog.Show(true);
        base.OnDestroy();
    }

    /// <summary>Shows the deck again if the request after the story has failed.</summary>
    private void ComeBack()
    {
        if (!m_navigatorHidden)
            return;
        m_navigatorHidden = false;
        LobbyNavigationDialog.Show(true);
        OpenPanel();
    }
}
