using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace OVMod.Server.State;

/// <summary>
/// The stored state that one request reads and changes. Each area of the game has its own state class for each player, or
/// one for all players together. <see cref="Work"/> is the only way to a ledger, and saves what was changed in it.
/// </summary>
public sealed class Ledger
{
    private const ulong Everybody = 0;

    private static readonly JsonSerializerOptions s_form = new()
    {
        IncludeFields = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Converters = { new MomentConverter(), new DayConverter() },
    };

    private readonly Store m_store;
    private readonly Dictionary<(ulong, Type), (object State, string Json)> m_open = [];

    private Ledger(Store store) => m_store = store;

    /// <summary>Runs some work in one transaction and saves all states that it has changed. An exception undoes everything.</summary>
    public static T Work<T>(Store store, Func<Ledger, T> work) => store.Work(() =>
    {
        var ledger = new Ledger(store);
        var result = work(ledger);
        ledger.Save();
        return result;
    });

    /// <summary>
    /// A player's state in one area, which is created if there is none. Its <see cref="StoredAttribute"/> is the name in the
    /// database.
    /// </summary>
    public T Of<T>(ulong player)
        where T : class, new()
    {
        if (m_open.TryGetValue((player, typeof(T)), out var open))
            return (T)open.State;
        var json = (string?)m_store.Ask("SELECT json FROM state WHERE owner = $1 AND area = $2", (long)player, StorageName(typeof(T))) ?? "";
        var state = json.Length == 0 ? new T() : JsonSerializer.Deserialize<T>(json, s_form)!;
        m_open.Add((player, typeof(T)), (state, json));
        return state;
    }

    /// <summary>The state of an area that all players share.</summary>
    public T Shared<T>()
        where T : class, new() => Of<T>(Everybody);

    private void Save()
    {
        foreach (var ((owner, type), (state, before)) in m_open)
        {
            var json = JsonSerializer.Serialize(state, type, s_form);
            if (json != before)
                m_store.Run("INSERT OR REPLACE INTO state VALUES ($1, $2, $3)", (long)owner, StorageName(type), json);
        }
    }

    /// <summary>Reads every stored state once, so that damaged data is found at the start and not during play.</summary>
    public static void Verify(Store store)
    {
        foreach (var type in typeof(Ledger).Assembly.GetTypes().Where(type => type.IsDefined(typeof(StoredAttribute))))
            foreach (var json in store.AskAll("SELECT json FROM state WHERE area = $1", StorageName(type)))
                if (json is not string text || JsonSerializer.Deserialize(text, type, s_form) is null)
                    throw new StateException(StateException.Damaged);
    }

    private static string StorageName(Type type) =>
        type.GetCustomAttribute<StoredAttribute>()?.Name ?? throw new InvalidOperationException($"{type.Name} needs a [Stored] name");
}
