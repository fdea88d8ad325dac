using System.Numerics;
using OVMod.Engine.Models;
using OVMod.Engine.Motion;

namespace OVMod.ContentBuilder.Motion;

/// <summary>Measures a body's joints and the sole of its right foot from its model.</summary>
public static class BodyMeasure
{
    /// <exception cref="FormatException">The model lacks a joint.</exception>
    public static BodyShape Measure(string name, Manner manner, Model model)
    {
        var offsets = new Vector3[Skeleton.Count];
        for (var bone = 0; bone < Skeleton.Count; bone++)
            // The body's root is at the pelvis, and weapons are in the palms; they have no joints of their own.
            if ((Bone)bone is not (Bone.Body or Bone.Pelvis or Bone.WeaponR or Bone.WeaponL))
                offsets[bone] = model.Joints[JointOf(model, Skeleton.Names[bone])].Offset;

        var ankle = JointOf(model, Skeleton.Names[(int)Bone.AnkleR]);
        var foot = model.Near.SelectMany(part => part.Vertices).Where(v => v.Joint == ankle).Select(v => v.Position).ToArray();
        if (foot.Length == 0)
            throw new FormatException($"{model.Name} has no foot on its ankle");
        var ground = foot.Min(p => p.Y);
        var sole = foot.Where(p => p.Y < ground + .03f).ToArray();
        return new BodyShape(name, manner, offsets, model.Palm, sole: -ground, toe: sole.Max(p => p.Z), heel: -sole.Min(p => p.Z));
    }

    private static int JointOf(Model model, string name)
        => model.JointIndex(name) is var joint and >= 0 ? joint : throw new FormatException($"{model.Name} has no joint \"{name}\"");
}
