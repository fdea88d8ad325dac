using OVMod.Engine.Ui;
using OVMod.Instance;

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

/// <summary>One of the player's teams, over the board.</summary>
public sealed class TeamIndicator : BoardWidget
{
    private Team? m_team;

    public bool IsValid => m_team is not null;

    public Vector3 CalcOffset() => m_offset;

    public void UpdateTeam(Team team)
    {
        m_team = team;
        Get<TeamInfo>()?.SetTeam(PlayerManager.LocalPlayer, team.Index, null, null);
    }
}

/// <summary>The name of the point that somebody has pointed out, over its marker.</summary>
public sealed class BattlePointFunctionPanel : BoardWidget
{
    private Label? m_nameLabel;

    public void UpdateBattlePoint(BattlePointIndicator indicator)
    {
        Get<Floater>()?.Anchor = indicator.Get<Floater>()?.Anchor;
        m_nameLabel.Print(indicator.BattlePoint?.Reference?.Name);
    }
}
