namespace OVMod.Engine.Rendering;

/// <summary>A component that shows something. It is asked once a picture while it runs.</summary>
public abstract class Drawable : Component
{
    internal int DrawIndex = -1;
    private ModelView? _holder;
    private string _joint = "";
    private int _jointIndex;

    /// <summary>A joint or named point of the model above that this hangs on: a hand, a muzzle. Empty: its own object's place.</summary>
    public string Joint
    {
        get => _joint;
        set => (_joint, _holder) = (value, null);
    }

    /// <summary>Where to draw, between the last two ticks.</summary>
    protected Matrix4x4 Place
    {
        get
        {
            if (_joint.Length == 0)
                return Node.Drawn;
            if (!_holder.Alive() || _holder.Model == null)
            {
                _holder = Node.Parent?.GetAbove<ModelView>();
                _jointIndex = _holder?.Model?.JointIndex(_joint) ?? -1;
                if (_jointIndex < 0)
                    return Node.Drawn;
            }
            return Node.Local * _holder!.Of(_jointIndex);
        }
    }

    protected override void OnEnable() => Drawables.Add(this);
    protected override void OnDisable() => Drawables.Remove(this);

    /// <summary>Writes what is to be seen.</summary>
    protected internal abstract void Draw(RenderList list);
}

/// <summary>A part of a scene's light, air or sky. It changes the look of every camera that sees one of its layers.</summary>
public abstract class LookPart : Component
{
    /// <summary>Names of layers; empty is all. What names its layers wins over what does not.</summary>
    public string[] Layers { get; set; } = [];

    internal int Mask { get; private set; } = Engine.Layers.All;

    protected override void OnEnable()
    {
        Mask = Layers.Length == 0 ? Engine.Layers.All : Engine.Layers.Mask(Layers);
        Drawables.Add(this);
    }

    protected override void OnDisable() => Drawables.Remove(this);

    /// <summary>For each camera that sees it.</summary>
    protected internal abstract void Apply(SceneLook look);

    /// <summary>Once a picture, for lamps and the like.</summary>
    protected internal virtual void Draw(RenderList list) { }
}

/// <summary>All that is to be drawn, and the one call that gathers it.</summary>
public static class Drawables
{
    private static readonly List<Drawable> s_drawables = [];
    private static readonly List<Camera> s_cameras = [];
    private static readonly List<LookPart> s_lookParts = [];

    public static IReadOnlyList<Camera> Cameras => s_cameras;

    internal static void Add(Drawable drawable)
    {
        drawable.DrawIndex = s_drawables.Count;
        s_drawables.Add(drawable);
    }

    internal static void Remove(Drawable drawable)
    {
        int index = drawable.DrawIndex;
        if (index < 0)
            return;
        var last = s_drawables[^1];
        s_drawables[index] = last;
        last.DrawIndex = index;
        s_drawables.RemoveAt(s_drawables.Count - 1);
        drawable.DrawIndex = -1;
    }

    internal static void Add(Camera camera) => s_cameras.Add(camera);
    internal static void Remove(Camera camera) => s_cameras.Remove(camera);
    internal static void Add(LookPart part) => s_lookParts.Add(part);
    internal static void Remove(LookPart part) => s_lookParts.Remove(part);

    internal static T? Latest<T>() where T : LookPart => s_lookParts.FindLast(static part => part is T) as T;

    /// <summary>Fills the list anew with what the running scene shows.</summary>
    public static void Gather(RenderList list)
    {
        list.Clear();
        list.Time = GameTime.Now;
        int seen = 0;
        for (int i = 0; i < s_cameras.Count; i++)
        {
            var camera = s_cameras[i];
            camera.Look.Reset();
            ApplyParts(camera, named: false);
            ApplyParts(camera, named: true);
            list.Views.Add() = camera.MakeView();
            seen |= camera.Mask;
        }
        for (int i = 0; i < s_lookParts.Count; i++)
            s_lookParts[i].Draw(list);
        for (int i = 0; i < s_drawables.Count; i++)
        {
            var drawable = s_drawables[i];
            if ((seen & 1 << drawable.Node.Layer) == 0)
                continue;
            try { drawable.Draw(list); }
            catch (Exception e) { Log.Error($"{drawable} draw", e); }
        }
    }

    private static void ApplyParts(Camera camera, bool named)
    {
        for (int i = 0; i < s_lookParts.Count; i++)
        {
            var part = s_lookParts[i];
            if (part.Mask != Layers.All == named && (part.Mask & camera.Mask) != 0)
                part.Apply(camera.Look);
        }
    }
}
