namespace OVMod.Server.Api.Items;

/// <summary>One possible content of a package. Weight is its chance in a draw, compared to the others.</summary>
public sealed record Prize(string Article, uint Min = 1, uint Max = 0, int Weight = 1)
{
    public (string Article, uint Amount) Draw() => (Article, (uint)Dice.Now.Next((int)Min, (int)Math.Max(Min, Max) + 1));
}

/// <summary>The content of a package by "content/server/packages.json": articles that are always in it, and draws from a list.</summary>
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
