using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The deck of the campaign: it costs energy, and an episode's first visit begins with its story.</summary>
public partial class PVEAdventureDeck : DeckDialog
{
    private Label? m_energyLabel;
    private Toggle? m_gold2xToggle, m_exp2xToggle;
    private Node? m_pveEventGold2x, m_pveEventExp2x;
    private bool m_navigatorHidden;

    private static int CurrentEnergy => (int)(PlayerManager.LocalPlayer?.EnergyCharger?.Current ?? 0);

    /// <summary>However the story ends, the battle is asked for.</summary>
    public void ProcessStory()
    {
        if (m_stage is not { } stage || DialogManager.Open<EpisodeDialog>("EPISODE_DIALOG") is not { } story)
            return;
        story.SetInfo(stage.Episode + "_TITLE", stage.Episode + "_DESC", stage.Episode);
        story.AddCloseCallback(Request);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Mark(EBOOSTING_TYPE.CAMPAIGN_EXP_X2, m_pveEventExp2x, m_exp2xToggle);
        Mark(EBOOSTING_TYPE.CAMPAIGN_GAME_POINTS_X2, m_pveEventGold2x, m_gold2xToggle);

        static void Mark(EBOOSTING_TYPE type, Node? mark, Toggle? toggle)
        {
            var runs = PlayerManager.LocalPlayer?.IsBoosting(type) == true;
            mark.OrNull()?.SetActive(runs);
            if (runs && toggle.Alive())
                toggle.Value = false;
        }
    }

    protected override List<Article>? GetRewardList() => m_stage is null ? null : StageRewardTable.Instance.GetRewardList(m_stage.Reward);

    protected override void UpdateStatus()
    {
        base.UpdateStatus();
        if (!m_energyLabel.Alive())
            return;
        var cost = m_stage?.Energy ?? 0;
        m_energyLabel.Text = Utils.Format("{0:n0}", cost);
        m_energyLabel.Color = CurrentEnergy < cost ? new Color(0.72f, 0.06f, 0.03f) : new Color(0.137f, 0.075f, 0.012f);
    }

    protected override bool Check()
    {
        if (!base.Check() || m_stage is not { } stage || PlayerManager.LocalPlayer is not { } player)
            return false;
        if (CurrentEnergy < stage.Energy)
        {
            DialogManager.Notice("NOT_ENOUGH_ENERGY_POINTS", OfferEnergy);
            return false;
        }
        if (player.CharacterInventory.Count >= player.CharInvenSize)
        {
            DialogManager.OptionalMessage("NOT_ENOUGH_SPACE_FOR_UNIT_TO_RECEIVE_REWARD", () => LobbyNavigationDialog.OpenPage("Hangar", null));
            return false;
        }
        if (player.Inventory.Count >= player.ItemInvenSize)
        {
            DialogManager.OptionalMessage("NOT_ENOUGH_SPACE_FOR_ITEM_TO_RECEIVE_REWARD", () => LobbyNavigationDialog.OpenPage("Inventory", null));
            return false;
        }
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
        HttpNetworkManager.Instance?.ReqPveStart(m_stage!, team, BoosterItemList, result =>
        {
            if (!result.isSuccess)
            {
                OnRequestFailed(0);
                return;
            }
            IgawrksManager.Retention(Utils.Format("stage_start_{0}", m_stage!.Id));
            EnterToBattleField();
        });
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

    /// <summary>After a story that led to no battle the deck is whole again.</summary>
    private void ComeBack()
    {
        if (!m_navigatorHidden)
            return;
        m_navigatorHidden = false;
        LobbyNavigationDialog.Show(true);
        OpenPanel();
    }

    /// <summary>Energy for crystals; whoever leaves that gets to see the free way.</summary>
    private static void OfferEnergy()
    {
        if (!GoogleMobileAdsManager.IsValidInstance || !LobbyWays.IsBuilt("PURCHASE_DIALOG"))
            return;
        var store = Manager.GetSystem<Store>();
        if (store?.Find(Configure.Instance.GetString("ENERGY_TICKET_PRODUCT_ID", "")) is not { IsPurchasable: true } product)
        {
            DialogManager.Notice("CAN_NOT_PURCHASE_NOW");
            return;
        }
        if (DialogManager.Open<PurchaseDialog>("PURCHASE_DIALOG") is not { } purchase)
            return;
        purchase.SetProduct(product, true);
        purchase.OnCloseCallback += OfferFree;
        purchase.OnPurchaseCall += () => purchase.OnCloseCallback -= OfferFree;
        purchase.OnLakeOfCashCall += () => purchase.OnCloseCallback -= OfferFree;
        purchase.OnCashMoveCancelCall += OfferFree;

        void OfferFree()
        {
            var id = Configure.Instance.GetString("ENERGY_TICKET_PRODUCT_ID_FREE", "");
            if (id.Length > 0 && store.Find(id) is { } free)
                DialogManager.Open<PurchaseDialog>("PURCHASE_DIALOG")?.SetProduct(free, false);
        }
    }
}
