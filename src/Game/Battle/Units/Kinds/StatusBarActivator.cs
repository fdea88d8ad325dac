using OVMod.UI;

namespace OVMod.Entity.Addon;

/// <summary>Gives a unit a life bar when it is hit for the first time.</summary>
public sealed class StatusBarActivator : Component
{
    public Vector3 m_barOffset = new(0, 3, 0);

    /// <summary>When true, the bar is there from the start.</summary>
    public bool m_activeAtStart;

    private Actor? m_actor;
    private FloatingStatusBar? m_bar;
    private bool m_acitvated;

    /// <summary>Marks a unit of the computer's realm.</summary>
    public bool IsGauss { get; set; }

    /// <summary>Replaces the unit's name on the bar; null keeps the name.</summary>
    public string? Title { get; set; }

    protected override void OnCreate()
    {
        m_actor = Get<Actor>();
        if (m_actor is null)
            return;
        m_actor.OnHitCallback += Show;
        m_actor.OnWakeupCallback += ShowAgain;
        m_actor.OnTagoutCallback += Release;
        m_actor.OnDeathCallback += Release;
        m_actor.OnSleepCallback += Release;
    }

    protected override void OnDisable()
    {
        if (m_actor is not null)
            Release(m_actor);
    }

    private void Show(Actor actor)
    {
        if (m_bar.Alive() || !FloatingStatusBarDriver.IsValidInstance)
            return;
        m_bar = FloatingStatusBarDriver.Instance!.Activate(actor, m_barOffset);
        if (m_bar is null)
            return;
        m_bar.IsGauss = IsGauss;
        if (Title is not null)
            m_bar.Title = Title;
        m_acitvated = true;
    }

    private void ShowAgain(Actor actor)
    {
        if (m_activeAtStart || m_acitvated)
            Show(actor);
    }

    private void Release(Actor actor)
    {
        if (m_bar.Alive() && FloatingStatusBarDriver.IsValidInstance)
            FloatingStatusBarDriver.Instance!.Release(m_bar);
        m_bar = null;
    }
}
