/*
 * Drives a battle HUD from three sides: bus messages for the level's start, its end and the pause,
 * phase calls that lock or unlock control, and a late update that passes on the play time. Phases
 * and pauses both lead to OpenSubPanels or CloseSubPanels, and to ShowTimer for the countdown.
 * Initialize has to supply the scene first, because the late update does nothing without it.
 * Derived HUDs extend the virtual steps.
 */
using OVMod.Engine.Ui;
using OVMod.Field;

namespace OVMod.UI;

/// <summary>Base of all battle HUDs. It opens and closes its panels with the phases and the pause.</summary>
public abstract class PlayHud : Dialog
{
    protected Label? m_labelPlayTime;
    protected BuffList? m_fieldBuffList, m_envBuffList;
    protected bool m_openSubpanelsAtStart = true;
    protected Widget? m_spriteWarning;
    protected Scene.Play? m_playScene;
    protected bool m_isLockControl;

    /// <summary>The cards of the boosters that the player uses in this battle.</summary>
    protected ItemInfo[] m_boosterItemArray = [];
    protected TimerPanel? m_timerPanel;

    private bool m_isActivatedTimer;

    private int m_playTime = -1;

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.LEVEL_START, OnStartLevel);
        Bus.Listen(Message.LEVEL_CLEAR, OnEndLevel);
        Bus.Listen(Message.LEVEL_FAILED, OnEndLevel);
        Bus.Listen<bool>(Message.SYSTEM_PLAY_PAUSE, OnPlayPause);
        foreach (var card in m_boosterItemArray)
            card.Node.SetActive(false);
    }

    protected override void OnDestroy()
    {
        // The time scale is static, so a changed speed would outlast this HUD without the reset.
        GameTime.Scale = 1;
        base.OnDestroy();
    }

    public virtual void Initialize(Scene.Play playScene)
    {
        m_playScene = playScene;
        m_timerPanel.Reveal(false);
    }

    protected virtual void OnStartLevel()
    {
        if (m_openSubpanelsAtStart)
            OpenSubPanels();
        UpdateBoosterItems();
    }

    public void UpdateBoosterItems()
    {
        // Without a player or a list, items?.Count is null, the comparison is false and the loop
        // does not run. Cards beyond the end of the list stay as OnCreate left them, hidden.
        var items = PlayerManager.LocalPlayer?.FieldBoosterList;
        for (var i = 0; i < m_boosterItemArray.Length && i < items?.Count; i++)
        {
            m_boosterItemArray[i].Node.SetActive(true);
            m_boosterItemArray[i].SetDBItem(items[i]);
        }
    }

    public virtual void OnEndLevel()
    {
        m_spriteWarning.Reveal(false);
        CloseSubPanels();
        InactivateTimer();
    }

    /// <summary>Starts a countdown. The battle is lost when it reaches 0, unless the time is one to hold out.</summary>
    public void ActivateTimer(int seconds, bool isHeldOut = false)
    {
        if (!m_timerPanel.Alive())
            return;
        m_isActivatedTimer = true;
        // With a null callback OnTimeOver is not called, so a time to hold out can run down
        // without a defeat.
        m_timerPanel.Activate(seconds, isHeldOut ? null : OnTimeOver);
    }

    public void InactivateTimer()
    {
        if (m_isActivatedTimer)
            m_timerPanel.OrNull()?.Inactivate();
        // Clearing the flag also turns ShowTimer into a no-op, so a later resume or unlock does
        // not open a countdown that has ended.
        m_isActivatedTimer = false;
    }

    protected virtual void OnTimeOver() => Scene.Play.Lose("DEFEAT_TIME");

    private void ShowTimer(bool isSeen)
    {
        if (!m_isActivatedTimer || !m_timerPanel.Alive())
            return;
        if (isSeen)
            m_timerPanel.Open();
        else
            m_timerPanel.Close();
    }

    protected virtual void OnPlayPause(bool paused)
    {
        if (paused)
            CloseSubPanels();
        else
            OpenSubPanels();
        ShowTimer(!paused);
    }

    /// <summary>
    /// Opening the panels once also sets the flag, so a HUD that began with them closed gets them
    /// back at each later unlock.
    /// </summary>
    public override void OpenSubPanels()
    {
        base.OpenSubPanels();
        m_openSubpanelsAtStart = true;
    }

    public virtual void OnPreparePhase(Phase phase) => LockControl(false, true);

    public virtual void OnStartPhase(Phase phase) { }

    public virtual void OnEndPhase(Phase phase) => LockControl(true, true);

    /// <summary>
    /// The lock flag changes in either case; panels and timer follow only if withSubpanelControl is
    /// true. Unlocking opens the panels only if m_openSubpanelsAtStart is set, while a running
    /// timer returns regardless of it.
    /// </summary>
    public virtual void LockControl(bool isLock, bool withSubpanelControl)
    {
        m_isLockControl = isLock;
        if (!withSubpanelControl)
            return;
        if (isLock)
            CloseSubPanels();
        else if (m_openSubpanelsAtStart)
            OpenSubPanels();
        ShowTimer(!isLock);
    }

    /// <summary>Shows the time: the seconds played or, with a time limit, the seconds left. The battle is lost when none are left.</summary>
    public virtual void UpdatePlayTime(int playSeconds)
    {
        if (!m_labelPlayTime.Alive())
            return;
        // With a limit of 90 and 30 seconds played, 60 are left and the label shows 01:00. Without
        // a limit the seconds played are shown as they are.
        var limit = m_playScene.OrNull()?.PlayLimitSeconds ?? 0;
        if (limit > 0)
            playSeconds = limit - playSeconds;
        // Zero is also reached at the very start of a battle without a limit, so the defeat needs
        // the second check.
        if (playSeconds <= 0)
        {
            playSeconds = 0;
            if (limit > 0)
                Scene.Play.Lose("DEFEAT_TIME");
        }
        m_labelPlayTime.SetNumbers("{0:00}:{1:00}", playSeconds / 60, playSeconds % 60);
    }

    public virtual void SetBuffList(List<Data.Buff> list)
    {
        if (m_fieldBuffList.Alive())
            Run(ShowBuffs(list));
    }

    private IEnumerator<Wait> ShowBuffs(List<Data.Buff> list)
    {
        // The loop adds one icon a frame. It runs over a copy because a change to the list between
        // two frames would make its enumerator throw.
        foreach (var buff in list.ToArray())
        {
            m_fieldBuffList!.AddBuff(buff);
            yield return Wait.Frame;
        }
    }

    public virtual void AddEnvBuff(Data.Buff buff) => m_envBuffList.OrNull()?.AddBuff(buff);

    /// <summary>Makes room for the result dialog when the battle ends.</summary>
    protected void HideAtEnd() => Bus.Listen(Message.LEVEL_END, () => Node.SetActive(false));

    /// <summary>Shows or hides the HUD for a camera shot.</summary>
    public void Show(bool isSeen) => Get<UiPanel>()?.Alpha = isSeen ? 1 : 0;

    public void OnClickPause() => Scene.Scene.CurInstance?.OnSelectedSystemButton();

    public void OnCameraMode() => Cam.Controller.Active?.SetMode(-1);

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        // UpdatePlayTime runs only when the whole second changes. m_playTime starts at -1, so
        // second 0 is drawn too.
        if (!m_playScene.Alive() || (int)m_playScene.PlayTime == m_playTime)
            return;
        m_playTime = (int)m_playScene.PlayTime;
        UpdatePlayTime(m_playTime);
    }
}
