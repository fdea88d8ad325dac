using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>A unit's life bar, above its head. It gets smaller with the distance.</summary>
public class FloatingStatusBar : Floating
{
    private const float FullDistance = 15, LastDistance = 20, LiftSpeed = 10;

    private ProgressBar? m_progressBar;
    private Label? m_labelName, m_labelStatus;
    private Node? m_gaussMark;
    private Actor? m_actor;
    private Vector3 m_offset;
    private int m_percent = -1;

    /// <summary>How far the bar has moved up already.</summary>
    private float m_lift;

    public int Layer { get; private set; }

    /// <summary>The area in screen units that the bar and the name above it cover.</summary>
    public Vector2 Size => new Vector2(80, 28) * Node.Scale.X;

    public Vector3 Middle => Node.WorldPosition + new Vector3(0, 9, 0) * Node.Scale.X;

    /// <summary>Where the middle is while the bar makes way for no other.</summary>
    public Vector2 Anchor => new Vector2(Middle.X, Middle.Y - m_lift);

    /// <summary>How far up the bar belongs, to make way for others. It glides there.</summary>
    public float Lift { get; set; }

    public Actor? Actor => m_actor.OrNull();

    public override Vector3 CalcPosition(Vector3 world) => base.CalcPosition(world) + new Vector3(0, m_lift, 0);

    /// <summary>Replaces the unit's name.</summary>
    public string Title
    {
        set => m_labelName.Print(value);
    }

    /// <summary>Shows or hides the mark of the computer's realm.</summary>
    public bool IsGauss
    {
        set => m_gaussMark.Reveal(value);
    }

    /// <summary>Sets the layer of the unit, which decides to which pool the bar returns.</summary>
    public void SetObjectLayer(int layer) => Layer = layer;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_progressBar ??= Get<ProgressBar>();
        m_autoDisappear = false;
    }

    public virtual void Activate(Actor actor, Vector3 offset)
    {
        (m_actor, m_offset, m_lift, Lift) = (actor, offset, 0, 0);
        m_labelName.Print((actor as Entity.Character)?.RefCharacter?.Reference?.Name ?? actor.Node.GetBelow<NpcBooster>(inactiveToo: true)?.Name ?? "");
        ShowLife(actor);
        m_progressBar.OrNull()?.SkipToValue();
        Activate(actor.Node.WorldPosition + offset);
        Node.Scale = new Vector3(CalculateScale());
    }

    /// <summary>Bars of nearer units are drawn in front.</summary>
    public override int GetOrderValue() => m_actor.Alive() ? (int)m_actor.Node.WorldPosition.Z : 0;

    public float CalculateScale() => FloatingManager.MainCamera is { } camera
        ? Math.Clamp((LastDistance - Vector3.Distance(camera.Node.WorldPosition, m_position)) / (LastDistance - FullDistance), 0, 1)
        : 1;

    protected override void OnLateUpdate()
    {
        if (!m_actor.Alive())
        {
            Release();
            return;
        }
        ShowLife(m_actor);
        m_position = m_actor.Node.WorldPosition + m_offset;
        Node.Scale = new Vector3(CalculateScale());
        m_lift = float.Lerp(m_lift, Lift, Math.Min(1, GameTime.Delta * LiftSpeed));
        base.OnLateUpdate();
    }

    private void ShowLife(Actor actor)
    {
        var share = actor.MaxLife is > 0 and var most ? actor.Life / (float)most : 0;
        m_progressBar.Fill(share);
        if ((int)(share * 100) == m_percent || !m_labelStatus.Alive())
            return;
        m_percent = (int)(share * 100);
        m_labelStatus.SetNumbers("{0:p0}", share);
    }
}
