/*
 * Checks effects, props and units that move by themselves, by letting time pass and looking at the
 * scene. All time goes through Run, which takes a length and may stop earlier on a condition. The
 * times within a check add up, so a longer step or a new one shifts what the later lines see. Hits
 * are counted by callbacks that must be added before the time runs.
 */
using OVMod.Engine;
using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.Tests.Game.Gallery;

public sealed class UnitChecks : IShelfChecks
{
    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["effect-parts"] = (_, holder) => CheckEffectParts(holder.Find("Parts")!),
        ["pooled-effects"] = (_, _) => CheckPooledEffects(),
        ["unit-props"] = CheckProps,
        ["unit-chaser"] = (_, holder) => CheckChaser(holder),
        ["unit-states"] = (_, holder) => CheckStates(holder),
        ["unit-sample"] = (_, holder) => CheckSample(holder),
        ["widget-ring"] = (_, holder) => CheckWidgetRing(holder.Find("Ring")!),
    };

    /// <summary>
    /// With a condition, the result tells whether it came true within the time, so callers assert
    /// it. Without one the full time passes and the result is not used.
    /// </summary>
    private static bool Run(float seconds, Func<bool>? until = null) => Battlefield.Run(seconds, until);

    private static void CheckEffectParts(Node parts)
    {
        T Part<T>(string path) where T : Component => parts.Find(path)!.Get<T>()!;
        // True while at least one sound of this clip is playing.
        bool Sounds(string name) => AudioMixer.Main.Count(Assets.Load<AudioClip>(new AssetName("program/sounds", name))!) > 0;
        var eye = Loop.FindFirst<Camera>()!.Node;

        // One short step lets the billboard turn to the camera. The dot product of two directions
        // of length 1 is 1 when they are equal, and the range leaves room for rounding.
        Run(0.04f);
        Assert.InRange(Vector3.Dot(parts.Find("Billboard")!.Forward, eye.Forward), 0.99f, 1.01f);
        // The two sounds are awaited in their order, each within its own short time, so a clip
        // that starts too late fails.
        Assert.True(Run(0.2f, () => Sounds("shield-hit")), "the clip at double speed sounds first");
        Assert.True(Run(0.3f, () => Sounds("boon")));
        // The pattern needs exactly two points, the second of them at Z 3.
        Assert.True(Run(2, () => Part<LineView>("Lines/Pulses/Pulse") is { Enabled: true, Points: [_, { Z: 3 }] }));
        // From the start, between 1.24 and 3.74 seconds have passed after this, depending on how
        // early the three waits ended. The ranges below must hold for that whole span.
        Run(1.2f);

        var upright = parts.Find("Upright")!;
        // This part turns only about the vertical axis, so the height is taken out of the
        // direction to the camera before the two are compared.
        Assert.InRange(Vector3.Dot(upright.Forward, Vector3.Normalize((eye.WorldPosition - upright.WorldPosition) with { Y = 0 })), 0.99f, 1.01f);
        Assert.InRange(Vector3.Distance(parts.Find("Sky")!.WorldPosition, eye.WorldPosition), 1.2f, 1.8f);
        Assert.Equal(new Color(0, 1, 0), Part<ModelView>("Tinted").Tint);
        Assert.NotNull(Part<ModelView>("Repainted").Tones);
        Assert.InRange(Part<ModelView>("Scrolling").PatternOffset.X, 0.2f, 1);
        Assert.True(parts.Find("Trembling")!.Scale.X > 1 && Part<LightSource>("Lamp").Strength > 1);
        Assert.True(parts.Find("Rocket")!.Position.Z > 0.2f && Part<ParticleView>("Rocket/Flame/Fire").Count > 0);
        // Both nodes must have removed themselves by now.
        Assert.True(parts.Find("Brief") is null && parts.Find("Draft") is null);
        Assert.Null(Loop.FindFirst<OVDetacher>()!.Node.Parent);
        Assert.Equal("Spine|Arm|", parts.Find("Jointed")!.Get<OVSkinnedMeshRendererElement>()!.m_bones);
        Assert.True(Part<LineView>("Lines/Arc") is { Dashes: > 4, Offset: > 0 } arc && arc.Points.Max(point => point.Y) > 1.9f);
        Assert.True(Part<LineView>("Lines/Running").Offset > 0.5f);
        Assert.Equal((0.5f, new Color(1, 0, 0)), (Part<LineView>("Lines/Adapted").Offset, Part<LineView>("Lines/Adapted").Colour));
        // The sparks belong to the end of the laser, which has to be where the tinted model
        // stands.
        Assert.InRange(Vector3.Distance(parts.Find("Lines/Laser/Sparks")!.WorldPosition, parts.Find("Tinted")!.WorldPosition), 0, 0.01f);
        Assert.Single(parts.Find("Socket/Top")!.Children);
        Assert.True(Run(1, () => parts.Find("Breathing")!.Scale.X > 1.4f));
        Assert.True(Run(2, () => MathF.Abs(parts.Find("Sway")!.Forward.X) > 0.6f));
        // Run stopped at a wide swing of the parent, and at that same moment the child must still
        // look straight ahead.
        Assert.InRange(parts.Find("Sway/Steady")!.Forward.X, -0.1f, 0.1f);
    }

    /// <summary>
    /// Follows the effects over 3.2 seconds. The hit effect is gone by 0.6 seconds and its
    /// particles by 2.2, while the mesh goes from its knock clip to its fold clip. The trail and
    /// the mesh are gone at the end.
    /// </summary>
    private static void CheckPooledEffects()
    {
        static bool IsOut<T>() where T : class => Loop.FindFirst<T>() is not null;
        // Found at the start and kept, since its clips are compared at two later moments.
        var folding = Loop.FindFirst<EffectWithMeshAnimation>()!.Node.GetBelow<ClipAnimation>()!;
        Assert.True(IsOut<HitEffect>());
        Run(0.6f);
        Assert.True(!IsOut<HitEffect>() && Loop.FindFirst<OneShotParticle>()!.Get<ParticleView>()!.Count > 0 && folding.IsPlayingClip("gallery-knock"));
        Run(1.6f);
        Assert.True(!IsOut<OneShotParticle>() && folding.IsPlayingClip("gallery-fold"));
        Assert.InRange(Loop.FindFirst<TrailEffectWrapper>()!.Node.WorldPosition.Z, -0.2f, 0.2f); // the place to which it was carried
        Run(1);
        Assert.False(IsOut<TrailEffectWrapper>() || IsOut<EffectWithMeshAnimation>());
    }

    private static void CheckProps(HeadlessGame game, Node holder)
    {
        Assert.True(Run(1, () => holder.Find("Props/Prop/Body")!.Scale.X < 0.5f));
        // The target must be there first, or its absence in the next step would prove nothing.
        Assert.NotNull(holder.Find("Props/Target"));
        Assert.True(Run(3, () => holder.Find("Props/Target") is null));
        // Other shots may be in the air already, so the key has to add exactly one to their
        // number.
        var shots = Loop.FindAll<OVProjectile>().Count;
        game.Play("key Alt");
        Assert.Equal(shots + 1, Loop.FindAll<OVProjectile>().Count);
    }

    private static void CheckChaser(Node holder)
    {
        // The counter is captured by the callback below and rises with each hit on the character.
        var (chaser, hits) = (holder.GetBelow<NPC>()!, 0);
        holder.GetBelow<Entity.Character>()!.AddHitCallback((_, _) => hits++);
        Assert.True(Run(4, () => chaser.Node.GetBelow<ClipAnimation>()!.IsPlayingClip("machine-shoot")), "no clip for its walk");
        Assert.True(Run(5, () => hits >= 3));
        Assert.True(chaser.Node.Find("Sight/Edge")!.Get<SpriteView>() is { Enabled: true, Size: 6, Colour.G: 0 });
        // By now the chaser must have lost some life but not all of it. Its end comes later, in
        // the long run that follows.
        Assert.InRange(chaser.Life, 1u, chaser.MaxLife - 1);
        Assert.True(Run(90, () => !chaser.IsLive()));
    }

    /// <summary>
    /// Takes the foe through its states in order: it waits far off without a target, comes when the
    /// group is triggered, hits once and ends in the touch state.
    /// </summary>
    private static void CheckStates(Node holder)
    {
        var (foe, hits) = (holder.GetBelow<NPC>()!, 0);
        var lamp = holder.GetBelow<Tools.Gallery.LampTrigger>()!.Get<SpriteView>()!;
        holder.GetBelow<Entity.Character>()!.AddHitCallback((_, _) => hits++);
        Run(1.5f);
        Assert.True(foe.Target is null && foe.Node.Position.Z > 2.8f && !lamp.Enabled);
        Assert.True(Run(1, () => lamp.Enabled) && Run(1.3f, () => !lamp.Enabled));
        holder.GetBelow<TriggerGroup>()!.On();
        // No time passes between the trigger and this line, so the lamp must light at once.
        Assert.True(lamp.Enabled);
        Assert.True(Run(3, () => foe.Node.Position.Z < 0));
        Assert.True(Run(3, () => hits == 1));
        Assert.True(Run(3, () => foe.Controller!.CurState is OVAIStateManualTouch));
    }

    private static void CheckSample(Node holder)
    {
        var reaction = holder.GetBelow<ClipAnimation>()!["dispatch"]!;
        Assert.True(Run(2, () => reaction.Time > 1.5f));
        // The clip's time passed 1.5 before, so a value below 0.5 means that it has begun again.
        Assert.True(Run(3, () => reaction.Time < 0.5f));
    }

    private static void CheckWidgetRing(Node ring)
    {
        Run(0.1f);
        var before = ring.Children[1].Position;
        Run(1);
        // The first child is left out. The copies after it carry the numbers 1 to 6 in their
        // order.
        Assert.Equal("123456", string.Concat(ring.Children.Skip(1).Select(copy => copy.GetBelow<Label>()!.Text)));
        // The label lies one step above its own sprite, so the copy's sprite does not hide it.
        Assert.All(ring.Children.Skip(1), copy => Assert.Equal(copy.Get<Engine.Ui.Sprite>()!.Depth + 1, copy.GetBelow<Label>()!.Depth));
        Assert.InRange(Vector3.Distance(before, ring.Children[1].Position), 200, 260);
    }
}
