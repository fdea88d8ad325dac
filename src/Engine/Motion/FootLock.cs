namespace OVMod.Engine.Motion;

/// <summary>
/// Keeps standing feet in place on the ground while gaits blend and while the mech turns or stops. In its next step a foot
/// returns to where the clips have it. A standing mech takes small steps until both feet are there.
/// </summary>
internal sealed class FootLock
{
    private struct Foot
    {
        /// <summary>Where the clips put the ankle, ball and heel, in the mech's space.</summary>
        public Vector3 Ankle, Ball, Heel;

        /// <summary>The offset from the animated foot to where it is held, in this tick and in the last.</summary>
        public Vector3 Offset, OffsetBefore;
        public float Yaw, YawBefore;
        public bool IsDown;

        /// <summary>A small step while standing: its progress from 0 to 1, and the offset and yaw from which and to which it goes.</summary>
        public float Step;
        public Vector3 StepFrom;
        public float YawFrom, YawTo;

        /// <summary>A point of the foot, turned and moved to where it is held.</summary>
        public readonly Vector3 Held(Vector3 point) => Ankle + Offset + Vector3.Transform(point - Ankle, Quaternion.CreateFromAxisAngle(Vector3.UnitY, Yaw));
    }

    private const float StepTime = .3f;

    private readonly Foot[] m_feet = new Foot[2];
    private bool m_known;

    /// <summary>Advances by a tick. Returns 1 when the right foot has ended a small step, -1 for the left one, else 0.</summary>
    /// <param name="pose">The pose of this tick, before any correction</param>
    /// <param name="moved">How far the mech has moved since the last tick, in its own space</param>
    /// <param name="turned">Its turn to the right since then, radians</param>
    /// <param name="stands">The mech is not walking</param>
    /// <param name="holds">False: the feet are free, as in jumps and attacks</param>
    public int Advance(Pose pose, BodyShape body, Vector2 moved, float turned, float seconds, bool stands, bool holds)
    {
        var landed = 0;
        var back = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -turned);
        for (var i = 0; i < 2; i++)
        {
            ref var foot = ref m_feet[i];
            var before = foot;
            (foot.OffsetBefore, foot.YawBefore) = (foot.Offset, foot.Yaw);
            Measure(pose, body, i, ref foot);
            var wasDown = foot.IsDown && m_known;
            foot.IsDown = holds && MathF.Min(foot.Ball.Y, foot.Heel.Y) < .012f * body.Leg;
            if (foot.Step > 0)
            {
                if (GoOnStepping(ref foot, body, seconds, stands && holds))
                    landed = i == 0 ? 1 : -1;
            }
            else if (foot.IsDown && wasDown)
            {
                // The point that touches the ground stays there, whatever the clips do.
                var onBall = foot.Ball.Y < foot.Heel.Y;
                var stood = Vector3.Transform(before.Held(onBall ? before.Ball : before.Heel) - new Vector3(moved.X, 0, moved.Y), back);
                foot.Yaw = Math.Clamp(foot.Yaw - turned, -.6f, .6f);
                var off = stood - foot.Held(onBall ? foot.Ball : foot.Heel);
                foot.Offset = Limit(foot.Offset + new Vector3(off.X, 0, off.Z), .24f * body.Leg);
            }
            else
            {
                var left = MathF.Exp(-seconds / (holds ? .09f : .05f));
                foot.Offset *= left;
                foot.Yaw *= left;
            }
        }
        m_known = true;
        if (stands && holds)
            StartStep(body, seconds > 0 ? turned / seconds : 0);
        return landed;
    }

    /// <summary>Starts a step with the foot that is further from its place; never with both.</summary>
    private void StartStep(BodyShape body, float turning)
    {
        if (m_feet[0].Step > 0 || m_feet[1].Step > 0)
            return;
        float right = Off(m_feet[0]), left = Off(m_feet[1]);
        if (MathF.Max(right, left) < 1)
            return;
        ref var foot = ref m_feet[right >= left ? 0 : 1];
        foot.Step = 1e-3f;
        (foot.StepFrom, foot.YawFrom) = (foot.Offset, foot.Yaw);
        foot.YawTo = Math.Clamp(turning * StepTime, -.4f, .4f); // the foot lands facing where the body will face by then

        float Off(in Foot foot) => foot.Offset.Length() / (.05f * body.Leg) + MathF.Abs(foot.Yaw) / .3f;
    }

    private static bool GoOnStepping(ref Foot foot, BodyShape body, float seconds, bool stands)
    {
        foot.Step += seconds / (StepTime * (.85f + .25f * body.Manner.Weight)) * (stands ? 1 : 2);
        if (foot.Step >= 1)
        {
            (foot.Step, foot.Offset, foot.Yaw) = (0, default, foot.YawTo);
            return true;
        }
        var way = foot.Step * foot.Step * (3 - 2 * foot.Step);
        foot.Offset = foot.StepFrom * (1 - way) + new Vector3(0, MathF.Sin(MathF.PI * foot.Step) * .07f * body.Leg, 0);
        foot.Yaw = foot.YawFrom + (foot.YawTo - foot.YawFrom) * way;
        return false;
    }

    private static Vector3 Limit(Vector3 v, float most) => v.Length() is var length && length > most ? v * (most / length) : v;

    private static void Measure(Pose pose, BodyShape body, int side, ref Foot foot)
    {
        var hip = (int)(side == 0 ? Bone.HipR : Bone.HipL);
        var pelvis = pose[Bone.Body] * pose[Bone.Pelvis];
        Quaternion thigh = pelvis * pose.Turns[hip], shin = thigh * pose.Turns[hip + 1], turn = shin * pose.Turns[hip + 2];
        foot.Ankle = pose.Vectors[0] + Vector3.Transform(body[(Bone)hip], pelvis)
            + Vector3.Transform(body[(Bone)(hip + 1)], thigh) + Vector3.Transform(body[(Bone)(hip + 2)], shin);
        foot.Ball = foot.Ankle + Vector3.Transform(new Vector3(0, -body.Sole, body.Ball), turn);
        foot.Heel = foot.Ankle + Vector3.Transform(new Vector3(0, -body.Sole, -body.Heel), turn);
    }

    /// <summary>Bends the legs so that the feet are where they are held.</summary>
    /// <param name="share">0: as it was a tick ago, 1: now</param>
    public void Apply(Pose pose, BodyShape body, float share)
    {
        for (var i = 0; i < 2; i++)
        {
            ref readonly var foot = ref m_feet[i];
            var offset = Vector3.Lerp(foot.OffsetBefore, foot.Offset, share);
            var yaw = foot.YawBefore + (foot.Yaw - foot.YawBefore) * share;
            var joint = (int)(i == 0 ? Bone.HipR : Bone.HipL);
            var pelvis = pose[Bone.Body] * pose[Bone.Pelvis];
            Quaternion thigh = pelvis * pose.Turns[joint], shin = thigh * pose.Turns[joint + 1], turn = shin * pose.Turns[joint + 2];
            var hip = pose.Vectors[0] + Vector3.Transform(body[(Bone)joint], pelvis);
            var knee = hip + Vector3.Transform(body[(Bone)(joint + 1)], thigh);
            var ankle = knee + Vector3.Transform(body[(Bone)(joint + 2)], shin);
            var sunk = -(ankle.Y + MathF.Min(Vector3.Transform(new Vector3(0, -body.Sole, body.Ball), turn).Y,
                Vector3.Transform(new Vector3(0, -body.Sole, -body.Heel), turn).Y));
            offset.Y = MathF.Max(offset.Y, sunk); // blending two gaits can put the foot below the ground
            if (offset.LengthSquared() < 4e-6f && MathF.Abs(yaw) < .01f)
                continue;
            ankle += offset;
            var outwards = Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw);
            var half = Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw * .5f);
            var pole = Vector3.Transform(Vector3.Transform(Vector3.UnitZ, thigh), half);
            knee = Turns.Bend(hip, ref ankle, body.Thigh, body.Shin, pole, false);
            var hinge = Vector3.Cross(hip - ankle, pole);
            thigh = Turns.Hinge(hip - knee, hinge);
            shin = Turns.Hinge(knee - ankle, hinge);
            pose.Turns[joint] = Quaternion.Conjugate(pelvis) * thigh;
            pose.Turns[joint + 1] = Quaternion.Conjugate(thigh) * shin;
            pose.Turns[joint + 2] = Quaternion.Conjugate(shin) * outwards * turn;
        }
    }
}
