using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The navigation bar of the lobby. It also owns the pages: full screens, of which one is open at a time. It exists as long as the lobby.</summary>
public partial class LobbyNavigationDialog : Dialog
{
    public sealed class Page
    {
        public string m_name = "";

        /// <summary>The page's toggle in the bar; null for a page that has only a plain button.</summary>
        public Toggle? m_toggleButton;

        /// <summary>The name of the dialog to open.</summary>
        [Names("dialog")]
        public string m_template = "";
    }

    private const int ButtonOnBackground = 125;

    private static LobbyNavigationDialog? s_instance;

    private Panel[] m_defPanels = [];
    private Node[] m_mainButtons = [];
    private Sprite? m_defBackground;
    private int m_buttonWidth = ButtonOnBackground;
    private Node? m_notiCollection, m_notiAchievements, m_notiInventory, m_notiHangar;
    private string m_defaultPage = "Home";
    private Page[] m_pageInfos = [];

    /// <summary>Unfolds the bar. Shown only while a page has folded it.</summary>
    private Toggle? m_toggleButton;
    private Node? m_pveEventGold2x, m_pveEventExp2x;
    private Node? m_coverObject;

    /// <summary>Dims what is covered. A lesson has shades of its own, which leave out what it points at.</summary>
    private Node? m_veil;

    /// <summary>Locks on the buttons that the player has not unlocked yet.</summary>
    private Node? m_lockAchievements, m_lockSpaceship, m_lockRvR, m_lockSiegeWar;

    private bool m_enabled = true, m_isFolded;
    private int m_hiders;
    private Page? m_curPage, m_befPage;
    private Dialog? m_curDialog;

    public static LobbyNavigationDialog? Instance => s_instance.OrNull();

    public string? CurrentPage => m_curPage?.m_name;

    // ---------- for all screens ----------

    /// <summary>Opens a page, and on top of it the given dialogs.</summary>
    public static void OpenPage(string page, string[]? dialogs) => Instance?.ActivaPage(page, false, dialogs);

    /// <summary>Returns to the home page from any screen, including one that was opened on top of the home page.</summary>
    public static void GoHome()
    {
        if (Instance is not { } bar)
            return;
        if (IsTellingNews)
            ForgetWayBack(); // the player has chosen the home page
        if (DialogManager.Instance?.ReturnTo(bar.CurrentPage == bar.m_defaultPage ? bar.m_curDialog : null) != false)
            bar.ActivaPage(bar.m_defaultPage, false, null);
    }

    /// <summary>Enables or disables all toggles of the bar.</summary>
    public static void Enable(bool enable)
    {
        if (Instance is not { } bar)
            return;
        bar.m_enabled = enable;
        foreach (var toggle in bar.Node.GetAllBelow<Toggle>(inactiveToo: true))
            toggle.Enabled = enable;
    }

    /// <summary>Unfolds the bar.</summary>
    public static void Activate()
    {
        if (Instance is not { } bar)
            return;
        bar.m_isFolded = false;
        bar.OpenDefaultPanels(true);
        bar.m_toggleButton.Reveal(false);
    }

    /// <summary>Folds the bar. Returns false if it was folded already.</summary>
    public static bool Inactivate()
    {
        if (Instance is not { } bar)
            return false;
        var isFirst = !bar.m_isFolded;
        bar.m_isFolded = true;
        bar.OpenDefaultPanels(false);
        bar.m_toggleButton.OrNull()?.Set(false, quietly: true);
        bar.m_toggleButton.Reveal(true);
        return isFirst;
    }

    /// <summary>Closes the bar, if there is one.</summary>
    public static void Invalidate() => Instance?.Close();

    /// <summary>Shows or hides the bar. Calls are counted: the bar returns when each Show(false) has been followed by a Show(true).</summary>
    public static void Show(bool visible)
    {
        if (Instance is not { } bar)
            return;
        bar.m_hiders = Math.Max(0, bar.m_hiders + (visible ? -1 : 1));
        bar.Node.SetActive(bar.m_hiders == 0);
    }

    public static void UnlockButtons(bool unlock) => Instance?.EnableButtons(unlock);

    // ---------- pages ----------

    /// <summary>
    /// Changes the page, and opens the given dialogs on top of it. Does nothing if the page is open, or while one of the
    /// present pages may not be left.
    /// </summary>
    public void ActivaPage(string pageName, bool bySeqProcessor, string[]? dialogArray)
    {
        if (!this.Alive() || m_curPage?.m_name == pageName || IsHeld)
            return;
        if (pageName != m_defaultPage)
            ChooseWay();
        var page = Array.Find(m_pageInfos, info => info.m_name == pageName);
        if (m_curPage is { } left)
        {
            m_befPage = left;
            m_curPage = null;
            left.m_toggleButton.OrNull()?.Set(false);
            var dialog = m_curDialog;
            m_curDialog = null;
            dialog.OrNull()?.OnBack();
        }
        if (page is null)
            return;
        m_curPage = page;
        DialogManager.Instance?.ClearStack();
        m_curDialog = DialogManager.Open(page.m_template);
        (m_curDialog as LobbyDialog)?.ActiveProgressCover(m_coverObject is { ActiveSelf: true });
        if (m_curDialog is { } opened)
            opened.AddCloseCallback(() => OnPageClosed(opened));
        if (Toggle.Current is null)
            page.m_toggleButton.OrNull()?.Set(true);
        m_toggleButton.OrNull()?.Set(true, quietly: true);
        Activate();
        foreach (var name in dialogArray ?? [])
            DialogManager.Open(name);
    }

    /// <summary>True while a page is open that may not be left. The bar then shows the present page again, whatever was pressed.</summary>
    private bool IsHeld
    {
        get
        {
            if (DialogManager.Instance?.MayLeavePages() != false)
                return false;
            m_curPage?.m_toggleButton.OrNull()?.Set(true, quietly: true);
            return true;
        }
    }

    /// <summary>Stays on the current page after a failed entry to the realm war. Without one, opens the default page.</summary>
    public void Return2BeforePage()
    {
        if (m_curPage is null)
            ActivaPage(m_defaultPage, false, null);
        else
            m_curPage.m_toggleButton.OrNull()?.Value = true;
    }

    public override bool TryBackKey()
    {
        if (DialogManager.Instance?.IsBusy == true)
            return true;
        if (m_toggleButton is { Node.IsActive: true } && m_curDialog.OrNull() is { CloseableWithBackKey: true })
            return false;
        if (m_curPage is null || m_curPage.m_name == m_defaultPage)
            return false;
        ActivaPage(m_defaultPage, false, null);
        return true;
    }

    /// <summary>When the current page has closed itself, opens the default page.</summary>
    private void OnPageClosed(Dialog page)
    {
        if (!this.Alive() || IsClosing || !ReferenceEquals(m_curDialog, page) || m_curPage?.m_name == m_defaultPage)
            return;
        m_curDialog = null;
        ActivaPage(m_defaultPage, false, null);
    }

    private void OpenDefaultPanels(bool open)
    {
        foreach (var panel in m_defPanels)
        {
            if (!panel.Alive() || panel.IsActive == open)
                continue;
            if (open)
                panel.Open();
            else
                panel.Close();
        }
    }

    // ---------- the bar ----------

    /// <summary>Covers or uncovers the bar and the home page.</summary>
    public void EnableButtons(bool enable)
    {
        m_coverObject.Reveal(!enable);
        m_veil.Reveal(!enable && !m_processedTutorial);
        (m_curDialog.OrNull() as LobbyDialog)?.ActiveProgressCover(!enable);
    }

    public void UpdateMainFunctions()
    {
        AlignmentMainButtons();
        if (PlayerManager.LocalPlayer is not { } player)
            return;
        Lock(m_lockAchievements, !player.IsAvailableAchievements);
        Lock(m_lockSpaceship, !player.IsUnlockSiegeWar);
        Lock(m_lockRvR, !player.IsUnlockRvRSystem);
        Lock(m_lockSiegeWar, !player.IsUnlockSiegeWar);

        void Lock(Node? mark, bool locked)
        {
            if (!mark.Alive())
                return;
            mark.SetActive(locked);
            if (mark.Parent is { } button)
                ActivateFunction(button, !locked);
        }
    }

    /// <summary>Arranges the active buttons in a centred row.</summary>
    public void AlignmentMainButtons()
    {
        var count = m_mainButtons.Count(button => button is { ActiveSelf: true });
        var at = 0;
        foreach (var button in m_mainButtons)
            if (button is { ActiveSelf: true })
                button.Position = new Vector3(m_buttonWidth * at++ + m_buttonWidth / 2f - count * m_buttonWidth / 2f, 0, 0);
        if (m_defBackground.Alive())
            m_defBackground.Size = m_defBackground.Size with { X = count * ButtonOnBackground };
    }

    public void ActivateFunction(Node go, bool isActive) => LobbyDialog.ActivateFunction(go, isActive);

    public void OnUpdateNotiTags()
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return;
        m_notiCollection.Reveal(false);
        m_notiAchievements.Reveal(AchievementManager.Counters?.HasCompleted("", "PVE") ?? false);
        m_notiInventory.Reveal(player.HasNewItemInstance(null, null, null));
        m_notiHangar.Reveal(player.HasNewCharacterInstance);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        s_instance = this;
        Bus.Listen(Message.ACHIEVEMENTS_UPDATED, OnUpdateNotiTags);
        Bus.Listen(Message.UPDATE_CHARACTER_LIST, OnUpdateNotiTags);
        Bus.Listen(Message.UPDATE_ITEM_LIST, OnUpdateNotiTags);
        Bus.Listen(Message.UPDATE_NEW_INSTANCE_MARK, OnUpdateNotiTags);
        Bus.Listen(Message.UPDATE_PLAYER_LEVEL, UpdateMainFunctions);
        Bus.Listen(Message.SYSTEM_UPDATE_FUNCTIONS, UpdateMainFunctions);
        Bus.Listen(Message.SYSTEM_NEW_DAY, OnNewDay);
        m_pveEventGold2x.Reveal(false);
        m_pveEventExp2x.Reveal(false);
        if (DialogManager.IsValidInstance)
            DialogManager.Instance!.DefaultDialog = this;
        EnableButtons(false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Audio.Manager.Instance?.PlayMusic("bgm_lobby", 1);
        ActivaPage(m_defaultPage, false, null);
        StartSequencedProcess(null, Steps);
        UpdateMainFunctions();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        OnUpdateNotiTags();
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(s_instance, this))
        {
            s_instance = null;
            if (DialogManager.IsValidInstance && ReferenceEquals(DialogManager.Instance!.DefaultDialog, this))
                DialogManager.Instance.DefaultDialog = null;
        }
        base.OnDestroy();
    }
}
