namespace OVMod.Server;

public static class Lot
{
    /// <summary>One of a list that is not empty, by weight.</summary>
    public static T Draw<T>(IReadOnlyList<T> from, Func<T, int> weight)
    {
        var left = Random.Shared.Next(Math.Max(1, from.Sum(weight)));
        foreach (var one in from)
            if ((left -= weight(one)) < 0)
                return one;
        return from[0];
    }
}
