using OVMod.Engine.Rendering;

namespace OVMod.Cam;

/// <summary>A crane that borrows the main camera for a shot.</summary>
public partial class Jimmyjib : Component
{
    /// <summary>The camera to borrow.</summary>
    public Camera? m_srcCamera;

    /// <summary>Starts the shot and returns its length.</summary>
    public float Activate() => NotBuilt.Yet(0f);
}
