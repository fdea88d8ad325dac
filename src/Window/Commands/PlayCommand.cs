using OVMod.Engine;

namespace OVMod.Window.Commands;

/// <summary>Shows the game in its window. This is the normal start, without any option.</summary>
internal sealed class PlayCommand : ICommand
{
    public bool IsAskedFor(Options options) => true;

    public int Run(Session session)
    {
        WarmUp.Begin();
        session.StartGame();
        return Play(session);
    }

    /// <summary>Shows the started game until its window is closed.</summary>
    /// <param name="drive">Plays instead of the player; returns false when it fails</param>
    public static int Play(Session session, Func<Desktop, bool>? drive = null)
    {
        using var desktop = session.OpenWindow(hidden: false);
        using var loudspeaker = RaylibAudio.Open(session.Content);
        if (loudspeaker != null)
            AudioMixer.Main = loudspeaker;
        var isWell = drive?.Invoke(desktop) ?? true;
        if (drive == null && session.Obstacle != null)
        {
            // The game says what stands in the way, and begins properly once that is gone.
            desktop.Run(until: () => session.Obstacle == null);
            if (session.Obstacle == null)
                session.RestartGame();
        }
        if (drive == null)
            desktop.Run();
        Loop.TellQuitting();
        return isWell ? 0 : 1;
    }
}
