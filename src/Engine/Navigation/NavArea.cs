namespace OVMod.Engine.Navigation;

/// <summary>Builds the scene's walking grid: a box round the object, read from the colliders in it.</summary>
public sealed class NavArea : Component
{
    private static NavArea? s_current;
    private NavGrid? m_grid;

    public Vector3 Size { get; set; } = new(40, 6, 40);
    public float Cell { get; set; } = .25f;
    public float Radius { get; set; } = .45f;

    /// <summary>The running scene's grid; null in scenes without one.</summary>
    public static NavGrid? Current => s_current.OrNull()?.Grid;

    /// <summary>Built when first needed, and in OnStart at the latest: by then all of the scene's colliders exist.</summary>
    public NavGrid Grid => m_grid ??= new NavGrid(Node.WorldPosition - Size / 2, Node.WorldPosition + Size / 2, Cell, Radius);

    protected override void OnEnable() => s_current = this;

    protected override void OnStart() => _ = Grid;

    protected override void OnDisable()
    {
        if (s_current == this)
            s_current = null;
    }
}
