using System.Numerics;
using BenchmarkDotNet.Attributes;
using OVMod.Engine.Content;
using OVMod.Engine.Motion;

namespace OVMod.Benchmarks;

/// <summary>A mech that runs aslant (four gait clips), strikes with its upper body and is hit. Needs built content.</summary>
[MemoryDiagnoser]
public class MotionBenchmarks
{
    private readonly Pose _pose = Pose.ForMech();
    private readonly Matrix4x4[] _bones = new Matrix4x4[Skeleton.Count];
    private MechAnimator _mech = null!;
    private ReadOnlyMemory<byte> _file;

    [GlobalSetup]
    public void Setup()
    {
        var content = ContentFolder.Locate() ?? throw new InvalidOperationException("Build the content first");
        MotionLibrary.Use(content);
        content.TryRead($"{MotionLibrary.Bundle}:infighter.m_two", out _file);
        var set = MotionLibrary.Find("infighter", "m_two")!;
        _mech = new MechAnimator(set) { Velocity = new Vector2(.5f, 1.5f) };
        var attack = _mech.Add(set["attack_1"]!);
        (attack.Layer, attack.Wrap) = (80, WrapMode.Loop);
        attack.Mask = [.. Enumerable.Range(0, Skeleton.Count).Select(bone => Skeleton.IsUnder(bone, (int)Bone.Torso) ? 1f : 0f)];
        var hit = _mech.Add(set["hit"]!);
        (hit.Layer, hit.Wrap) = (40, WrapMode.Loop);
        _mech.Player.Play("attack_1");
        _mech.Player.Play("hit");
        for (int i = 0; i < 50; i++)
            _mech.Advance(.04f);
    }

    [Benchmark]
    public void Tick() => _mech.Advance(.04f);

    [Benchmark]
    public void Picture()
    {
        _mech.Sample(.5f, _pose);
        MechPose.ToMatrices(_pose, _mech.Set.Body, _mech.Set.Hold, _bones);
    }

    [Benchmark]
    public MotionSet Load() => MotionFile.Read(_file);
}
