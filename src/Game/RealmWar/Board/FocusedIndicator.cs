namespace OVMod.UI.RvR;

/// <summary>Holds the controls for the point in focus. Hidden until code shows it.</summary>
public sealed class FocusedIndicator : Component
{
    private static readonly Vector3 s_closeView = new(45, 5, -120);

    public BattlePointIndicator? DefaultIndicator { get; set; }

    public Vector3 SetBattlePoint(BattlePointIndicator? defaultIndicator) => Node.ToWorld(Node.WorldPosition);

    /// <summary>The camera position for the close view.</summary>
    public Vector3 ZoomIn() => Node.WorldPosition + s_closeView;

    protected override void OnCreate() => Node.SetActive(false);
}
