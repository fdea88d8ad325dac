/*
 * Lets the player turn one of three prize wheels, for a watched clip or for cash points. A tab
 * picks the wheel, shows its prizes and asks for fresh clip counters, whose arrival runs
 * UpdateAdInfo. SendReward asks the server for the prize, StartRoulette works out the angle of the
 * field that holds it, and OnUpdate turns the wheel there frame by frame. End then runs the stored
 * callback, which opens the reward dialog. The reward is settled before the wheel moves; the spin
 * only shows it.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Three wheels of fortune. The server draws the prize; the wheel stops at it.</summary>
public class RouletteRewardDialog : Dialog
{
    /// <summary>The part of a field at each edge in which the wheel never stops.</summary>
    private const float Edge = 0.2f;

    private ArticleInfo[] m_rewardInfo = [];
    private Node? m_roulette;
    private ClipCountdown? m_clip;

    /// <summary>Shown when the wheel's clips of the day have been watched.</summary>
    private DayEnd? m_dayEnd;
    private Label? m_cashLabel;

    /// <summary>Covers the tabs during a spin, so that the player can't switch to another wheel.</summary>
    private Node? m_spinCover;
    private Node[] m_rouletteNoti = [];
    /// <summary>
    /// The number of fields on the wheel; 6 make each of them 60 degrees wide.
    /// </summary>
    private int m_rouletteCount = 6;
    /// <summary>
    /// Despite its name, m_rotSpeed counts the full turns before the stop, and m_timeSpeed is the
    /// length of a spin in the unit of GameTime.Delta.
    /// </summary>
    private float m_roulettestart0ffset = -90, m_rotSpeed = 6, m_timeSpeed = 2;

    private EWATCHAD_TYPE m_tab = EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE0;
    private List<RouletteReward> m_rewards = [];
    private bool m_bStart;
    private float m_startAngle, m_rotAngle, m_deltaTime;
    private Action? m_endCall;

    public void OnTab0() => Choose(EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE0);

    public void OnTab1() => Choose(EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE1);

    public void OnTab2() => Choose(EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE2);

    public void SendAdInfo() => ClipCountdown.RequestCounters(m_tab, "LIST_REFUSED");

    public void UpdateAdInfo()
    {
        UpdateNoti();
        SetInfo(m_tab);
    }

    public void UpdateNoti()
    {
        // This relies on the enum values of the three wheels following one another.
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
        m_clip.OrNull()?.Show(ads.m_endTime, TextTable.Format("WHEEL_CLIPS_TAKEN", ads.m_viewCount, ads.m_viewMaxCount), ads.m_viewCount < ads.m_viewMaxCount);
        m_dayEnd.Reveal(ads.m_viewCount >= ads.m_viewMaxCount);
        ShowPrizes(type, player.Level);
    }

    public void OnViewAd()
    {
        if (m_clip is not { IsWaiting: true } && !m_bStart && GoogleMobileAdsManager.IsValidInstance)
            GoogleMobileAdsManager.Instance!.ShowRewardBasedVideo(() => SendReward(0), null);
    }

    public void OnCash()
    {
        if (m_bStart)
            return;
        if (PlayerManager.LocalPlayer?.HaveAsset(EPOINT_TYPE.CASH_POINTS, Prices.WheelTurn) == true)
            SendReward(1);
        else
            DialogManager.Notice("NOT_ENOUGH_CASH_POINTS");
    }

    public void SendReward(byte bCash)
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return;
        // Fixes the wheel for the request and its answer, whatever m_tab holds by then.
        var wheel = m_tab;
        // The price is taken off beforehand because the balance later shows only the net change.
        // With 100 points and a price of 30 this is 70; a balance of 90 after the answer means
        // that 20 were won.
        var cashAfterPrice = player.CashPoints - (bCash == 0 ? 0L : Prices.WheelTurn);
        m_spinCover.Reveal(true);
        ServerCall.Send<SAssetRecv>((http, answer) => http.ReqRecvWatchadReward(wheel, bCash, 1, answer), answer =>
        {
            var reward = WithCashPrize(answer.DataAsset ?? default, player.CashPoints - cashAfterPrice);
            // If the dialog is gone or the counters are missing, the reward is shown without a
            // spin.
            if (this.Alive() && player.GetAdInfo(wheel) is { } ads)
                StartRoulette(ads.m_reward, ShowReward);
            else
                ShowReward();

            void ShowReward() => RewardDialog.Open(TextTable.Localization("ROULETTE_REWARD_POP"), reward);
        }, () => m_spinCover.Reveal(m_bStart));
    }

    /// <summary>Replaces the crystals in a reward by the number won. The answer holds only the difference between price and prize.</summary>
    private static SAsset WithCashPrize(SAsset reward, long won)
    {
        if (won > 0)
            (reward.AddPointInfo ??= [])[(uint)EPOINT_TYPE.CASH_POINTS] = (int)won;
        return reward;
    }

    public void StartRoulette(uint id, Action? endCall)
    {
        (m_endCall, m_deltaTime) = (endCall, 0);
        // An empty prize list still spins, to the first field; a prize that isn't in a filled list
        // skips the spin and goes straight to End.
        var index = m_rewards.Count == 0 ? 0 : m_rewards.FindIndex(prize => prize.Id == id);
        if (index < 0)
        {
            End();
            return;
        }
        var field = 360f / m_rouletteCount;
        // Begins at the last stop without its full turns, so the wheel doesn't jump: -2400 % 360
        // is -240.
        m_startAngle = m_rotAngle % 360;
        // With the default settings, index 2 and a random draw of 0.5, -60 * 2.5 gives -150, the
        // offset makes it -240, and six full turns bring it to -2400.
        m_rotAngle = -field * (index + float.Lerp(Edge, 1 - Edge, Random.Shared.NextSingle())) + m_roulettestart0ffset - m_rotSpeed * 360;
        m_bStart = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_cashLabel.PrintNumber(Prices.WheelTurn);
        m_spinCover.Reveal(false);
        m_clip?.Elapsed += UpdateNoti;
        Bus.Listen(Message.AD_WATCH_LIST, UpdateAdInfo);
    }

    protected override void OnDestroy()
    {
        End(); // shows the prize also when the dialog closes during a spin
        base.OnDestroy();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (m_bStart)
            Turn();
    }

    private void Choose(EWATCHAD_TYPE wheel)
    {
        if (Toggle.Current is not { Value: true })
            return;
        m_tab = wheel;
        if (PlayerManager.LocalPlayer?.GetAdInfo(wheel) is not null)
            SetInfo(wheel);
        else // a turn can be paid for without the counters of the clips
            ShowPrizes(wheel, PlayerManager.LocalPlayer?.Level ?? 1);
        SendAdInfo();
    }

    private void ShowPrizes(EWATCHAD_TYPE wheel, uint level)
    {
        m_rewards = RouletteRewardTable.Instance.GetList((uint)wheel, level);
        for (var i = 0; i < m_rewardInfo.Length; i++)
        {
            m_rewardInfo[i].Node.SetActive(i < m_rewards.Count);
            if (i < m_rewards.Count)
                m_rewardInfo[i].SetArticle(m_rewards[i].GetReward, m_rewards[i].Min);
        }
    }

    /// <summary>Turns the wheel, which slows down to its stop, and keeps the prizes upright.</summary>
    private void Turn()
    {
        m_deltaTime += GameTime.Delta;
        var share = Math.Min(m_deltaTime / m_timeSpeed, 1);
        // The remaining way shrinks with the cube of the remaining time: at half the time the
        // wheel has covered 1 - 0.125 = 0.875 of it.
        var angle = float.Lerp(m_startAngle, m_rotAngle, 1 - MathF.Pow(1 - share, 3));
        m_roulette.OrNull()?.Euler = new Vector3(0, 0, angle);
        foreach (var prize in m_rewardInfo)
            prize.Node.Euler = new Vector3(0, 0, -angle);
        if (share < 1)
            return;
        m_bStart = false;
        End();
    }

    private void End()
    {
        m_spinCover.Reveal(false);
        // Cleared before the call, so that a later End, such as the one in OnDestroy, can't show
        // the prize twice.
        var call = m_endCall;
        m_endCall = null;
        call?.Invoke();
    }
}
