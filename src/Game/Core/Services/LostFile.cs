namespace OVMod;

/// <summary>How a file that leads to the captain stands to the copy beside it.</summary>
public enum FileState
{
    Same,

    /// <summary>The file is later than the copy, as it is during play, or there is no copy that could help.</summary>
    Ahead,

    /// <summary>The copy is later. A synchronised folder or a person has put an old file in the place of a newer one.</summary>
    Behind,

    /// <summary>A captain who is in the copy is missing in the file.</summary>
    Strangers,
    Damaged,
    Missing,

    /// <summary>The file is whole, but no key leads to its captain.</summary>
    Keyless,
}

/// <summary>What <see cref="CaptainFiles.Compare"/> has found out about a file.</summary>
/// <param name="FileTime">How late the file is, if it tells</param>
/// <param name="CopyTime">How late the copy is; null when it does not help</param>
public sealed record FileComparison(FileState State, DateTime FileTime, DateTime? CopyTime);

/// <summary>A file of the data folder about which the player has to decide. Both ways return false when the disk does not allow them.</summary>
/// <param name="PutBack">Puts the copy in the file's place</param>
/// <param name="GoOn">Sets the copy aside, so that the game goes on without it and does not ask again</param>
/// <param name="Captain">The captain to whom no key leads. To put him back is to let the key of whoever is signed in lead to him</param>
public sealed record LostFile(string Name, FileComparison Found, Func<bool> PutBack, Func<bool> GoOn, string Captain = "");
