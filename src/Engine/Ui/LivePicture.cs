using OVMod.Engine.Rendering;

namespace OVMod.Engine.Ui;

/// <summary>
/// Shows what a camera sees in the picture on its object, at the resolution of that widget. The camera is switched on only
/// while the picture is shown.
/// </summary>
public sealed class LivePicture : Component
{
    private Texture? m_texture;
    private Camera? m_camera;

    public Camera? Camera
    {
        get => m_camera;
        set
        {
            if (m_camera.Alive())
                m_camera.Target = null;
            m_camera = value;
            if (IsRunning)
                Connect();
        }
    }

    protected override void OnEnable() => Connect();

    protected override void OnDisable()
    {
        if (m_camera.Alive())
            m_camera.Enabled = false;
    }

    protected override void OnDisplay() => Fit();

    private void Connect()
    {
        var picture = Node.GetOrAdd<Picture>();
        m_texture ??= Texture.ForDrawing(Node.Name, 1, 1);
        Fit();
        picture.Texture = m_texture;
        if (!m_camera.Alive())
            return;
        m_camera.Target = m_texture;
        m_camera.Enabled = true;
    }

    private void Fit()
    {
        if (m_texture == null || Node.Get<Picture>() is not { } picture)
            return;
        var pixels = (float)Screen.Width / UiRoot.UnitsWide;
        m_texture.Resize(Math.Clamp((int)MathF.Ceiling(picture.Width * pixels), 1, 4096), Math.Clamp((int)MathF.Ceiling(picture.Height * pixels), 1, 4096));
    }
}
