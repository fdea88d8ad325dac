/*
 * Turns a clip script into evenly spaced samples for one body. Bake evaluates the script in small
 * steps, lets PoseSolver turn the controls into a pose, and has LooseParts follow each step,
 * though only every fourth step is stored. The springs carry their state from step to step, so
 * steps must run in order and start before the first stored frame. Afterwards the loop is closed,
 * the signs of the rotations are aligned and the events are collected.
 */
using System.Numerics;
using OVMod.Engine;
using OVMod.Engine.Motion;

namespace OVMod.ContentBuilder.Motion;

/// <summary>Computes the curves of a clip for one body: a rotation for each joint, and a position for the body.</summary>
public static class ClipBaker
{
    public const int FrameRate = 30;

    /// <summary>Steps for each frame, which loose parts need to swing smoothly.</summary>
    private const int Steps = 4;

    public static SampledClip Bake(ClipScript script, BodyShape body)
    {
        var length = script.LengthFor(body);
        // Fast arms need more frames. With fewer, the feet would sink into the ground during lunges.
        var rate = script.Name.StartsWith("attack", StringComparison.Ordinal) || script.Name.StartsWith("fire", StringComparison.Ordinal)
            ? FrameRate * 2 : FrameRate;
        // A clip of 1.5 seconds at 30 has 45 frames and 46 samples, as both ends are stored.
        var frames = Math.Max(2, (int)MathF.Round(length * rate));
        var turns = new Quaternion[(frames + 1) * Skeleton.Count];
        var places = new Vector3[frames + 1];
        var helps = new float[frames + 1];

        var solver = new PoseSolver(body, script.Hold);
        var loose = new LooseParts(body, length / frames / Steps);
        var pose = Pose.ForMech();
        var lap = script.Evaluate(body, length).Travelled;
        // A loop runs three times and keeps the last lap, when the springs have settled into its
        // rhythm. Other clips hold their first pose for 12 steps instead.
        int laps = script.Loop ? 3 : 1, settle = script.Loop ? 0 : 12;
        for (var l = 0; l < laps; l++)
            for (var i = l == 0 ? -settle : 1; i <= frames * Steps; i++)
            {
                var controls = script.Evaluate(body, MathF.Max(0, i * length / frames / Steps));
                solver.Solve(controls, pose);
                // Each lap of a gait starts its travel again, so the earlier laps are added; a
                // jump back would kick the springs. The first steps rest because they have no
                // earlier place or speed to compare with.
                loose.Follow(pose, controls.Travelled + lap * (script.Gait != null ? l : 0), resting: l == 0 && i < 3 - settle);
                if (i < 0 || i % Steps != 0 || (l < laps - 1 && i != 0))
                    continue;
                loose.Apply(pose);
                var frame = i / Steps;
                pose.Turns.CopyTo(turns, frame * Skeleton.Count);
                places[frame] = pose.Vectors[0];
                helps[frame] = pose.Numbers[0];
            }
        if (script.Loop)
        {
            // Frame 0 still comes from the first lap. The end of the last lap replaces it, so the
            // loop meets without a jerk.
            Array.Copy(turns, frames * Skeleton.Count, turns, 0, Skeleton.Count);
            (places[0], helps[0]) = (places[frames], helps[frames]);
        }
        // A quaternion and its negative are the same rotation. Matching each joint's sign to its
        // previous frame makes blending take the short way.
        for (var i = Skeleton.Count; i < turns.Length; i++)
            if (Quaternion.Dot(turns[i - Skeleton.Count], turns[i]) < 0)
                turns[i] = -turns[i];

        var events = new List<ClipEvent>(script.Events);
        if (script.Gait == null)
            foreach (var (time, _, side) in script.Landings(body))
                events.Add(ClipEvent.OfInt(time, "Footstep", side));
        foreach (var push in script.Pushes)
            events.Add(ClipEvent.OfFloat(push.From, "Move", push.Distance * body.Leg));
        return new SampledClip(turns, places, helps)
        {
            Name = script.Name,
            Length = script.Chain > 0 ? script.Chain : length,
            End = length,
            FrameRate = rate,
            Wrap = script.Loop ? WrapMode.Loop : WrapMode.Once,
            Additive = script.Additive,
            Cut = script.Cut,
            Events = events,
            Speed = script.Gait != null ? script.Evaluate(body, 1).Travelled : default,
        };
    }

    /// <summary>Lets shoulder plates and backpack swing after the torso, like weights on springs.</summary>
    private sealed class LooseParts(BodyShape body, float step)
    {
        /// <summary>
        /// The spring's own frequency in radians per second: a Weight of 1 gives 3.8 swings per
        /// second, 0 gives 5.2.
        /// </summary>
        private readonly float m_stiffness = MathF.Tau * (5.2f - 1.4f * body.Manner.Weight);
        private Vector3 m_place, m_speed, m_angle, m_swing;

        public void Follow(Pose pose, Vector3 travelled, bool resting)
        {
            const float damping = .28f, most = 14;
            var torso = pose[Bone.Body] * pose[Bone.Torso];
            var place = pose.Vectors[0] + Vector3.Transform(body[Bone.Torso] + new Vector3(0, .25f, 0), torso) + travelled;
            var speed = (place - m_place) / step;
            var push = resting ? default : (speed - m_speed) / step;
            (m_place, m_speed) = (place, speed);

            // In the torso's own frame the parts lag behind the body whichever way it faces.
            push = Vector3.Transform(push, Quaternion.Inverse(torso));
            var strength = push.Length();
            if (strength > 40)
                push *= 40 / strength;
            // A forward push of 10 gives -308. With a Weight of 1 the spring would come to rest at
            // -308 / 570, about -.54.
            var force = new Vector3(-push.Z * 1.1f, 0, push.Y * .9f) * 28;
            // The angle moves with the new swing, not the old one, which keeps the spring from
            // gaining energy with each step.
            m_swing += (force - m_angle * m_stiffness * m_stiffness - m_swing * 2 * damping * m_stiffness) * step;
            m_angle = Vector3.Clamp(m_angle + m_swing * step, new Vector3(-most), new Vector3(most));
        }

        public void Apply(Pose pose)
        {
            pose[Bone.Pack] *= Angles.FromEuler(m_angle.X * .3f, 0, 0);
            pose[Bone.PadR] *= Angles.FromEuler(m_angle.X, 0, m_angle.Z);
            // The left pad mirrors the right, so its Z turn has the opposite sign.
            pose[Bone.PadL] *= Angles.FromEuler(m_angle.X, 0, -m_angle.Z);
        }
    }
}
