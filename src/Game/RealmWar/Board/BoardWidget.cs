namespace OVMod.UI.RvR;

/// <summary>A widget that floats a little above something on the board, once it is shown.</summary>
public abstract class BoardWidget : Component
{
    protected Vector3 m_offset = new(0, 20, 0);

    public RvRPlanarFigure? PlanarFigure { get; set; }

    public void Initialize(RvRPlanarFigure planarFigure)
    {
        PlanarFigure = planarFigure;
        (Node.Position, Node.Rotation, Node.Scale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        Node.SetActive(false);
    }

    protected override void OnLateUpdate() => Get<Floater>()?.Offset = m_offset;
}
