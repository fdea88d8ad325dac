using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.Template;

namespace OVMod.UI;

/// <summary>Knows the camera by which floating widgets are placed, and the panel on which they are drawn.</summary>
public sealed class FloatingManager : Singleton<FloatingManager>
{
    private UiPanel? m_targetPanel;
    private Camera? m_mainCamera;

    public static UiPanel? TargetPanel => IsValidInstance ? Instance!.m_targetPanel.OrNull() : null;

    public static Camera? MainCamera => IsValidInstance ? Instance!.m_mainCamera.OrNull() : null;

    /// <summary>The screen on which floating widgets are drawn; null when there is none.</summary>
    public static UiRoot? UICamera => IsValidInstance ? UiRoot.Current : null;

    protected override void Initialize()
    {
        base.Initialize();
        if (!m_mainCamera.Alive())
            m_mainCamera = Scene.Scene.CurInstance?.m_mainCamera ?? Loop.FindFirst<Camera>();
    }

    /// <summary>Converts a point of the scene into screen units. Points behind the camera are moved off the screen.</summary>
    public static Vector3 ToScreen(Vector3 world) => MainCamera is { } camera ? ToScreen(camera, world) : Vector3.Zero;

    public static Vector3 ToScreen(Camera camera, Vector3 world)
    {
        var seen = camera.ToViewport(world);
        var share = new Vector2(seen.X, seen.Y) * (seen.Z < 0 ? -1 : 1);
        return new Vector3(UiRoot.FromViewport(share), 0);
    }
}
