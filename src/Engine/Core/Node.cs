using System.Text;

namespace OVMod.Engine;

/// <summary>A scene object: a name, a place in the tree, a pose, and the components that make it do something.</summary>
public sealed partial class Node
{
    private static int s_lastId;

    private readonly List<Node> m_children = [];
    private readonly List<Component> m_components = [];
    private bool m_activeSelf = true;
    internal bool Held; // still being built from a template: no hook runs yet

    /// <summary>Creates an active object at the origin of its parent. Without a parent it is a root of the running scene.</summary>
    public Node(string name, Node? parent = null, int layer = -1)
    {
        Name = name;
        Layer = layer >= 0 ? layer : parent?.Layer ?? 0;
        Parent = parent;
        if (parent != null)
            parent.m_children.Add(this);
        else
            Loop.AddRoot(this);
        IsActive = parent?.IsActive ?? true;
        m_appeared = GameTime.Tick;
    }

    internal Node(string name, bool held) : this(name)
    {
        Held = held;
        if (held)
            IsActive = false;
    }

    /// <summary>Unique in this process; never -1.</summary>
    public int Id { get; } = ++s_lastId;
    public string Name { get; set; }

    /// <summary>0 to 31, see <see cref="Layers"/>.</summary>
    public int Layer { get; set; }

    public Node? Parent { get; private set; }
    public IReadOnlyList<Node> Children => m_children;
    public IReadOnlyList<Component> Components => m_components;

    // The lists themselves, for code that walks the whole tree every frame: it enumerates them without allocating.
    internal List<Node> ChildList => m_children;
    internal List<Component> ComponentList => m_components;
    public bool IsDestroyed { get; private set; }

    /// <summary>A root that outlives scene switches.</summary>
    public bool IsPersistent { get; private set; }

    /// <summary>The object's own switch.</summary>
    public bool ActiveSelf => m_activeSelf;

    /// <summary>True while this object and all its parents are switched on.</summary>
    public bool IsActive { get; private set; }

    public Node Root
    {
        get
        {
            var node = this;
            while (node.Parent != null)
                node = node.Parent;
            return node;
        }
    }

    public string Path
    {
        get
        {
            if (Parent == null)
                return Name;
            var text = new StringBuilder(Name);
            for (var up = Parent; up != null; up = up.Parent)
                text.Insert(0, '/').Insert(0, up.Name);
            return text.ToString();
        }
    }

    public override string ToString() => Path;

    public void SetActive(bool active)
    {
        if (m_activeSelf == active || IsDestroyed)
            return;
        m_activeSelf = active;
        Refresh();
    }

    /// <summary>Keeps this root when the scene changes. Only roots persist.</summary>
    public void Persist()
    {
        if (Parent != null)
            Log.Warning($"{Path}: only root objects outlive a scene");
        IsPersistent = true;
    }

    // ---------- templates ----------

    private Templates.TemplateInstance? m_origin;
    private int m_originIndex;

    /// <summary>Makes room for what the template will put on and below the object.</summary>
    internal void Expect(int children, int components) => (m_children.Capacity, m_components.Capacity) = (children, components);

    internal void Author(Vector3 position, Quaternion rotation, Vector3 scale, bool active, Templates.TemplateInstance origin, int index)
    {
        m_position = position;
        m_rotation = rotation;
        m_scale = scale;
        m_activeSelf = active;
        m_worldKnown = false;
        m_origin = origin;
        m_originIndex = index;
    }

    /// <summary>Whether <see cref="Clone"/> can copy this object.</summary>
    public bool IsFromTemplate => m_origin != null;

    /// <summary>
    /// Creates a new copy of this object as written in its template, with this object's present pose and switch. Lists make
    /// their rows and cards like this from a hidden one. Works only for objects that came from a template.
    /// </summary>
    public Node Clone(Node? parent = null, string? name = null)
    {
        if (m_origin == null)
            throw new InvalidOperationException($"{Path} came from no template");
        return Templates.NodeTemplate.Copy(m_origin, m_originIndex, parent ?? Parent, name);
    }

    // ---------- tree ----------

    /// <summary>Moves the object below another one (null: to the roots). With keepWorld it keeps its place in the world.</summary>
    public void SetParent(Node? parent, bool keepWorld = false)
    {
        if (parent == Parent || IsDestroyed)
            return;
        for (var up = parent; up != null; up = up.Parent)
            if (up == this)
                throw new InvalidOperationException($"{Path} cannot move below itself");
        (var position, var rotation, var scale) = keepWorld ? (WorldPosition, WorldRotation, WorldScale) : default;
        if (Parent != null)
            Parent.m_children.Remove(this);
        else
            Loop.RemoveRoot(this);
        Parent = parent;
        if (parent != null)
            parent.m_children.Add(this);
        else
            Loop.AddRoot(this);
        MarkMoved();
        if (keepWorld)
        {
            var above = parent?.WorldScale ?? Vector3.One;
            Scale = new Vector3(Ratio(scale.X, above.X), Ratio(scale.Y, above.Y), Ratio(scale.Z, above.Z));
            WorldRotation = rotation;
            WorldPosition = position;
        }
        Jump();
        Refresh();

        static float Ratio(float a, float b) => b == 0 ? a : a / b;
    }

    /// <summary>Moves the object below a new parent and resets its position, rotation and scale.</summary>
    public void Attach(Node parent)
    {
        SetParent(parent);
        Position = Vector3.Zero;
        Rotation = Quaternion.Identity;
        Scale = Vector3.One;
        Jump();
    }

    public int SiblingIndex
    {
        get => Parent?.m_children.IndexOf(this) ?? 0;
        set
        {
            if (Parent == null)
                return;
            Parent.m_children.Remove(this);
            Parent.m_children.Insert(Math.Clamp(value, 0, Parent.m_children.Count), this);
        }
    }

    /// <summary>A descendant by name, or by path with slashes; inactive ones too; nearest first, in tree order.</summary>
    public Node? Find(string path)
    {
        ReadOnlySpan<char> rest = path;
        var at = this;
        while (at != null)
        {
            var cut = rest.IndexOf('/');
            if (cut < 0)
                return at.FindOne(rest);
            at = at.FindOne(rest[..cut]);
            rest = rest[(cut + 1)..];
        }
        return null;
    }

    private Node? FindOne(ReadOnlySpan<char> name)
    {
        foreach (var child in m_children)
            if (name.SequenceEqual(child.Name))
                return child;
        foreach (var child in m_children)
            if (child.FindOne(name) is { } found)
                return found;
        return null;
    }

    /// <summary>Direct child by name.</summary>
    public Node? Child(string name)
    {
        foreach (var child in m_children)
            if (child.Name == name)
                return child;
        return null;
    }

    public void SetLayer(int layer, bool below = true)
    {
        Layer = layer;
        if (!below)
            return;
        foreach (var child in m_children)
            child.SetLayer(layer);
    }

    // ---------- components ----------

    public T Add<T>() where T : Component, new()
    {
        var component = new T();
        Add(component);
        return component;
    }

    /// <summary>Puts a component on the object. On an active object its creation and enable hooks run now.</summary>
    public void Add(Component component)
    {
        if (IsDestroyed)
            throw new InvalidOperationException($"{Name} is destroyed");
        component.Node = this;
        m_components.Add(component);
        if (!IsActive)
            return;
        component.CallCreate();
        if (component is { Enabled: true, IsDestroyed: false } && IsActive)
            component.SetRunning(true);
    }

    internal void AddQuietly(Component component)
    {
        component.Node = this;
        m_components.Add(component);
    }

    internal void Remove(Component component) => m_components.Remove(component);

    /// <summary>The first component of the kind on this very object.</summary>
    public T? Get<T>() where T : class
    {
        for (var i = 0; i < m_components.Count; i++)
            if (m_components[i] is T { } found && !m_components[i].IsDestroyed)
                return found;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first of the kind on this object or below, in tree order.</summary>
    public T? GetBelow<T>(bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !IsActive)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in m_children)
            if (child.GetBelow<T>(inactiveToo) is { } found)
                return found;
        return null;
    }

    /// <summary>The first of the kind on this object or above.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var up = this; up != null; up = up.Parent)
            if (up.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>All of the kind on this object and below, in tree order, for a foreach that allocates nothing.</summary>
    public Below<T> EachBelow<T>(bool inactiveToo = false) where T : class => new(this, inactiveToo);

    /// <summary>All of the kind on this object and below, in tree order.</summary>
    public List<T> GetAllBelow<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        GetAllBelow(found, inactiveToo);
        return found;
    }

    /// <summary>Adds all components of the kind on this object and below to a list, in tree order. A list that is used again saves memory.</summary>
    public void GetAllBelow<T>(List<T> into, bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !IsActive)
            return;
        for (var i = 0; i < m_components.Count; i++)
            if (m_components[i] is T { } found && !m_components[i].IsDestroyed)
                into.Add(found);
        for (var i = 0; i < m_children.Count; i++)
            m_children[i].GetAllBelow(into, inactiveToo);
    }

    /// <summary>Calls a method by name on every component of this object that has it. It is no error when none has.</summary>
    public void Send(string operation, object? argument = null)
    {
        for (var i = 0; i < m_components.Count; i++)
            Operations.TryCall(m_components[i], operation, argument);
    }

    // ---------- life ----------

    /// <summary>Removes the object and all below it at the end of the frame.</summary>
    public void Destroy() => Loop.DestroyLater(this);

    /// <summary>Removes it at once. For the rare places that cannot wait for the end of the frame.</summary>
    public void DestroyNow()
    {
        if (IsDestroyed)
            return;
        TellDestroyed();
        if (Parent != null)
            Parent.m_children.Remove(this);
        else
            Loop.RemoveRoot(this);
    }

    public void DestroyChildren()
    {
        foreach (var child in m_children)
            child.Destroy();
    }

    private void TellDestroyed()
    {
        IsActive = false;
        for (var i = 0; i < m_components.Count; i++)
            m_components[i].CallDestroy();
        for (var i = m_children.Count - 1; i >= 0; i--)
            if (i < m_children.Count)
                m_children[i].TellDestroyed();
        IsDestroyed = true;
    }

    internal void Release()
    {
        Held = false;
        Refresh();
    }

    /// <summary>Updates <see cref="IsActive"/> here and below after a switch or a move, then enables or disables the components concerned.</summary>
    internal void Refresh()
    {
        var active = m_activeSelf && !Held && !IsDestroyed && (Parent?.IsActive ?? true);
        if (active == IsActive)
            return;
        var changed = Loop.Borrow();
        Mark(active, changed);
        if (active)
        {
            foreach (var component in changed)
                if (component.Node.IsActive)
                    component.CallCreate();
            foreach (var component in changed)
                if (component is { Enabled: true, Created: true, IsDestroyed: false } && component.Node.IsActive)
                    component.SetRunning(true);
        }
        else
        {
            foreach (var component in changed)
            {
                if (component.Node.IsActive)
                    continue; // a hook has switched it on again
                component.SetRunning(false);
                if (component.HasRoutines)
                    Routines.StopAll(component);
            }
        }
        Loop.GiveBack(changed);
    }

    private void Mark(bool active, List<Component> changed)
    {
        IsActive = active;
        m_appeared = GameTime.Tick;
        changed.AddRange(m_components);
        foreach (var child in m_children)
            if (child is { m_activeSelf: true, Held: false, IsDestroyed: false } && child.IsActive != active)
                child.Mark(active, changed);
    }
}
