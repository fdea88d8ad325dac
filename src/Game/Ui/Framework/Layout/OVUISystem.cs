using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>
/// The root of the scene's user interface, at least 1280 by 720 units on every display. It is the parent of all dialogs,
/// switches input on and off, and converts pixels to units. If a scene's root lacks this component, it is added when first
/// needed.
/// </summary>
[Order(Orders.Managers)]
public sealed class OVUISystem : Component
{
    private const int FpsDepth = 20000;

    private static OVUISystem? s_instance;

    private readonly double m_updateInterval = 1;
    private Label? m_fpsLabel;
    private UiRoot? m_uiRoot;
    private double m_lastInterval;
    private float m_ratio = -1;
    private int m_frames;

    private static OVUISystem? Instance
    {
        get
        {
            if (!s_instance.Alive() && UiRoot.Current is { } root)
                root.Node.Add<OVUISystem>();
            return s_instance.OrNull();
        }
    }

    private static UiRoot? Root => Instance?.m_uiRoot.OrNull();

    public static bool IsAvailable => Root is not null;

    /// <summary>The parent of all dialogs.</summary>
    public static Node? Parent => Root?.Node;

    public static IUiView Camera => ScreenView.Instance;
    public static float Width => Screen.Width;
    public static float Height => Screen.Height;
    public static float Ratio => IsAvailable ? (float)Screen.Height / Screen.Width : 0;
    public static bool IsVisible => Root is { Node.ActiveSelf: true };

    /// <summary>Whether touches and the mouse have an effect.</summary>
    public static bool EnableInput
    {
        get => Pointer.TouchOn && Pointer.MouseOn;
        set => Pointer.TouchOn = Pointer.MouseOn = value;
    }

    /// <summary>Draws the user interface again.</summary>
    public static void Show() => SetDrawn(true);

    /// <summary>Stops drawing the user interface. Its components keep running.</summary>
    public static void Hide() => SetDrawn(false);

    public static void Active() => Root?.Node.SetActive(true);

    public static void Inactive() => Root?.Node.SetActive(false);

    public static void AddDialog(Node dialog)
    {
        if (Root is not { } root || dialog.Parent == root.Node)
            return;
        var scale = dialog.Scale;
        dialog.SetParent(root.Node);
        dialog.Scale = scale;
    }

    /// <summary>Whether a widget that takes touches lies at the given pixel.</summary>
    public static bool RayTest(Vector3 position) => IsAvailable && Picker.Pick(new Vector2(position.X, position.Y), Camera) is not null;

    public static Vector2 TouchToScreen(Vector2 touch) =>
        IsAvailable ? new Vector2(touch.X / Width * UiRoot.UnitsWide, touch.Y / Height * UiRoot.UnitsHigh) : Vector2.Zero;

    public static Vector3 TouchToScreen(Vector3 touch) =>
        IsAvailable ? new Vector3(TouchToScreen(new Vector2(touch.X, touch.Y)), touch.Z) : Vector3.Zero;

    public static Vector2 ScreenToTouch(Vector2 place) =>
        IsAvailable ? new Vector2(place.X / UiRoot.UnitsWide * Width, place.Y / UiRoot.UnitsHigh * Height) : Vector2.Zero;

    protected override void OnCreate()
    {
        s_instance = this;
        m_uiRoot = Node.GetBelow<UiRoot>(true);
        m_lastInterval = GameTime.RealNow;
        EnableInput = true;
    }

    protected override void OnStart()
    {
        UpdateScreenHeight();
        if (App.IsDebugMode && m_uiRoot.Alive())
            m_fpsLabel ??= MakeFpsLabel(m_uiRoot.Node);
        m_fpsLabel.Reveal(App.IsDebugMode);
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(s_instance, this))
            s_instance = null;
    }

    protected override void OnUpdate()
    {
        UpdateScreenHeight();
        if (!m_fpsLabel.Alive() || !App.IsDebugMode)
            return;
        m_frames++;
        var passed = GameTime.RealNow - m_lastInterval;
        if (passed <= m_updateInterval)
            return;
        var fps = m_frames / passed;
        m_fpsLabel.Text = Utils.Format("{0:f1}ms {1:f2}FPS", 1000 / Math.Max(fps, 0.00001), fps);
        m_frames = 0;
        m_lastInterval = GameTime.RealNow;
    }

    /// <summary>Updates the size of the root when the window's aspect ratio has changed.</summary>
    private void UpdateScreenHeight()
    {
        if (m_ratio == Ratio)
            return;
        m_ratio = Ratio;
        m_uiRoot.OrNull()?.Size = new Vector2(UiRoot.UnitsWide, UiRoot.UnitsHigh);
    }

    /// <summary>Makes the label for the frame rate, in the top left corner and above all dialogs.</summary>
    private static Label MakeFpsLabel(Node root)
    {
        var corner = new Node("FrameTime", root, root.Layer).Add<UiPanel>();
        (corner.Depth, corner.Left, corner.Top, corner.Size) = (FpsDepth, 4, 0, new Vector2(160, 16));
        var label = new Node("Text", corner.Node, root.Layer).Add<Label>();
        (label.FontSize, label.Left) = (13, 0);
        return label;
    }

    private static void SetDrawn(bool on)
    {
        if (Root is { } root && root.Enabled != on)
            root.Enabled = on;
    }
}
