namespace OVMod.Engine.Templates;

/// <summary>The objects and components that one instantiation made, in the order of the file.</summary>
internal sealed class TemplateInstance
{
    private readonly int m_first, m_firstComponent;
    private readonly Node[] m_nodes;
    private readonly Component[] m_components;

    /// <summary>Holds what a copy of one object refers to outside itself; null for a whole instance.</summary>
    private readonly TemplateInstance? m_outside;

    public TemplateInstance(NodeTemplate template)
    {
        Template = template;
        (m_nodes, m_components) = (new Node[template.Nodes.Count], new Component[template.Components.Count]);
    }

    /// <summary>For a copy of one object and all below it.</summary>
    public TemplateInstance(TemplateInstance from, int first)
    {
        Template = from.Template;
        (m_first, m_firstComponent) = (first, Template.Nodes[first].FirstComponent);
        (m_nodes, m_components) = (new Node[Template.Nodes[first].End - first], new Component[Template.EndOfComponents(first) - m_firstComponent]);
        m_outside = from.m_first == first && from.m_outside is { } outside ? outside : from;
    }

    public NodeTemplate Template { get; }

    public Node NodeAt(int index) => (uint)(index - m_first) < (uint)m_nodes.Length ? m_nodes[index - m_first] : m_outside!.NodeAt(index);

    public Component ComponentAt(int index) =>
        (uint)(index - m_firstComponent) < (uint)m_components.Length ? m_components[index - m_firstComponent] : m_outside!.ComponentAt(index);

    public void Set(int index, Node node) => m_nodes[index - m_first] = node;

    public void Set(int index, Component component) => m_components[index - m_firstComponent] = component;
}
