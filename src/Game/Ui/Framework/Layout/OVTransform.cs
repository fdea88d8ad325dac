namespace OVMod;

/// <summary>Moves, scales, rotates and attaches nodes. A new animation replaces a running one of the same kind.</summary>
public static class OVTransform
{
    public static void MoveBy(Node go, Vector3 amount, float time, string? easeType, bool isLocal)
    {
        if (isLocal)
            Tween.MoveBy(go, amount, time, easeType);
        else
            Tween.MoveTo(go, go.WorldPosition + amount, time, easeType, world: true);
    }

    public static void MoveTo(Node go, Vector3 position, float time, string? easeType = null, bool isLocal = false) =>
        Tween.MoveTo(go, position, time, easeType, world: !isLocal);

    /// <summary>The angles are pitch, yaw and roll in degrees.</summary>
    public static void RoationTo(Node go, Vector3 angles, float time, string? easeType = null, bool isLocal = false) =>
        Tween.RotateTo(go, Angles.FromEuler(angles), time, easeType, world: !isLocal);

    public static void ScaleTo(Node go, Vector3 scale, float time, string? easeType = null) => Tween.ScaleTo(go, scale, time, easeType);

    /// <summary>Attaches a node at the parent's position, with neither rotation nor scale of its own.</summary>
    public static void AttachTo(Node child, Node parent) => child.Attach(parent);
}
