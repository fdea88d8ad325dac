namespace OVMod.Engine;

/// <summary>Order numbers of the late phase that several areas rely on.</summary>
public static class Orders
{
    public const int Managers = -1000;
    public const int Units = 100;
    public const int ClipAnimation = 200;
    public const int CameraAnchors = 300;
    public const int Cameras = 400;
    public const int FloatingWidgets = 500;
}
