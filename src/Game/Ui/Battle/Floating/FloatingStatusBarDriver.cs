using OVMod.Engine.Templates;
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>Life bars above units, one kind for each layer.</summary>
public class FloatingStatusBarDriver : FloatingDriver<FloatingStatusBarDriver, FloatingStatusBar>
{
    /// <summary>The bar of a layer's units.</summary>
    public sealed class PrefabInfo
    {
        public string m_layer = "";
        public NodeTemplate? m_prefab;
    }

    private PrefabInfo[] m_prefabInfo = [];
    private readonly Dictionary<int, Stack<FloatingStatusBar>> m_poolTable = [];

    /// <summary>Bars are taken for a unit only.</summary>
    public override FloatingStatusBar? Activate() => null;

    /// <summary>Null for layers without a bar.</summary>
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
