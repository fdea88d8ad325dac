/*
 * Turns the demands for one frame into joint rotations by inverse kinematics. Solve first sets the
 * trunk, since legs and arms hang from it. SolveLegs then finds the body's height, SolveArms uses
 * that position to place weapon and hands, and GivePads follows the upper arms. They write
 * rotations in common space to m_world, which Solve finally converts to rotations relative to each
 * parent. The directions of the fists pass from one frame to the next, so a solver must not be
 * shared between clips that are solved at the same time.
 */
using System.Numerics;
using OVMod.Engine;
using OVMod.Engine.Motion;

namespace OVMod.ContentBuilder.Motion;

/// <summary>
/// Computes the rotation of every joint from the demands of a clip, so that feet reach the ground and hands reach the
/// weapon. The fists depend on their last position, so the frames must be solved in order.
/// </summary>
public sealed class PoseSolver(BodyShape body, Hold hold)
{
    private readonly Quaternion[] m_world = new Quaternion[Skeleton.Count];
    /// <summary>
    /// Side directions of the right and left fist in torso coordinates: those of the last frame and
    /// those being computed. Before the first frame they are zero and so have no influence.
    /// </summary>
    private readonly Vector3[] m_fists = new Vector3[2], m_newFists = new Vector3[2];

    public void Solve(in Controls c, Pose pose)
    {
        this[Bone.Body] = Angles.FromEuler(c.Tilt);
        this[Bone.Pelvis] = this[Bone.Body] * Angles.FromEuler(c.Hip);
        this[Bone.Torso] = this[Bone.Body] * Angles.FromEuler(c.Chest);
        this[Bone.Head] = this[Bone.Body] * Angles.FromEuler(c.Head);
        this[Bone.Pack] = this[Bone.Torso];

        var place = SolveLegs(c);
        SolveArms(c, place);
        GivePads();
        (m_fists[0], m_fists[1]) = (m_newFists[0], m_newFists[1]);

        // Rise and Slide move the finished figure as a whole, so feet and hands move along with
        // it. StopAtFloor has to allow for Rise beforehand.
        pose.Vectors[0] = place + new Vector3(0, c.Rise, c.Slide);
        pose.Numbers[0] = hold.TwoHanded ? c.Help : 0;
        for (var i = 0; i < Skeleton.Count; i++)
        {
            var parent = Skeleton.Parent(i);
            // A joint's common rotation is its parent's times its own, so the parent's inverse on
            // the left leaves its own.
            pose.Turns[i] = parent < 0 ? m_world[i] : Quaternion.Normalize(Quaternion.Inverse(m_world[parent]) * m_world[i]);
        }
    }

    private ref Quaternion this[Bone joint] => ref m_world[(int)joint];

    private static Vector3 Rotate(Vector3 v, Quaternion q) => Vector3.Transform(v, q);

    // Legs

    private static Bone Hip(int side) => side > 0 ? Bone.HipR : Bone.HipL;

    private Vector3 HipAt(int side, Vector3 place) => place + Rotate(body[Hip(side)], this[Bone.Pelvis]);

    /// <summary>
    /// Lowers the body until both legs reach the ground, or raises it until the knees are above the floor. Returns the
    /// body's position.
    /// </summary>
    private Vector3 SolveLegs(in Controls c)
    {
        var place = c.Body;
        Foot right = c.FootR, left = c.FootL;
        var kneePad = .05f + .05f * body.Manner.Weight;
        // Each move changes the reach of both legs and the height of both knees, so the position
        // is approached in at most eight passes. A knee that is too low takes precedence over a
        // leg that is too short.
        for (var i = 0; i < 8; i++)
        {
            var missing = MathF.Max(Reach(ref right, 1, place), Reach(ref left, -1, place));
            var sunk = kneePad - MathF.Min(KneeHeight(right, 1, place), KneeHeight(left, -1, place));
            if (missing < .0005f && sunk < .0005f)
                break;
            // Lowering the hip shortens the distance to a slanting leg's ankle by less than the
            // hip moves, hence the factor 1.15.
            place.Y += sunk > 0 ? sunk : -missing * 1.15f;
            // Reach may have lifted the heels for the old position. The next pass must start from
            // the demanded pitch, or the heels would stay higher than needed. The break above
            // skips this, so that SolveLeg gets the lifted heels.
            right.Pitch = c.FootR.Pitch;
            left.Pitch = c.FootL.Pitch;
        }
        SolveLeg(right, 1, place);
        SolveLeg(left, -1, place);
        return place;
    }

    private void SolveLeg(in Foot foot, int side, Vector3 place)
    {
        var hip = HipAt(side, place);
        var ankle = Ankle(foot, out var turn);
        var pole = KneePole(foot);
        var knee = Turns.Bend(hip, ref ankle, body.Thigh, body.Shin, pole, foot.Air > .5f);
        var hinge = Vector3.Cross(hip - ankle, pole);
        // Relies on hip, knee and foot following each other in Bone.
        var i = (int)Hip(side);
        m_world[i] = Turns.Hinge(hip - knee, hinge);
        m_world[i + 1] = Turns.Hinge(knee - ankle, hinge);
        m_world[i + 2] = turn;
    }

    private float KneeHeight(in Foot foot, int side, Vector3 place)
    {
        var ankle = Ankle(foot, out _);
        return Turns.Bend(HipAt(side, place), ref ankle, body.Thigh, body.Shin, KneePole(foot), foot.Air > .5f).Y;
    }

    /// <summary>The position of the ankle. The foot turns over its front when the heel is up, and over the heel when the toes are up.</summary>
    private Vector3 Ankle(in Foot foot, out Quaternion turn)
    {
        turn = Angles.FromEuler(foot.Pitch, foot.Yaw, 0);
        var pivot = foot.Pitch > 0 ? body.Ball : -body.Heel;
        // The pivot stays where the flat foot has it, and the ankle is found by going back from it
        // through the tilted foot. At pitch 0 the pivot cancels out and the ankle is Sole above
        // the foot's point, so changing the pivot there causes no jump.
        return new Vector3(foot.X, foot.Lift, foot.Z) + Rotate(new Vector3(0, 0, pivot), Angles.FromEuler(0, foot.Yaw, 0))
            - Rotate(new Vector3(0, -body.Sole, pivot), turn);
    }

    private Vector3 KneePole(in Foot foot)
        => Rotate(Rotate(Vector3.UnitZ, Angles.FromEuler(0, foot.Yaw * .55f, 0)) + new Vector3(0, .12f, 0),
            Quaternion.Slerp(Quaternion.Identity, this[Bone.Pelvis], .45f));

    /// <summary>If a leg is too short, lifts the heel as long as that helps. Returns the distance that is still missing.</summary>
    private float Reach(ref Foot foot, int side, Vector3 place)
    {
        var hip = HipAt(side, place);
        float longest = body.Leg * .993f, distance = Distance(foot, foot.Pitch), wanted = Turns.SoftLimit(distance, longest, .97f);
        var inAir = foot.Air > .5f;
        if (distance <= longest * .97f)
            return 0;
        if (foot.Pitch < 0)
            return inAir ? 0 : distance - wanted;
        for (var pitch = foot.Pitch + 2; pitch < 64; pitch += 2)
        {
            var nearer = Distance(foot, pitch);
            if (nearer <= wanted)
            {
                // Interpolates between the last two trials, 2 degrees apart. If 8 degrees left a
                // distance of 1, 10 degrees leave .98 and .985 is wanted, the pitch becomes 10 - 2
                // * .005 / .02 = 9.5.
                foot.Pitch = pitch - 2 * (wanted - nearer) / MathF.Max(distance - nearer, 1e-4f);
                return 0;
            }
            if (nearer > distance)
                break;
            distance = nearer;
            foot.Pitch = pitch;
        }
        return inAir ? 0 : distance - wanted;

        float Distance(Foot tried, float pitch)
        {
            tried.Pitch = pitch;
            return (hip - Ankle(tried, out _)).Length();
        }
    }

    // Arms

    private void SolveArms(in Controls c, Vector3 place)
    {
        var torso = place + Rotate(body[Bone.Torso], this[Bone.Body]);
        Vector3 right = torso + Rotate(body[Bone.ArmR], this[Bone.Torso]), left = torso + Rotate(body[Bone.ArmL], this[Bone.Torso]);
        // A level weapon follows only the body's yaw. A leaning one follows body and chest, but at
        // most 20 degrees of Tilt.X.
        var level = Angles.FromEuler(0, c.Tilt.Y, 0);
        var leaning = Angles.FromEuler(MathF.Min(c.Tilt.X, 20), c.Tilt.Y, c.Tilt.Z) * Angles.FromEuler(c.Chest);
        var helps = hold.TwoHanded && c.Help > 0;

        var grip = HandAt(c.ArmR, 1, hold.TwoHanded ? (right + left) / 2 : right);
        var weapon = (hold.LevelR ? level : leaning) * WeaponTurn(c.ArmR, 1);
        var apart = hold.Second.At - hold.Right.At;
        if (helps)
            grip = WithinBothHands(grip, Rotate(apart, weapon), right, left, c.Help);
        if (hold.Tip > 0)
            weapon = StopAtFloor(weapon, grip, c.Rise);

        grip = SolveArm(1, right, grip, c.ArmR.Elbow, hold.ArmedR ? weapon : null, hold.Right); // the position that the hand really reaches
        this[Bone.WeaponR] = hold.ArmedR ? weapon : this[Bone.HandR];
        if (helps)
        {
            // Measured from where the right palm really is, so the hands keep their distance on
            // the weapon even when the right arm falls short. With partial Help, the left hand's
            // target and rotation lie between free and gripping: .25 is a quarter of the way.
            var second = grip + Rotate(apart, weapon);
            if (c.Help < 1)
                second = Vector3.Lerp(HandAt(c.ArmL, -1, left), second, c.Help);
            SolveArm(-1, left, second, c.ArmL.Elbow, weapon, hold.Second);
            if (c.Help < 1)
                this[Bone.HandL] = Quaternion.Slerp(this[Bone.ElbowL], this[Bone.HandL], c.Help);
            this[Bone.WeaponL] = this[Bone.HandL];
        }
        else
        {
            var other = (hold.LevelL ? level : leaning) * WeaponTurn(c.ArmL, -1);
            SolveArm(-1, left, HandAt(c.ArmL, -1, left), c.ArmL.Elbow, hold.ArmedL ? other : null, hold.Left);
            this[Bone.WeaponL] = hold.ArmedL ? other : this[Bone.HandL];
        }
    }

    private Vector3 HandAt(in Arm arm, int side, Vector3 from)
    {
        var (sinA, cosA) = MathF.SinCos(arm.Outwards * Angles.ToRadians);
        var (sinE, cosE) = MathF.SinCos(arm.Up * Angles.ToRadians);
        // Straight ahead is +Z of the torso, and side mirrors X: all angles at 0 and a Reach of .5
        // put the hand half an arm's length in front of its start.
        var way = new Vector3(sinA * cosE * side, sinE, cosA * cosE) * (arm.Reach * body.Arm);
        return from + Rotate(Rotate(way, Angles.FromEuler(-arm.Swing, 0, 0)), this[Bone.Torso]);
    }

    private static Quaternion WeaponTurn(in Arm arm, int side)
        => Angles.FromEuler(0, 0, -arm.Plane * side) * Angles.FromEuler(-arm.WeaponUp, arm.WeaponOutwards * side, arm.WeaponRoll * side);

    /// <summary>Moves the weapon's grip to a place that both hands can reach.</summary>
    private Vector3 WithinBothHands(Vector3 grip, Vector3 apart, Vector3 right, Vector3 left, float help)
    {
        var reach = body.Arm * .94f;
        // Pulling the grip towards one shoulder can take it away from the other, so the two
        // corrections are repeated. Both distances are measured before either shift, which the
        // next pass makes up for.
        for (var i = 0; i < 6; i++)
        {
            var second = grip + apart;
            float tooFarR = (grip - right).Length() - reach, tooFarL = (second - left).Length() - reach;
            if (tooFarL > 0)
                grip += Vector3.Normalize(left - second) * tooFarL * help;
            if (tooFarR > 0)
                grip += Vector3.Normalize(right - grip) * tooFarR;
        }
        return grip;
    }

    private Quaternion StopAtFloor(Quaternion weapon, Vector3 grip, float rise)
    {
        var tip = (grip + Rotate(new Vector3(0, 0, hold.Tip) - hold.Right.At, weapon)).Y + rise - .03f;
        if (tip >= 0)
            return weapon;
        var along = Rotate(Vector3.UnitZ, weapon);
        // The allowed pitch puts a point Tip away from the grip .03 above the floor. With Tip 2,
        // rise 0 and the grip at 1.03 it is asin(-.5), so -30 degrees, and a weapon at -50 is
        // raised by 20.
        float angle = MathF.Asin(Math.Clamp(along.Y, -1, 1)), allowed = MathF.Asin(Math.Clamp((.03f - rise - grip.Y) / hold.Tip, -1, 1));
        return Quaternion.CreateFromAxisAngle(Vector3.Normalize(Vector3.Cross(along, Vector3.UnitY)), allowed - angle) * weapon;
    }

    /// <summary>Moves a hand to a grip and returns the position that its palm reaches.</summary>
    private Vector3 SolveArm(int side, Vector3 shoulder, Vector3 grip, float lift, Quaternion? weapon, in Grip handle)
    {
        var torso = this[Bone.Torso];
        var intoTorso = Quaternion.Inverse(torso);
        var up = Vector3.Normalize(shoulder - grip); // the direction from the fist along the forearm
        Vector3 elbow = default, wrist = default, hinge = default;
        var fist = Quaternion.Identity;
        // Fist, wrist and elbow depend on each other: the fist follows the forearm, the wrist the
        // fist and the forearm the wrist. Three passes bring them closer together. Without a
        // weapon the wrist lies on the line to the grip and one pass is enough.
        for (var i = 0; i < (weapon == null ? 1 : 3); i++)
        {
            if (weapon is { } turn)
            {
                fist = Fist(Rotate(handle.Axis, turn), Rotate(handle.Back, turn), up, torso, side);
                wrist = grip + Rotate(new Vector3(0, body.Palm, 0), fist);
            }
            else
                wrist = shoulder - up * MathF.Max(.1f, (grip - shoulder).Length() - body.Palm);
            var way = Vector3.Normalize(wrist - shoulder);
            var pole = Rotate(ElbowPole(Rotate(way, intoTorso), lift, side), torso);
            elbow = Turns.Bend(shoulder, ref wrist, body.UpperArm, body.ForeArm, pole, true);
            hinge = Vector3.Cross(shoulder - wrist, -pole);
            up = Vector3.Normalize(elbow - wrist);
        }
        var joint = (int)(side > 0 ? Bone.ArmR : Bone.ArmL);
        m_world[joint] = Turns.Hinge(shoulder - elbow, hinge);
        m_world[joint + 1] = Turns.Hinge(elbow - wrist, hinge);
        m_world[joint + 2] = weapon == null ? m_world[joint + 1] : fist;
        // Bend gets the wrist by reference, so the palm is computed from the wrist as it is
        // afterwards, not from the wanted grip.
        return wrist + Rotate(new Vector3(0, -body.Palm, 0), m_world[joint + 2]);
    }

    /// <summary>The rotation of a fist around a handle. It follows the forearm, but not more than 42 degrees from a right angle.</summary>
    private Quaternion Fist(Vector3 handle, Vector3 back, Vector3 forearm, Quaternion torso, int side)
    {
        var hand = side > 0 ? 0 : 1;
        var angle = Math.Clamp(MathF.Acos(Math.Clamp(Vector3.Dot(handle, forearm), -1, 1)) / Angles.ToRadians, 48, 132) * Angles.ToRadians;
        // If blade and forearm are in line, the last rotation keeps the fist from turning over suddenly.
        var across = Vector3.Normalize(forearm - handle * Vector3.Dot(forearm, handle) + back * .15f + Rotate(m_fists[hand], torso) * 1.4f);
        // Kept in torso coordinates, so that turning the body does not count as a movement of the
        // fist. It must not go to m_fists yet, because SolveArm comes here three times a frame and
        // each pass compares with the last frame.
        m_newFists[hand] = Rotate(across, Quaternion.Inverse(torso));
        return Turns.Axes(handle * MathF.Cos(angle) + across * MathF.Sin(angle), handle);
    }

    /// <summary>The direction of the elbow: down and back, turning with the arm. It is continuous, so the elbow never jumps.</summary>
    private static Vector3 ElbowPole(Vector3 way, float lift, int side)
    {
        var rest = Vector3.Normalize(new Vector3(.2f * side, -.62f, .76f));
        var elbow = new Vector3(.5f * side, -.62f, -.6f);
        // Makes the elbow's direction perpendicular to the resting arm. Turning rest onto way then
        // carries it along, and lift rolls it around the arm, mirrored for the left.
        elbow = Vector3.Normalize(elbow - rest * Vector3.Dot(elbow, rest));
        return Rotate(Rotate(elbow, Turns.Between(rest, way)), Quaternion.CreateFromAxisAngle(way, lift * Angles.ToRadians * side));
    }

    /// <summary>Moves the shoulder plates out of the way of a raised arm.</summary>
    private void GivePads()
    {
        var torso = this[Bone.Torso];
        for (var side = 1; side >= -1; side -= 2)
        {
            var arm = Rotate(-Vector3.UnitY, Quaternion.Inverse(torso) * this[side > 0 ? Bone.ArmR : Bone.ArmL]);
            var hanging = Vector3.Normalize(new Vector3(.15f * side, -1, .1f));
            // The pad takes 30 percent of the arm's turn away from hanging: 90 degrees give 27.
            this[side > 0 ? Bone.PadR : Bone.PadL] = torso * Quaternion.Slerp(Quaternion.Identity, Turns.Between(hanging, arm), .3f);
        }
    }
}
