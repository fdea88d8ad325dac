namespace OVMod.Engine.Rendering;

/// <summary>
/// A mark on the floor that fills up until a blow strikes there: a disc round the object, or a lane ahead of it. It starts anew
/// whenever its object is activated.
/// </summary>
public sealed class DangerView : ColouredView
{
    private double m_start;

    /// <summary>The radius of a disc, or half the width of a lane.</summary>
    public float Size { get; set; } = 1;
    /// <summary>Above 0: a lane of this length.</summary>
    public float Length { get; set; }
    /// <summary>The time until the blow.</summary>
    public float Seconds { get; set; } = 1;
    public override Color Colour { get; set; } = new(2.4f, 0.3f, 0.15f);

    /// <summary>The seconds that are left until the blow.</summary>
    public float Left => Seconds - (float)(GameTime.Now - m_start);

    protected override void OnEnable()
    {
        base.OnEnable();
        m_start = GameTime.Now;
    }

    protected internal override void Draw(RenderList list)
    {
        var place = Place;
        ref var sprite = ref list.Sprites.Add();
        sprite = Sprite.Flat(SpriteKind.Danger, place.Translation, Vector3.UnitY, Size, new Vector4(Colour.R, Colour.G, Colour.B, 1));
        sprite.Detail = Math.Clamp((float)(list.Time - m_start) / Seconds, 0, 1);
        sprite.Layer = Node.Layer;
        if (Length <= 0)
            return;
        sprite.Shape = SpriteShape.Band;
        sprite.Other = place.Translation + Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, place)) * Length;
        sprite.Before = sprite.After = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitX, place)) * Size;
        (sprite.FarDetail, sprite.Seed) = (sprite.Detail, 1);
    }
}
