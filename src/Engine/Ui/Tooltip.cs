namespace OVMod.Engine.Ui;

/// <summary>The box that shows hints. A screen has one; it appears above what it explains and disappears with the next touch.</summary>
public sealed class Tooltip : Component
{
    private const float FadeSeconds = 0.1f, Distance = 8, Margin = 8;

    private static Tooltip? s_current;
    private Widget? m_box;

    public Label? Label { get; set; }

    public static bool IsVisible => s_current.Alive() && s_current.Node.ActiveSelf;

    /// <param name="about">What the text explains; without it, what is under the pointer</param>
    public static void Show(string text, Node? about = null)
    {
        if (!s_current.Alive() || text.Length == 0)
            return;
        s_current.Open(text, about);
    }

    public static void Hide()
    {
        if (IsVisible)
            s_current!.Node.SetActive(false);
    }

    protected override void OnCreate()
    {
        s_current = this;
        m_box = Node.GetOrAdd<Widget>();
        Node.SetActive(false);
    }

    private void Open(string text, Node? about)
    {
        Node.SetParent(TopLayer.Over(Node));
        Node.SetActive(true);
        if (Label.Alive())
            Label.Text = text;
        m_box!.PlaceNow();
        m_box.PlaceNow(); // the second time with the size that the text gave
        Vector2 at = UiRoot.ToUnits(Pointer.Position), size = m_box.Size, share = m_box.Pivot.Share();
        var over = about.Alive() && about.GetAbove<UiRoot>() != null && about.Get<Widget>() is { } widget ? widget.ViewBox.Under(about.World) : Box.Around(at, new Vector2(2 * Distance));
        float halfWidth = UiRoot.UnitsWide / 2f - Margin, halfHeight = UiRoot.UnitsHigh / 2f - Margin;
        float left = Math.Clamp(over.Center.X - size.X / 2, -halfWidth, Math.Max(-halfWidth, halfWidth - size.X)), bottom = over.Top + Distance;
        if (bottom + size.Y > halfHeight)
            bottom = over.Bottom - Distance - size.Y;
        Node.Position = new Vector3(left + share.X * size.X, Math.Max(-halfHeight, bottom) + share.Y * size.Y, 0);
        Node.Jump();
        m_box.Alpha = 0;
        Fades.AlphaTo(m_box, 1, FadeSeconds);
    }

    protected override void OnUpdate()
    {
        if (Pointer.AnyBegan)
            Node.SetActive(false);
    }
}
