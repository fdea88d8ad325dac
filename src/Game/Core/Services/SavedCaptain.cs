namespace OVMod;

/// <summary>A captain whom the game has found in the data folder.</summary>
/// <param name="File">The server's file that holds him, or a copy of it</param>
/// <param name="Played">When he was last played</param>
public sealed record SavedCaptain(string File, long Id, string Name, DateTime Played);
