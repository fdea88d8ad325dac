namespace OVMod.Engine.Rendering;

public enum EffectKind { Explosion, Hit, Muzzle, Shield, Beam, Friend, Foe, Ally }

/// <summary>Plays one of the <see cref="Effects"/> at the object, along its z axis.</summary>
public sealed class EffectView : ColouredView
{
    private double m_start;

    public EffectKind Kind { get; set; }
    public float Size { get; set; } = 1;
    public override Color Colour { get; set; } = new(2.2f, 1, .3f);
    /// <summary>Explosion: below 1 it leaves less smoke, so that the fight stays visible.</summary>
    public float Smoke { get; set; } = 1;
    /// <summary>Beam: its length in metres.</summary>
    public float Length { get; set; } = 5;
    /// <summary>At or above 0: freezes the effect at this second.</summary>
    public float Moment { get; set; } = -1;
    /// <summary>Destroys the object when the effect is over.</summary>
    public bool Vanish { get; set; } = true;

    /// <summary>Seconds that the effect lasts; infinite for beams and markers.</summary>
    public float Duration => Kind switch
    {
        EffectKind.Explosion => Effects.ExplosionTime,
        EffectKind.Hit => Effects.SparksTime,
        EffectKind.Muzzle => Effects.MuzzleTime,
        EffectKind.Shield => Effects.ShieldTime,
        _ => float.PositiveInfinity,
    };

    public void Play() => m_start = GameTime.Now;

    protected override void OnEnable()
    {
        base.OnEnable();
        Play();
    }

    protected override void OnLateUpdate()
    {
        if (Vanish && Moment < 0 && GameTime.Now - m_start > Duration)
            Node.Destroy();
    }

    protected internal override void Draw(RenderList list)
    {
        var place = Place;
        Vector3 at = place.Translation, along = Vector3.Normalize(new(place.M31, place.M32, place.M33)), colour = new(Colour.R, Colour.G, Colour.B);
        var age = Moment >= 0 ? Moment : (float)(list.Time - m_start);
        var seed = (uint)Node.Id;
        var layer = Node.Layer;
        switch (Kind)
        {
            case EffectKind.Explosion:
                Effects.Explosion(list, at, Size, age, seed, layer, smoke: Smoke);
                break;
            case EffectKind.Hit:
                Effects.Hit(list, at, along, Size, colour, age, seed, layer);
                break;
            case EffectKind.Muzzle:
                Effects.Muzzle(list, at, along, Size, colour, age, seed, layer);
                break;
            case EffectKind.Shield:
                Effects.Shield(list, at, Size, colour, age, seed, layer);
                break;
            case EffectKind.Beam:
                Effects.Beam(list, at, at + along * Length, Size, colour, layer);
                break;
            case EffectKind.Friend or EffectKind.Foe:
                Effects.Marker(list, at, Size, Kind == EffectKind.Friend, layer);
                break;
            case EffectKind.Ally:
                Effects.AllyMarker(list, at, Size, layer);
                break;
        }
    }
}
