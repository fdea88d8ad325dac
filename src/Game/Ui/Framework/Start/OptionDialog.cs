/*
 * Shows the settings in force and changes them from toggle and button handlers. OnStart copies the
 * stored values of App into the toggles, and OnOpened then sets m_initialized, from which point a
 * toggle can change a setting. Game toggles go through Choose, page toggles through ShowPage; both
 * read Toggle.Current to learn whether the reporting toggle is on. ShowAccount fills in the
 * sign-in, player, coupon and language parts. Close compares the graphic level with the one
 * OnStart kept, to ask for a restart when it differs.
 */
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

    private Node? m_panelGame, m_panelSound, m_panelInfo, m_panelLanguage;
    private Toggle? m_graphicHigh, m_graphicMiddle, m_graphicLow, m_fpsHigh, m_fpsMiddle, m_fpsLow;
    private Toggle? m_neverSleepOn, m_neverSleepOff, m_allowNotiOn, m_allowNotiOff, m_vibrationOn, m_vibrationOff;
    private Toggle? m_leftPad, m_rightPad, m_photoShow, m_photoHide;
    private Label? m_labelVersion, m_uidLabel, m_authEmailLabel;
    private Sprite? m_authType;
    private Node? m_authCover;
    private Node[] m_needLoginObjects = [];
    protected Node? m_Coupon;
    protected TextInput? m_CouponInput;
    private Node? m_lanuageKorean, m_lanuageEnglish, m_noKorean;
    /// <summary>
    /// Holds the picked language until the player confirms the message; App.Language stays as it
    /// was until then.
    /// </summary>
    private int m_reservedLanguage;
    /// <summary>
    /// False until OnOpened. While it is false, Choose ignores toggles and Close does not compare
    /// graphic levels.
    /// </summary>
    private bool m_initialized;
    /// <summary>
    /// The graphic level found by OnStart, against which Close compares the level in force.
    /// </summary>
    private int m_befGraphicLevel;

    // ---------- pages ----------

    public void OnSelectedGamePanel() => ShowPage(m_panelGame);

    public void OnSelectedSoundPanel() => ShowPage(m_panelSound);

    public void OnSelectedInfoPanel() => ShowPage(m_panelInfo);

    public void OnSelectedLanguagePanel() => ShowPage(m_panelLanguage);

    private void ShowPage(Node? page)
    {
        // A toggle that reports going off must not act, or it would bring back the page being
        // left.
        if (Toggle.Current is not { Value: true })
            return;
        foreach (var other in (Node?[])[m_panelGame, m_panelSound, m_panelInfo, m_panelLanguage])
            other.Reveal(other == page);
    }

    // ---------- game ----------

    public void OnSelectedGraphicHigh() => Choose(App.GetGraphicLevel(), 2, App.SetGraphicLevel);

    public void OnSelectedGraphicMiddle() => Choose(App.GetGraphicLevel(), 1, App.SetGraphicLevel);

    public void OnSelectedGraphicLow() => Choose(App.GetGraphicLevel(), 0, App.SetGraphicLevel);

    public void OnSelectedFPSHigh() => Choose(App.GetFPSLevel(), 2, App.SetFPSLevel);

    public void OnSelectedFPSMiddle() => Choose(App.GetFPSLevel(), 1, App.SetFPSLevel);

    public void OnSelectedFPSLow() => Choose(App.GetFPSLevel(), 0, App.SetFPSLevel);

    public void OnSelectedNeverSleepOn() => Choose(App.IsNeverSleep, true, App.SetNeverSleep);

    public void OnSelectedNeverSleepOff() => Choose(App.IsNeverSleep, false, App.SetNeverSleep);

    public void OnSelectedAllowNotiOn() => Choose(App.IsAllowNotification, true, App.AllowNotification);

    public void OnSelectedAllowNotiOff() => Choose(App.IsAllowNotification, false, App.AllowNotification);

    public void OnSelectedVibrationOn() => Choose(App.UsingVibration, true, App.UseVibration);

    public void OnSelectedVibrationOff() => Choose(App.UsingVibration, false, App.UseVibration);

    /// <summary>
    /// DPad4LeftHands is assigned and is no method, so a lambda serves as the setter that Choose
    /// calls.
    /// </summary>
    public void OnSelectedLeftPad() => Choose(App.DPad4LeftHands, true, on => App.DPad4LeftHands = on);

    public void OnSelectedRightPad() => Choose(App.DPad4LeftHands, false, on => App.DPad4LeftHands = on);

    /// <summary>Whether others see the player's photo is the server's to say. The toggles only show it.</summary>
    public void OnSelectedPhotoShow() { }

    /// <inheritdoc cref="OnSelectedPhotoShow"/>
    public void OnSelectedPhotoHide() { }

    /// <summary>Applies a setting only when it differs, because a toggle also reports its state when its page first shows.</summary>
    private void Choose<T>(T now, T wanted, Action<T> set) where T : IEquatable<T>
    {
        // All three conditions must hold: the dialog has opened, the reporting toggle is on, and
        // the value is new. With level 2 in force, a report from the high toggle compares 2 with 2
        // and sets nothing; one from the low toggle compares 2 with 0 and sets 0.
        if (m_initialized && Toggle.Current is { Value: true } && !now.Equals(wanted))
            set(wanted);
    }

    // ---------- account ----------

    public void OnSupport() => DialogManager.OpenWeb("", App.GetConfigServerData(App.EConfigData.web_notice_url));

    public void OnForum() => DialogManager.OpenWeb("", App.GetConfigServerData(App.EConfigData.web_campaign_url));

    public void OnTermsOfService() => WebPages.OpenTerms();

    public void OnPrivacyPolicy() => WebPages.OpenPrivacy();

    /// <summary>Chooses the language that the button's name gives. All languages but Korean show English.</summary>
    public void OnSelectedLanguage(Node button)
    {
        var language = LanguageOf(button);
        // Compares two yes-or-no answers: is the picked language Korean, and is the current one.
        // With English set, the ENGLISH button gives false == false and returns, as does any other
        // current language that is not Korean. A button with an unknown name yields the current
        // language, so it returns here too.
        if (language == Korean == (App.Language == Korean))
            return;
        m_reservedLanguage = language;
        DialogManager.OptionalMessage("GAME_MUST_BE_RESTARTED_TO_CHANGE_LANGUAGE", () =>
        {
            // The language must be set before App.Restart is handed on, so that the restart finds
            // the new one.
            App.Language = m_reservedLanguage;
            App.AfterReport(App.Restart);
        });
    }

    /// <summary>Sends the code in the field. The request itself tells what is wrong with a code.</summary>
    public void OnSendCoupon()
    {
        // A missing field counts as an empty code.
        var serial = m_CouponInput.OrNull()?.Value ?? "";
        // The field's prompt is the same COUPON_INPUT text, so a value equal to it is taken as
        // nothing typed. Either way the field gets the focus and no request is made.
        if (serial.Length == 0 || serial == TextTable.Localization("COUPON_INPUT"))
        {
            m_CouponInput.OrNull()?.IsFocused = true;
            return;
        }
        HttpNetworkManager.Instance?.ReqRegisterCouponSerial(serial, result =>
        {
            // A failure code that CouponRefusal recognises gets no message here, since the player
            // would otherwise be told twice. The remaining failures go to TellRefusal.
            if (result.isSuccess)
                DialogManager.Message("COUPON_SEND");
            else if (HttpNetworkManager.CouponRefusal(result.Code) is null)
                ServerCall.TellRefusal(result, "SERVER_FAILED");
        });
    }

    /// <summary>The code is sent by <see cref="OnSendCoupon"/>.</summary>
    public void OnSelectedCoupon() { }

    /// <summary>The player's number is only shown.</summary>
    public void OnSelectedPIDCopy() { }

    public void OnSelectedLogout() => DialogManager.OptionalMessage("LOGOUT_OF_THIS_DEVICE", App.SignOut);

    /// <summary>There is no request that closes an account. The message says how else it can be deleted.</summary>
    public void OnSelectedWithdraw()
    {
        // A guest gets a fixed text by its id. Others get a text with the full path of the data
        // folder filled in, which is already finished and so goes through MessageIndirect.
        if (Boot.Settings.IsGuest)
            DialogManager.Message("CLOSE_ACCOUNT_ELSEWHERE");
        else
            DialogManager.MessageIndirect(TextTable.Format("CLOSE_ACCOUNT_MESSAGE", Path.GetFullPath(App.DataPath)));
    }

    public override void Close()
    {
        // A second call during closing must not show the restart message again.
        if (IsClosing)
            return;
        // What counts is the difference from the start, not the number of changes: going from 2 to
        // 0 and back to 2 says nothing. Without m_initialized, a close before OnStart would
        // compare with the field's default of 0.
        if (m_initialized && App.GetGraphicLevel() != m_befGraphicLevel)
            DialogManager.Message("YOU_MUST_RESTART_GAME");
        base.Close();
    }

    // ---------- what is set now ----------

    protected override void OnStart()
    {
        base.OnStart();
        // The order low, middle, high makes each toggle's position equal to its level: 0, 1, 2.
        Set(App.GetFPSLevel(), m_fpsLow, m_fpsMiddle, m_fpsHigh);
        // The assignment inside the argument also keeps the starting level for Close.
        Set(m_befGraphicLevel = App.GetGraphicLevel(), m_graphicLow, m_graphicMiddle, m_graphicHigh);
        Set(App.IsNeverSleep, m_neverSleepOn, m_neverSleepOff);
        Set(App.DPad4LeftHands, m_leftPad, m_rightPad);
        ShowSound();
        // Without a local player the comparison gives false, so the hide toggle is on.
        Set(PlayerManager.LocalPlayer?.IsPublicPohto == true, m_photoShow, m_photoHide);
        ShowNotification();
        Bus.Listen(Message.SYSTEM_UPDATE_NOTICE, ShowNotification);
        Set(App.UsingVibration, m_vibrationOn, m_vibrationOff);
        m_labelVersion.Print(AssetDownloader.ProgramVersion);
        ShowAccount();
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        // Set after OnStart has filled the toggles, so their first reports cannot change a
        // setting.
        m_initialized = true;
    }

    /// <summary>Also called when the server has refused a change.</summary>
    private void ShowNotification() => Set(App.IsAllowNotification, m_allowNotiOn, m_allowNotiOff);

    private void ShowAccount()
    {
        // Null when there is no valid FirebaseManager or nobody is signed in.
        var user = FirebaseManager.IsValidInstance ? FirebaseManager.Instance!.SingnInUser : null;
        // A null user matches neither type, so a true isKnown guarantees that user has a value
        // below.
        var isKnown = user?.Type is FirebaseManager.EAUTH_TYPE.Google or FirebaseManager.EAUTH_TYPE.Guest;
        m_authCover.Reveal(!isKnown);
        if (m_authType.Alive())
        {
            m_authType.Node.SetActive(isKnown);
            if (isKnown)
                m_authType.Name = user!.Value.Type.ToString();
        }
        // An unknown sign-in prints nothing, and a non-empty address comes before the general
        // texts. A Google user without an address gets ACCOUNT_NAMED, a guest without one
        // ACCOUNT_GUEST.
        m_authEmailLabel.Print(!isKnown ? "" : user?.Email is { Length: > 0 } address ? address
            : TextTable.Localization(user?.Type == FirebaseManager.EAUTH_TYPE.Guest ? "ACCOUNT_GUEST" : "ACCOUNT_NAMED"));
        var player = PlayerManager.LocalPlayer;
        m_uidLabel.Print(player?.Id ?? "UNKNOWN");
        // These nodes are active while there is no local player.
        foreach (var item in m_needLoginObjects)
            item.SetActive(player is null);
        // Needs both a player and a config value that parses as true. TryParse accepts "true" in
        // any case but not "1", and a missing or unreadable value hides the coupon part.
        m_Coupon.Reveal(player is not null && bool.TryParse(App.GetConfigServerData(App.EConfigData.coupon), out var coupons) && coupons);
        if (m_CouponInput.Alive())
            m_CouponInput.Placeholder = TextTable.Localization("COUPON_INPUT");
        // Without Hangul in the fonts, the Korean button gives way to the m_noKorean node.
        m_lanuageKorean.Reveal(FontLibrary.HasHangul);
        m_noKorean.Reveal(!FontLibrary.HasHangul);
        // Any current language but Korean marks the English button. Both sprites are replaced, so
        // the mark stays while the pointer is over the button.
        if ((App.Language == Korean ? m_lanuageKorean : m_lanuageEnglish).OrNull()?.Get<Button>() is { } current)
            (current.NormalSprite, current.HoverSprite) = ("chosen", "chosen-hover");
    }

    /// <summary>
    /// An unknown name falls back to the current language, which OnSelectedLanguage takes as no
    /// change.
    /// </summary>
    private static int LanguageOf(Node button) => button.Name switch { "KOREAN" => Korean, "ENGLISH" => English, _ => App.Language };

    /// <summary>
    /// The off toggle is passed first, so that true becomes position 1 and selects the on toggle,
    /// and false becomes 0 and selects the off toggle.
    /// </summary>
    private static void Set(bool value, Toggle? on, Toggle? off) => Set(value ? 1 : 0, off, on);

    /// <summary>
    /// Turns on the toggle at position value and turns the others off. A missing toggle is skipped
    /// but keeps its position, and a value outside the range leaves them all off.
    /// </summary>
    private static void Set(int value, params ReadOnlySpan<Toggle?> toggles)
    {
        for (var i = 0; i < toggles.Length; i++)
            if (toggles[i].Alive())
                toggles[i]!.Set(i == value, quietly: true);
    }
}
