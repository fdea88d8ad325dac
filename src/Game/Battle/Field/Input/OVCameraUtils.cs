using OVMod.Engine.Ui;

public static class OVCameraUtils
{
    /// <summary>The view that renders an object: the screen's own for its widgets, else the topmost camera that sees the object's layer.</summary>
    public static IUiView FindCamera(Node node) => Picker.ViewOf(node);
}
