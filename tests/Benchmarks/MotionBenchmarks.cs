/*
 * Times three stages of mech animation: advancing the clips, sampling them into a pose that
 * becomes bone matrices, and parsing a motion file from memory. Setup loads one motion set, starts
 * two looping clips on top of the movement and keeps the animator, which Tick moves on and Picture
 * samples. Pose and matrices are allocated once and reused.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using OVMod.Engine.Content;
using OVMod.Engine.Motion;

namespace OVMod.Benchmarks;

/// <summary>Measures the animation of a mech that runs diagonally (four gait clips), attacks and is hit. Needs built content.</summary>
[MemoryDiagnoser]
public class MotionBenchmarks
{
    private readonly Pose m_pose = Pose.ForMech();
    private readonly Matrix4x4[] m_bones = new Matrix4x4[Skeleton.Count];
    private MechAnimator m_mech = null!;
    private ReadOnlyMemory<byte> m_file;

    [GlobalSetup]
    public void Setup()
    {
        var content = ContentFolder.Locate() ?? throw new InvalidOperationException("Build the content first");
        MotionLibrary.Use(content);
        content.TryRead($"{MotionLibrary.Bundle}:infighter.m_two", out m_file);
        var set = MotionLibrary.Find("infighter", "m_two")!;
        m_mech = new MechAnimator(set) { Velocity = new Vector2(.5f, 1.5f) };
        var attack = m_mech.Add(set["attack_1"]!);
        (attack.Layer, attack.Wrap) = (80, WrapMode.Loop);
        // One weight for each bone, in the order of bone numbers: 1 under the torso, 0 elsewhere,
        // so the attack leaves the legs to the gait.
        attack.Mask = [.. Enumerable.Range(0, Skeleton.Count).Select(bone => Skeleton.IsUnder(bone, (int)Bone.Torso) ? 1f : 0f)];
        var hit = m_mech.Add(set["hit"]!);
        (hit.Layer, hit.Wrap) = (40, WrapMode.Loop);
        m_mech.Player.Play("attack_1");
        m_mech.Player.Play("hit");
        // 50 steps of .04 seconds put the animator 2 seconds in before measuring.
        for (var i = 0; i < 50; i++)
            m_mech.Advance(.04f);
    }

    [Benchmark]
    public void Tick() => m_mech.Advance(.04f);

    [Benchmark]
    public void Picture()
    {
        m_mech.Sample(.5f, m_pose);
        MechPose.ToMatrices(m_pose, m_mech.Set.Body, m_mech.Set.Hold, m_bones);
    }

    [Benchmark]
    public MotionSet Load() => MotionFile.Read(m_file);
}
