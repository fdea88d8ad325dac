/*
 * Lets the player pick modules before a fight and shows a countdown. SetShip fills the cards from
 * the ship's PreparedModuleList, OnSelected adds or removes a card, and GetReservedList gives the
 * result, with cards that were not chosen filling the gaps. The countdown is display only: when it
 * reaches zero, nothing is locked or sent from here.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI.Ship;

/// <summary>Five modules drawn at random, of which the player marks three in the order of their use.</summary>
public sealed class RandomModulePanel : Panel
{
    private const float Seconds = 10, NoticeSeconds = 1.5f;

    private ModuleInfo[] m_moduleSlotArray = [];
    private Node? m_lockedCover;
    private Label? m_timeLabel;
    private ProgressBar? m_timeBar;

    /// <summary>Seconds of the battle's time, which a pause stops.</summary>
    private float m_duration, m_remainingTime;

    /// <summary>
    /// The position in this list is the order of use; the card shows it counted from 1.
    /// </summary>
    private readonly List<ModuleSelector> m_reservedModuleList = [];

    public Instance.Ship? ShipInstance { get; private set; }

    public bool IsLock { get; private set; }

    public void SetShip(Instance.Ship? shipInstance)
    {
        ShipInstance = shipInstance;
        ResetModules();
    }

    public void ResetModules()
    {
        if (ShipInstance is not { PreparedModuleList: var offered })
            return;
        // Must precede Clear, since this list is the record of which cards are marked.
        foreach (var selector in m_reservedModuleList)
            selector.Unselect();
        m_reservedModuleList.Clear();
        for (var i = 0; i < m_moduleSlotArray.Length; i++)
        {
            // With three modules offered and five cards, the last two cards are hidden.
            m_moduleSlotArray[i].Node.SetActive(i < offered.Count);
            if (i < offered.Count)
                m_moduleSlotArray[i].SetInfo(ShipInstance, offered[i]);
        }
    }

    public override void Open()
    {
        base.Open();
        m_remainingTime = m_duration = Seconds;
        TakeTouches(true);
    }

    public override float Close()
    {
        TakeTouches(false);
        return base.Close();
    }

    public void LockControl(bool isLock, float duration)
    {
        m_lockedCover.Reveal(IsLock = isLock);
        // Locking and unlocking both restart the countdown, and equal values make the bar start
        // full.
        m_remainingTime = m_duration = duration;
    }

    protected override void OnUpdate()
    {
        // Also keeps a zero duration out of the division below, as both fields are set to the same
        // value.
        if (m_remainingTime <= 0)
            return;
        m_remainingTime = Math.Max(0, m_remainingTime - GameTime.Delta);
        // Rounded up, so 0 appears only at the very end: 2.5 of 10 seconds shows 3 and a bar at
        // 0.25.
        m_timeLabel.PrintNumber((int)MathF.Ceiling(m_remainingTime));
        m_timeBar.Fill(m_remainingTime / m_duration);
    }

    private void TakeTouches(bool takes) => Get<UiPanel>()?.TakesTouches = takes;

    public void OnSelected(Node go)
    {
        if (IsLock || !IsActive || go.Get<ModuleSelector>() is not { } selector)
            return;
        if (m_reservedModuleList.Remove(selector))
            selector.Unselect();
        else if (m_reservedModuleList.Count < Instance.Ship.MAX_MODULES_TO_FIGHT)
            m_reservedModuleList.Add(selector);
        else
            DialogManager.Notification("CAN_NOT_CHOOSE_ANYMORE", NoticeSeconds);
        // Removing a card moves the later ones up: after the first of three is taken out, the
        // others change from 2 and 3 to 1 and 2.
        for (var i = 0; i < m_reservedModuleList.Count; i++)
            m_reservedModuleList[i].Select(i + 1);
    }

    /// <summary>The player's choices in their order, filled up from the left.</summary>
    public List<Instance.ShipModule> GetReservedList() =>
    [
        .. m_reservedModuleList.Select(selector => selector.Get<ModuleInfo>()).Union(m_moduleSlotArray)
            .Select(card => card?.Instance).OfType<Instance.ShipModule>().Take(Instance.Ship.MAX_MODULES_TO_FIGHT),
    ];
}
