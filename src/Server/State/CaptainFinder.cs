using OVMod.Engine;

namespace OVMod.Server.State;

/// <summary>Finds out with whom a player can go on, from the server's file and its copies.</summary>
/// <param name="path">The server's file</param>
public sealed class CaptainFinder(string path)
{
    /// <summary>The copies that hold something which neither the file nor a later copy has.</summary>
    private readonly List<string> m_others = [];

    /// <summary>The player has chosen to begin anew. Nobody is offered to him until the next start.</summary>
    private bool m_isAnew;

    /// <summary>Why the server must not start with the file before the player has chosen; null if it can.</summary>
    public string? Doubt { get; private set; }

    /// <summary>Compares the file with its copies.</summary>
    /// <param name="isDamaged">The server could not start with the file</param>
    public void Compare(bool isDamaged = false)
    {
        using var file = isDamaged ? null : Store.Look(path, isCopy: false);
        m_others.Clear();
        foreach (var copy in m_isAnew ? [] : CaptainFiles.CopiesOf(path))
        {
            using var other = Store.Look(copy);
            if (other is not null && file?.Covers(other) != true && !m_others.Exists(other.IsCoveredBy))
                m_others.Add(copy);
        }
        Doubt = m_others is [] && !isDamaged ? null : file is null ? StateException.Damaged : StateException.Doubtful;
    }

    /// <summary>The captains among whom the player has to choose, the one who was played last first; null if he has not.</summary>
    /// <param name="user">The key of whoever is signed in</param>
    /// <param name="keys">All keys of this device</param>
    public List<SavedCaptain>? Find(string? user, IEnumerable<string> keys)
    {
        using var file = Doubt == StateException.Damaged ? null : Store.Look(path, isCopy: false);
        var found = file?.FindCaptains(Doubt is null ? user : null) ?? [];
        if (Doubt is null && (m_isAnew || found.TrueForAll(captain => (user is null ? keys : [user]).Any(key => file!.AccountOf(key) == captain.Id))))
            return null;
        // Whoever is the same in both comes from the copy, and with him those whom the file lacks.
        return
        [
            .. m_others.SelectMany(CaptainsIn).Concat(found).DistinctBy(static captain => (captain.Name, captain.Played))
                .OrderByDescending(static captain => captain.Played),
        ];
    }

    /// <summary>Puts the file with a captain in its place, and signs in as him. Null begins anew. What makes way is kept.</summary>
    /// <param name="signIn">Signs in with a key that can lead to him</param>
    public void Choose(SavedCaptain? captain, Action<Predicate<string>> signIn)
    {
        m_isAnew = captain is null;
        if (captain is null && Doubt is not null)
            MakeWay();
        if (captain is not null && captain.File != path)
            WholeFile.Write(path, beside =>
            {
                File.WriteAllBytes(beside, File.ReadAllBytes(captain.File)); // on a full disk, the file is still in its place
                MakeWay();
            });
        if (captain is not null)
        {
            using var file = new Store(path, isServer: false);
            signIn(key => file.Lead(key, captain.Id));
        }
        for (Compare(); m_others is [var other, ..]; Compare())
            CaptainFiles.SetAside(other, path);
    }

    private void MakeWay()
    {
        File.Delete(path + "-journal"); // it belongs to the old file
        CaptainFiles.SetAside(path);
    }

    private static List<SavedCaptain> CaptainsIn(string copy)
    {
        using var store = Store.Look(copy);
        return store?.FindCaptains(null) ?? [];
    }
}
