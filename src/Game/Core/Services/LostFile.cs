namespace OVMod;

/// <summary>A file of the data folder that is missing, damaged or from another captain.</summary>
/// <param name="CopyTime">When the copy was made that can be put back; null when there is none</param>
/// <param name="PutBack">Puts the copy in the file's place</param>
/// <param name="GoOn">Sets the copy aside, so that the game goes on without the file and does not ask again</param>
public sealed record LostFile(string Name, DateTime? CopyTime, Action PutBack, Action GoOn);
