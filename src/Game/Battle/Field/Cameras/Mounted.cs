using OVMod.Cam;

/// <summary>Rides on its target, which somebody else moves; only the shaking is its own.</summary>
public sealed class Mounted : Controller
{
    public override Vector3 CalcPosition() => Target?.WorldPosition ?? Vector3.Zero;

    public override float CalcAngle() => 0;

    protected override void UpdateCameraTransform(float movingSpeed, float rotationSpeed) => Eye?.Position = Vector3.Zero;
}
