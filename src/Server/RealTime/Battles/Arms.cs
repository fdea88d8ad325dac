namespace OVMod.Server.RealTime.Battles;

/// <summary>One action of a weapon: how long it takes, when it strikes, how far it steps forward and how hard it hits.</summary>
public readonly record struct Stroke(float Seconds, float Moment, float Step, float Power);

/// <summary>How an attack gets to its victims: as a shot when it has a speed, else to whoever stands within its reach.</summary>
public readonly record struct Delivery(float Reach, float Speed = 0, float Burst = 0, bool IsSure = false);

/// <summary>How a technique strikes, from "content/server/techniques.txt".</summary>
public sealed record TechniqueForm(Delivery Delivery, float Seconds, float First, int Hits, float Gap)
{
    private static readonly Dictionary<string, TechniqueForm> s_all = ServerContent.Sheet("techniques.txt").ToDictionary(
        line => line["technique"],
        line => new TechniqueForm(
            new Delivery(line.Real("reach"), line.Real("speed"), line.Real("burst"), line["sure"].Length > 0),
            line.Real("seconds"), line.Real("first"), (int)line.Number("hits"), line.Real("gap")));

    public static TechniqueForm? Of(Data.Technique technique) => s_all.GetValueOrDefault(technique.Implement);
}
