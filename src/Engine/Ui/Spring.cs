namespace OVMod.Engine.Ui;

/// <summary>Moves a scroll view's content, or any object, to a place: fast at first, then more slowly.</summary>
public sealed class Spring : Component
{
    /// <summary>The goal, as a position in the parent.</summary>
    public Vector3 Target { get; set; }
    public float Strength { get; set; } = 10;
    public Action? Finished { get; set; }

    /// <summary>Starts or redirects the object's spring.</summary>
    public static Spring Begin(Node node, Vector3 target, float strength = 10, Action? finished = null)
    {
        var spring = node.GetOrAdd<Spring>();
        spring.Target = target;
        spring.Strength = strength;
        spring.Finished = finished;
        spring.Enabled = true;
        return spring;
    }

    public void Stop() => Enabled = false;

    protected override void OnDisplay()
    {
        var way = Target - Node.Position;
        var there = way.LengthSquared() < 0.05f;
        if (!there)
            way *= 1 - MathF.Exp(-Strength * Math.Min(Loop.DisplayDelta, 0.1f));
        if (Node.Get<ScrollView>() is { } scroll)
            scroll.MoveRelative(new Vector2(way.X, way.Y));
        else
            Node.Position += way;
        if (!there)
            return;
        Enabled = false;
        Finished?.Invoke();
    }
}
