using OVMod.Engine.Templates;
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>
/// Shows life bars above units. Each layer of units has its own kind of bar. Where two would lie over each other, the one of
/// the player's target keeps its place, and others move up.
/// </summary>
public class FloatingStatusBarDriver : FloatingDriver<FloatingStatusBarDriver, FloatingStatusBar>
{
    /// <summary>The kind of bar for the units of a layer.</summary>
    public sealed class PrefabInfo
    {
        [Names("layer")]
        public string m_layer = "";
        public NodeTemplate? m_prefab;
    }

    /// <summary>So much larger counts a bar that has moved up already, so that it does not go up and down.</summary>
    private const float Reluctance = 1.2f, Gap = 0.1f;

    private readonly List<FloatingStatusBar> m_placed = [];
    private PrefabInfo[] m_prefabInfo = [];
    private readonly Dictionary<int, Stack<FloatingStatusBar>> m_poolTable = [];

    /// <summary>Always null, because a life bar needs a unit.</summary>
    public override FloatingStatusBar? Activate() => null;

    /// <summary>Shows a life bar. Returns null when the unit's layer has none.</summary>
    public FloatingStatusBar? Activate(Actor actor, Vector3 offset)
    {
        var layer = actor.Node.Layer;
        if (!m_poolTable.TryGetValue(layer, out var pool))
            m_poolTable[layer] = pool = [];
        if (!pool.TryPop(out var bar))
        {
            bar = AddElement(FindTemplate(Layers.Name(layer)))?.Get<FloatingStatusBar>();
            if (bar is null)
                return null;
            bar.SetObjectLayer(layer);
        }
        bar.Node.SetActive(m_enable);
        m_activeList.Add(bar);
        bar.Activate(actor, offset);
        return bar;
    }

    public override void Release(FloatingStatusBar bar)
    {
        if (!m_activeList.Remove(bar))
            return;
        bar.Node.SetActive(false);
        m_poolTable[bar.Layer].Push(bar);
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        m_placed.Clear();
        var target = Scene.Play.Instance.OrNull()?.Participant?.GetActivatedCharacterEntity().OrNull()?.Target;
        for (var pass = 0; pass < 3; pass++) // the target, then other enemies, then friends
            for (var i = m_activeList.Count - 1; i >= 0; i--)
                if (m_activeList[i] is { Size.X: > 0, Actor: { } actor } bar && pass == (actor == target ? 0 : actor.Node.Layer == target?.Node.Layer ? 1 : 2))
                    Place(bar);
    }

    /// <summary>Moves a bar up until it is clear of those that have their places.</summary>
    private void Place(FloatingStatusBar bar)
    {
        var size = bar.Size * (bar.Lift > 0 ? Reluctance : 1);
        var lift = 0f;
        for (var i = 0; i < m_placed.Count; i++)
        {
            var other = m_placed[i];
            var room = (size + other.Size) / 2;
            var way = other.Anchor + new Vector2(0, other.Lift) - bar.Anchor - new Vector2(0, lift);
            if (Math.Abs(way.X) >= room.X || Math.Abs(way.Y) >= room.Y)
                continue;
            lift += way.Y + room.Y + Gap;
            i = -1; // it may meet others there
        }
        bar.Lift = lift;
        m_placed.Add(bar);
    }

    private NodeTemplate? FindTemplate(string layer)
    {
        foreach (var info in m_prefabInfo)
            if (info.m_layer == layer)
                return info.m_prefab;
        return null;
    }
}
