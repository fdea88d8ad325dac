using OVMod.ContentBuilder.Fonts;
using OVMod.Engine;
using OVMod.Engine.Text;
using OVMod.Engine.Ui;

namespace OVMod.Tests.Support;

/// <summary>An empty screen of 1280 x 720 with a real font and without a window.</summary>
public abstract class UiTest
{
    private static readonly FontFace s_font = FontFace.Read("regular", File.ReadAllBytes(FontBuilder.PathOf("regular")));

    protected readonly UiRoot Root;

    protected UiTest()
    {
        Loop.Reset();
        Screen.Resize(1280, 720);
        UiAssets.DefaultFont = s_font;
        Root = new Node("UI").Add<UiRoot>();
    }

    protected T Make<T>(string name = "w", Node? parent = null, Action<T>? fill = null) where T : Component, new()
    {
        var node = new Node(name, parent ?? Root.Node);
        node.SetActive(false);
        var made = node.Add<T>();
        fill?.Invoke(made);
        node.SetActive(true);
        return made;
    }

    protected static void Frames(int count = 1, float step = 0.02f)
    {
        for (var i = 0; i < count; i++)
            Loop.Frame(step);
    }

    /// <summary>The box of a widget on the screen: left, top, width and height, from the upper left corner.</summary>
    protected static (float, float, float, float) OnScreen(Widget widget)
    {
        var box = widget.ViewBox().Under(widget.Node.World);
        return (box.Left + UiRoot.UnitsWide / 2f, UiRoot.UnitsHigh / 2f - box.Top, box.Width, box.Height);
    }
}

public static class WidgetCorners
{
    public static Box ViewBox(this Widget widget) => widget is UiPanel panel ? panel.ClipBox : widget.Box;
}
