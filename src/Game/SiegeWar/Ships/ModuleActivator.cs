namespace OVMod.UI.Ship;

/// <summary>Lifts a card out of its row, and puts it back.</summary>
public sealed class ModuleActivator : Component
{
    /// <summary>The object to move; by default this one.</summary>
    private Node? m_target;

    private Vector3 m_position, m_scale = Vector3.One;
    private float m_duration;
    private (Vector3 Position, Vector3 Scale)? m_rest;

    public void Activate(bool isActive)
    {
        if (!isActive && m_rest is null)
            return;
        var node = m_target ?? Node;
        var rest = m_rest ??= (node.Position, node.Scale);
        OVTransform.MoveTo(node, isActive ? rest.Position + m_position : rest.Position, m_duration, "linear", isLocal: true);
        OVTransform.ScaleTo(node, isActive ? m_scale : rest.Scale, m_duration, "linear");
    }
}
