namespace OVMod.Engine.Motion;

/// <summary>Applies a pose to a body: computes where its bones are, and keeps the left hand on a two-handed weapon.</summary>
public static class MechPose
{
    /// <summary>Rotations and positions of all bones in the mech's own space. A weapon's position is that of its origin.</summary>
    public static void ToModel(Pose pose, BodyShape body, Hold hold, Span<Quaternion> turns, Span<Vector3> places)
    {
        for (var i = 0; i < Skeleton.Count; i++)
        {
            var parent = Skeleton.Parent(i);
            if (parent < 0)
            {
                (turns[i], places[i]) = (pose.Turns[i], pose.Vectors[0]);
                continue;
            }
            turns[i] = turns[parent] * pose.Turns[i];
            if ((Bone)i is Bone.WeaponR or Bone.WeaponL)
                places[i] = places[parent] - Vector3.Transform(new Vector3(0, body.Palm, 0), turns[parent])
                    - Vector3.Transform((Bone)i == Bone.WeaponR ? hold.Right.At : hold.Left.At, turns[i]);
            else
                places[i] = places[parent] + Vector3.Transform(body[(Bone)i], turns[parent]);
        }
    }

    /// <summary>Matrices of all bones in the mech's own space.</summary>
    public static void ToMatrices(Pose pose, BodyShape body, Hold hold, Span<Matrix4x4> bones)
    {
        Span<Quaternion> turns = stackalloc Quaternion[Skeleton.Count];
        Span<Vector3> places = stackalloc Vector3[Skeleton.Count];
        ToModel(pose, body, hold, turns, places);
        for (var i = 0; i < Skeleton.Count; i++)
        {
            bones[i] = Matrix4x4.CreateFromQuaternion(turns[i]);
            bones[i].Translation = places[i];
        }
    }

    /// <summary>Blending clips moves the left hand off a two-handed weapon. This bends the left arm so that the hand is on it again.</summary>
    public static void Regrip(Pose pose, BodyShape body, Hold hold)
    {
        var help = pose.Numbers[0];
        if (help < .02f || !hold.TwoHanded)
            return;
        var torso = pose[Bone.Body] * pose[Bone.Torso];
        Quaternion arm = torso * pose[Bone.ArmR], elbow = arm * pose[Bone.ElbowR], hand = elbow * pose[Bone.HandR], weapon = hand * pose[Bone.WeaponR];
        var chest = pose.Vectors[0] + Vector3.Transform(body[Bone.Torso], pose[Bone.Body]);
        var palm = new Vector3(0, body.Palm, 0);
        var grip = chest + Vector3.Transform(body[Bone.ArmR], torso) + Vector3.Transform(body[Bone.ElbowR], arm)
            + Vector3.Transform(body[Bone.HandR], elbow) - Vector3.Transform(palm, hand) + Vector3.Transform(hold.Second.At - hold.Right.At, weapon);

        Quaternion left = torso * pose[Bone.ArmL], leftElbow = left * pose[Bone.ElbowL], leftHand = leftElbow * pose[Bone.HandL];
        var shoulder = chest + Vector3.Transform(body[Bone.ArmL], torso);
        var bend = shoulder + Vector3.Transform(body[Bone.ElbowL], left);
        var wrist = bend + Vector3.Transform(body[Bone.HandL], leftElbow);
        var to = Vector3.Lerp(wrist, grip + Vector3.Transform(palm, leftHand), help);
        if ((to - wrist).LengthSquared() < 1e-5f)
            return;
        bend = Turns.Bend(shoulder, ref to, body.UpperArm, body.ForeArm, bend - shoulder, false);
        var hinge = Vector3.Transform(Vector3.UnitX, left);
        left = Turns.Hinge(shoulder - bend, hinge);
        leftElbow = Turns.Hinge(bend - to, hinge);
        pose[Bone.ArmL] = Quaternion.Conjugate(torso) * left;
        pose[Bone.ElbowL] = Quaternion.Conjugate(left) * leftElbow;
        pose[Bone.HandL] = Quaternion.Conjugate(leftElbow) * leftHand;
    }
}
