/*
 * Samples the built clips and the animator that blends them, and measures on the solved skeleton
 * whether feet, hands and weapons are where they should be. The measurements share m_pose and
 * m_bones: first a clip or a MechAnimator fills the pose, then Solve turns it into bone matrices,
 * and only then do At, Soles and OffHandle give values for that moment. BuiltClips is a class
 * fixture, so the tests share one set of built clips. The first test looks at clips by themselves,
 * the others at a MechAnimator driven tick by tick.
 */
using OVMod.ContentBuilder.Motion;
using OVMod.Engine;
using OVMod.Engine.Motion;

namespace OVMod.Tests.Content.Motion;

public class MechClipTests(BuiltClips built) : IClassFixture<BuiltClips>
{
    private readonly Pose m_pose = Pose.ForMech();
    private readonly Matrix4x4[] m_bones = new Matrix4x4[Skeleton.Count];

    /// <summary>
    /// Overwrites the matrices of the previous call, so whatever is to be compared later must be
    /// copied first.
    /// </summary>
    private void Solve(MotionSet set) => MechPose.ToMatrices(m_pose, set.Body, set.Hold, m_bones);

    private Vector3 At(Bone bone, Vector3 point) => Vector3.Transform(point, m_bones[(int)bone]);

    /// <summary>The front and the heel of both feet.</summary>
    private Vector3[] Soles(BodyShape body) =>
    [
        At(Bone.AnkleR, new(0, -body.Sole, body.Ball)), At(Bone.AnkleR, new(0, -body.Sole, -body.Heel)),
        At(Bone.AnkleL, new(0, -body.Sole, body.Ball)), At(Bone.AnkleL, new(0, -body.Sole, -body.Heel)),
    ];

    /// <summary>The distance from the left palm to the handle that it should hold.</summary>
    private float OffHandle(MotionSet set) => !set.Hold.TwoHanded || m_pose.Numbers[0] < .99f ? 0
        : (At(Bone.WeaponR, set.Hold.Second.At) - At(Bone.HandL, new(0, -set.Body.Palm, 0))).Length();

    [Fact]
    public void Soles_stand_still_hands_keep_their_handle_and_blades_stop_at_the_floor()
    {
        // Faults are gathered over all bodies, weapons and clips, so that one run names all of
        // them and not just the first.
        var faults = new List<string>();
        foreach (var weapon in BuiltClips.Weapons)
        {
            var scripts = built.Text(weapon).Clips;
            foreach (var body in BuiltClips.Bodies)
                foreach (var clip in built.Set(body, weapon).Clips)
                    if (clip.Name != "tag_in") // in this clip the feet slide on purpose
                        faults.AddRange(FaultsOf(built.Set(body, weapon), clip, scripts[clip.Name]));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private IEnumerable<string> FaultsOf(MotionSet set, SampledClip clip, ClipScript script)
    {
        // These hold the worst values of the whole clip. MathF.Max passes NaN on, so a single
        // broken frame is still seen at the end.
        float slide = 0, sunk = 0, tip = 0, grip = 0;
        // The field "before" holds the soles of the last frame and is empty in the first. The
        // array "stood" holds the place where each of the four points came to rest.
        Vector3[] before = [], stood = new Vector3[4];
        for (float t = 0; t <= clip.End; t += 1 / 90f)
        {
            clip.Sample(t, m_pose);
            // The matrices need turns of unit length, so the sampled ones are normalized before
            // they are solved.
            for (var i = 0; i < Skeleton.Count; i++)
                m_pose.Turns[i] = Quaternion.Normalize(m_pose.Turns[i]);
            Solve(set);
            var soles = Soles(set.Body);
            for (var i = 0; i < soles.Length; i++)
            {
                // The clip keeps the mech at its origin, so the way it has travelled by now is
                // added. Without it, a foot that stands still on the ground would seem to slide.
                soles[i] += script.Evaluate(set.Body, t).Travelled;
                sunk = MathF.Max(sunk, -soles[i].Y);
                // A point rests only if it is within 8 mm of the floor in this frame and the last;
                // otherwise its resting place moves along with it. Slide is measured from that
                // place and not from frame to frame, so slow creeping adds up: 1 mm a frame is
                // over the limit of 35 mm after 36 frames.
                if (before.Length == 0 || soles[i].Y > .008f || before[i].Y > .008f)
                    stood[i] = soles[i];
                slide = MathF.Max(slide, new Vector2(soles[i].X - stood[i].X, soles[i].Z - stood[i].Z).Length());
            }
            before = soles;
            grip = MathF.Max(grip, OffHandle(set));
            if (set.Hold.Tip > 0)
                tip = MathF.Max(tip, -At(Bone.WeaponR, new(0, 0, set.Hold.Tip)).Y);
        }
        if (!(slide <= .035f && sunk <= .01f && grip <= .02f && tip <= .04f)) // written so that NaN fails too
            yield return $"{set.Body.Name} {set.Hold.Name} {clip.Name}: slides {slide:0.000}, sinks {sunk:0.000}, off the handle {grip:0.000}, tip in the floor {tip:0.000}";
    }

    [Theory]
    [InlineData("infighter", "m_two", "attack_1")]
    [InlineData("shooter", "r_one", "fire")]
    public void Whatever_starts_or_ends_nothing_jumps_and_the_left_hand_stays_on_the_handle(string body, string weapon, string attack)
    {
        const float tick = .04f;
        var set = built.Set(body, weapon);
        var mech = new MechAnimator(set);
        foreach (var (name, layer) in new[] { (attack, 80), ("hit", 40), ("victory", 100), ("idle", 20), ("run_f", 10) })
            mech.Add(set[name]!).Layer = layer;
        var steps = 0;
        mech.FootLanded = _ => steps++;
        var last = new Matrix4x4[Skeleton.Count];
        // The 200 ticks make 8 seconds. Attacks and hits fall into standing, running and each
        // other, to meet the blends at awkward moments.
        for (var i = 0; i < 200; i++)
        {
            mech.Velocity = i is > 20 and < 80 ? new Vector2(.4f, 2.4f) : default;
            if (i is 10 or 40 or 60 or 110)
                mech.Player.Play(attack);
            if (i is 12 or 45 or 47 or 130)
                mech.Player.Play("hit");
            // Sends the hit back to its beginning two ticks after it was started at 45, a leap in
            // the clip that must not show in the bones.
            if (i == 47)
                mech.Player["hit"]!.Time = 0;
            if (i == 120)
                mech.Player.CrossFade("victory");
            if (i == 150)
                mech.Player.Stop();
            mech.Advance(tick);

            // Share 0 is the beginning of the tick and must match the end of the previous one,
            // which is kept in "last". Movement within a tick is free to be larger than this
            // limit.
            mech.Sample(0, m_pose);
            Solve(set);
            // In the first tick "last" is still all zeros, so there is nothing to compare.
            for (var bone = 0; bone < Skeleton.Count && i > 0; bone++)
                Assert.True((m_bones[bone].Translation - last[bone].Translation).Length() < .005f, $"{(Bone)bone} jumps at tick {i}");
            // Frames fall between ticks, so the hand is also checked at quarter steps. The last
            // share is exactly 1, which leaves in m_bones the end of the tick for the copy below.
            for (float share = 0; share <= 1; share += .25f)
            {
                mech.Sample(share, m_pose);
                Solve(set);
                Assert.InRange(OffHandle(set), 0, .01f);
            }
            m_bones.CopyTo(last, 0);
        }
        Assert.InRange(steps, 2, 9); // steps that an attack moves have only one sound
    }

    [Theory]
    [InlineData(0, 1.3f, 0, 25, 45)] // walks
    [InlineData(.8f, 1.6f, 0, 25, 60)] // runs diagonally
    [InlineData(0, 1.2f, 60, 25, 45)] // in a curve
    [InlineData(0, 0, 70, 12, 60)] // turns in place
    [InlineData(0, 0, 0, 0, 0)]
    public void Feet_stay_on_the_ground_that_passes_below_them(float right, float ahead, float turning, int leastSteps, int mostSteps)
    {
        const float tick = 1 / 30f;
        var set = built.Set("infighter", "m_oneset");
        var steps = 0;
        var mech = new MechAnimator(set) { Velocity = new Vector2(right, ahead), Turning = turning, FootLanded = _ => steps++ };
        var place = Matrix4x4.Identity;
        Vector3[] before = [];
        float slip = 0;
        for (var i = 0; i < 480; i++)
        {
            // Moves the mech through the world. The step stands to the left of the place, so it is
            // applied first and in the mech's own directions. The other way round, the mech would
            // turn about the origin of the world.
            place = Matrix4x4.CreateRotationY(turning * tick * Angles.ToRadians) * Matrix4x4.CreateTranslation(right * tick, 0, ahead * tick) * place;
            mech.Advance(tick);
            mech.Sample(1, m_pose);
            Solve(set);
            Vector3[] soles = [.. Soles(set.Body).Select(sole => Vector3.Transform(sole, place))];
            var lowest = Array.IndexOf(soles, soles.MinBy(sole => sole.Y));
            // At least one point has to be near the ground; the 8 cm above it leave room for the
            // moments of a run when both feet are up.
            Assert.InRange(soles[lowest].Y, -.01f, .08f);
            // The first 31 ticks are left out while the movement gets going. After that, a lowest
            // point that is on the ground in two ticks running should not move in the world, and
            // what it does move is slip.
            if (i > 30 && soles[lowest].Y < .01f && before[lowest].Y < .01f)
                slip += (soles[lowest] - before[lowest]).Length();
            before = soles;
        }
        // The 449 ticks that count last 449 / 30 seconds, or about 15.
        Assert.InRange(slip / 15, 0, .12f); // metres a second
        Assert.InRange(steps, leastSteps, mostSteps);
    }

    [Fact]
    public void A_strike_is_heard_once_and_a_combo_may_go_on_where_it_chains()
    {
        var set = built.Set("defender", "m_two");
        var mech = new MechAnimator(set);
        foreach (var name in new[] { "attack_1", "attack_2" })
            mech.Add(set[name]!).Layer = 80;
        var heard = new List<string>();
        mech.Player.Happened = (state, e) => heard.Add($"{state.Name} {e.Function} {e.Text}");
        mech.Player.Play("attack_1");
        var ticks = 0;
        // The state switches itself off when the clip is over, so the count of ticks gives its
        // length.
        while (mech.Player["attack_1"]!.Enabled)
        {
            mech.Advance(.05f);
            ticks++;
        }
        // The clip should take 0.7 seconds, or 14 ticks; the tolerance allows one tick more or
        // less.
        Assert.Equal(.7f, ticks * .05f, .06f);
        mech.Player.Play("attack_2");
        // Two seconds are time enough for the second strike, and for a repeated one to show up in
        // the list.
        for (var i = 0; i < 40; i++)
            mech.Advance(.05f);
        Assert.Equal(["attack_1 OnRecvEvent TRIGGER", "attack_2 OnRecvEvent TRIGGER"], heard.Where(line => line.EndsWith("TRIGGER")));
        Assert.Single(heard, "attack_1 Move ");
    }
}
