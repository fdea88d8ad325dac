using OVMod.Engine.Ui;
using OVMod.Network;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The market: offers that change by themselves, or sooner for crystals or a watched clip.</summary>
public class GeneralStoreDialog : Dialog
{
    private const EWATCHAD_TYPE Clip = EWATCHAD_TYPE.WATCHAD_TYPE_RESETGENERALPRODUCT;

    private ScrollView? m_scrollView;
    private Grid? m_grid;
    private Node? m_itemTemplate;
    private Label? m_refreshTime, m_adsLabel;
    private Button? m_refreshButton, m_adsBtn;
    private GeneralStore? m_generalStoreSystem;
    private bool m_updateAdTime;
    private DateTime m_adEndTime;
    private int m_shownSeconds = int.MinValue, m_shownWait = -1;
    private Routine? m_building;

    private static int MostRefreshes => Configure.Instance.GetInteger("GENERAL_STORE_MAX_REFRESH", 10);

    public void OnUpdateList(bool isRefreshed)
    {
        if (!this.Alive() || IsClosing)
            return;
        EnableBack();
        m_building?.Stop();
        m_building = Run(Build());
    }

    /// <summary>What has been bought is marked.</summary>
    public void OnRefreshList()
    {
        if (!this.Alive() || !m_grid.Alive())
            return;
        foreach (var card in m_grid.Node.GetAllBelow<GeneralProductInfo>())
            card.UpdateInfo();
    }

    public void OnPurchase(CGeneralProduct product) => m_generalStoreSystem?.Purchase(product, OnRefreshList);

    public void OnRefresh()
    {
        if (m_generalStoreSystem is not { } store)
            return;
        var left = MostRefreshes - (int)store.ImmRefreshCount;
        if (left <= 0)
        {
            DialogManager.Message("GENERAL_STORE_REFRESH_GUIDE");
            return;
        }
        DialogManager.ConsumeMessageIndirect(Question(left, store.ImmRefreshCount, MostRefreshes), EPOINT_TYPE.CASH_POINTS, store.RefreshCost, () =>
        {
            if (PlayerManager.LocalPlayer?.HaveAsset(EPOINT_TYPE.CASH_POINTS, store.RefreshCost) == true)
                store.Refresh(1, OnRefreshed);
            else
                DialogManager.Message("NOT_ENOUGH_CASH_POINTS");
        });
    }

    public void OnRefreshAd()
    {
        if (PlayerManager.LocalPlayer?.GetAdInfo(Clip) is not { } ads)
            return;
        if (ads.m_viewMaxCount != 0 && ads.m_viewCount >= ads.m_viewMaxCount)
        {
            DialogManager.Message("GENERAL_STORE_REFRESH_GUIDE");
            return;
        }
        DialogManager.OptionalMessageIndirect(Question((long)ads.m_viewMaxCount - ads.m_viewCount, ads.m_viewCount, ads.m_viewMaxCount), () =>
        {
            if (GoogleMobileAdsManager.IsValidInstance)
                GoogleMobileAdsManager.Instance!.ShowRewardBasedVideo(() => m_generalStoreSystem?.Refresh(0, isRefreshed =>
                {
                    AskForClips();
                    OnRefreshed(isRefreshed);
                }), null);
        });
    }

    public void UpdateAdInfo()
    {
        m_updateAdTime = false;
        if (PlayerManager.LocalPlayer?.GetAdInfo(Clip) is not { } ads)
            return;
        m_adEndTime = ads.m_endTime;
        m_updateAdTime = UCTime.Now < m_adEndTime;
        m_shownWait = -1;
        if (m_adsBtn.Alive())
            m_adsBtn.Enabled = !m_updateAdTime;
        if (m_updateAdTime)
            ShowWait();
        else
            ShowClips(Utils.Format("{0}\n{1:0}/{2:0}", TextTable.Localization("GENRAL_SHOP_REFRESH"), ads.m_viewCount, ads.m_viewMaxCount), new Color(1, 1, 1));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_itemTemplate.Reveal(false);
        if (DialogManager.IsValidInstance)
            DialogManager.Instance!.EnableBackProcess = false;
        m_generalStoreSystem = Manager.GetSystem<GeneralStore>();
        Bus.Listen(Message.AD_WATCH_LIST, UpdateAdInfo);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateRefreshTime();
        AskForClips();
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        if (m_generalStoreSystem is { } store)
            store.UpdateList(OnUpdateList);
        else
            EnableBack();
    }

    protected override void OnLateUpdate()
    {
        UpdateRefreshTime();
        if (!m_updateAdTime)
            return;
        if (UCTime.Now < m_adEndTime)
            ShowWait();
        else
            UpdateAdInfo();
    }

    protected override void OnDestroy()
    {
        EnableBack(); // it may close before its offers are there
        base.OnDestroy();
    }

    private IEnumerator<Wait> Build()
    {
        if (!m_grid.Alive() || !m_itemTemplate.Alive() || m_generalStoreSystem is not { } store)
            yield break;
        EnableRefresh(false);
        foreach (var card in m_grid.Node.GetAllBelow<GeneralProductInfo>())
            card.Node.Destroy();
        yield return Wait.Frame;
        var offers = store.ProductList;
        for (var i = 0; i < offers.Count; i++)
        {
            var node = m_itemTemplate.Clone(m_grid.Node, Utils.Format("Product {0:00}", i));
            node.SetActive(true);
            node.Get<GeneralProductInfo>()?.SetProduct(offers[i], OnPurchase);
        }
        m_grid.Reposition();
        m_scrollView.OrNull()?.ResetPosition();
        EnableRefresh(true);
    }

    private void OnRefreshed(bool isRefreshed)
    {
        DialogManager.Notice(isRefreshed ? "GENERAL_STORE_REFRESH_COMPLETED" : "CAN_NOT_PURCHASE_NOW");
        OnUpdateList(isRefreshed);
    }

    private void UpdateRefreshTime()
    {
        if (!m_refreshTime.Alive())
            return;
        var isKnown = m_generalStoreSystem is { IsPrepared: true };
        var seconds = isKnown ? (int)(m_generalStoreSystem!.NextRefreshTime - UCTime.Now).TotalSeconds : int.MaxValue;
        if (seconds == m_shownSeconds)
            return;
        m_shownSeconds = seconds;
        m_refreshTime.Text = isKnown ? TextTable.MakeTimeText(Math.Max(0, seconds)) : "-";
        if (seconds == -1) // the server sells these offers no longer
            m_generalStoreSystem!.UpdateList(OnUpdateList);
    }

    private void ShowWait()
    {
        var left = Math.Max(0, (int)Math.Ceiling((m_adEndTime - UCTime.Now).TotalSeconds));
        if (left == m_shownWait)
            return;
        m_shownWait = left;
        ShowClips(Utils.Format("{0:00}:{1:00}", left / 60, left % 60), new Color(0.5f, 0.5f, 0.5f));
    }

    private void ShowClips(string text, Color color)
    {
        if (m_adsLabel.Alive())
            (m_adsLabel.Text, m_adsLabel.Color) = (text, color);
    }

    private void EnableRefresh(bool enable)
    {
        if (m_refreshButton.Alive())
            m_refreshButton.Enabled = enable;
    }

    private static void AskForClips() => HttpNetworkManager.Instance?.ReqRecvWatchadReward(Clip, 0, 0, null);

    private static void EnableBack()
    {
        if (DialogManager.IsValidInstance)
            DialogManager.Instance!.EnableBackProcess = true;
    }

    private static string Question(long left, uint count, long most) =>
        TextTable.Format("GENERAL_STORE_REFRESH_MESSAGE", left, count, most);
}
