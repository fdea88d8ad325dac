using System.Reflection;

namespace OVMod.Engine;

/// <summary>What a control's event calls: methods bound by a template and calls added by code, in the order in which they were added.</summary>
public sealed class Handlers
{
    private readonly record struct Entry(Component? Target, MethodInfo? Operation, string? Argument, Delegate? Call, Node? From);

    private readonly List<Entry> m_entries = [];

    public int Count => m_entries.Count;

    public void Add(Action call) => m_entries.Add(new Entry(null, null, null, call, null));
    public void Add(Action<object?> call) => m_entries.Add(new Entry(null, null, null, call, null));

    /// <summary>Adds a call before all others, so that it runs even when another handler destroys its component.</summary>
    public void AddFirst(Action call) => m_entries.Insert(0, new Entry(null, null, null, call, null));

    public void Remove(Delegate call)
    {
        var at = m_entries.FindIndex(e => e.Call == call);
        if (at >= 0)
            m_entries.RemoveAt(at);
    }

    public void Clear() => m_entries.Clear();

    /// <summary>Replaces all handlers by one call.</summary>
    public void Set(Action call)
    {
        Clear();
        Add(call);
    }

    /// <summary>Calls all handlers. A bound method with a parameter gets the argument that the template gives, or else the sender.</summary>
    public void Call(object? sender = null)
    {
        var count = m_entries.Count;
        for (var i = 0; i < count && i < m_entries.Count; i++)
        {
            var entry = m_entries[i];
            try
            {
                switch (entry.Call)
                {
                    case Action call when call.Target is not Component { IsDestroyed: true }:
                        call();
                        continue;
                    case Action<object?> call when call.Target is not Component { IsDestroyed: true }:
                        call(sender);
                        continue;
                    case not null:
                        continue;
                }
            }
            catch (Exception e)
            {
                Log.Error($"{sender} handler", e);
                continue;
            }
            if (entry.From != null)
                CallUpwards(entry, sender);
            else if (entry.Target.Alive())
                Operations.TryCall(entry.Target, entry.Operation!.Name, entry.Argument ?? sender);
        }
    }

    internal void Bind(Component target, MethodInfo operation, string? argument) => m_entries.Add(new Entry(target, operation, argument, null, null));

    /// <summary>Binds a method that is looked up when the event comes: on the control's own object first, then on its parents.</summary>
    internal void BindUpwards(Node from, string operation, string? argument) =>
        m_entries.Add(new Entry(null, null, $"{operation}\n{argument}", null, from));

    private static void CallUpwards(Entry entry, object? sender)
    {
        var parts = entry.Argument!.Split('\n', 2);
        for (var up = entry.From; up.Alive(); up = up.Parent)
        {
            foreach (var component in up.Components)
                if (Operations.TryCall(component, parts[0], parts[1].Length > 0 ? parts[1] : sender))
                    return;
        }
        Log.Warning($"{entry.From}: nobody above has {parts[0]}");
    }
}
