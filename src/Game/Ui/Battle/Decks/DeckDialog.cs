using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The last look at team and stage; the fight button is here.</summary>
public abstract partial class DeckDialog : Dialog
{
    protected Stage? m_stage;
    protected Label? m_labelTitle, m_labelMission;
    protected Button? m_fightButton;

    protected DeckRewardListPanel? m_rewardListPanel;

    private bool m_isDownload;

    /// <summary>What the player uses up for this battle.</summary>
    public List<Instance.Item> BoosterItemList { get; } = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_CHARACTER_FORMATION, PrepareFirst);
        if (Scene.Play.Stage is { } reserved)
            SetStageInfo(reserved);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateStatus();
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        PrepareFirst();
    }

    private void PrepareFirst() => PrepareCharacter(PlayerManager.LocalPlayer?.ActiveTeam?.GetMember(0));

    public virtual void SetStageInfo(Stage? stage)
    {
        m_stage = stage;
        SetCaption(stage?.Title ?? "");
        Scene.Play.Stage = stage;
    }

    public override void OnBack()
    {
        Configure.LastPlayMode = null;
        Scene.Play.Stage = null;
        Bus.Send(Message.CLEAR_PREPARED_CHARACTER);
        base.OnBack();
    }

    /// <summary>The fight button.</summary>
    public void OnEnter()
    {
        if (!Check() || m_isDownload)
            return;
        if (m_stage is { Episode.Length: > 0 } stage && AssetDownloader.IsValidInstance && AssetDownloader.Instance!.IsAvailableUpdate(stage.Episode)
            && DialogManager.OpenUpdateDialog() is { } update)
        {
            m_isDownload = true;
            update.Download(stage.Episode, () =>
            {
                m_isDownload = false;
                Request();
            });
        }
        else
            Request();
    }

    public void OnSelectedHangar() => LobbyNavigationDialog.OpenPage("Hangar", null);

    /// <summary>Says what still stands against a fight.</summary>
    protected virtual bool Check()
    {
        var team = PlayerManager.LocalPlayer?.ActiveTeam;
        if (team is not { IsValidMember: true })
            DialogManager.Message("THE_TEAM_SETTINGS_ARE_INCORRECT");
        else if (m_stage?.DecDurabiliy > 0 && !team.IsValidDurability)
            DialogManager.Message("REPAIRS_ARE_NEEDED");
        else
            return true;
        return false;
    }

    /// <summary>Asks the server for the battle.</summary>
    protected abstract void Request();

    protected virtual void EnterToBattleField()
    {
        ClosePanel();
        PlayerManager.LocalPlayer?.TeamTable?.Prepare(m_stage);
        Bus.Send<Action?>(Message.ENTER_TO_FIELD, OnEnterCompleted);
    }

    protected virtual void OnEnterCompleted() { }

    /// <summary>Lets the player press the fight button.</summary>
    protected void ReadyToFight()
    {
        if (m_fightButton.Alive())
            m_fightButton.Enabled = true;
    }

    protected virtual void UpdateStatus()
    {
        if (m_labelTitle.Alive())
            m_labelTitle.Text = m_stage?.MissionTitle ?? "";
        if (m_labelMission.Alive())
            m_labelMission.Text = m_stage?.MissionDesc ?? "";
        m_rewardListPanel.OrNull()?.SetRewards(GetRewardList());
    }

    protected virtual List<Article> GetRewardList() => [];

    protected void PrepareCharacter(Instance.Character? unit) => Bus.Send(Message.UPDATE_PREPARED_CHARACTER, unit);
}
