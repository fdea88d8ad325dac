/*
 * Turns an effect's place, age and seed into sprites and small lights, added to the caller's
 * RenderList. A timed effect adds nothing outside its span; within it, formulas give places and
 * sizes, and Fade gives the dimming. Explosion packs its common values into a Blast and hands that
 * to a private method for most of its parts, while the sparks come from the same method that Hit
 * uses. Several parts share one Dice by reference, so their order and the count of numbers they
 * take belong to the look. The caller must keep the seed while the age grows, or the effect
 * changes its shape from picture to picture.
 */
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
        /// <summary>
        /// The product wraps round, which spreads neighbouring seeds far apart. The lowest bit is
        /// set because a state of 0 would stay 0 for ever in the shifts of Next; a default Dice
        /// skips this and would give nothing but zeros.
        /// </summary>
        private uint m_state = seed * 2654435761u | 1;

        /// <summary>
        /// An xorshift step, then the upper 24 bits as a fraction. A float holds 24 bits exactly,
        /// so the result is at least 0 and stays below 1: at most 16777215 / 16777216. The call
        /// changes the struct, so helpers take it by ref; a copy would repeat the same numbers.
        /// </summary>
        public float Next()
        {
            m_state ^= m_state << 13;
            m_state ^= m_state >> 17;
            m_state ^= m_state << 5;
            return (m_state >> 8) / (float)(1 << 24);
        }

        public float Next(float from, float to) => from + (to - from) * Next();

        /// <summary>
        /// Evenly spread over the unit sphere, because equal slices of a sphere's height have equal
        /// surface. Picking two angles instead would crowd the poles. Takes two numbers.
        /// </summary>
        public Vector3 Direction()
        {
            float y = Next(-1, 1), r = MathF.Sqrt(1 - y * y);
            var (sin, cos) = MathF.SinCos(Next() * MathF.Tau);
            return new(r * cos, y, r * sin);
        }

        /// <summary>
        /// Folds the lower half of the sphere onto the upper one, which stays evenly covered. It
        /// takes two numbers like Direction, with no repeated tries.
        /// </summary>
        public Vector3 Upwards()
        {
            var d = Direction();
            return d with { Y = MathF.Abs(d.Y) };
        }
    }

    /// <summary>
    /// 1 until from, then a straight fall to 0 at to, and 0 after that. Fade(.3f, .1f, .8f) is 1 -
    /// .2 / .7, about .71. The two limits must differ, or the division can give NaN.
    /// </summary>
    private static float Fade(float t, float from, float to) => 1 - Math.Clamp((t - from) / (to - from), 0, 1);

    /// <summary>
    /// Sets these six values whatever the sprite held before, so an argument left out means the
    /// default here.
    /// </summary>
    private static void Add(RenderList list, Sprite sprite, int layer, float seed, float detail = 0, float soft = .1f, float turn = 0, float nearer = 0)
    {
        (sprite.Layer, sprite.Seed, sprite.Detail, sprite.Soft, sprite.Turn, sprite.Nearer) = (layer, seed, detail, soft, turn, nearer);
        list.Sprites.Add(sprite);
    }

    /// <summary>An explosion at one moment. Its size is the radius of the fire; all parts are measured in it.</summary>
    private readonly record struct Blast(RenderList List, Vector3 At, float Size, float Age, int Layer)
    {
        /// <summary>How fast the cloud reaches its full size.</summary>
        private const float Burst = 9;

        /// <summary>From 0 to 1 within the first half second.</summary>
        public float Grown { get; } = 1 - MathF.Exp(-Age * Burst);

        /// <summary>
        /// The class name is needed in the call: a plain Add would look for a method of Blast
        /// itself.
        /// </summary>
        public void Add(Sprite sprite, float seed, float detail = 0, float soft = .1f, float turn = 0, float nearer = 0) =>
            Effects.Add(List, sprite, Layer, seed, detail, soft, turn, nearer);
    }

    /// <summary>Flash, fire, smoke that drifts off (less of it below 1), sparks, burning pieces, a ring and a dark patch on the floor, one light.</summary>
    public static void Explosion(RenderList list, Vector3 at, float size, float age, uint seed, int layer, float floor = 0, float smoke = 1)
    {
        const float reachOfFloor = 1.5f, aboveFloor = .025f;
        const int sparks = 70;
        // The sparks run on a clock of their own: age * .7 + .04. They are thus already in flight
        // in the first picture, and reach SparksTime at an age of about .59 s.
        const float sparkReach = 1.6f, sparkPace = .7f, sparkStart = .04f;
        if (age is < 0 or > ExplosionTime)
            return;
        var dice = new Dice(seed);
        var blast = new Blast(list, at, size, age, layer);
        var ground = new Vector3(at.X, floor + aboveFloor, at.Z);
        // Compares the height above the floor with the size: with size 2, a blast 2.9 m up still
        // marks the floor, one at 3 m does not. A place below the floor counts as on it.
        var isOnFloor = at.Y - floor < size * reachOfFloor;
        if (isOnFloor)
            Soot(blast, ground);
        // Smoke, Fire and Debris take the same count of numbers at any age, so each part finds its
        // own numbers again in the next picture.
        Smoke(blast, smoke, ref dice);
        Fire(blast, ref dice);
        Flash(blast);
        // Has its own Dice from the next seed, so that the number of sparks, and their early end,
        // leave the shared sequence alone.
        Sparks(list, at, default, size * sparkReach, new(9, 4.2f, 1.1f), sparks, age * sparkPace + sparkStart, seed + 1, layer);
        Debris(blast, ref dice);
        // Comes last among the users of the dice because it may take no number: high above the
        // floor, or once the ring is gone.
        if (isOnFloor)
            Shock(blast, ground, ref dice);
        Light(blast);
    }

    /// <summary>
    /// Grows with the cloud, keeps its full darkness for one second and then fades until the
    /// explosion ends: at 1.7 s half of it is left.
    /// </summary>
    private static void Soot(Blast blast, Vector3 ground)
    {
        const float radius = 1.3f, darkness = .85f, fadesFrom = 1;
        var colour = new Vector4(0, 0, 0, darkness * Fade(blast.Age, fadesFrom, ExplosionTime));
        blast.Add(Sprite.Flat(SpriteKind.Shadow, ground, Vector3.UnitY, blast.Size * radius * blast.Grown, colour), 0, soft: .02f);
    }

    /// <summary>A column of puffs. The first ones stay low and glow, the last ones drift up and away.</summary>
    private static void Smoke(Blast blast, float smoke, ref Dice dice)
    {
        const int puffs = 26;
        const float smallest = .45f, largest = .7f; // puffs
        const float flatness = .8f, innermost = .45f; // the cloud, before it drifts
        const float risePace = .35f, driftPace = .9f;
        const float glowUntil = .8f, glow = 1.5f, density = .96f, thinnerAbove = .35f;
        var drift = new Vector3(.25f, .9f, .3f);
        var (size, age) = (blast.Size, blast.Age);
        for (var i = 0; i < puffs; i++)
        {
            // The puff's rank from 0 to 1, which sets how far it drifts and how little it glows.
            // The divisor needs at least two puffs.
            var t = i / (puffs - 1f);
            var d = dice.Upwards();
            var spread = d with { Y = d.Y * flatness } * (innermost + (1 - innermost) * t) * blast.Grown;
            // Height goes with the square of t, sideways drift with t itself, so the column bends:
            // halfway, a puff has half the sideways drift but a quarter of the rise. This offset
            // is there from age 0 and grows with age.
            var drifted = new Vector3(drift.X * t, drift.Y * t * t, drift.Z * t) * (1 + age * driftPace);
            var place = blast.At + (spread + drifted) * size + new Vector3(0, age * risePace * size, 0);
            // Starts at .35 of the full radius, swells quickly with the burst and then slowly with
            // age, up to 1.8 at the end; later puffs are up to 35% larger.
            var grown = (1 + .35f * t) * (.35f + .65f * blast.Grown + .8f * age / ExplosionTime);
            float radius = size * dice.Next(smallest, largest) * grown, turn = dice.Next(0, 6) + age * .3f, seed = dice.Next();
            var heat = MathF.Pow(1 - t, 1.6f) * glow * Fade(age, .1f, glowUntil);
            // Less smoke is thinner and also goes sooner. With smoke 1 it fades from .5 to 2.4 s,
            // with .5 from .25 to 1.68 s. With 0 the puffs still take their numbers, so the other
            // parts keep their look.
            var thickness = (density - thinnerAbove * t) * smoke * Fade(age, .5f * smoke, ExplosionTime * (.4f + .6f * smoke));
            var colour = new Vector4(2.4f * heat, .75f * heat, .16f * heat, thickness);
            blast.Add(Sprite.Facing(SpriteKind.Smoke, place, radius, colour), seed, soft: .35f, turn: turn, nearer: -size * .3f);
        }
    }

    private static void Fire(Blast blast, ref Dice dice)
    {
        const int balls = 12;
        const float smallest = .3f, largest = .58f, farthest = .62f;
        const float fadesFrom = .3f, ends = 1, burnPace = 1.6f;
        for (var i = 0; i < balls; i++)
        {
            var place = blast.At + dice.Upwards() * blast.Size * dice.Next(.05f, farthest) * (.3f + .7f * blast.Grown);
            var radius = blast.Size * dice.Next(smallest, largest) * (.4f + .6f * blast.Grown);
            // Rolled even when the ball is no longer drawn. If the rolls stopped with the fire at
            // 1 s, Debris would get other numbers and its pieces, which last until 1.4 s, would
            // jump.
            float burnt = dice.Next(0, .55f), turn = dice.Next(0, 6), seed = dice.Next();
            if (blast.Age < ends)
                blast.Add(Sprite.Facing(SpriteKind.Fire, place, radius, new(1.1f, 1, .9f, .95f * Fade(blast.Age, fadesFrom, ends))), seed, burnt + blast.Age * burnPace, .25f, turn, blast.Size * .5f);
        }
    }

    /// <summary>A white core in an orange glow.</summary>
    private static void Flash(Blast blast)
    {
        const float ends = .45f, glowRadius = 2, coreRadius = .75f, coreDepth = .1f;
        Vector4 glow = new(.9f, .34f, .08f, 0), core = new(7, 4.4f, 2.2f, 0);
        var light = Fade(blast.Age, .02f, ends);
        blast.Add(Sprite.Facing(SpriteKind.Glow, blast.At, blast.Size * glowRadius, glow * light), 0, soft: 1.2f, nearer: -blast.Size * 1.5f);
        blast.Add(Sprite.Facing(SpriteKind.Glow, blast.At - new Vector3(0, coreDepth * blast.Size, 0), blast.Size * coreRadius, core * light), 0, soft: .4f, nearer: blast.Size);
    }

    /// <summary>Burning pieces that fly off and fall, each with a short tail of smoke.</summary>
    private static void Debris(Blast blast, ref Dice dice)
    {
        const int pieces = 12, tail = 4;
        const float nearest = 1.2f, farthest = 1.9f, slowing = 6, fall = 1.6f;
        const float fadesFrom = .5f, ends = 1.4f, tailStep = .03f, radius = .05f;
        for (var i = 0; i < pieces; i++)
        {
            var d = dice.Upwards() + new Vector3(0, .1f, 0);
            float reach = dice.Next(nearest, farthest), turn = dice.Next(0, 6), seed = dice.Next();
            for (var k = 0; k < tail && blast.Age < ends; k++)
            {
                // A tail puff stands where its piece was k * .03 s ago, so no path has to be
                // stored. At age .05 the times are .05, .02 and -.01; the last lies before the
                // blast and ends the tail, as later ones would be earlier still.
                var t = blast.Age - k * tailStep;
                if (t <= 0)
                    break;
                // The flight slows down, with 95% of the way done after half a second. The fall is
                // in metres and does not grow with the size: 1.6 m after one second.
                var place = blast.At + d * blast.Size * reach * (1 - MathF.Exp(-t * slowing)) * 1.2f - new Vector3(0, t * t * fall, 0);
                var fire = k == 0 ? new Vector2(2.5f, .9f) : Vector2.Zero;
                var colour = new Vector4(fire.X, fire.Y, 0, (.8f - k * .17f) * Fade(blast.Age, fadesFrom, ends));
                blast.Add(Sprite.Facing(SpriteKind.Smoke, place, blast.Size * radius * (1.4f + k * .5f), colour), seed, turn: turn);
            }
        }
    }

    /// <summary>The ring that runs over the floor.</summary>
    private static void Shock(Blast blast, Vector3 ground, ref Dice dice)
    {
        const float ends = .6f, fadesFrom = .15f, firstRadius = .6f, growth = 2.2f, thickness = .028f;
        if (blast.Age >= ends)
            return;
        // The square root makes the ring start fast and slow down: .6 sizes at first, 1.7 after
        // .15 s, and close to 2.8 at the end.
        var radius = blast.Size * (firstRadius + growth * MathF.Sqrt(blast.Age / ends));
        var colour = new Vector4(3, 1.5f, .6f, 0) * Fade(blast.Age, fadesFrom, ends);
        blast.Add(Sprite.Flat(SpriteKind.Shock, ground, Vector3.UnitY, radius, colour), dice.Next(), thickness, .02f);
    }

    /// <summary>
    /// A light takes a mask of layers where a sprite takes a number, hence the shift. Its height
    /// above the blast is in metres, its reach in sizes.
    /// </summary>
    private static void Light(Blast blast)
    {
        const float height = .5f, reach = 6, strength = 3, ends = .9f;
        var colour = new Vector3(9, 4.2f, 1.2f) * strength * Fade(blast.Age, 0, ends);
        blast.List.Lights.Add(new SmallLight(blast.At + new Vector3(0, height, 0), blast.Size * reach, colour, 1 << blast.Layer));
    }

    /// <summary>Bright grains that fly off a place, mainly along a direction, and sink.</summary>
    public static void Sparks(RenderList list, Vector3 at, Vector3 along, float size, Vector3 colour, int count, float age, uint seed, int layer)
    {
        var dice = new Dice(seed);
        // Shares of the way at the spark's head and .035 s earlier, which gives the streak its
        // length. At age .1 they are about .59 and .44. The age must not be negative, or the head
        // would lie behind the start.
        float flown = 1 - MathF.Exp(-age * 9), before = 1 - MathF.Exp(-MathF.Max(0, age - .035f) * 9), light = Fade(age, .15f, SparksTime);
        if (light <= 0)
            return;
        for (var i = 0; i < count; i++)
        {
            // Without a direction the grains fill the upper half. With one of length 1 the sphere
            // of directions is pushed forward by .9, so few fly back. The tiny lift leaves
            // something to normalize should the two cancel out exactly.
            var d = Vector3.Normalize((along == default ? dice.Upwards() + new Vector3(0, .08f, 0) : dice.Direction() + along * .9f) + new Vector3(0, 1e-4f, 0));
            float reach = size * dice.Next(.4f, 1.5f), thick = dice.Next(.006f, .016f) * MathF.Min(1.4f, .6f + size * .5f), s = dice.Next();
            // The drop grows with the square of the distance flown: a grain with a reach of 2 m
            // ends .24 m lower, one with 1 m only .06 m.
            Vector3 Place(float share) => at + d * reach * share - new Vector3(0, share * share * reach * reach * .06f, 0);
            Add(list, Sprite.Line(SpriteKind.Spark, Place(before * .85f), Place(flown), thick, new(colour * light, 0)), layer, s, soft: .03f, nearer: .4f);
        }
    }

    /// <summary>A hit: star, sparks, a short light.</summary>
    public static void Hit(RenderList list, Vector3 at, Vector3 along, float size, Vector3 colour, float age, uint seed, int layer)
    {
        if (age is < 0 or > SparksTime)
            return;
        // The added .03 s puts the grains in flight in the first picture; they are gone at an age
        // of .42 s, just before the hit ends.
        Sparks(list, at, along, size, colour * 6, 40, age + .03f, seed, layer);
        var light = Fade(age, 0, .2f);
        Add(list, Sprite.Facing(SpriteKind.Star, at, size * .55f, new(colour * 4 * light, 0)), layer, new Dice(seed).Next(), turn: 1, nearer: .4f);
        list.Lights.Add(new SmallLight(at, 2.6f, colour * 3.2f * light, 1 << layer));
    }

    /// <summary>
    /// A star and a tapering flash along the barrel's direction, with a light. All keep full
    /// strength for .02 s, and are at half after .055 s. The seed itself turns the star, so that
    /// shots with different seeds differ.
    /// </summary>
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
        // Five lights at quarters of the way. Those at the ends reach further and are 2.2 times as
        // bright, which marks where the beam starts and strikes.
        for (var i = 0; i <= 4; i++)
            list.Lights.Add(new SmallLight(Vector3.Lerp(from, to, i / 4f), i is 0 or 4 ? 3 : 2.4f, colour * (i is 0 or 4 ? 2.2f : 1), 1 << layer));
    }

    /// <summary>What a shield shows where it is struck.</summary>
    public static void Shield(RenderList list, Vector3 at, float size, Vector3 colour, float age, uint seed, int layer)
    {
        // Widens from .8 to 1.2 times the size while it fades, so the mark seems to run outwards
        // from the place struck.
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
