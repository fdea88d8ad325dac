/*
 * Fills the lobby bar from the local player and opens the store dialogs from its buttons. OnStart
 * subscribes to bus messages and does a first fill; after that, a message redraws the money, the
 * item counts or the news marks. Energy is instead polled in each late update and written only
 * when the shown numbers change. Item icons and counts both start from a configuration key, which
 * FindItem turns into an item.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The bar of the lobby's pages. It also shows the player's money, marks news, and leads to the stores.</summary>
public class TopNavigationPanel : NavigationPanel
{
    private const string TravelItem = "SEG_SHIPMOVE_REQUIRED_ITEM_ID", BoostItem = "SEG_SHIPMOVE_REQUIRED_BOOSTITEM_ID";

    private Label? m_labelEnergyPoints, m_labelGamePoints, m_labelCashPoints, m_labelFriendshipPoints, m_labelTechPoints;
    private Node? m_notiMail, m_notiWhisper;
    private Label? m_labelFuelItemCount, m_labelBoostItemCount;
    private Sprite? m_spriteFuelItemCount, m_spriteBoostItemCount;
    /// <summary>
    /// No energy that is zero or more equals this pair, so the first UpdateTicket with a label and
    /// a charger writes the text.
    /// </summary>
    private (int Current, int Most) m_shownEnergy = (-1, -1);

    public void SetBackHome() => SetBackCall(OnHome);

    public void OnHome() => LobbyNavigationDialog.GoHome();

    public void OnSelectedRechargeGamePoints() => MainStoreDialog.Open(EPOINT_TYPE.GAME_POINTS, null);

    public void OnSelectedRechargeCashPoints() => MainStoreDialog.Open(EPOINT_TYPE.CASH_POINTS, null);

    public void OnSelectedItme() => TokenShopDialog.Open(EPOINT_TYPE.SGW_POINTS);

    public void OnSelectedRechargeEnergyPoints() => PurchaseDialog.OfferEnergy();

    public void OnUpdatePlayerInfo()
    {
        if (PlayerManager.LocalPlayer is { } player)
        {
            m_labelGamePoints.PrintNumber(player.GamePoints);
            m_labelCashPoints.PrintNumber(player.CashPoints);
            m_labelFriendshipPoints.PrintNumber(player.FriendshipPoints);
            m_labelTechPoints.PrintNumber(player.TechPoints);
        }
        UpdateTicket();
        UpdateItem();
    }

    public void OnUpdateNotiTags()
    {
        if (PlayerManager.LocalPlayer is null)
            return;
        // Either count is enough: no mail but two entries in NotiSystem still shows the mark.
        m_notiMail.Reveal(MailSystem.IsValidInstance && MailSystem.Instance!.Count > 0 || NotiSystem.IsValidInstance && NotiSystem.Instance!.Count > 0);
        m_notiWhisper.Reveal(ChannelManager.Instance.IsWhisper);
    }

    public void UpdateTicket()
    {
        // Leaves before m_shownEnergy changes, so a later call can still write the label once the
        // player's data is there.
        if (!m_labelEnergyPoints.Alive() || PlayerManager.LocalPlayer?.EnergyCharger is not { } energy)
            return;
        // The casts drop fractions: going from 41.2 to 41.9 gives 41 twice and leaves the label
        // alone, while 42 rewrites it.
        var now = ((int)energy.Current, (int)energy.Max);
        if (now == m_shownEnergy)
            return;
        m_shownEnergy = now;
        m_labelEnergyPoints.Text = Utils.Format("{0:n0}/{1:n0}", now.Item1, now.Item2);
    }

    public void UpdateItem()
    {
        m_labelFuelItemCount.PrintNumber(CountOf(TravelItem));
        m_labelBoostItemCount.PrintNumber(CountOf(BoostItem));
    }

    protected override void OnStart()
    {
        base.OnStart();
        Bus.Listen(Message.UPDATE_ASSETS, OnUpdatePlayerInfo);
        Bus.Listen(Message.UPDATE_ITEM_LIST, UpdateItem);
        Bus.Listen(Message.NEWS_STATUS_UPDATED, OnUpdateNotiTags);
        Bus.Listen(Message.WHISPER_NOTI_UPDATED, OnUpdateNotiTags);
        if (m_spriteFuelItemCount.Alive() && FindItem(TravelItem) is { } travel)
            IconTable.SetIconToUISprite(m_spriteFuelItemCount, travel);
        if (m_spriteBoostItemCount.Alive() && FindItem(BoostItem) is { } boost)
            IconTable.SetIconToUISprite(m_spriteBoostItemCount, boost);
        // The messages report only later changes, so the first values are drawn here.
        OnUpdatePlayerInfo();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        OnUpdateNotiTags();
    }

    protected override void OnLateUpdate() => UpdateTicket();

    /// <summary>
    /// Gives an empty text while Configure is not registered; FindItem takes that as no item and
    /// skips the table.
    /// </summary>
    private static string Constant(string key) => Configure.IsRegistered ? Configure.Instance.GetString(key, "") : "";

    private static Item? FindItem(string key) => ItemTable.IsRegistered && Constant(key) is { Length: > 0 } id ? ItemTable.Instance.Find(id) : null;

    /// <summary>
    /// Counts by the key of the item found. An unknown item, an item without a key or a missing
    /// local player gives 0.
    /// </summary>
    private static uint CountOf(string key) =>
        FindItem(key) is { Key: { } id } ? PlayerManager.LocalPlayer?.Inventory.CountWithRef(id) ?? 0 : 0;
}
