namespace OVMod.Server.Api.Items;

/// <summary>A possible content, with the range of its amount and its weight in a draw.</summary>
public sealed record Prize(string Article, uint Min = 1, uint Max = 0, int Weight = 1)
{
    public (string Article, uint Amount) Draw() => (Article, (uint)Random.Shared.Next((int)Min, (int)Math.Max(Min, Max) + 1));
}

/// <summary>What "content/server/packages.json" puts into a package: things that are always in it, and draws from others.</summary>
public sealed record Package(List<Prize>? Always = null, List<Prize>? From = null, int Draws = 1)
{
    private static readonly Dictionary<string, Package> s_all = ServerContent.Json<Dictionary<string, Package>>("packages.json");

    public static Package? Find(string id) => s_all.GetValueOrDefault(id);

    public IEnumerable<(string Article, uint Amount)> Open()
    {
        foreach (var prize in Always ?? [])
            yield return prize.Draw();
        for (var i = 0; i < Draws && From is { Count: > 0 }; i++)
            yield return WeightedDraw.Draw(From, p => p.Weight).Draw();
    }
}
