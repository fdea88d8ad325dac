using OVMod.Engine.Templates;
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>Shows life bars above units. Each layer of units has its own kind of bar.</summary>
public class FloatingStatusBarDriver : FloatingDriver<FloatingStatusBarDriver, FloatingStatusBar>
{
    /// <summary>The kind of bar for the units of a layer.</summary>
    public sealed class PrefabInfo
    {
        public string m_layer = "";
        public NodeTemplate? m_prefab;
    }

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

    private NodeTemplate? FindTemplate(string layer)
    {
        foreach (var info in m_prefabInfo)
            if (info.m_layer == layer)
                return info.m_prefab;
        return null;
    }
}
