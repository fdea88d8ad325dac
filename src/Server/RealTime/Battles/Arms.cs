namespace OVMod.Server.RealTime.Battles;

/// <summary>
/// One stroke or shot of a weapon: how many seconds it takes, after how many seconds it hits, how far its unit steps forward,
/// and the factor for its damage.
/// </summary>
public readonly record struct Stroke(float Seconds, float Moment, float Step, float Power);

/// <summary>
/// How an attack reaches its victims. With a speed it is a shot, which also hits everybody within "Burst" of its first
/// victim. Without one it hits at once whoever is within "Reach". A sure shot hits its target even when the target has left
/// the line of fire.
/// </summary>
public readonly record struct Delivery(float Reach, float Speed = 0, float Burst = 0, bool IsSure = false);

/// <summary>
/// How a technique hits, from "content/server/techniques.txt": it lasts "Seconds", the first hit comes after "First" seconds,
/// and the others follow "Gap" seconds apart.
/// </summary>
public sealed record TechniqueForm(Delivery Delivery, float Seconds, float First, int Hits, float Gap)
{
    private static readonly Dictionary<string, TechniqueForm> s_all = ServerContent.Sheet("techniques.txt").ToDictionary(
        line => line["technique"],
        line => new TechniqueForm(
            new Delivery(line.Real("reach"), line.Real("speed"), line.Real("burst"), line["sure"].Length > 0),
            line.Real("seconds"), line.Real("first"), (int)line.Number("hits"), line.Real("gap")));

    /// <summary>Returns null for a technique that only gives an effect.</summary>
    public static TechniqueForm? Of(Data.Technique technique) => s_all.GetValueOrDefault(technique.Implement);
}
