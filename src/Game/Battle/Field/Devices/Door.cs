/*
 * Keeps a door's state, its clip and its collider in step. Open and Close go through Swing, which
 * ignores a request for the present state; Pose then sets the barrier and the clip. Passage.Bar
 * switches the collider and refreshes the navigation area around it, and other devices use it too.
 */
using OVMod.Engine.Motion;
using OVMod.Engine.Navigation;

namespace OVMod.Field;

/// <summary>Plays one clip to open, and the same clip backwards to close. While the door is closed, its collider blocks the way.</summary>
public sealed class Door : Entity.Entity
{
    public Clip? m_openAnimationClip;
    public bool m_open;
    public AudioClip? m_sfxClip;

    private bool m_started;

    public bool IsOpen => m_open;

    public void SetDefaultStatus(bool open) => m_open = open;

    public void Open() => Swing(true);

    public void Close() => Swing(false);

    protected override void OnStart()
    {
        base.OnStart();
        m_started = true;
        Pose(done: true);
    }

    private void Swing(bool open)
    {
        if (m_open == open)
            return;
        m_open = open;
        // Before the start only the state is stored; OnStart then poses the door without movement
        // or sound.
        if (!m_started)
            return;
        Pose(done: false);
        PlaySound(m_sfxClip);
    }

    private void Pose(bool done)
    {
        Passage.Bar(Get<Collider>(), !m_open);
        if (m_openAnimationClip is not { } clip || m_animation.OrNull()?.AddClip(clip) is not { } state)
            return;
        // At the start the clip is set to its finished end: its full length if open, 0 if closed.
        // For a swing it begins at the other end: opening runs from 0 forwards, closing from the
        // full length backwards.
        m_animation!.Play(clip.Name);
        (state.Speed, state.Time) = (m_open ? 1 : -1, m_open == done ? clip.Length : 0);
        m_animation.Sample();
    }
}

/// <summary>Lets walking units through a barrier or stops them.</summary>
public static class Passage
{
    public static void Bar(Collider? barrier, bool closed)
    {
        // An unchanged barrier returns early, which spares a needless navigation refresh.
        if (!barrier.Alive() || barrier.Enabled == closed)
            return;
        barrier.Enabled = closed;
        var reach = new Vector3(barrier.Reach);
        NavArea.Current?.Refresh(barrier.WorldCenter - reach, barrier.WorldCenter + reach);
    }
}
