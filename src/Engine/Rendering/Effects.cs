namespace OVMod.Engine.Rendering;

/// <summary>
/// Draws effects as functions of their age. Nothing is stored between pictures, so effects that are not seen cost nothing,
/// and any moment can be shown again. Sizes are in metres; the seed varies the look.
/// </summary>
public static class Effects
{
    /// <summary>Seconds that each kind lasts.</summary>
    public const float ExplosionTime = 2.4f, MuzzleTime = .09f, SparksTime = .45f, ShieldTime = .35f;

    /// <summary>Random numbers that are the same for the same seed, so that an effect looks the same in each picture.</summary>
    private struct Dice(uint seed)
    {
        private uint m_state = seed * 2654435761u | 1;

        public float Next()
        {
            m_state ^= m_state << 13;
            m_state ^= m_state >> 17;
            m_state ^= m_state << 5;
            return (m_state >> 8) / (float)(1 << 24);
        }

        public float Next(float from, float to) => from + (to - from) * Next();

        public Vector3 Direction()
        {
            float y = Next(-1, 1), r = MathF.Sqrt(1 - y * y);
            var (sin, cos) = MathF.SinCos(Next() * MathF.Tau);
            return new(r * cos, y, r * sin);
        }

        public Vector3 Upwards()
        {
            var d = Direction();
            return d with { Y = MathF.Abs(d.Y) };
        }
    }

    private static float Fade(float t, float from, float to) => 1 - Math.Clamp((t - from) / (to - from), 0, 1);

    private static void Add(RenderList list, Sprite sprite, int layer, float seed, float detail = 0, float soft = .1f, float turn = 0, float nearer = 0)
    {
        (sprite.Layer, sprite.Seed, sprite.Detail, sprite.Soft, sprite.Turn, sprite.Nearer) = (layer, seed, detail, soft, turn, nearer);
        list.Sprites.Add(sprite);
    }

    /// <summary>Flash, fire, smoke that drifts off (less of it below 1), sparks, burning pieces, a ring and a dark patch on the floor, one light.</summary>
    public static void Explosion(RenderList list, Vector3 at, float size, float age, uint seed, int layer, float floor = 0, float smoke = 1)
    {
        if (age is < 0 or > ExplosionTime)
            return;
        var dice = new Dice(seed);
        float grown = 1 - MathF.Exp(-age * 9), late = age / ExplosionTime;
        var onFloor = at.Y - floor < size * 1.5f;
        var ground = new Vector3(at.X, floor + .025f, at.Z);
        if (onFloor)
            Add(list, Sprite.Flat(SpriteKind.Shadow, ground, Vector3.UnitY, size * 1.3f * grown, new(0, 0, 0, .85f * Fade(age, 1, ExplosionTime))), layer, 0, soft: .02f);

        for (var i = 0; i < 26; i++)
        {
            var t = i / 25f;
            var d = dice.Upwards();
            var rise = 1 + age * .9f;
            var place = at + (new Vector3(d.X, d.Y * .8f, d.Z) * (.45f + .55f * t) * grown + new Vector3(.25f * t, .9f * t * t, .3f * t) * rise) * size + new Vector3(0, age * .35f * size, 0);
            float puff = size * dice.Next(.45f, .70f) * (1 + .35f * t) * (.35f + .65f * grown + late * .8f), turn = dice.Next(0, 6) + age * .3f, s = dice.Next();
            var heat = MathF.Pow(1 - t, 1.6f) * 1.5f * Fade(age, .1f, .8f);
            var density = (.96f - .35f * t) * smoke * Fade(age, .5f * smoke, ExplosionTime * (.4f + .6f * smoke));
            var colour = new Vector4(2.4f * heat, .75f * heat, .16f * heat, density);
            Add(list, Sprite.Facing(SpriteKind.Smoke, place, puff, colour), layer, s, soft: .35f, turn: turn, nearer: -size * .3f);
        }
        for (var i = 0; i < 12; i++)
        {
            var place = at + dice.Upwards() * size * dice.Next(.05f, .62f) * (.3f + .7f * grown);
            float ball = size * dice.Next(.30f, .58f) * (.4f + .6f * grown), old = dice.Next(0, .55f), turn = dice.Next(0, 6), s = dice.Next();
            if (age < 1)
                Add(list, Sprite.Facing(SpriteKind.Fire, place, ball, new(1.1f, 1, .9f, .95f * Fade(age, .3f, 1))), layer, s, old + age * 1.6f, .25f, turn, size * .5f);
        }
        var flash = Fade(age, .02f, .45f);
        Add(list, Sprite.Facing(SpriteKind.Glow, at, size * 2, new Vector4(.9f, .34f, .08f, 0) * flash), layer, 0, soft: 1.2f, nearer: -size * 1.5f);
        Add(list, Sprite.Facing(SpriteKind.Glow, at - new Vector3(0, .1f * size, 0), size * .75f, new Vector4(7, 4.4f, 2.2f, 0) * flash), layer, 0, soft: .4f, nearer: size);
        Sparks(list, at, default, size * 1.6f, new(9, 4.2f, 1.1f), 70, age * .7f + .04f, seed + 1, layer);

        for (var i = 0; i < 12; i++)
        {
            var d = dice.Upwards() + new Vector3(0, .1f, 0);
            float reach = dice.Next(1.2f, 1.9f), turn = dice.Next(0, 6), s = dice.Next();
            for (var k = 0; k < 4 && age < 1.4f; k++)
            {
                var t = age - k * .03f;
                if (t <= 0)
                    break;
                var place = at + d * size * reach * (1 - MathF.Exp(-t * 6)) * 1.2f - new Vector3(0, t * t * 1.6f, 0);
                var colour = new Vector4(k == 0 ? 2.5f : 0, k == 0 ? .9f : 0, 0, (.8f - k * .17f) * Fade(age, .5f, 1.4f));
                Add(list, Sprite.Facing(SpriteKind.Smoke, place, size * .05f * (1.4f + k * .5f), colour), layer, s, turn: turn);
            }
        }
        if (onFloor && age < .6f)
            Add(list, Sprite.Flat(SpriteKind.Shock, ground, Vector3.UnitY, size * (.6f + 2.2f * MathF.Sqrt(age / .6f)), new Vector4(3, 1.5f, .6f, 0) * Fade(age, .15f, .6f)), layer, dice.Next(), .028f, .02f);
        list.Lights.Add(new SmallLight(at + new Vector3(0, .5f, 0), size * 6, new Vector3(9, 4.2f, 1.2f) * 3 * Fade(age, 0, .9f), 1 << layer));
    }

    /// <summary>Bright grains that fly off a place, mainly along a direction, and sink.</summary>
    public static void Sparks(RenderList list, Vector3 at, Vector3 along, float size, Vector3 colour, int count, float age, uint seed, int layer)
    {
        var dice = new Dice(seed);
        float flown = 1 - MathF.Exp(-age * 9), before = 1 - MathF.Exp(-MathF.Max(0, age - .035f) * 9), light = Fade(age, .15f, SparksTime);
        if (light <= 0)
            return;
        for (var i = 0; i < count; i++)
        {
            var d = Vector3.Normalize((along == default ? dice.Upwards() + new Vector3(0, .08f, 0) : dice.Direction() + along * .9f) + new Vector3(0, 1e-4f, 0));
            float reach = size * dice.Next(.4f, 1.5f), thick = dice.Next(.006f, .016f) * MathF.Min(1.4f, .6f + size * .5f), s = dice.Next();
            Vector3 Place(float share) => at + d * reach * share - new Vector3(0, share * share * reach * reach * .06f, 0);
            Add(list, Sprite.Line(SpriteKind.Spark, Place(before * .85f), Place(flown), thick, new(colour * light, 0)), layer, s, soft: .03f, nearer: .4f);
        }
    }

    /// <summary>A hit: star, sparks, a short light.</summary>
    public static void Hit(RenderList list, Vector3 at, Vector3 along, float size, Vector3 colour, float age, uint seed, int layer)
    {
        if (age is < 0 or > SparksTime)
            return;
        Sparks(list, at, along, size, colour * 6, 40, age + .03f, seed, layer);
        var light = Fade(age, 0, .2f);
        Add(list, Sprite.Facing(SpriteKind.Star, at, size * .55f, new(colour * 4 * light, 0)), layer, new Dice(seed).Next(), turn: 1, nearer: .4f);
        list.Lights.Add(new SmallLight(at, 2.6f, colour * 3.2f * light, 1 << layer));
    }

    public static void Muzzle(RenderList list, Vector3 at, Vector3 along, float size, Vector3 colour, float age, uint seed, int layer)
    {
        if (age is < 0 or > MuzzleTime)
            return;
        var light = Fade(age, .02f, MuzzleTime);
        Add(list, Sprite.Facing(SpriteKind.Star, at + along * size * .15f, size, new(colour * 3.4f * light, 0)), layer, new Dice(seed).Next(), turn: seed, nearer: .3f);
        Add(list, Sprite.Line(SpriteKind.Spark, at + along * size * 1.5f, at, size * .22f, new(colour * 4 * light, 0)), layer, 0, nearer: .3f);
        list.Lights.Add(new SmallLight(at + along * .1f, 2.2f, colour * 4 * light, 1 << layer));
    }

    /// <summary>A steady beam with lights along it and one at each end.</summary>
    public static void Beam(RenderList list, Vector3 from, Vector3 to, float width, Vector3 colour, int layer)
    {
        Add(list, Sprite.Line(SpriteKind.Beam, from, to, width, new(colour * 2.7f, 0)), layer, 0, nearer: .2f);
        Add(list, Sprite.Line(SpriteKind.Beam, from, to, width * 3, new(colour * .24f, 0)), layer, 0, soft: .3f);
        for (var i = 0; i <= 4; i++)
            list.Lights.Add(new SmallLight(Vector3.Lerp(from, to, i / 4f), i is 0 or 4 ? 3 : 2.4f, colour * (i is 0 or 4 ? 2.2f : 1), 1 << layer));
    }

    /// <summary>What a shield shows where it is struck.</summary>
    public static void Shield(RenderList list, Vector3 at, float size, Vector3 colour, float age, uint seed, int layer)
    {
        if (age is >= 0 and <= ShieldTime)
            Add(list, Sprite.Facing(SpriteKind.Shield, at, size * (.8f + .4f * age / ShieldTime), new(colour * Fade(age, .05f, ShieldTime), 0)), layer, new Dice(seed).Next(), soft: .2f, nearer: .5f);
    }

    /// <summary>The ring under a unit: closed for friends, broken for foes.</summary>
    public static void Marker(RenderList list, Vector3 at, float size, bool friend, int layer) =>
        Add(list, Sprite.Flat(SpriteKind.FloorRing, at + new Vector3(0, .02f, 0), Vector3.UnitY, size, friend ? new(.25f, 1.5f, 2.3f, 0) : new(2.3f, .4f, .22f, 0)), layer, 0, friend ? 0 : 6, .02f);

    /// <summary>The ring under a unit that another player of the same side controls.</summary>
    public static void AllyMarker(RenderList list, Vector3 at, float size, int layer) =>
        Add(list, Sprite.Flat(SpriteKind.FloorRing, at + new Vector3(0, .02f, 0), Vector3.UnitY, size, new(.3f, 2, .6f, 0)), layer, 0, 0, .02f);
}
