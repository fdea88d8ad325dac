namespace OVMod.Engine.Ui;

/// <summary>
/// The bar beside a scroll view. The view adds it by itself once its content is larger than its window. The thumb shows place
/// and length of the visible part and can be dragged; a press on the track moves it there.
/// </summary>
public sealed class ScrollBar : Component, IVirtualContent, IPressable, IDraggable, IHoverable
{
    private const float Thickness = 4, Reach = 4, EndMargin = 4, ShortestThumb = 28;
    private static readonly Color s_track = Color.Parse("#2A3F5660"), s_thumb = Color.Parse("#5A7896"), s_thumbLit = Color.Parse("#3FD0FF");

    private ScrollView m_view = null!;
    private Sprite m_track = null!, m_thumb = null!;
    private bool m_hovered, m_pressed;

    /// <summary>Units from the thumb's middle to where it was grabbed.</summary>
    private float m_grip;

    private bool IsHorizontal => m_view.Movement == ScrollMovement.Horizontal;

    /// <summary>Units that the thumb can travel.</summary>
    private float Travel => Along(m_track.Size) - Along(m_thumb.Size);

    /// <summary>The bar is no part of the content.</summary>
    Box IVirtualContent.Whole => Box.Nothing;

    internal static ScrollBar Create(ScrollView view)
    {
        var node = new Node("ScrollBar", view.Node);
        node.Add(new UiPanel { LiesOutside = true });
        var track = new Node("Track", node);
        var bar = new ScrollBar { m_view = view, m_track = new Sprite { Color = s_track }, m_thumb = new Sprite { Color = s_thumb } };
        track.Add(bar.m_track);
        new Node("Thumb", node).Add(bar.m_thumb);
        node.Add(new TouchBox { Reach = Reach });
        node.Add(bar);
        return bar;
    }

    /// <param name="window">The visible part, in the scroll view's space</param>
    /// <param name="seen">The share of the content that is visible</param>
    internal void Show(in Box window, float seen)
    {
        var length = Along(window.Size) - 2 * EndMargin;
        var size = Lay(length, Thickness);
        Get<UiPanel>()!.Size = m_track.Size = size;
        m_thumb.Size = Lay(Math.Min(length, Math.Max(ShortestThumb, length * seen)), Thickness);
        var gap = m_view.BarGap + Thickness / 2;
        Move(Node, IsHorizontal ? new Vector2(window.Center.X, window.Bottom - gap) : new Vector2(Math.Min(window.Right + gap, ScreenEdge), window.Center.Y));
        Move(m_thumb.Node, IsHorizontal ? new Vector2((m_view.Share.X - 0.5f) * Travel, 0) : new Vector2(0, (0.5f - m_view.Share.Y) * Travel));
    }

    void IHoverable.OnHover(bool over)
    {
        m_hovered = over;
        UpdateColor();
    }

    void IPressable.OnPress(bool down)
    {
        m_pressed = down;
        UpdateColor();
        if (!down || !Picker.ToLocal(m_thumb.Node, Picker.ViewOf(Node), Pointer.Position, out var place))
            return;
        m_grip = MathF.Abs(Along(place)) <= Along(m_thumb.Size) / 2 ? Along(place) : 0;
        Follow();
    }

    void IDraggable.OnDrag(Vector2 by) => Follow();

    /// <summary>The farthest that the bar may stand to the right, in the scroll view's space.</summary>
    private float ScreenEdge => UiRoot.UnitsWide / 2f - Reach - Thickness - m_view.Node.WorldPosition.X;

    private void Follow()
    {
        if (Travel <= 0 || !Picker.ToLocal(Node, Picker.ViewOf(Node), Pointer.Position, out var place))
            return;
        var way = (Along(place) - m_grip) / Travel;
        m_view.Stop();
        if (IsHorizontal)
            m_view.SetShare(Math.Clamp(0.5f + way, 0, 1), 0);
        else
            m_view.SetShare(m_view.Share.X, Math.Clamp(0.5f - way, 0, 1));
        m_view.ShowEnds();
    }

    private void UpdateColor() => m_thumb.Color = m_hovered || m_pressed ? s_thumbLit : s_thumb;

    private float Along(Vector2 value) => IsHorizontal ? value.X : value.Y;

    private Vector2 Lay(float along, float across) => IsHorizontal ? new Vector2(along, across) : new Vector2(across, along);

    private static void Move(Node node, Vector2 place)
    {
        if (node.Position == new Vector3(place, 0))
            return;
        node.Position = new Vector3(place, 0);
        node.Jump();
    }
}
