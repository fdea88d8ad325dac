namespace OVMod.UI;

/// <summary>What is told on any screen of the lobby as it happens: the service's announcements, and units that have come of age.</summary>
public sealed class LobbyNews : Component
{
    private const string Ticker = "SCROLL_LABEL_DIALOG", LevelNotice = "CHARACTER_LEVEL_NOTI_DIALOG";

    /// <summary>How long the ticker runs after the last announcement.</summary>
    private const float TickerSeconds = 30;

    private OVScrollLabelDialog? m_ticker;
    private Dialog? m_levelNotice;
    private float m_tickerLeft;

    protected override void OnEnable() => ChannelManager.Instance.OnNormalTypeMsg += OnLine;

    protected override void OnDisable() => ChannelManager.Instance.OnNormalTypeMsg -= OnLine;

    protected override void OnUpdate()
    {
        if (m_ticker is { IsDestroyed: false, IsClosing: false } && (m_tickerLeft -= GameTime.Delta) <= 0)
            m_ticker.Close();
        if (m_levelNotice.Alive() || LobbyNavigationDialog.Instance is not { IsSequenceCompleted: true }
            || PlayerManager.LocalPlayer is not { } player || !player.NewVeterans.TryDequeue(out var unit))
            return;
        var notice = DialogManager.Open<OVUICharacterLevelNotiDialog>(LevelNotice);
        notice?.SetInfo(unit);
        m_levelNotice = notice;
    }

    private void OnLine(ChannelManager.SChatData line)
    {
        if (line.Type != (ushort)ECHATTING_TYPE.CHATTING_TYPE_NOTICE)
            return;
        if (m_ticker is not { IsDestroyed: false, IsClosing: false })
            m_ticker = DialogManager.Open<OVScrollLabelDialog>(Ticker);
        m_ticker?.AddMessage(line.ChatMsg.ReplaceLineEndings(" "));
        m_tickerLeft = TickerSeconds;
    }
}
