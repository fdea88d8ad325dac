using OVMod.Engine.Templates;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// The base of every screen. <see cref="DialogManager"/> makes and opens it, and the caller fills it in the same tick. Then
/// come OnStart, the opening animation and OnOpened. Close leads through the closing animation to OnClosed and the
/// destruction. Two dialogs of the same name count as equal.
/// </summary>
public partial class Dialog : Component, IScrollable, INews
{
    /// <summary>Called when the opening animation has ended.</summary>
    public Action<Dialog>? OnOpenCallback;

    /// <summary>Called when the closing animation has ended.</summary>
    public Action? OnCloseCallback;

    /// <summary>Covers the screen behind the dialog and takes the touches there.</summary>
    protected Node? m_blocker;
    [Names("tb_text")]
    protected string m_caption = "";
    protected NodeTemplate? m_navigationPanelPrefab;

    /// <summary>Makes the dialog a page: the page below is hidden until this one closes.</summary>
    protected bool m_usingStack;
    protected bool m_closeableWithBackKey = true;

    /// <summary>The button that the back key presses in place of closing the dialog. While the button is off, the key is refused.</summary>
    protected Button? m_backKeyButton;

    /// <summary>Makes a page leave open boxes in front of it instead of hiding them.</summary>
    protected bool m_staysBelowBoxes;
    protected AudioClip? m_sfxClip;
    protected bool m_immediatelyClosing;

    /// <summary>Lets a touch outside all widgets close the dialog.</summary>
    protected bool m_closeableWithTouch;
    [Names("tb_text")]
    protected string m_helpMessageId = "";
    protected Node? m_tipGroup;
    protected Node[] m_tipArray = [];

    /// <summary>Hides the current page while the dialog is open, although the dialog is no page itself.</summary>
    protected bool m_exclusive;

    protected Node m_transform = null!;
    protected NavigationPanel? m_navigationPanel;
    protected Panel[] m_panelArray = [];
    protected readonly List<Panel> m_manualPanelList = [];
    protected Tweener[] m_defTweener = [];
    protected bool m_isCancel;

    private Action? m_backHandler, m_cancelHandler, m_tipCompletedCallback;
    private LobbyNavigationHelper? m_navigationHelper;
    private Node? m_curTipObject;
    private int m_tipIndex = -1;
    private bool m_open, m_closing;

    public bool UsingStack => m_usingStack;
    public bool CloseableWithBackKey => m_closeableWithBackKey;
    public bool IsOpen => m_open;
    public bool IsClosing => m_closing;
    public string Name => Node.Name;

    /// <summary>
    /// Whether the dialog also ends while the battle stands still. Whatever the player must answer before he can go on does, such
    /// as every message and question.
    /// </summary>
    protected virtual bool ClosesInPause => false;

    /// <summary>
    /// Whether the dialog may be left now. Everyone who wants to leave or to cover it asks here: its buttons, the back key,
    /// the lobby's bar, and the manager when it clears the pages. A dialog answers no while it works on something that must
    /// end first, such as a shot, and sets its state back before it closes itself.
    /// </summary>
    public virtual bool MayLeave => true;

    internal int TemplateDepth { get; private set; }
    internal bool StaysBelowBoxes => m_staysBelowBoxes;

    /// <summary>Whether the dialog opens over what the player is looking at, as boxes, questions and notices do.</summary>
    private bool IsNews => m_blocker.Alive() && !m_usingStack;

    /// <summary>Whether the dialog is a box: one with a blocker, in the same layer as the pages. Questions and notices are in higher layers.</summary>
    internal bool IsBox => IsNews && TemplateDepth < DialogDepths.LayerSize;

    double? INews.SeenSince => IsNews ? m_shownAt : null;

    /// <summary>What the back key presses or closes here. Null for a page, which it closes at any pace.</summary>
    internal virtual Node? BackKeyTarget => m_backKeyButton.OrNull()?.Node ?? (IsNews ? Node : null);

    /// <summary>Whether the dialog keeps the current page hidden.</summary>
    internal bool IsExclusive => m_exclusive && !m_usingStack;

    public override bool Equals(object? obj) => obj is Dialog other && string.Equals(Name, other.Name, StringComparison.OrdinalIgnoreCase);

    public override int GetHashCode() => StringComparer.OrdinalIgnoreCase.GetHashCode(Name);

    /// <summary>
    /// The mouse wheel over the dialog's head, tabs or margin moves the nearest list: that of the smallest group around the
    /// pointer. If the pointer is over a list, that one is at its end, and no other moves.
    /// </summary>
    bool IScrollable.OnScroll(Vector2 notches)
    {
        for (var group = Picker.PickWidget(Pointer.Position); group.Alive(); group = group == Node ? null : group.Parent)
            if (group.Get<ScrollView>() is { TakesWheel: true })
                return false;
            else if (group.GetAllBelow<ScrollView>().Find(list => list.TakesWheel) is IScrollable nearest)
                return nearest.OnScroll(notches);
        return false;
    }

    // ---------- what others call ----------

    /// <summary>Called by the manager right after it has made the dialog.</summary>
    public virtual void Open(string? caption, Action? backHandler)
    {
        m_backHandler = backHandler;
        m_open = true;
        if (!string.IsNullOrEmpty(caption))
            m_caption = caption;
    }

    public virtual void Open() => Open(null, null);

    /// <summary>Calls the cancel handler and closes the dialog.</summary>
    public virtual void Cancel()
    {
        if (!MayLeave)
            return;
        OnCanceled();
        if (m_usingStack)
            OnBack();
        else
            Close();
    }

    /// <summary>Called for the back key. Returns false if the dialog refuses it.</summary>
    public virtual bool TryBackKey()
    {
        if (m_backKeyButton.Alive())
        {
            if (!m_backKeyButton.IsRunning)
                return false;
            m_backKeyButton.Click.Call(m_backKeyButton.Node);
            return true;
        }
        var isAllowed = MayLeave;
        if (m_usingStack)
            OnBack();
        else
            Close();
        return isAllowed;
    }

    public virtual void OnBack()
    {
        if (m_closing || !MayLeave)
            return;
        Close();
        var handler = m_backHandler;
        m_backHandler = null;
        handler?.Invoke();
    }

    public Dialog AddCloseCallback(Action? callback)
    {
        OnCloseCallback += callback;
        return this;
    }

    public void IgnoreBackKey() => m_closeableWithBackKey = false;

    public void SetCancelHandler(Action? handler) => m_cancelHandler = handler;

    /// <summary>Sets the caption to a finished text, not a text id.</summary>
    public void SetCaption(string text) => m_navigationPanel.OrNull()?.SetCaption(text);

    public void OpenPanel()
    {
        foreach (var panel in m_panelArray)
            panel.Open();
        m_navigationPanel.OrNull()?.Open();
    }

    public void ClosePanel()
    {
        foreach (var panel in m_panelArray)
            panel.Close();
        m_navigationPanel.OrNull()?.Close();
    }

    public virtual void OpenSubPanels()
    {
        foreach (var panel in m_manualPanelList)
            if (panel is { IsManualType: false, IsActive: false })
                panel.Open();
    }

    public virtual void CloseSubPanels()
    {
        foreach (var panel in m_manualPanelList)
            if (panel is { IsManualType: false, IsActive: true })
                panel.Close();
    }

    // ---------- help, tips, store ----------

    public virtual void OnHelp()
    {
        if (m_helpMessageId.Length > 0)
            GuideDialog.Explain(m_helpMessageId);
    }

    /// <summary>Explains the screen's parts one after another.</summary>
    public void ShowFunctionsTip(Action? callback)
    {
        if (!m_tipGroup.Alive())
            return;
        m_tipGroup.SetActive(true);
        m_tipCompletedCallback = callback;
        OnSelectedNextTip();
    }

    public void OnSelectedNextTip()
    {
        m_curTipObject.Reveal(false);
        m_curTipObject = null;
        if (++m_tipIndex < m_tipArray.Length)
        {
            m_curTipObject = m_tipArray[m_tipIndex];
            m_curTipObject.SetActive(true);
        }
        else if (m_tipCompletedCallback is { } completed)
        {
            m_tipCompletedCallback = null;
            m_tipGroup.Reveal(false);
            completed();
        }
    }

    /// <summary>Opens the store where a currency is sold, which coins and crystals are, and closes the dialog.</summary>
    public void OpenStore(EPOINT_TYPE type)
    {
        if (IsSold(type))
            OpenStore(type == EPOINT_TYPE.CASH_POINTS ? "CASH" : "GOLD");
        else
            Close();
    }

    /// <summary>Closes the dialog, and then opens a part of the store: the page that shows again would hide a store that is open already.</summary>
    public void OpenStore(string category)
    {
        if (!MayLeave)
            return;
        if (IsOpen)
            AddCloseCallback(Open);
        else
            Open();
        Close();

        void Open() => MainStoreDialog.Open(category, null);
    }

    /// <summary>Says that a currency is short, and offers the way to the store if that sells it.</summary>
    /// <param name="shelf">The currency whose part of the store opens; by default the one that is short</param>
    public void OfferStore(EPOINT_TYPE missing, EPOINT_TYPE? shelf = null) => OfferStore(missing, () => OpenStore(shelf ?? missing));

    internal static void OfferStore(EPOINT_TYPE missing, Action open)
    {
        if (!IsSold(missing))
        {
            DialogManager.Message("NOT_ENOUGH_" + missing);
        }
        else if (DialogManager.OptionalMessage("NOT_ENOUGH_" + missing, open) is { } question)
        {
            question.NameAnswers("LOBBY_STORE", "CANCEL");
            question.LeadOn();
        }
    }

    private static bool IsSold(EPOINT_TYPE type) => type is EPOINT_TYPE.CASH_POINTS or EPOINT_TYPE.GAME_POINTS;

    // ---------- steps for screens to add to ----------

    protected virtual float PlayOpenDefAnimation() => TweenerPlay(m_defTweener, true);

    protected virtual float PlayCloseDefAnimation() => TweenerPlay(m_defTweener, false);

    protected virtual float PlayOpenContentsAnimation() => 0;

    protected virtual float PlayCloseContentsAnimation() => 0;

    protected virtual void OnPrepareToOpen()
    {
        foreach (var panel in m_panelArray)
            if (panel.IsActive)
                panel.Open();
    }

    protected virtual void OnPrepareToClose()
    {
        m_navigationHelper.OrNull()?.OnClose();
        if (IsExclusive && DialogManager.IsValidInstance)
            DialogManager.Instance!.ShowCurStack(true);
    }

    protected virtual void OnStarted() { }

    protected virtual void OnOpened()
    {
        Bus.Send(Message.UI_DIALOG_OPENED, Name);
        OnOpenCallback?.Invoke(this);
    }

    protected virtual void OnCanceled()
    {
        m_isCancel = true;
        var handler = m_cancelHandler;
        m_cancelHandler = null;
        handler?.Invoke();
    }

    /// <summary>Plays the tweeners that run once. Returns the seconds that the longest of them takes.</summary>
    protected static float TweenerPlay(Tweener[]? tweeners, bool forward)
    {
        var longest = 0f;
        foreach (var tweener in tweeners ?? [])
        {
            if (tweener.Style != TweenStyle.Once)
                continue;
            tweener.Play(forward);
            longest = Math.Max(longest, forward ? tweener.Length : tweener.Duration);
        }
        return longest;
    }
}
