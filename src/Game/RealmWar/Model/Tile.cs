using OVMod.Instance;
using OVMod.UI.RvR;

namespace OVMod.RvR;

/// <summary>A cell of the realm war: below 0 blocked, 0 open, up to 99 a battle point, beyond that a structure.</summary>
public sealed class Tile : Env.Path2d.Tile
{
    private const int FirstStructure = 100;

    public BattlePoint? BattlePoint { get; private set; }

    /// <summary>The cell's tile on the board, which the board sets.</summary>
    public Area? Area { get; set; }

    public bool IsBattlePoint => Value is > 0 and < FirstStructure;

    public bool IsStructure => Value >= FirstStructure;

    public override void Initialize(int index, Point point, int value)
    {
        base.Initialize(index, point, value);
        IsWalkable = value >= 0;
        BattlePoint = value > 0 ? new BattlePoint((uint)value, point) : null;
    }
}
