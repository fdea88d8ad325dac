using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Three wheels of fortune. The server draws the prize; the wheel only stops at it.</summary>
public class RouletteRewardDialog : Dialog
{
    private const string Price = "WATCHAD_ROULETTE_CASH_POINTS";

    private static readonly Color s_on = new(1, 1, 1), s_off = new(0.5f, 0.5f, 0.5f);

    private ArticleInfo[] m_rewardInfo = [];
    private Node? m_roulette;
    private Button? m_adsBtn;
    private Label? m_cashLabel, m_adsLabel;
    private Node[] m_rouletteNoti = [];
    private int m_rouletteCount = 6;
    private float m_roulettestart0ffset = -90, m_rotSpeed = 6, m_timeSpeed = 2;

    private EWATCHAD_TYPE m_tab = EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE0;
    private List<RouletteReward> m_Rewards = [];
    private uint m_viewCount, m_viewMaxCount;
    private DateTime m_endRewardTime;
    private bool m_bTimeUpdate, m_bStart;
    private float m_rotAngle, m_deltaTime;
    private int m_shownSeconds;
    private Action? m_endCall;

    public void OnTab0() => Choose(EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE0);

    public void OnTab1() => Choose(EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE1);

    public void OnTab2() => Choose(EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE2);

    public void SendAdInfo() => HttpNetworkManager.Instance?.ReqRecvWatchadReward(m_tab, 0, 0, null);

    public void UpdateAdInfo()
    {
        UpdateNoti();
        SetInfo(m_tab);
    }

    public void UpdateNoti()
    {
        for (var i = 0; i < m_rouletteNoti.Length && i < 3; i++)
            m_rouletteNoti[i].SetActive(PlayerManager.LocalPlayer?.GetAdInfo(EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE0 + i) is { } ads
                && ads.m_endTime <= UCTime.Now && ads.m_viewCount < ads.m_viewMaxCount);
    }

    public void SetInfo(EWATCHAD_TYPE type)
    {
        if (PlayerManager.LocalPlayer is not { } player || player.GetAdInfo(type) is not { } ads)
        {
            Close();
            return;
        }
        (m_viewCount, m_viewMaxCount, m_endRewardTime) = (ads.m_viewCount, ads.m_viewMaxCount, ads.m_endTime);
        var isLeft = m_viewCount < m_viewMaxCount;
        m_bTimeUpdate = isLeft && UCTime.Now < m_endRewardTime;
        m_shownSeconds = -1;
        if (m_bTimeUpdate)
            ShowWait();
        else
            ShowClips(Utils.Format("{0:0}/{1:0}", m_viewCount, m_viewMaxCount), isLeft);
        m_Rewards = RouletteRewardTable.Instance.GetList((uint)type, player.Level);
        for (var i = 0; i < m_rewardInfo.Length; i++)
        {
            m_rewardInfo[i].Node.SetActive(i < m_Rewards.Count);
            if (i < m_Rewards.Count)
                m_rewardInfo[i].SetArticle(m_Rewards[i].GetReward, m_Rewards[i].Min);
        }
    }

    public void OnViewAd()
    {
        if (!m_bTimeUpdate && !m_bStart && GoogleMobileAdsManager.IsValidInstance)
            GoogleMobileAdsManager.Instance!.ShowRewardBasedVideo(() => SendReward(0), null);
    }

    public void OnCash()
    {
        if (m_bStart)
            return;
        if (PlayerManager.LocalPlayer?.HaveAsset(EPOINT_TYPE.CASH_POINTS, Configure.Instance.GetInteger(Price, 0)) == true)
            SendReward(1);
        else
            DialogManager.Notice("NOT_ENOUGH_CASH_POINTS");
    }

    public void SendReward(byte bCash) => HttpNetworkManager.Instance?.ReqRecvWatchadReward(m_tab, bCash, 1, result =>
    {
        if (!result.isSuccess || result is not SAssetRecv { DataAsset: { } reward } || PlayerManager.LocalPlayer?.GetAdInfo(m_tab) is not { } ads)
        {
            DialogManager.Notice("REWARD_REFUSED");
            return;
        }
        if (this.Alive())
            StartRoulette(ads.m_reward, ShowReward);
        else
            ShowReward();

        void ShowReward() => RewardDialog.Open(TextTable.Localization("ROULETTE_REWARD_POP"), reward);
    });

    public void StartRoulette(uint id, Action? endCall)
    {
        (m_endCall, m_deltaTime) = (endCall, 0);
        var index = m_Rewards.Count == 0 ? 0 : m_Rewards.FindIndex(prize => prize.Id == id);
        if (index < 0)
        {
            End();
            return;
        }
        var field = 360f / m_rouletteCount;
        m_rotAngle = -field * (index + Random.Shared.NextSingle()) + m_roulettestart0ffset - m_rotSpeed * 360;
        m_bStart = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (m_cashLabel.Alive())
            m_cashLabel.Text = Configure.Instance.GetString(Price, "");
        Bus.Listen(Message.AD_WATCH_LIST, UpdateAdInfo);
    }

    protected override void OnDestroy()
    {
        End(); // what was won is shown, however early the wheel is left
        base.OnDestroy();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (m_bStart)
            Turn();
        if (!m_bTimeUpdate)
            return;
        if (UCTime.Now >= m_endRewardTime)
            SetInfo(m_tab);
        else
            ShowWait();
    }

    private void Choose(EWATCHAD_TYPE wheel)
    {
        if (Toggle.Current is not { Value: true })
            return;
        m_tab = wheel;
        SendAdInfo();
    }

    /// <summary>The prizes stay upright.</summary>
    private void Turn()
    {
        m_deltaTime += GameTime.Delta;
        var share = Math.Min(m_deltaTime / m_timeSpeed, 1);
        if (m_roulette.Alive())
            m_roulette.Euler = new Vector3(0, 0, share * m_rotAngle);
        foreach (var prize in m_rewardInfo)
            prize.Node.Euler = new Vector3(0, 0, -share * m_rotAngle);
        if (share < 1)
            return;
        m_bStart = false;
        End();
    }

    private void End()
    {
        var call = m_endCall;
        m_endCall = null;
        call?.Invoke();
    }

    private void ShowWait()
    {
        var left = Math.Max(0, (int)Math.Ceiling((m_endRewardTime - UCTime.Now).TotalSeconds));
        if (left == m_shownSeconds)
            return;
        m_shownSeconds = left;
        ShowClips(Utils.Format("{0:00}:{1:00}", left / 60, left % 60), false);
    }

    private void ShowClips(string text, bool canWatch)
    {
        if (m_adsLabel.Alive())
            (m_adsLabel.Text, m_adsLabel.Color) = (text, canWatch ? s_on : s_off);
        if (m_adsBtn.Alive())
            m_adsBtn.Enabled = canWatch;
    }
}
