using OVMod.Engine.Rendering;

namespace OVMod.Engine.Ui;

/// <summary>Shows in the picture on its object what a camera sees, always in the widget's own sharpness. The camera works only while it is shown.</summary>
public sealed class LivePicture : Component
{
    private Texture? _texture;
    private Camera? _camera;

    public Camera? Camera
    {
        get => _camera;
        set
        {
            if (_camera.Alive()) _camera.Target = null;
            _camera = value;
            if (IsRunning) Connect();
        }
    }

    protected override void OnEnable() => Connect();

    protected override void OnDisable()
    {
        if (_camera.Alive()) _camera.Enabled = false;
    }

    protected override void OnDisplay() => Fit();

    private void Connect()
    {
        Picture picture = Node.GetOrAdd<Picture>();
        _texture ??= Texture.ForDrawing(Node.Name, 1, 1);
        Fit();
        picture.Texture = _texture;
        if (!_camera.Alive()) return;
        _camera.Target = _texture;
        _camera.Enabled = true;
    }

    private void Fit()
    {
        if (_texture == null || Node.Get<Picture>() is not { } picture) return;
        float pixels = (float)Screen.Width / UiRoot.UnitsWide;
        _texture.Resize(Math.Clamp((int)MathF.Ceiling(picture.Width * pixels), 1, 4096), Math.Clamp((int)MathF.Ceiling(picture.Height * pixels), 1, 4096));
    }
}
