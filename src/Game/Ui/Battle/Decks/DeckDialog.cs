using OVMod.Data;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.Scene;

namespace OVMod.UI;

/// <summary>
/// The screen before a battle. It shows the stage, its possible rewards, the team and the boosters. The fight button checks
/// the conditions, downloads the scene, asks the server for the battle and hands over to the lobby, which starts the launch.
/// </summary>
public abstract partial class DeckDialog : Dialog
{
    /// <summary>A booster slot.</summary>
    public sealed class BonusItem
    {
        [Names("tb_item")]
        public string m_id = "";
        public ItemInstanceInfo? m_info;
        public Label? m_countLabel;
        public Toggle? m_toggle;
    }

    protected const string LaunchRefused = "DECK_REFUSED";

    /// <summary>A booster that is not sold any more. Its slot is hidden.</summary>
    private const string RetiredItem = "CTKT2EBG1";

    protected StageInfo? m_stageInfo;
    protected LocalTeamInfoPanel? m_teamInfoPanel;
    protected ProgressBar[] m_durabilityBars = [];
    protected Button? m_fightButton;
    protected BonusItem[] m_bonusItems = [];
    protected DeckRewardListPanel? m_rewardListPanel;
    protected Instance.Team? m_curTeam;
    protected Stage? m_stage;
    private bool m_updatedPrepareCharacter, m_readyToFight = true, m_isDownload;

    /// <summary>True while a deck is open.</summary>
    public static bool IsActivated { get; private set; }

    /// <summary>The boosters chosen for this battle.</summary>
    public List<Instance.Item> BoosterItemList { get; } = [];

    /// <summary>True once the server has accepted the battle. The back button is disabled then, because it would clear the reserved stage.</summary>
    protected bool IsLeaving { get; set; }

    protected virtual bool ReadyToFight
    {
        get => m_readyToFight;
        set
        {
            m_readyToFight = value;
            m_fightButton.Allow(value);
        }
    }

    // ---------- called from outside ----------

    /// <summary>Sets the stage, which is reserved for the next battle at once.</summary>
    public virtual void SetStageInfo(Stage? stage)
    {
        m_stage = stage;
        m_caption = stage?.Title ?? "";
        SetCaption(m_caption);
        Play.Stage = stage;
        m_energyCost.OrNull()?.SetCost(stage?.Energy ?? 0, ETICKET_TYPE.ENERGY_TICKET);
    }

    public void SetTeam(Instance.Team? team) => m_curTeam = team;

    public virtual bool SelectInstantItem(string typeName, bool selected, bool withMsg) => true;

    public void RegisterBoosterItem(Instance.Item item)
    {
        if (BoosterItemList.Exists(known => known.Id == item.Id))
            return;
        BoosterItemList.Add(item);
        Logger.Trace("Register booster - " + item.Reference?.Name);
    }

    public void UnregisterBoosterItem(Instance.Item item)
    {
        if (BoosterItemList.RemoveAll(known => known.Id == item.Id) > 0)
            Logger.Trace("Unregister booster - " + item.Reference?.Name);
    }

    public void UpdateBonusItems()
    {
        foreach (var slot in m_bonusItems)
        {
            if (!slot.m_info.Alive())
                continue;
            slot.m_info.Node.SetActive(slot.m_id != RetiredItem);
            var owned = PlayerManager.LocalPlayer?.Inventory.FindWithRef(slot.m_id);
            if (owned is not null)
                slot.m_info.SetItem(owned);
            else
            {
                slot.m_info.SetItem(null);
                slot.m_info.SetDBItem(ItemTable.Instance.Find(slot.m_id), 0);
            }
            slot.m_countLabel.PrintNumber(owned?.Count ?? 0);
            if (owned is { Count: > 0 })
                continue;
            slot.m_toggle.OrNull()?.Set(false, quietly: true);
            BoosterItemList.RemoveAll(chosen => chosen.RefId == slot.m_id); // the last one was sold meanwhile
        }
    }

    public void UpdateRewards()
    {
        if (!m_rewardListPanel.Alive())
            return;
        var rewards = GetRewardList();
        m_rewardListPanel.Node.SetActive(rewards is not null);
        if (rewards is not null)
            m_rewardListPanel.SetRewards(rewards);
    }

    // ---------- buttons ----------

    public void OnEnter()
    {
        if (IsLeaving || !Check() || m_isDownload)
            return;
        if (m_stage is { } stage && AssetDownloader.IsValidInstance && AssetDownloader.Instance!.IsAvailableUpdate(stage.Episode)
            && DialogManager.OpenUpdateDialog() is { } update)
        {
            m_isDownload = true;
            update.Download(stage.Episode, RequestIfOpen);
            update.AddCloseCallback(() => m_isDownload = false);
            return;
        }
        Request();
    }

    /// <summary>Opens the hangar above the deck, so that its back button leads to the deck again, with the chosen boosters.</summary>
    public void OnSelectedHangar() => HangarDialog.Show();

    public void OnSelectedCharacter(object? card)
    {
        if ((card as Node)?.Get<CharInstanceInfo>()?.Instance is { } unit)
            CharacterInfoDialog.Show(unit, PlayerManager.LocalPlayer);
    }

    /// <summary>Called by the toggle of a booster. Selects the booster if the player owns one.</summary>
    public void OnSelectedBonusItem()
    {
        if (Toggle.Current is not { } toggle || Array.Find(m_bonusItems, slot => slot.m_toggle == toggle) is not { } slot)
            return;
        if (slot.m_info.OrNull()?.Instance is { Count: > 0 } item)
        {
            if (toggle.Value)
                RegisterBoosterItem(item);
            else
                UnregisterBoosterItem(item);
        }
        else if (toggle.Value)
        {
            toggle.Set(false, quietly: true);
            DialogManager.Message("DOES_NOT_HAVE_ITEM");
        }
    }

    public override bool MayLeave => !IsLeaving;

    public override void OnBack()
    {
        if (!MayLeave)
            return;
        Configure.LastPlayMode = null;
        Play.Stage = null;
        base.OnBack();
    }

    // ---------- steps that modes override ----------

    protected virtual Instance.Character? GetPrepareCharacter() => PlayerManager.LocalPlayer?.ActiveTeam?.GetMember(0);

    protected virtual void PrepareCharacter(Instance.Character? unit) => Bus.Send(Message.UPDATE_PREPARED_CHARACTER, unit);

    protected virtual void OnUpdateCharacterSkin(string character) => m_updatedPrepareCharacter = true;

    protected virtual void OnUpdateLocalPlayerCharacters()
    {
        m_updatedPrepareCharacter = !Node.IsActive;
        if (Node.IsActive)
            PrepareCharacter(PlayerManager.LocalPlayer?.ActiveTeam?.GetMember(0));
    }

    protected virtual void PrepareStage() { }

    /// <summary>The possible rewards; null hides the reward panel.</summary>
    protected virtual List<Article>? GetRewardList() => null;

    protected virtual void UpdateStatus()
    {
        m_stageInfo.OrNull()?.SetInfo(m_stage);
        UpdateRewards();
        UpdateBonusItems();
    }

    /// <summary>Follows what changes with time and with what is done on pages and in boxes above the deck.</summary>
    protected override void OnUpdate()
    {
        base.OnUpdate();
        for (var slot = 0; slot < m_durabilityBars.Length; slot++)
            m_durabilityBars[slot].Value = PlayerManager.LocalPlayer?.ActiveTeam?.GetMember(slot)?.DurabilityCharger.Percentage ?? 0;
    }

    /// <summary>Asks the server for the battle.</summary>
    protected virtual void Request() { }

    /// <summary>Does the same after a download, unless the deck was closed meanwhile.</summary>
    protected void RequestIfOpen()
    {
        if (this.Alive() && !IsClosing)
            Request();
    }

    /// <summary>Called after a refusal, about which the player has been told. A deck undoes its own changes here.</summary>
    protected virtual bool OnRequestFailed(int error) => false;

    /// <summary>Checks whether the team can fight. If not, shows the reason and returns false.</summary>
    protected virtual bool Check()
    {
        var team = PlayerManager.LocalPlayer?.ActiveTeam;
        if (team is not { IsValidMember: true })
        {
            DialogManager.Message("THE_TEAM_SETTINGS_ARE_INCORRECT");
            return false;
        }
        if (m_stage is { DecDurabiliy: > 0 } && team.WornMember is { } worn)
        {
            Prompt.Tell("REPAIRS_ARE_NEEDED", worn.Name);
            return false;
        }
        return true;
    }

    /// <summary>True when the stage's scene exists. Checked before the request, which costs energy or a ticket.</summary>
    protected bool HasBattlefield()
    {
        if (m_stage is { } stage && (Scenes.Exists(stage.Scene)
            || Assets.Exists(typeof(NodeTemplate), new AssetName(stage.Episode.Length > 0 ? stage.Episode.ToLowerInvariant() + "/scenes" : stage.Scene, stage.Scene))))
            return true;
        DialogManager.Notice("THIS_FEATURE_IS_NOT_YET_AVAILABLE");
        return false;
    }

    protected virtual void OnEnterCompleted() { }

    protected virtual void EnterToBattleField()
    {
        IsLeaving = m_stage is not null;
        ClosePanel();
        if (IsLeaving)
            PlayerManager.LocalPlayer?.TeamTable?.Prepare(m_stage);
        Bus.Send<Action?>(Message.ENTER_TO_FIELD, OnEnterCompleted);
    }

    // ---------- opening and closing ----------

    protected override void OnCreate()
    {
        base.OnCreate();
        IsActivated = true;
        Bus.Listen(Message.UPDATE_CHARACTER_FORMATION, OnUpdateLocalPlayerCharacters);
        Bus.Listen(Message.UPDATE_ITEM_LIST, UpdateBonusItems);
        Bus.Listen<string>(Message.UPDATE_CHARACTER_SKIN, OnUpdateCharacterSkin);
        if (Play.Stage is { } reserved)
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
        PrepareCharacter(GetPrepareCharacter());
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (!m_updatedPrepareCharacter)
            return;
        m_updatedPrepareCharacter = false;
        PrepareCharacter(PlayerManager.LocalPlayer?.ActiveTeam?.GetMember(0));
    }

    /// <summary>Takes the leader from the catapult again, however the deck is left. Only a launch still needs it there.</summary>
    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        if (!IsLeaving)
            Bus.Send(Message.CLEAR_PREPARED_CHARACTER);
    }

    protected override void OnDestroy()
    {
        IsActivated = false;
        base.OnDestroy();
    }
}
