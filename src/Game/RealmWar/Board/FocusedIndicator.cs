namespace OVMod.UI.RvR;

/// <summary>A place on a board for the actions at the point in focus; hidden until somebody shows it.</summary>
public sealed class FocusedIndicator : Component
{
    private static readonly Vector3 s_closeView = new(45, 5, -120);

    public BattlePointIndicator? DefaultIndicator { get; set; }

    public Vector3 SetBattlePoint(BattlePointIndicator? defaultIndicator) => Node.ToWorld(Node.WorldPosition);

    /// <summary>From where it is seen close up.</summary>
    public Vector3 ZoomIn() => Node.WorldPosition + s_closeView;

    protected override void OnCreate() => Node.SetActive(false);
}
