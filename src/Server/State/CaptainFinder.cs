using OVMod.Engine;

namespace OVMod.Server.State;

/// <summary>Finds out with whom a player can go on, from the server's file and its copies.</summary>
/// <param name="path">The server's file</param>
public sealed class CaptainFinder(string path)
{
    /// <summary>The latest copy that holds something which the file lacks.</summary>
    private string? m_other;

    /// <summary>The player has chosen to begin anew. Nobody is offered to him until the next start.</summary>
    private bool m_isAnew;

    /// <summary>Why the server must not start with the file before the player has chosen; null if it can.</summary>
    public string? Doubt { get; private set; }

    /// <summary>Compares the file with its copies.</summary>
    /// <param name="isDamaged">The server could not start with the file</param>
    public void Compare(bool isDamaged = false)
    {
        using var file = isDamaged ? null : Store.Look(path);
        m_other = m_isAnew ? null : CaptainFiles.CopiesOf(path).FirstOrDefault(copy =>
        {
            using var other = Store.Look(copy);
            return other is not null && file?.Covers(other) != true;
        });
        Doubt = m_other is null && !isDamaged ? null : file is null ? StateException.Damaged : StateException.Doubtful;
    }

    /// <summary>The captains among whom the player has to choose, the one who was played last first; null if he has not.</summary>
    /// <param name="user">The key of whoever is signed in</param>
    /// <param name="keys">All keys of this device</param>
    public List<SavedCaptain>? Find(string? user, IEnumerable<string> keys)
    {
        using var file = Doubt == StateException.Damaged ? null : Store.Look(path);
        using var other = Store.Look(m_other);
        var found = file?.FindCaptains(user) ?? [];
        if (Doubt is null && (m_isAnew || found.TrueForAll(captain => (user is null ? keys : [user]).Any(key => file!.AccountOf(key) == captain.Id))))
            return null;
        return [.. found.Concat(other?.FindCaptains(user) ?? []).OrderByDescending(static captain => captain.Played)];
    }

    /// <summary>Puts the file with a captain in its place, and signs in as him. Null begins anew. What makes way is kept.</summary>
    /// <param name="signIn">Signs in with a key that can lead to him</param>
    public void Choose(SavedCaptain? captain, Action<Predicate<string>> signIn)
    {
        m_isAnew = captain is null;
        if (captain is null ? Doubt == StateException.Damaged : captain.File != path)
        {
            File.Delete(path + "-journal"); // it belongs to the old file
            CaptainFiles.SetAside(path);
        }
        if (captain is not null)
        {
            if (captain.File != path)
                File.Move(captain.File, path);
            using var file = Store.Look(path)!;
            signIn(key => file.Lead(key, captain.Id));
        }
        for (Compare(); m_other is not null; Compare())
            CaptainFiles.SetAside(m_other, path);
    }
}
