using OVMod.Engine.Rendering;

/// <summary>A point of a realm scene, with running lines to the points that follow it.</summary>
public sealed class OVRealmPoint : Component
{
    private const float LineWidth = 1.5f;

    public int m_id;
    public Node[] m_nextPoints = [];

    private LineView[] m_lineRendererArray = [];
    private Action<OVRealmPoint>? m_callback;

    public bool EnableLine
    {
        set
        {
            foreach (var line in m_lineRendererArray)
                line.Enabled = value;
        }
    }

    public void Initialize(float radius, Action<OVRealmPoint>? callback) => m_callback = callback;

    /// <summary>Draws a dashed line to each next point. Its dashes are one unit long and move by one per second.</summary>
    public void Build(Color material) => m_lineRendererArray = Array.ConvertAll(m_nextPoints, next =>
    {
        var line = new Node("LINE", Node).Add<LineView>();
        (line.Width, line.Colour, line.Dashes, line.Speed) = (LineWidth, material, 1, 1);
        line.Points = [Vector3.Zero, Node.ToLocal(next.WorldPosition)];
        return line;
    });

    public void ClearLine() => EnableLine = false;

    public void OnSelected() => m_callback?.Invoke(this);
}

/// <summary>Draws the lines of all realm points below it.</summary>
public sealed class OVRealmPointManager : Component
{
    public Color m_lineMaterial = Color.White;

    protected override void OnStart()
    {
        foreach (var point in Node.GetAllBelow<OVRealmPoint>())
            point.Build(m_lineMaterial);
    }
}

/// <summary>A scene of realm points; it adds nothing to its base.</summary>
public sealed class OVRealmScene : OVMod.Scene.Scene;
