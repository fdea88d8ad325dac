using OVMod.Cam;

/// <summary>Stands exactly where its target is; other code moves the target. Only shakes are added.</summary>
public sealed class Mounted : Controller
{
    public override Vector3 CalcPosition() => Target?.WorldPosition ?? Vector3.Zero;

    public override float CalcAngle() => 0;

    protected override void UpdateCameraTransform(float movingSpeed, float rotationSpeed) => Eye?.Position = Vector3.Zero;
}
