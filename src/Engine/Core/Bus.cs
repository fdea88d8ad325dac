/*
 * Keeps a list of delegates for each text key and calls them when a message is sent. The Listen
 * methods all end in Add, which ties a listener to a component where it can; the Send methods all
 * end in Tell, which walks a copy of the list. Because of that copy, a removed listener must also
 * be marked as Gone, or a message under way would still reach it. When a component is destroyed,
 * Component.CallDestroy has Forget drop its listeners.
 */
namespace OVMod.Engine;

/// <summary>
/// Sends messages by text key, with up to three typed arguments. The listeners are called at once, in order of registration.
/// Those added during a message do not receive it; those that are destroyed or stop listening meanwhile are skipped.
/// </summary>
public static class Bus
{
    private sealed record Listener(Delegate Call, Component? Owner)
    {
        /// <summary>
        /// Set on removal, because snapshots taken earlier still hold this same record.
        /// </summary>
        public bool Gone;
    }

    private static readonly Dictionary<string, List<Listener>> s_keys = [];
    /// <summary>
    /// Spare lists for Tell. A handler may send another message, so each nested Tell needs a list
    /// of its own.
    /// </summary>
    private static readonly Stack<List<Listener>> s_snapshots = new();

    public static void Listen(string key, Action call) => Add(key, call);
    public static void Listen<T>(string key, Action<T> call) => Add(key, call);
    public static void Listen<T, U>(string key, Action<T, U> call) => Add(key, call);
    public static void Listen<T, U, V>(string key, Action<T, U, V> call) => Add(key, call);

    /// <summary>Listens for as long as the component lives, also when the handler is a lambda.</summary>
    public static void ListenFor(Component owner, string key, Delegate call) => Add(key, call, owner);

    public static void Unlisten(string key, Delegate call)
    {
        if (!s_keys.TryGetValue(key, out var listeners))
            return;
        // Delegates are equal when target and method are equal, so a method can be passed by name
        // again. Only the first match goes; a handler added twice needs two calls.
        var at = listeners.FindIndex(l => l.Call == call);
        if (at < 0)
            return;
        listeners[at].Gone = true;
        listeners.RemoveAt(at);
    }

    /// <summary>
    /// Tell has one generic form for every argument count, so unused places are filled with 0. The
    /// static lambda captures nothing and returns false when the listener has another signature: an
    /// int sent to an Action&lt;float&gt; is not converted.
    /// </summary>
    public static void Send(string key, bool needsListener = false) => Tell(key, needsListener, 0, 0, 0, static (l, _, _, _) => { if (l is not Action call) return false; call(); return true; });

    public static void Send<T>(string key, T one, bool needsListener = false) =>
        Tell(key, needsListener, one, 0, 0, static (l, a, _, _) => { if (l is not Action<T> call) return false; call(a); return true; });

    public static void Send<T, U>(string key, T one, U two, bool needsListener = false) =>
        Tell(key, needsListener, one, two, 0, static (l, a, b, _) => { if (l is not Action<T, U> call) return false; call(a, b); return true; });

    public static void Send<T, U, V>(string key, T one, U two, V three, bool needsListener = false) =>
        Tell(key, needsListener, one, two, three, static (l, a, b, c) => { if (l is not Action<T, U, V> call) return false; call(a, b, c); return true; });

    /// <summary>Forgets every listener (a new start of the whole game).</summary>
    public static void Clear() => s_keys.Clear();

    internal static void Forget(Component owner)
    {
        foreach (var listeners in s_keys.Values)
        {
            // Runs backwards, so that RemoveAt does not shift entries still to be checked.
            for (var i = listeners.Count - 1; i >= 0; i--)
            {
                if (listeners[i].Owner != owner)
                    continue;
                listeners[i].Gone = true;
                listeners.RemoveAt(i);
            }
        }
    }

    private static void Add(string key, Delegate call, Component? owner = null)
    {
        if (!s_keys.TryGetValue(key, out var listeners))
            s_keys[key] = listeners = [];
        // A component's own method has the component as its target. A lambda that captures locals
        // has a closure object instead and gets no owner here, which is why ListenFor passes one.
        owner ??= call.Target as Component;
        // CallDestroy calls Forget only when this flag is set.
        if (owner != null)
            owner.HasListened = true;
        listeners.Add(new Listener(call, owner));
    }

    /// <summary>
    /// Tested just before each call, since an earlier listener of the same message may have removed
    /// or destroyed this one.
    /// </summary>
    private static bool IsLive(Listener l) => !l.Gone && l.Owner is not { IsDestroyed: true };

    private static void Tell<T, U, V>(string key, bool needsListener, T one, U two, V three, Func<Delegate, T, U, V, bool> call)
    {
        var told = 0;
        if (s_keys.TryGetValue(key, out var listeners) && listeners.Count > 0)
        {
            var snapshot = s_snapshots.TryPop(out var free) ? free : [];
            snapshot.AddRange(listeners);
            foreach (var listener in snapshot)
            {
                if (!IsLive(listener))
                    continue;
                // Counts before the call, so a listener that throws or takes other arguments still
                // counts as one that listens.
                told++;
                try
                {
                    if (!call(listener.Call, one, two, three))
                        Log.Error($"Message {key}: {listener.Call.Method.DeclaringType?.Name}.{listener.Call.Method.Name} takes other arguments");
                }
                catch (Exception e)
                {
                    Log.Error($"Message {key} at {listener.Owner?.ToString() ?? listener.Call.Method.DeclaringType?.Name}", e);
                }
            }
            snapshot.Clear();
            s_snapshots.Push(snapshot);
        }
        if (told == 0 && needsListener)
            Log.Warning($"Message {key}: nobody listens");
    }
}
