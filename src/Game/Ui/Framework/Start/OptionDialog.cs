using OVMod.Engine.Text;
using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>
/// The settings of the device and the account. Each change is applied and saved at the click; opening and closing the
/// dialog and changing its pages save nothing.
/// </summary>
public partial class OptionDialog : Dialog
{
    private const int Korean = App.Korean, English = App.English;

    /// <summary>The range of result codes for which the coupon request shows its own message.</summary>
    private const int FirstCouponRefusal = 2000, LastCouponRefusal = 2004;

    private Node? m_panelGame, m_panelSound, m_panelInfo, m_panelLanguage;
    private Toggle? m_graphicHigh, m_graphicMiddle, m_graphicLow, m_fpsHigh, m_fpsMiddle, m_fpsLow;
    private Toggle? m_leftPad, m_rightPad, m_photoShow, m_photoHide;
    private Label? m_labelVersion, m_uidLabel, m_authEmailLabel;
    private Sprite? m_authType;
    private Node? m_authCover;
    private Node[] m_needLoginObjects = [];
    private Node? m_coupon;
    private TextInput? m_couponInput;
    private Node? m_lanuageKorean, m_lanuageEnglish, m_noKorean;
    private bool m_initialized;
    private int m_befGraphicLevel, m_shownGraphicLevel = -1;

    // ---------- pages ----------

    public void OnSelectedGamePanel() => ShowPage(m_panelGame);

    public void OnSelectedSoundPanel() => ShowPage(m_panelSound);

    public void OnSelectedInfoPanel() => ShowPage(m_panelInfo);

    public void OnSelectedLanguagePanel() => ShowPage(m_panelLanguage);

    private void ShowPage(Node? page)
    {
        if (Toggle.Current is not { Value: true })
            return;
        foreach (var other in (Node?[])[m_panelGame, m_panelSound, m_panelInfo, m_panelLanguage])
            other.Reveal(other == page);
    }

    // ---------- game ----------

    public void OnSelectedGraphicHigh() => Choose(App.DrawnGraphicLevel, 2, App.SetGraphicLevel);

    public void OnSelectedGraphicMiddle() => Choose(App.DrawnGraphicLevel, 1, App.SetGraphicLevel);

    public void OnSelectedGraphicLow() => Choose(App.DrawnGraphicLevel, 0, App.SetGraphicLevel);

    public void OnSelectedFPSHigh() => Choose(App.GetFPSLevel(), 2, App.SetFPSLevel);

    public void OnSelectedFPSMiddle() => Choose(App.GetFPSLevel(), 1, App.SetFPSLevel);

    public void OnSelectedFPSLow() => Choose(App.GetFPSLevel(), 0, App.SetFPSLevel);

    public void OnSelectedNeverSleepOn() => Choose(App.IsNeverSleep, true, App.SetNeverSleep);

    public void OnSelectedNeverSleepOff() => Choose(App.IsNeverSleep, false, App.SetNeverSleep);

    public void OnSelectedAllowNotiOn() => Choose(App.IsAllowNotification, true, AllowNotification);

    public void OnSelectedAllowNotiOff() => Choose(App.IsAllowNotification, false, AllowNotification);

    public void OnSelectedVibrationOn() => Choose(App.UsingVibration, true, App.UseVibration);

    public void OnSelectedVibrationOff() => Choose(App.UsingVibration, false, App.UseVibration);

    public void OnSelectedLeftPad() => Choose(App.DPad4LeftHands, true, on => App.DPad4LeftHands = on);

    public void OnSelectedRightPad() => Choose(App.DPad4LeftHands, false, on => App.DPad4LeftHands = on);

    private static void AllowNotification(bool allow)
    {
        App.AllowNotification(allow);
        Bus.Send(Message.SYSTEM_UPDATE_NOTICE);
    }

    /// <summary>Applies a setting only when it differs, because a toggle also reports its state when its page first shows.</summary>
    private void Choose<T>(T now, T wanted, Action<T> set) where T : IEquatable<T>
    {
        if (m_initialized && Toggle.Current is { Value: true } && !now.Equals(wanted))
            set(wanted);
    }

    // ---------- account ----------

    public void OnSupport() => DialogManager.OpenWeb("", App.GetConfigServerData(App.EConfigData.web_notice_url));

    public void OnForum() => DialogManager.OpenWeb("", App.GetConfigServerData(App.EConfigData.web_campaign_url));

    public void OnTermsOfService() => WebPages.OpenTerms();

    public void OnPrivacyPolicy() => WebPages.OpenPrivacy();

    /// <summary>Chooses the language that the button's name gives.</summary>
    public void OnSelectedLanguage(Node button)
    {
        var language = LanguageOf(button);
        if (language == App.Language)
            return;
        Ask("GAME_MUST_BE_RESTARTED_TO_CHANGE_LANGUAGE", "LANGUAGE_ENDS_BATTLE", () =>
        {
            App.Language = language;
            ChannelManager.Instance.ClearChatMsg(); // the game's own lines are in the other language
            App.AfterReport(App.Restart);
        });
    }

    public void OnSendCoupon()
    {
        var serial = m_couponInput.OrNull()?.Value ?? "";
        if (serial.Length == 0 || serial == TextTable.Localization("COUPON_INPUT"))
        {
            m_couponInput.OrNull()?.IsFocused = true;
            return;
        }
        HttpNetworkManager.Instance?.ReqRegisterCouponSerial(serial, result =>
        {
            if (result.isSuccess)
                DialogManager.Message("COUPON_SEND");
            else if (result.Code is < FirstCouponRefusal or > LastCouponRefusal)
                ServerCall.TellRefusal(result);
        });
    }

    public void OnSelectedLogout() => Ask("LOGOUT_OF_THIS_DEVICE", "LOGOUT_ENDS_BATTLE", App.SignOut);

    /// <summary>Asks a question. In a battle it is another one, which names the price of leaving that battle.</summary>
    private static void Ask(string textId, string battleTextId, Action confirmed)
    {
        if (Scene.Play.Instance.OrNull() is { } battle)
            DialogManager.OptionalMessageIndirect(TextTable.Format(battleTextId, battle.GetExitPrice() is { Length: > 0 } price ? TextTable.Localization(price) : ""), confirmed);
        else
            DialogManager.OptionalMessage(textId, confirmed);
    }

    /// <summary>There is no request that closes an account. The question says how to delete it, and a yes quits the game for that.</summary>
    public void OnSelectedWithdraw()
    {
        if (Boot.Settings.IsGuest)
            DialogManager.Message("CLOSE_ACCOUNT_ELSEWHERE");
        else
            DialogManager.OptionalMessageIndirect(TextTable.Format("CLOSE_ACCOUNT_MESSAGE", Path.GetFullPath(App.DataPath)), App.Quit);
    }

    public override void Close()
    {
        if (IsClosing)
            return;
        if (m_initialized && App.GetGraphicLevel() != m_befGraphicLevel)
            DialogManager.Message("YOU_MUST_RESTART_GAME");
        base.Close();
    }

    // ---------- what is set now ----------

    protected override void OnStart()
    {
        base.OnStart();
        m_befGraphicLevel = App.GetGraphicLevel();
        Set(App.GetFPSLevel(), m_fpsLow, m_fpsMiddle, m_fpsHigh);
        ShowGraphicLevel();
        Set(App.DPad4LeftHands, m_leftPad, m_rightPad);
        Set(PlayerManager.LocalPlayer?.IsPublicPohto == true, m_photoShow, m_photoHide);
        MakeSwitches();
        Bus.Listen(Message.SYSTEM_UPDATE_NOTICE, ShowSwitches);
        ShowSound();
        m_labelVersion.Print(AssetDownloader.ProgramVersion);
        ShowAccount();
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        m_initialized = true;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        ShowGraphicLevel();
    }

    /// <summary>Marks the level that is drawn, so that a player whose machine was too slow for his choice can choose it again.</summary>
    private void ShowGraphicLevel()
    {
        if (m_shownGraphicLevel != App.DrawnGraphicLevel)
            Set(m_shownGraphicLevel = App.DrawnGraphicLevel, m_graphicLow, m_graphicMiddle, m_graphicHigh);
    }

    private void ShowAccount()
    {
        var user = FirebaseManager.IsValidInstance ? FirebaseManager.Instance!.SingnInUser : null;
        var isKnown = user?.Type is FirebaseManager.EAUTH_TYPE.Google or FirebaseManager.EAUTH_TYPE.Guest;
        m_authCover.Reveal(!isKnown);
        if (m_authType.Alive())
        {
            m_authType.Node.SetActive(isKnown);
            if (isKnown)
                m_authType.Name = user!.Value.Type.ToString();
        }
        m_authEmailLabel.Print(!isKnown ? "" : user?.Email is { Length: > 0 } address ? address
            : TextTable.Localization(user?.Type == FirebaseManager.EAUTH_TYPE.Guest ? "ACCOUNT_GUEST" : "ACCOUNT_NAMED"));
        var player = PlayerManager.LocalPlayer;
        m_uidLabel.Print(player?.Id ?? "UNKNOWN");
        foreach (var item in m_needLoginObjects)
            item.SetActive(player is null);
        m_coupon.Reveal(player is not null && bool.TryParse(App.GetConfigServerData(App.EConfigData.coupon), out var coupons) && coupons);
        if (m_couponInput.Alive())
            m_couponInput.Placeholder = TextTable.Localization("COUPON_INPUT");
        m_lanuageKorean.Reveal(FontLibrary.HasHangul);
        m_noKorean.Reveal(!FontLibrary.HasHangul);
        if ((App.Language == Korean ? m_lanuageKorean : m_lanuageEnglish).OrNull()?.Get<Button>() is { } current)
            (current.NormalSprite, current.HoverSprite) = ("chosen", "chosen-hover");
    }

    private static int LanguageOf(Node button) => button.Name switch { "KOREAN" => Korean, "ENGLISH" => English, _ => App.Language };

    private static void Set(bool value, Toggle? on, Toggle? off) => Set(value ? 1 : 0, off, on);

    private static void Set(int value, params ReadOnlySpan<Toggle?> toggles)
    {
        for (var i = 0; i < toggles.Length; i++)
            if (toggles[i].Alive())
                toggles[i]!.Set(i == value, quietly: true);
    }
}
