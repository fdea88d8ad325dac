using OVMod;
using OVMod.Engine.Templates;
using OVMod.Template;
using OVMod.UI;

/// <summary>
/// Keeps one rewarded video ready and plays it when the player can get something for watching. The videos are short clips of
/// the game itself. They are played in turn, and the game remembers the next one.
/// </summary>
public sealed class GoogleMobileAdsManager : SystemSingleton<GoogleMobileAdsManager>
{
    private const string AD_UNIT_IDX = "AD_UNIT_IDX";

    /// <summary>Template of the dialog that plays a clip.</summary>
    public NodeTemplate? m_clipPrefab;

    private List<string>? m_adUnitIds;
    private bool m_isReady, m_isLoaded;
    private Action? m_handleRewardBasedVideo, m_handleCloseBasedVideo;

    public int adUnitMaxCount => m_adUnitIds?.Count ?? 0;

    public int AdUnitIdx
    {
        get => Valid(Prefs.GetInt(Prefs.Type.System, AD_UNIT_IDX));
        private set => Prefs.SetInt(Prefs.Type.System, AD_UNIT_IDX, Valid(value));
    }

    public void AddUintId(string adUnitId) => (m_adUnitIds ??= []).Add(adUnitId);

    public string? GetUintId(int Idx) => Idx >= 0 && Idx < adUnitMaxCount ? m_adUnitIds![Idx] : null;

    public void InitPlugin()
    {
        m_isReady = true;
        RequestRewardBasedVideo();
    }

    /// <summary>Loads the next video.</summary>
    public void RequestRewardBasedVideo()
    {
        if (!m_isReady || GetUintId(AdUnitIdx) is not { Length: > 0 } unit)
            return;
        Log.Info($"RequestRewardBasedVideo LoadAd: {AdUnitIdx} | {unit}");
        AdUnitIdx++;
        m_isLoaded = true;
    }

    public bool IsLoaded() => m_isLoaded;

    /// <summary>Plays the video. Returns false when none is ready. RewardedCall is called only when the player has watched to the end.</summary>
    public bool ShowRewardBasedVideo(Action? RewardedCall, Action? CloseCall)
    {
        if (!m_isLoaded || DialogManager.Open<RewardClip>(m_clipPrefab, nameof(RewardClip)) is not { } clip)
            return false;
        m_isLoaded = false;
        (m_handleRewardBasedVideo, m_handleCloseBasedVideo) = (RewardedCall, CloseCall);
        clip.Play(HandleRewardBasedVideoRewarded, HandleRewardBasedVideoClosed);
        return true;
    }

    private void HandleRewardBasedVideoRewarded() => CallOnce(ref m_handleRewardBasedVideo);

    private void HandleRewardBasedVideoClosed()
    {
        RequestRewardBasedVideo();
        CallOnce(ref m_handleCloseBasedVideo);
    }

    private static void CallOnce(ref Action? callback)
    {
        var call = callback;
        callback = null;
        call?.Invoke();
    }

    private int Valid(int index) => index >= 0 && index < adUnitMaxCount ? index : 0;
}
