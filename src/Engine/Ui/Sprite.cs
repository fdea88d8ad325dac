using OVMod.Engine.Templates;

namespace OVMod.Engine.Ui;

public enum FillStyle
{
    None,
    /// <summary>Fills from left to right; a sliced sprite keeps its ends.</summary>
    Right,
    Left, Up, Down,
    /// <summary>Fills round the middle, beginning at the top.</summary>
    Clock, CounterClock,
}

/// <summary>A picture from an atlas, stretched with its borders kept. Without an atlas: a plain rectangle.</summary>
public class Sprite : Widget
{
    private AtlasSprite? m_found, m_old;
    private float m_oldShare;

    public Atlas? Atlas
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Find();
        }
    }

    /// <summary>The sprite's name in the atlas. A name that the atlas lacks draws nothing. In templates also "sprite".</summary>
    [AlsoNamed("sprite")]
    public string Name
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Find();
        }
    } = "";

    public bool FlipX { get; set => Repaint(ref field, value); }
    public bool FlipY { get; set => Repaint(ref field, value); }

    /// <summary>How the picture is filled by <see cref="Amount"/>.</summary>
    public FillStyle Fill { get; set => Repaint(ref field, value); }

    /// <summary>The part that is shown, 0 to 1; only with a <see cref="Fill"/>.</summary>
    public float Amount { get; set => Repaint(ref field, float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1)); } = 1;

    /// <summary>The colour at the foot of a plain rectangle, for a gradient.</summary>
    public Color? FootColor { get; set => Repaint(ref field, value); }

    /// <summary>The picture keeps its proportions: as large as the widget allows, standing on its lower edge.</summary>
    public bool KeepsShape { get; set => Repaint(ref field, value); }

    /// <summary>False leaves out the middle of a sliced sprite.</summary>
    public bool HasCenter { get; set => Repaint(ref field, value); } = true;

    /// <summary>The size of the children that it arranges, or else that of the picture.</summary>
    public override Vector2 NaturalSize => ContentSize != Vector2.Zero ? ContentSize : m_found?.Size ?? Vector2.Zero;

    /// <summary>True when the atlas has a sprite of the name.</summary>
    public bool Has(string name) => Atlas?.Find(name) != null;

    /// <summary>Gives the widget the size at which the picture was drawn.</summary>
    public void MakePixelPerfect()
    {
        if (m_found != null)
            Size = m_found.Size;
    }

    /// <summary>Shows another sprite of the atlas, over which the old one fades away.</summary>
    public void FadeTo(string name, float seconds)
    {
        if (name == Name)
            return;
        var old = m_found;
        Name = name;
        m_old = seconds > 0 && old != m_found && Node.IsActive ? old : null;
        if (m_old == null)
            return;
        m_oldShare = 1;
        Fades.Begin(this, seconds);
    }

    internal void FadeOld(float share)
    {
        m_oldShare = share;
        if (share <= 0)
            m_old = null;
        MarkChanged();
    }

    private void Find()
    {
        m_found = Atlas?.Find(Name);
        m_old = null;
        MarkChanged();
    }

    protected internal override void Draw(UiShape shape)
    {
        var box = Box;
        if (box.Width <= 0 || box.Height <= 0)
            return;
        if (Atlas == null)
        {
            if (Name.Length > 0)
                return; // without its atlas a named sprite must not become a white rectangle
            if (Fill != FillStyle.None && !Cut(ref box))
                return;
            if (Fill is FillStyle.Clock or FillStyle.CounterClock)
                DrawClock(shape, box, default, Color.Packed);
            else
                shape.Add(box, default, Color.Packed, (FootColor ?? Color).Packed);
            return;
        }
        shape.Texture = Atlas.Texture;
        if (m_found != null)
            Draw(shape, m_found, Color);
        if (m_old != null)
            Draw(shape, m_old, Color * new Color(1, 1, 1, m_oldShare));
    }

    private bool Cut(ref Box box)
    {
        if (Amount <= 0)
            return false;
        switch (Fill)
        {
            case FillStyle.Right:
                box = box with { Right = box.Left + box.Width * Amount };
                break;
            case FillStyle.Left:
                box = box with { Left = box.Right - box.Width * Amount };
                break;
            case FillStyle.Up:
                box = box with { Top = box.Bottom + box.Height * Amount };
                break;
            case FillStyle.Down:
                box = box with { Bottom = box.Top - box.Height * Amount };
                break;
        }
        return true;
    }

    private void Draw(UiShape shape, AtlasSprite sprite, Color color)
    {
        var box = KeepsShape ? Fitted(Box, sprite.Size) : Box;
        float texelX = 1f / Atlas!.Width, texelY = 1f / Atlas.Height;
        var uv = new Box(sprite.X * texelX, (sprite.Y + sprite.Height) * texelY, (sprite.X + sprite.Width) * texelX, sprite.Y * texelY);
        Edges pad = sprite.Padding, border = sprite.Border;
        if (FlipX)
        {
            uv = uv with { Left = uv.Right, Right = uv.Left };
            (pad, border) = (pad with { Left = pad.Right, Right = pad.Left }, border with { Left = border.Right, Right = border.Left });
        }
        if (FlipY)
        {
            uv = uv with { Top = uv.Bottom, Bottom = uv.Top };
            (pad, border) = (pad with { Top = pad.Bottom, Bottom = pad.Top }, border with { Top = border.Bottom, Bottom = border.Top });
        }
        var packed = color.Packed;
        if (sprite.IsSliced)
        {
            if (Fill != FillStyle.None && !Cut(ref box))
                return;
            DrawSliced(shape, sprite, box, uv, pad, border, packed);
            return;
        }
        // The padding is scaled with the picture.
        float x = sprite.Size.X > 0 ? box.Width / sprite.Size.X : 1, y = sprite.Size.Y > 0 ? box.Height / sprite.Size.Y : 1;
        var full = new Box(box.Left - pad.Left * x, box.Bottom - pad.Bottom * y, box.Right + pad.Right * x, box.Top + pad.Top * y);
        if (Fill == FillStyle.None)
            shape.Add(full, uv, packed);
        else if (Fill is FillStyle.Clock or FillStyle.CounterClock)
            DrawClock(shape, full, uv, packed);
        else if (Cut(ref box))
        {
            // Cut at the widget's rectangle: the padding shows only where the picture is whole.
            var part = Amount >= 1 ? full : Fill switch
            {
                FillStyle.Right => full with { Right = box.Right },
                FillStyle.Left => full with { Left = box.Left },
                FillStyle.Up => full with { Top = box.Top },
                _ => full with { Bottom = box.Bottom },
            };
            shape.Add(part, Within(full, uv, part), packed);
        }
    }

    private static Box Fitted(in Box box, Vector2 size)
    {
        var scale = Math.Min(box.Width / Math.Max(size.X, 1), box.Height / Math.Max(size.Y, 1));
        var half = size.X * scale / 2;
        return new Box(box.Center.X - half, box.Bottom, box.Center.X + half, box.Bottom + size.Y * scale);
    }

    private static Box Within(in Box full, in Box uv, in Box part) => new(
        uv.Left + (part.Left - full.Left) / full.Width * uv.Width, uv.Bottom + (part.Bottom - full.Bottom) / full.Height * uv.Height,
        uv.Left + (part.Right - full.Left) / full.Width * uv.Width, uv.Bottom + (part.Top - full.Bottom) / full.Height * uv.Height);

    private void DrawSliced(UiShape shape, AtlasSprite sprite, in Box box, in Box uv, in Edges pad, in Edges border, uint color)
    {
        // Borders shrink when the widget is smaller than both together.
        float tightX = Math.Min(1, box.Width / Math.Max(0.001f, border.Left + border.Right)), tightY = Math.Min(1, box.Height / Math.Max(0.001f, border.Top + border.Bottom));
        float unitU = uv.Width / (sprite.Size.X + pad.Left + pad.Right), unitV = uv.Height / (sprite.Size.Y + pad.Top + pad.Bottom);
        ReadOnlySpan<float> x = [box.Left - pad.Left, box.Left + border.Left * tightX, box.Right - border.Right * tightX, box.Right + pad.Right];
        ReadOnlySpan<float> y = [box.Bottom - pad.Bottom, box.Bottom + border.Bottom * tightY, box.Top - border.Top * tightY, box.Top + pad.Top];
        ReadOnlySpan<float> u = [uv.Left, uv.Left + (pad.Left + border.Left) * unitU, uv.Right - (pad.Right + border.Right) * unitU, uv.Right];
        ReadOnlySpan<float> v = [uv.Bottom, uv.Bottom + (pad.Bottom + border.Bottom) * unitV, uv.Top - (pad.Top + border.Top) * unitV, uv.Top];
        shape.Reserve(9);
        for (var row = 0; row < 3; row++)
        {
            if (y[row + 1] - y[row] <= 0)
                continue;
            for (var column = 0; column < 3; column++)
            {
                if (x[column + 1] - x[column] <= 0 || (row == 1 && column == 1 && !HasCenter))
                    continue;
                shape.Add(new Box(x[column], y[row], x[column + 1], y[row + 1]), new Box(u[column], v[row], u[column + 1], v[row + 1]), color);
            }
        }
    }

    /// <summary>Draws up to eight wedges of 45 degrees round the middle. The last one ends where the filled part ends.</summary>
    private void DrawClock(UiShape shape, in Box box, in Box uv, uint color)
    {
        if (Amount <= 0)
            return;
        var turn = Amount * 8;
        var center = Corner(box, uv, 0, 0, color);
        shape.Reserve(8);
        for (var wedge = 0; wedge < 8 && wedge < turn; wedge++)
        {
            (float x, float y) from = Hand(wedge), to = Hand(Math.Min(turn, wedge + 1));
            ShapeVertex b = Corner(box, uv, from.x, from.y, color), c = Corner(box, uv, to.x, to.y, color);
            shape.Add(center, b, c, c);
        }

        (float, float) Hand(float eighths)
        {
            float angle = eighths * MathF.PI / 4, x = MathF.Sin(angle), y = MathF.Cos(angle), reach = Math.Max(MathF.Abs(x), MathF.Abs(y));
            return (Fill == FillStyle.Clock ? x / reach : -x / reach, y / reach);
        }
    }

    private static ShapeVertex Corner(in Box box, in Box uv, float x, float y, uint color) => new()
    {
        X = box.Center.X + x * box.Width / 2,
        Y = box.Center.Y + y * box.Height / 2,
        U = uv.Center.X + x * uv.Width / 2,
        V = uv.Center.Y + y * uv.Height / 2,
        Color = color,
    };
}
