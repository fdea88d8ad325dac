using System.Text;

namespace OVMod.Engine;

/// <summary>A scene object: a name, a place in the tree, a pose, and the components that make it do something.</summary>
public sealed partial class Node
{
    private static int s_lastId;

    private readonly List<Node> _children = [];
    private readonly List<Component> _components = [];
    private bool _activeSelf = true;
    internal bool Held; // being built by a template: nothing wakes up yet

    /// <summary>A new object, active and at the origin of its parent, or a root of the running scene.</summary>
    public Node(string name, Node? parent = null, int layer = -1)
    {
        Name = name;
        Layer = layer >= 0 ? layer : parent?.Layer ?? 0;
        Parent = parent;
        if (parent != null) parent._children.Add(this);
        else Loop.AddRoot(this);
        IsActive = parent?.IsActive ?? true;
        _appeared = GameTime.Tick;
    }

    internal Node(string name, bool held) : this(name)
    {
        Held = held;
        if (held) IsActive = false;
    }

    /// <summary>Unique in this process; never -1.</summary>
    public int Id { get; } = ++s_lastId;
    public string Name { get; set; }

    /// <summary>0 to 31, see <see cref="Layers"/>.</summary>
    public int Layer { get; set; }

    public Node? Parent { get; private set; }
    public IReadOnlyList<Node> Children => _children;
    public IReadOnlyList<Component> Components => _components;

    // The lists themselves, for what walks the whole tree every frame.
    internal List<Node> ChildList => _children;
    internal List<Component> ComponentList => _components;
    public bool IsDestroyed { get; private set; }

    /// <summary>A root that outlives scene switches.</summary>
    public bool IsPersistent { get; private set; }

    /// <summary>The object's own switch.</summary>
    public bool ActiveSelf => _activeSelf;

    /// <summary>Active itself, and so are all above it.</summary>
    public bool IsActive { get; private set; }

    public Node Root
    {
        get
        {
            Node node = this;
            while (node.Parent != null) node = node.Parent;
            return node;
        }
    }

    public string Path
    {
        get
        {
            if (Parent == null) return Name;
            var text = new StringBuilder(Name);
            for (Node? up = Parent; up != null; up = up.Parent) text.Insert(0, '/').Insert(0, up.Name);
            return text.ToString();
        }
    }

    public override string ToString() => Path;

    public void SetActive(bool active)
    {
        if (_activeSelf == active || IsDestroyed) return;
        _activeSelf = active;
        Refresh();
    }

    /// <summary>Keeps this root when the scene changes. Only roots persist.</summary>
    public void Persist()
    {
        if (Parent != null) Log.Warning($"{Path}: only root objects outlive a scene");
        IsPersistent = true;
    }

    // ---------- templates ----------

    private Templates.TemplateInstance? _origin;
    private int _originIndex;

    internal void Author(Vector3 position, Quaternion rotation, Vector3 scale, bool active, Templates.TemplateInstance origin, int index)
    {
        _position = position;
        _rotation = rotation;
        _scale = scale;
        _activeSelf = active;
        _worldKnown = false;
        _origin = origin;
        _originIndex = index;
    }

    /// <summary>Whether <see cref="Clone"/> can copy this object.</summary>
    public bool IsFromTemplate => _origin != null;

    /// <summary>
    /// A fresh copy of this object as its template wrote it, with this object's own place and switch. Rows and cards are
    /// made like this from a hidden one. Only what came from a template can be copied.
    /// </summary>
    public Node Clone(Node? parent = null, string? name = null)
    {
        if (_origin == null) throw new InvalidOperationException($"{Path} came from no template");
        return Templates.NodeTemplate.Copy(_origin, _originIndex, parent ?? Parent, name);
    }

    // ---------- tree ----------

    /// <summary>Moves the object under another one (null: to the roots). With keepWorld it stays where it is seen.</summary>
    public void SetParent(Node? parent, bool keepWorld = false)
    {
        if (parent == Parent || IsDestroyed) return;
        for (Node? up = parent; up != null; up = up.Parent)
            if (up == this) throw new InvalidOperationException($"{Path} cannot move below itself");
        (Vector3 position, Quaternion rotation, Vector3 scale) = keepWorld ? (WorldPosition, WorldRotation, WorldScale) : default;
        if (Parent != null) Parent._children.Remove(this);
        else Loop.RemoveRoot(this);
        Parent = parent;
        if (parent != null) parent._children.Add(this);
        else Loop.AddRoot(this);
        MarkMoved();
        if (keepWorld)
        {
            Vector3 above = parent?.WorldScale ?? Vector3.One;
            Scale = new Vector3(Ratio(scale.X, above.X), Ratio(scale.Y, above.Y), Ratio(scale.Z, above.Z));
            WorldRotation = rotation;
            WorldPosition = position;
        }
        Jump();
        Refresh();

        static float Ratio(float a, float b) => b == 0 ? a : a / b;
    }

    /// <summary>Under a new parent with zero place, no turn and unit scale.</summary>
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
        get => Parent?._children.IndexOf(this) ?? 0;
        set
        {
            if (Parent == null) return;
            Parent._children.Remove(this);
            Parent._children.Insert(Math.Clamp(value, 0, Parent._children.Count), this);
        }
    }

    /// <summary>A descendant by name, or by path with slashes; inactive ones too; nearest first, in tree order.</summary>
    public Node? Find(string path)
    {
        ReadOnlySpan<char> rest = path;
        Node? at = this;
        while (at != null)
        {
            int cut = rest.IndexOf('/');
            if (cut < 0) return at.FindOne(rest);
            at = at.FindOne(rest[..cut]);
            rest = rest[(cut + 1)..];
        }
        return null;
    }

    private Node? FindOne(ReadOnlySpan<char> name)
    {
        foreach (Node child in _children)
            if (name.SequenceEqual(child.Name)) return child;
        foreach (Node child in _children)
            if (child.FindOne(name) is { } found) return found;
        return null;
    }

    /// <summary>Direct child by name.</summary>
    public Node? Child(string name)
    {
        foreach (Node child in _children)
            if (child.Name == name) return child;
        return null;
    }

    public void SetLayer(int layer, bool below = true)
    {
        Layer = layer;
        if (!below) return;
        foreach (Node child in _children) child.SetLayer(layer);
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
        if (IsDestroyed) throw new InvalidOperationException($"{Name} is destroyed");
        component.Node = this;
        _components.Add(component);
        if (!IsActive) return;
        component.CallCreate();
        if (component is { Enabled: true, IsDestroyed: false } && IsActive) component.SetRunning(true);
    }

    internal void AddQuietly(Component component)
    {
        component.Node = this;
        _components.Add(component);
    }

    internal void Remove(Component component) => _components.Remove(component);

    /// <summary>The first component of the kind on this very object.</summary>
    public T? Get<T>() where T : class
    {
        for (int i = 0; i < _components.Count; i++)
            if (_components[i] is T { } found && !_components[i].IsDestroyed) return found;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first of the kind on this object or below, in tree order.</summary>
    public T? GetBelow<T>(bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !IsActive) return null;
        if (Get<T>() is { } own) return own;
        foreach (Node child in _children)
            if (child.GetBelow<T>(inactiveToo) is { } found) return found;
        return null;
    }

    /// <summary>The first of the kind on this object or above.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (Node? up = this; up != null; up = up.Parent)
            if (up.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>All of the kind on this object and below, in tree order.</summary>
    public List<T> GetAllBelow<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        GetAllBelow(found, inactiveToo);
        return found;
    }

    /// <summary>The same, added to a list that the caller keeps.</summary>
    public void GetAllBelow<T>(List<T> into, bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !IsActive) return;
        for (int i = 0; i < _components.Count; i++)
            if (_components[i] is T { } found && !_components[i].IsDestroyed) into.Add(found);
        for (int i = 0; i < _children.Count; i++) _children[i].GetAllBelow(into, inactiveToo);
    }

    /// <summary>Calls an operation by name on every component of this object that has it. No receiver is no error.</summary>
    public void Send(string operation, object? argument = null)
    {
        for (int i = 0; i < _components.Count; i++) Operations.TryCall(_components[i], operation, argument);
    }

    // ---------- life ----------

    /// <summary>Removes the object and all below it at the end of the frame.</summary>
    public void Destroy() => Loop.DestroyLater(this);

    /// <summary>Removes it at once. For the rare places that cannot wait for the end of the frame.</summary>
    public void DestroyNow()
    {
        if (IsDestroyed) return;
        TellDestroyed();
        if (Parent != null) Parent._children.Remove(this);
        else Loop.RemoveRoot(this);
    }

    public void DestroyChildren()
    {
        foreach (Node child in _children) child.Destroy();
    }

    private void TellDestroyed()
    {
        IsActive = false;
        for (int i = 0; i < _components.Count; i++) _components[i].CallDestroy();
        for (int i = _children.Count - 1; i >= 0; i--)
            if (i < _children.Count) _children[i].TellDestroyed();
        IsDestroyed = true;
    }

    internal void Release()
    {
        Held = false;
        Refresh();
    }

    /// <summary>Works out who is active after a switch or a move, then wakes or sends to sleep what changed.</summary>
    internal void Refresh()
    {
        bool active = _activeSelf && !Held && !IsDestroyed && (Parent?.IsActive ?? true);
        if (active == IsActive) return;
        List<Component> changed = Loop.Borrow();
        Mark(active, changed);
        if (active)
        {
            foreach (Component component in changed)
                if (component.Node.IsActive) component.CallCreate();
            foreach (Component component in changed)
                if (component is { Enabled: true, Created: true, IsDestroyed: false } && component.Node.IsActive) component.SetRunning(true);
        }
        else
        {
            foreach (Component component in changed)
            {
                if (component.Node.IsActive) continue; // a hook has switched it on again
                component.SetRunning(false);
                if (component.HasRoutines) Routines.StopAll(component);
            }
        }
        Loop.GiveBack(changed);
    }

    private void Mark(bool active, List<Component> changed)
    {
        IsActive = active;
        _appeared = GameTime.Tick;
        changed.AddRange(_components);
        foreach (Node child in _children)
            if (child is { _activeSelf: true, Held: false, IsDestroyed: false } && child.IsActive != active) child.Mark(active, changed);
    }
}
