namespace OVMod.Engine.Rendering;

/// <summary>Shows the scene from its object's place, along its z axis.</summary>
public class Camera : Component
{
    private const float Wide = 16 / 9f;

    /// <summary>Degrees from the lower to the upper edge.</summary>
    public float FieldOfView { get; set; } = 45;
    /// <summary>A window narrower than 16:9 still sees the whole width, and more above and below.</summary>
    public bool KeepsWidth { get; set; }
    /// <summary>Above 0: shows the scene without perspective, and this is half the visible height in metres.</summary>
    public float HalfHeight { get; set; }
    public float Near { get; set; } = .1f;
    public float Far { get; set; } = 400;
    /// <summary>Cameras of a higher order are drawn later.</summary>
    public float Order { get; set; }
    public Background Background { get; set; } = Background.Sky;
    public Color BackgroundColour { get; set; } = Color.Black;
    /// <summary>Left, top, width, height as shares of the picture.</summary>
    public Vector4 Area { get; set; } = new(0, 0, 1, 1);

    /// <summary>Names of the layers that it shows; empty is all but the interface.</summary>
    public string[] Layers { get; set; } = [];
    /// <summary>The same as a mask. Unless code has set it, it is taken from <see cref="Layers"/>.</summary>
    public int Mask { get; set; }

    /// <summary>Draws into this texture instead of the screen; made with <see cref="Texture.ForDrawing"/>.</summary>
    public Texture? Target { get; set; }

    /// <summary>Light, fog and other settings of its picture, collected anew each time.</summary>
    public SceneLook Look { get; } = new();

    /// <summary>Widgets and bodies of the scene as this camera sees them.</summary>
    public Ui.IUiView Widgets => field ??= new Ui.CameraView(this);

    protected override void OnCreate()
    {
        if (Mask == 0)
            Mask = Layers.Length > 0 ? Engine.Layers.Mask(Layers) : ~Engine.Layers.Mask("UI");
    }

    protected override void OnEnable() => Drawables.Add(this);
    protected override void OnDisable() => Drawables.Remove(this);

    public float Aspect
    {
        get
        {
            float width = Target?.Width ?? Screen.Width, height = Target?.Height ?? Screen.Height;
            return width * Area.Z / MathF.Max(height * Area.W, 1);
        }
    }

    /// <summary>The field of view for the present shape of the window.</summary>
    public float ShownField => KeepsWidth && Aspect < Wide
        ? MathF.Atan(MathF.Tan(FieldOfView * MathF.PI / 360) * Wide / Aspect) * 360 / MathF.PI
        : FieldOfView;

    public RenderView MakeView()
    {
        var place = Node.Drawn;
        return new RenderView
        {
            Position = place.Translation,
            Forward = Vector3.Normalize(new(place.M31, place.M32, place.M33)),
            Up = Vector3.Normalize(new(place.M21, place.M22, place.M23)),
            FieldOfView = ShownField,
            HalfHeight = HalfHeight,
            Near = Near,
            Far = Far,
            Mask = Mask,
            Order = Order,
            Background = Background,
            BackgroundColour = BackgroundColour,
            Area = Area,
            Target = Target,
            Look = Look,
            Blur = Get<DepthOfField>() is { Enabled: true } lens ? new(lens.Sharp, lens.Soft) : default,
        };
    }

    /// <summary>Where a place in the world is seen: x and y from 0 to 1 with the origin bottom left, z metres in front (negative: behind).</summary>
    public Vector3 ToViewport(Vector3 place)
    {
        var (right, up, forward) = Axes();
        var way = place - Node.WorldPosition;
        float depth = Vector3.Dot(way, forward), half = HalfAt(depth);
        return new(Vector3.Dot(way, right) / (half * Aspect) * .5f + .5f, Vector3.Dot(way, up) / half * .5f + .5f, depth);
    }

    /// <summary>The place in the world that is seen at a point of the viewport, point.Z metres in front.</summary>
    public Vector3 FromViewport(Vector3 point)
    {
        var (right, up, forward) = Axes();
        var half = HalfAt(point.Z);
        return Node.WorldPosition + forward * point.Z + right * ((point.X * 2 - 1) * half * Aspect) + up * ((point.Y * 2 - 1) * half);
    }

    /// <summary>The ray under a point of the viewport.</summary>
    public void GetRay(Vector2 point, out Vector3 from, out Vector3 way)
    {
        from = FromViewport(new(point, Near));
        way = Vector3.Normalize(FromViewport(new(point, Near + 10)) - from);
    }

    private (Vector3 Right, Vector3 Up, Vector3 Forward) Axes()
    {
        var turn = Node.WorldRotation;
        return (Vector3.Transform(Vector3.UnitX, turn), Vector3.Transform(Vector3.UnitY, turn), Vector3.Transform(Vector3.UnitZ, turn));
    }

    private float HalfAt(float depth) => HalfHeight > 0 ? HalfHeight : MathF.Max(MathF.Abs(depth), 1e-5f) * MathF.Tan(ShownField * MathF.PI / 360);
}
