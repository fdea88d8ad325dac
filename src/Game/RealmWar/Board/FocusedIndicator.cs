namespace OVMod.UI.RvR;

/// <summary>Holds the controls for the point in focus. Hidden until code shows it.</summary>
public sealed class FocusedIndicator : Component
{
    private static readonly Vector3 s_closeView = new(45, 5, -120);

    public BattlePointIndicator? DefaultIndicator { get; set; }

    public Vector3 SetBattlePoint(BattlePointIndicator? defaultIndicator) => Node.ToWorld(Node.WorldPosition);

    /// <summary>The camera position for the close view.</summary>
    public Vector3 ZoomIn() => Node.WorldPosition + s_closeView;

    /// <summary>Does nothing: the camera's place for the wide view does not depend on the point.</summary>
    public void ZoomOut() { }

    /// <summary>Does nothing: the buttons look the same for every point.</summary>
    public void UpdateButtons() { }

    protected override void OnCreate() => Node.SetActive(false);
}
