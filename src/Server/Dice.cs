namespace OVMod.Server;

/// <summary>
/// Where the server draws. With a seed (<see cref="ServerOptions.Luck"/>) the same requests have the same luck in every run: each
/// kind of request draws from a sequence of its own, so it does not matter which of two is answered first.
/// </summary>
public static class Dice
{
    /// <summary>What the server does by itself draws from this sequence.</summary>
    private const string Others = "";

    private static readonly Dictionary<string, Random> s_sequences = [];
    private static int? s_seed;

    /// <summary>The sequence of the request under way. There is only one at a time, since each has the store to itself.</summary>
    public static Random Now { get; private set; } = Random.Shared;

    public static void Seed(int? seed)
    {
        lock (s_sequences)
        {
            s_seed = seed;
            s_sequences.Clear();
        }
        Now = Of(Others);
    }

    /// <summary>Handles a request with the luck of its kind.</summary>
    public static T Throw<T>(string kind, Func<T> handle)
    {
        Now = Of(kind);
        try
        {
            return handle();
        }
        finally
        {
            Now = Of(Others);
        }
    }

    /// <summary>The sequence with this name. Without a seed all are the same.</summary>
    public static Random Of(string name)
    {
        lock (s_sequences)
        {
            if (s_seed is not { } seed)
                return Random.Shared;
            if (!s_sequences.TryGetValue(name, out var sequence))
                s_sequences.Add(name, sequence = new Random(name.Aggregate(seed, (sum, letter) => unchecked(31 * sum + letter))));
            return sequence;
        }
    }
}
