/*
 * Shows the store's current offers as cards and keeps a countdown to their expiry. OnOpened asks
 * GeneralStore for the list, and the answer reaches OnUpdateList, which starts Build to replace
 * the cards. OnLateUpdate drives the countdown and asks for a new list once the time has passed.
 * The two early refreshes, paid or by clip, go through ForTheseOffers and end in OnRefreshed,
 * which builds the cards again. The back key is locked in OnCreate, so each path must unlock it:
 * an answer, a missing store or OnDisable.
 */
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The market. The player can get new offers early for crystals or by watching a clip.</summary>
public class GeneralStoreDialog : Dialog
{
    private const EWATCHAD_TYPE Clip = EWATCHAD_TYPE.WATCHAD_TYPE_RESETGENERALPRODUCT;

    private ScrollView? m_scrollView;
    private Grid? m_grid;
    private Node? m_itemTemplate;

    /// <summary>Shown when the offers could not be fetched.</summary>
    private Node? m_failedGuide;
    private Label? m_refreshTime;
    private Button? m_refreshButton;
    private Cost? m_refreshCost;
    private ClipCountdown? m_clip;
    private GeneralStore? m_generalStoreSystem;

    /// <summary>The refresh time for which new offers have already been requested.</summary>
    private DateTime m_renewedTime;
    /// <summary>
    /// The start value differs from the first computed value, so the first call of
    /// UpdateRefreshTime writes the label.
    /// </summary>
    private int m_shownSeconds = int.MinValue;
    private Routine? m_building;

    private static int MostRefreshes => Configure.Instance.GetInteger("GENERAL_STORE_MAX_REFRESH", 10);

    public void OnUpdateList(bool isRefreshed)
    {
        // The answer comes later, when the dialog may already be destroyed or closing. OnDisable
        // unlocks the back key in that case.
        if (!this.Alive() || IsClosing)
            return;
        DialogManager.AllowBackKey(true);
        m_failedGuide.Reveal(!isRefreshed);
        m_scrollView.Reveal(isRefreshed);
        m_refreshCost.OrNull()?.SetCost(m_generalStoreSystem?.RefreshCost ?? 0, EPOINT_TYPE.CASH_POINTS);
        if (!isRefreshed)
            return;
        // A second answer may come while Build waits for its frame. Without the stop, both runs
        // would add their cards to the grid.
        m_building?.Stop();
        m_building = Run(Build());
    }

    /// <summary>Updates the marks of the offers that were bought.</summary>
    public void OnRefreshList()
    {
        // Called when the reward dialog closes, by which time this dialog or its grid may be gone.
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
        // With a limit of 10 and 3 paid refreshes, 7 are left; at 10 paid the player gets only the
        // message.
        var left = MostRefreshes - (int)store.ImmRefreshCount;
        if (left <= 0)
        {
            DialogManager.Message("GENERAL_STORE_REFRESH_GUIDE");
            return;
        }
        DialogManager.ConsumeMessageIndirect(Question(left, store.ImmRefreshCount, MostRefreshes), EPOINT_TYPE.CASH_POINTS, store.RefreshCost, ForTheseOffers(() =>
        {
            // The balance is checked when the player agrees, not when the question opens, because
            // it may have changed in between.
            if (PlayerManager.LocalPlayer?.HaveAsset(EPOINT_TYPE.CASH_POINTS, store.RefreshCost) == true)
                store.Refresh(1, OnRefreshed);
            else
                DialogManager.Message("NOT_ENOUGH_CASH_POINTS");
        }));
    }

    public void OnRefreshAd()
    {
        if (PlayerManager.LocalPlayer?.GetAdInfo(Clip) is not { } ads)
            return;
        // A maximum of 0 skips this limit. With a maximum of 5, the fifth view is the last that
        // passes.
        if (ads.m_viewMaxCount != 0 && ads.m_viewCount >= ads.m_viewMaxCount)
        {
            DialogManager.Message("GENERAL_STORE_REFRESH_GUIDE");
            return;
        }
        DialogManager.OptionalMessageIndirect(Question((long)ads.m_viewMaxCount - ads.m_viewCount, ads.m_viewCount, ads.m_viewMaxCount), ForTheseOffers(() =>
        {
            if (GoogleMobileAdsManager.IsValidInstance)
                GoogleMobileAdsManager.Instance!.ShowRewardBasedVideo(() => m_generalStoreSystem?.Refresh(0, isRefreshed =>
                {
                    // The counters are requested whether or not the refresh was accepted.
                    ClipCountdown.RequestCounters(Clip);
                    OnRefreshed(isRefreshed);
                }), null);
        }));
    }

    public void UpdateAdInfo()
    {
        if (PlayerManager.LocalPlayer?.GetAdInfo(Clip) is { } ads)
            m_clip.OrNull()?.Show(ads.m_endTime, Utils.Format("{0}\n{1:0}/{2:0}", TextTable.Localization("GENRAL_SHOP_REFRESH"), ads.m_viewCount, ads.m_viewMaxCount));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_itemTemplate.Reveal(false);
        m_failedGuide.Reveal(false);
        DialogManager.AllowBackKey(false);
        m_generalStoreSystem = Manager.GetSystem<GeneralStore>();
        Bus.Listen(Message.AD_WATCH_LIST, UpdateAdInfo);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateRefreshTime();
        ClipCountdown.RequestCounters(Clip);
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        // Without a store no answer would ever come, so the back key is unlocked here.
        if (m_generalStoreSystem is { } store)
            store.UpdateList(OnUpdateList);
        else
            DialogManager.AllowBackKey(true);
    }

    protected override void OnLateUpdate() => UpdateRefreshTime();

    protected override void OnDisable()
    {
        DialogManager.AllowBackKey(true); // the dialog may close, or a page may cover it, before the offers arrive
        base.OnDisable();
    }

    private IEnumerator<Wait> Build()
    {
        if (!m_grid.Alive() || !m_itemTemplate.Alive() || m_generalStoreSystem is not { } store)
            yield break;
        // Blocks another refresh while the cards are replaced. If this run is stopped at the wait,
        // the button stays blocked until the next run reaches its end.
        m_refreshButton.Allow(false);
        foreach (var card in m_grid.Node.GetAllBelow<GeneralProductInfo>())
            card.Node.Destroy();
        yield return Wait.Frame;
        // Read after the wait, so that the cards show what the store holds now and not what it
        // held a frame ago.
        var offers = store.ProductList;
        for (var i = 0; i < offers.Count; i++)
        {
            var node = m_itemTemplate.Clone(m_grid.Node, Utils.Format("Product {0:00}", i));
            node.SetActive(true);
            node.Get<GeneralProductInfo>()?.SetProduct(offers[i], OnPurchase);
        }
        m_grid.Reposition();
        m_scrollView.OrNull()?.ResetPosition();
        m_refreshButton.Allow(true);
    }

    private void OnRefreshed(bool isRefreshed)
    {
        if (isRefreshed)
            DialogManager.Notice("GENERAL_STORE_REFRESH_COMPLETED");
        // Passes true even after a refusal, so the offers the store still holds are shown again in
        // place of the failure guide.
        OnUpdateList(true);
    }

    /// <summary>An answer to a question about the present offers. It does nothing when others came while the player was asked.</summary>
    private Action ForTheseOffers(Action order)
    {
        // The refresh time identifies the set of offers. It is read when the question is asked and
        // compared when the player answers.
        var end = m_generalStoreSystem?.NextRefreshTime;
        return () =>
        {
            if (m_generalStoreSystem?.NextRefreshTime == end)
                order();
            else
                DialogManager.Notice("GENERAL_STORE_REFRESH_COMPLETED");
        };
    }

    private void UpdateRefreshTime()
    {
        if (!m_refreshTime.Alive())
            return;
        var isKnown = m_generalStoreSystem is { IsPrepared: true };
        // The cast cuts toward zero: -0.9 gives 0 and -1.2 gives -1, so a list counts as expired
        // only a full second after its end. The unknown case gives int.MaxValue, which leaves the
        // method before the store is used below.
        var seconds = isKnown ? (int)(m_generalStoreSystem!.NextRefreshTime - UCTime.Now).TotalSeconds : int.MaxValue;
        if (seconds == m_shownSeconds)
            return;
        m_shownSeconds = seconds;
        m_refreshTime.Text = isKnown ? TextTable.MakeTimeText(Math.Max(0, seconds)) : "-";
        if (seconds >= 0 || m_renewedTime == m_generalStoreSystem!.NextRefreshTime)
            return;
        // Set before the request, so that each refresh time is asked for once. If the request
        // fails, NextRefreshTime stays the same and later frames do not repeat it.
        m_renewedTime = m_generalStoreSystem.NextRefreshTime; // the offers shown have expired
        m_generalStoreSystem.UpdateList(OnUpdateList);
    }

    private static string Question(long left, uint count, long most) =>
        TextTable.Format("GENERAL_STORE_REFRESH_MESSAGE", left, count, most);
}
