using OVMod.Data;
using OVMod.Engine.Rendering;

namespace OVMod.UI;

/// <summary>The place of a stage on its planet, with lines to the places that follow.</summary>
public class PlanetPointer : Component
{
    private const float LineWidth = 0.5f, Dashes = 0.25f;

    public string m_type = "PVE";
    public int m_index;

    /// <summary>The mark's height above the planet's surface.</summary>
    public float m_offset;
    public Node[] m_nextPoints = [];

    private LineView[] m_lineRendererArray = [];
    private Color m_lineColour = Color.White;
    private Action<PlanetPointer>? m_callback;
    private PlanetIndicator? m_indicator;

    public Stage? Stage { get; private set; }

    public bool EnableLine
    {
        set
        {
            foreach (var line in m_lineRendererArray)
                line.Enabled = value;
        }
    }

    /// <summary>Puts the place onto the planet's surface and creates its mark.</summary>
    public void Initialize(float radius, Action<PlanetPointer>? callback)
    {
        m_callback = callback;
        Node.Position = new Vector3(0, -(radius + m_offset), 0);
        Node.Rotation = Quaternion.Identity;
        m_indicator = PlanetIndicatorDriver.IsValidInstance ? PlanetIndicatorDriver.Instance!.Activate(this, OnSelected) : null;
    }

    public void Build(Color lineColour) => m_lineColour = lineColour;

    public void SetStage(Stage? stage) => Stage = stage;

    public void Activate(bool active) => m_indicator.OrNull()?.SetActivate(active);

    public void UpdateStatus(int diff)
    {
        if (!m_indicator.Alive())
            return;
        m_indicator.UpdateInfo();
        m_indicator.SetActivate(false);
    }

    public void ClearLine() => EnableLine = false;

    public void OnSelected() => m_callback?.Invoke(this);

    protected override void OnStart()
    {
        if (m_lineRendererArray.Length > 0)
            return;
        var planet = Node.GetAbove<OVPlanetController>()?.Node;
        Matrix4x4.Invert(Within(planet, Node), out var toHere);
        m_lineRendererArray = [.. m_nextPoints.Where(next => next.IsActive).Select(next =>
        {
            var line = new Node("LINE", Node).Add<LineView>();
            (line.Width, line.Dashes, line.Speed, line.Colour) = (LineWidth, Dashes, 1, m_lineColour);
            line.Points = [Vector3.Zero, (Within(planet, next) * toHere).Translation];
            return line;
        })];
    }

    /// <summary>The transform of an object relative to the planet. The opening animation scales the planet, which must not count.</summary>
    private static Matrix4x4 Within(Node? planet, Node node)
    {
        var place = node.Local;
        for (var above = node.Parent; above is not null && above != planet; above = above.Parent)
            place *= above.Local;
        return place;
    }
}
