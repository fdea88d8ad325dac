namespace OVMod.Engine.Templates;

internal sealed class NodePlan
{
    public string Name = "";
    public int Parent = -1, Layer = -1;
    public Vector3 Position, Scale = Vector3.One;
    public Quaternion Rotation = Quaternion.Identity;
    public bool Active = true;
    public int FirstComponent, ComponentCount, ChildCount;

    /// <summary>Index after the last object below this one.</summary>
    public int End;
}

internal sealed class ComponentPlan(Type type, int node)
{
    public readonly Type Type = type;
    public readonly int Node = node;
    public readonly List<(Member Member, ValuePlan Value)> Values = [];
}

/// <summary>An object tree with its components and their values, read once and instantiated often.</summary>
public sealed class NodeTemplate
{
    internal readonly List<NodePlan> Nodes = [];
    internal readonly List<ComponentPlan> Components = [];

    internal NodeTemplate(string name) => Name = name;

    public string Name { get; }
    public string RootName => Nodes[0].Name;
    public int Count => Nodes.Count;

    /// <summary>Whether the topmost object has a component of the kind.</summary>
    public bool RootHas<T>() => Components.Exists(component => component.Node == 0 && component.Type.IsAssignableTo(typeof(T)));

    /// <summary>Loads the models, sounds and templates that it names, and what those name. Any thread may call it.</summary>
    public void Preload()
    {
        foreach (var component in Components)
            foreach ((_, var value) in component.Values)
                value.Preload();
    }

    /// <summary>
    /// Creates the whole tree, sets every value, then activates it. OnCreate and OnEnable run inside this call, OnStart in
    /// the next tick, so the caller can fill in the objects in between.
    /// </summary>
    public Node Instantiate(Node? parent = null, string? name = null)
    {
        var instance = new TemplateInstance(this);
        return Make(instance, 0, parent, name, null);
    }

    /// <summary>
    /// Creates the objects below the file's root element as roots of the running scene. They are activated in the order of
    /// the file, once all of them exist.
    /// </summary>
    public void InstantiateRoots()
    {
        var instance = new TemplateInstance(this);
        var holder = Make(instance, 0, null, null, null, false);
        Node[] roots = [.. holder.Children];
        foreach (var root in roots)
        {
            root.Held = true;
            root.SetParent(null);
        }
        holder.DestroyNow();
        foreach (var root in roots)
            root.Release();
    }

    /// <summary>A copy of one object of an earlier instance: what it refers to inside itself is copied, what lies outside is shared.</summary>
    internal static Node Copy(TemplateInstance from, int index, Node? parent, string? name) =>
        from.Template.Make(new TemplateInstance(from, index), index, parent, name, from.NodeAt(index));

    /// <summary>The index after the last component on an object and below it.</summary>
    internal int EndOfComponents(int node) => Nodes[node].End < Nodes.Count ? Nodes[Nodes[node].End].FirstComponent : Components.Count;

    private Node Make(TemplateInstance instance, int first, Node? parent, string? name, Node? like, bool wake = true)
    {
        var top = Nodes[first];
        for (var i = first; i < top.End; i++)
        {
            var plan = Nodes[i];
            var node = i == first ? new Node(name ?? plan.Name, true) : new Node(plan.Name, instance.NodeAt(plan.Parent));
            node.Author(plan.Position, plan.Rotation, plan.Scale, plan.Active, instance, i);
            node.Layer = plan.Layer >= 0 ? plan.Layer : (i == first ? parent : node.Parent)?.Layer ?? 0;
            node.Expect(plan.ChildCount, i == first ? plan.ComponentCount + 1 : plan.ComponentCount); // the topmost often gets one more
            instance.Set(i, node);
            for (var c = plan.FirstComponent; c < plan.FirstComponent + plan.ComponentCount; c++)
            {
                var component = (Component)Activator.CreateInstance(Components[c].Type)!;
                instance.Set(c, component);
                node.AddQuietly(component);
            }
        }
        var endComponent = EndOfComponents(first);
        for (var c = top.FirstComponent; c < endComponent; c++)
        {
            var component = instance.ComponentAt(c);
            foreach ((var member, var value) in Components[c].Values)
            {
                try
                {
                    if (value is ValuePlan.Binding binding)
                        binding.Fill((Handlers)member.Get(component)!, instance);
                    else
                        member.Set(component, value.Make(instance));
                }
                catch (Exception e)
                {
                    Log.Error($"{component}.{member.Name}", e);
                }
            }
        }
        var root = instance.NodeAt(first);
        if (like != null)
            root.Author(like.Position, like.Rotation, like.Scale, like.ActiveSelf, instance, first);
        if (parent != null)
            root.SetParent(parent);
        if (wake)
            root.Release();
        return root;
    }
}
