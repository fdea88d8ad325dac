using OVMod.Engine.Ui;

namespace OVMod.UI;

// The dialog's life, from creation to destruction.
public partial class Dialog
{
    /// <summary>How far the dialog has opened. If another page covers it meanwhile, it goes on from this step when it shows again.</summary>
    private enum Step { Waiting, Started, Shown, Open }

    private const int BlockerSize = 8 * UiRoot.LeastWidth;

    private Step m_step;
    private Routine? m_opening;
    private bool m_ending, m_ended;
    private double m_shownAt;

    protected override void OnCreate()
    {
        m_transform = Node;
        m_tipGroup.Reveal(false);
        m_navigationHelper = Get<LobbyNavigationHelper>();
        InitTweener();
        PrepareBlocker();
        OVUISystem.AddDialog(Node);
        TemplateDepth = Get<UiPanel>()?.Depth ?? 0;
        DialogDepths.PutOnTop(this);
        if (m_blocker.Alive() || m_usingStack)
            TextInput.Interrupt(); // typing must not go to a text field of the page below
        if (DialogManager.IsValidInstance && m_usingStack)
            DialogManager.Instance!.AddToStack(this);
        else if (DialogManager.IsValidInstance && m_exclusive)
            DialogManager.Instance!.ShowCurStack(false);
        Get<DisplayGroupActivator>()?.Active();
    }

    protected virtual void InitTweener()
    {
        m_defTweener = [.. Node.Components.OfType<Tweener>()];
        foreach (var tweener in m_defTweener)
        {
            if (tweener.Style != TweenStyle.Once)
                continue;
            tweener.Enabled = false;
            if (tweener is TweenAlpha && Get<UiPanel>() is { } panel)
                panel.Alpha = 0.01f;
        }
        m_panelArray = [.. Node.GetAllBelow<Panel>()];
        foreach (var panel in m_panelArray)
        {
            panel.SetParent(this);
            if (!panel.IsActive)
                m_manualPanelList.Add(panel);
        }
    }

    protected override void OnStart()
    {
        m_navigationHelper.OrNull()?.OnOpen();
        if (m_navigationPanelPrefab?.Instantiate(Node) is { } bar)
        {
            m_navigationPanel = bar.GetBelow<NavigationPanel>(true);
            m_navigationPanel?.SetInfo(m_caption, Get<UiPanel>(), OnBack);
        }
        if (m_sfxClip is not null && Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.PlayUISfx(m_sfxClip);
        OnPrepareToOpen();
        PlayBlocker(true);
        if (!m_closing)
            m_opening = Run(Opening());
    }

    protected override void OnEnable()
    {
        m_shownAt = Reading.Now;
        if (m_ending)
            return;
        m_closing = false;
        if (Get<UiPanel>() is { } panel)
            panel.TakesTouches = true;
        if (m_opening is not null && m_step != Step.Open)
            m_opening = Run(Opening()); // a page has covered it while it was opening
    }

    protected override void OnDisable()
    {
        if (Array.Exists(m_defTweener, tweener => tweener is TweenAlpha { Style: TweenStyle.Once }) && Get<UiPanel>() is { } panel)
            panel.Alpha = 1;
    }

    protected override void OnDestroy()
    {
        DialogDepths.Remove(this);
        Leave();
    }

    protected override void OnUpdate()
    {
        if (!m_closeableWithTouch || m_closing || m_step == Step.Waiting)
            return; // the touch that opened the dialog must not close it
        foreach (var touch in Pointer.Touches)
        {
            if (touch.Phase != TouchPhase.Began || OVUISystem.RayTest(new Vector3(touch.Position, 0)))
                continue;
            Close();
            return;
        }
    }

    /// <summary>Runs on real time, so that a dialog can open while the battle is paused.</summary>
    private IEnumerator<Wait> Opening()
    {
        if (m_step == Step.Waiting)
        {
            yield return Wait.Frame;
            m_step = Step.Started;
            OnStarted();
            yield return Wait.Frame;
        }
        if (m_step == Step.Started)
        {
            if (PlayOpenDefAnimation() is > 0 and var seconds)
                yield return Wait.RealSeconds(seconds);
            m_step = Step.Shown;
            if (PlayOpenContentsAnimation() is > 0 and var more)
                yield return Wait.RealSeconds(more);
        }
        m_step = Step.Open;
        OnOpened();
    }

    /// <summary>Starts closing the dialog, if it may be left. From now on it takes no touches, even if a pause delays the end of its animation.</summary>
    public virtual void Close()
    {
        if (m_closing || !MayLeave)
            return;
        m_closing = true;
        m_opening?.Stop();
        Get<DisplayGroupActivator>()?.Inactive();
        OnPrepareToClose();
        Leave();
        if (!m_open)
            return;
        m_ending = true;
        TakeNoTouches();
        if (m_opening is null)
            Node.SetActive(false); // a page that nobody has seen must not start, and fold the lobby's bar, while it closes
        if (m_immediatelyClosing)
        {
            End();
            return;
        }
        PlayBlocker(false);
        var seconds = 0f;
        foreach (var panel in m_panelArray)
            if (panel.Alive())
                seconds = Math.Max(seconds, panel.Close());
        seconds = Math.Max(seconds, PlayCloseContentsAnimation());
        seconds = Math.Max(seconds, PlayCloseDefAnimation());
        m_navigationPanel.OrNull()?.Close();
        if (seconds <= 0)
            End();
        else if (ClosesInPause && Node.IsActive) // routines do not run on an inactive object
            Run(AfterRealSeconds(seconds, End));
        else
        {
            Delay(seconds, End);
            if (GameTime.Scale == 0 && Node.IsActive)
                Run(AfterRealSeconds(seconds, Vanish));
        }
    }

    protected static IEnumerator<Wait> AfterRealSeconds(float seconds, Action action)
    {
        yield return Wait.RealSeconds(seconds);
        action();
    }

    /// <summary>Takes the rest of a faded dialog off the screen while its end waits for the game to go on.</summary>
    private void Vanish() => Get<UiPanel>()?.Alpha = 0;

    protected virtual void OnClosed()
    {
        m_open = false;
        var callbacks = OnCloseCallback;
        OnCloseCallback = null;
        foreach (var callback in callbacks?.GetInvocationList() ?? [])
        {
            try
            {
                ((Action)callback)();
            }
            catch (Exception e)
            {
                Log.Error($"{this} close callback", e);
            }
        }
        Node.Destroy();
    }

    /// <summary>Removes the dialog from the manager's lists and shows the page below again.</summary>
    private void Leave()
    {
        if (!DialogManager.IsValidInstance)
            return;
        DialogManager.Instance!.RemoveFromOpenedTable(this);
        DialogManager.Instance!.RemoveFromStack(this);
    }

    private void End()
    {
        if (m_ended)
            return;
        m_ended = true;
        try
        {
            OnClosed();
        }
        finally
        {
            Node.Destroy(); // even after an exception, no closed dialog stays on the screen
        }
    }

    protected void TakeNoTouches()
    {
        if (Get<UiPanel>() is { } panel)
            panel.TakesTouches = false;
        for (var node = Keyboard.Focused.OrNull()?.Node; node is not null; node = node.Parent)
            if (node == Node)
            {
                Keyboard.Focus(null);
                return;
            }
    }

    private void PrepareBlocker()
    {
        if (!m_blocker.Alive())
            return;
        if (m_blocker.Get<TouchBox>() is { } box)
            box.BoxSize = new Vector2(BlockerSize, Math.Max(BlockerSize, UiRoot.UnitsHigh));
        if (m_blocker.Get<Tweener>() is not null && m_blocker.Get<Sprite>() is { } sprite)
            sprite.Color = sprite.Color.WithAlpha(0);
        if (m_blocker.Get<Button>() is { } button)
            button.HoverColor = button.PressedColor = button.DisabledColor = null;
    }

    private void PlayBlocker(bool forward)
    {
        if (m_blocker.OrNull()?.Get<Tweener>() is { } tweener)
            tweener.Play(forward);
    }

    internal void SetDepth(int depth)
    {
        if (Get<UiPanel>() is not { } panel)
            return;
        panel.Depth = depth;
        m_navigationPanel.OrNull()?.StayAbove(panel);
    }
}
