namespace OVMod.Engine.Rendering;

/// <summary>Many short-lived sprites that leave the object: steam, sparks, dust, exhaust.</summary>
public sealed class ParticleView : ColouredView
{
    private struct Particle
    {
        public Vector3 Place, Speed;
        public float Age, Life, Size, Turn, Spin, Seed;
    }

    private Particle[] m_particles = [];
    private int m_count;
    private float m_due;
    private uint m_random;
    private bool m_playing;
    private float m_played;

    public SpriteKind Kind { get; set; } = SpriteKind.Smoke;
    /// <summary>Particles emitted each second while it plays.</summary>
    public float Rate { get; set; } = 20;
    /// <summary>Particles emitted at once at each start.</summary>
    public int Burst { get; set; }
    /// <summary>Seconds for which particles are emitted; 0 for no end.</summary>
    public float Duration { get; set; }
    /// <summary>Plays whenever its object is activated.</summary>
    public bool PlayAtOnce { get; set; } = true;
    /// <summary>Seconds of emission to simulate at the start, so that steam is there at once.</summary>
    public float Warm { get; set; }
    public float Life { get; set; } = 1.5f;
    public float Size { get; set; } = .15f;
    /// <summary>A particle's size at the end of its life, as a multiple of its first.</summary>
    public float Growth { get; set; } = 3;
    /// <summary>Metres per second along the object's z axis, within a cone of <see cref="Cone"/> degrees.</summary>
    public float Speed { get; set; } = .5f;
    public float Cone { get; set; } = 20;
    /// <summary>The box in which particles start.</summary>
    public Vector3 Area { get; set; }
    /// <summary>Upward acceleration in metres per second squared; below 0 the particles sink.</summary>
    public float Lift { get; set; }
    /// <summary>How fast particles slow down: after 1 / Drag seconds, 37 % of the speed is left.</summary>
    public float Drag { get; set; } = .5f;
    public override Color Colour { get; set; } = new(.1f, .13f, .16f, .3f);
    public float Strength { get; set; } = 1;
    /// <summary>Sparks: length of the tail in seconds of flight.</summary>
    public float Tail { get; set; }

    public int Count => m_count;
    public float LongestLife => Life * 1.3f;

    /// <summary>The most particles that are in flight at once when it plays.</summary>
    private int MostInFlight => Burst + (int)(Rate * (Duration > 0 ? MathF.Min(Duration, LongestLife) : LongestLife)) + 1;

    public void Play()
    {
        m_playing = true;
        m_played = 0;
        Emit(Burst);
    }

    /// <summary>Stops emitting; the particles in flight live on.</summary>
    public void Stop() => m_playing = false;

    public void Clear() => m_count = 0;

    public void Emit(int count)
    {
        if (m_particles.Length < m_count + count)
            Array.Resize(ref m_particles, Math.Max(m_count + count, m_playing ? MostInFlight : 0));
        var place = Place;
        for (var i = 0; i < count; i++)
            Emit(place, 0);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        m_random = (uint)Node.Id * 2654435761u | 1;
        if (!PlayAtOnce)
            return;
        Play();
        for (float t = 0; t < Warm; t += .05f)
            Advance(.05f);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        m_count = 0;
        m_playing = false;
    }

    protected override void OnUpdate() => Advance(GameTime.Delta);

    private void Advance(float seconds)
    {
        var kept = MathF.Exp(-Drag * seconds);
        for (var i = m_count - 1; i >= 0; i--)
        {
            ref var p = ref m_particles[i];
            p.Age += seconds;
            if (p.Age >= p.Life)
            {
                p = m_particles[--m_count];
                continue;
            }
            p.Speed = p.Speed * kept + new Vector3(0, Lift * seconds, 0);
            p.Place += p.Speed * seconds;
            p.Turn += p.Spin * seconds;
        }
        if (!m_playing)
            return;
        m_played += seconds;
        if (Duration > 0 && m_played > Duration)
        {
            m_playing = false;
            return;
        }
        m_due += Rate * seconds;
        var place = Place;
        for (; m_due >= 1; m_due--)
            Emit(place, (m_due - 1) / MathF.Max(Rate, 1e-3f));
    }

    private void Emit(in Matrix4x4 place, float age)
    {
        if (m_count == m_particles.Length)
            Array.Resize(ref m_particles, Math.Max(MostInFlight, m_count * 2));
        var spread = MathF.Tan(Cone * Angles.ToRadians) * MathF.Sqrt(Next());
        var (sin, cos) = MathF.SinCos(Next() * MathF.Tau);
        var way = Vector3.Normalize(Vector3.TransformNormal(new Vector3(sin * spread, cos * spread, 1), place));
        var start = new Vector3(Next() - .5f, Next() - .5f, Next() - .5f) * Area;
        ref var p = ref m_particles[m_count++];
        p.Speed = way * Speed * (.6f + .8f * Next());
        p.Place = Vector3.Transform(start, place) + p.Speed * age;
        p.Age = age;
        p.Life = Life * (.7f + .6f * Next());
        p.Size = Size * (.7f + .6f * Next());
        p.Turn = Next() * MathF.Tau;
        p.Spin = Next() - .5f;
        p.Seed = Next();
    }

    /// <summary>Random numbers of its own: drawing must not advance <see cref="GameRandom"/>, which decides fights.</summary>
    private float Next()
    {
        m_random ^= m_random << 13;
        m_random ^= m_random >> 17;
        m_random ^= m_random << 5;
        return (m_random >> 8) / (float)(1 << 24);
    }

    protected internal override void Draw(RenderList list)
    {
        var back = (1 - Loop.Blend) * GameTime.Delta; // the picture shows a moment between the last two ticks
        for (var i = 0; i < m_count; i++)
        {
            ref var p = ref m_particles[i];
            float age = Math.Clamp((p.Age - back) / p.Life, 0, 1), fade = MathF.Min(1, age * 8) * (1 - age);
            var place = p.Place - p.Speed * back;
            ref var sprite = ref list.Sprites.Add();
            var colour = Kind is SpriteKind.Smoke or SpriteKind.Fire
                ? new Vector4(Colour.R * Strength, Colour.G * Strength, Colour.B * Strength, Colour.A * fade)
                : new Vector4(Colour.R, Colour.G, Colour.B, 0) * (Strength * fade);
            sprite = Tail > 0 ? Sprite.Line(Kind, place - p.Speed * Tail, place, p.Size, colour) : Sprite.Facing(Kind, place, p.Size * (1 + (Growth - 1) * age), colour);
            sprite.Turn = p.Turn;
            sprite.Seed = p.Seed;
            sprite.Detail = age;
            sprite.Layer = Node.Layer;
        }
    }
}
