namespace OVMod.Server;

public static class WeightedDraw
{
    /// <summary>One of a list that is not empty, by weight.</summary>
    public static T Draw<T>(IReadOnlyList<T> from, Func<T, int> weight)
    {
        var left = Dice.Now.Next(Math.Max(1, from.Sum(weight)));
        foreach (var one in from)
            if ((left -= weight(one)) < 0)
                return one;
        return from[0];
    }

    /// <summary>Rounds by lot, so that a small share of a small amount counts on average: 2.25 is 3 one time in four.</summary>
    public static uint Round(double amount) => (uint)(Math.Max(0, amount) + Dice.Now.NextDouble());
}
