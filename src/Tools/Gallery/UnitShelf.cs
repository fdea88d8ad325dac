/*
 * Builds gallery pieces from templates whose names start with "gallery-" and then drives their
 * components. Show clears the arena field, if there is one, and instantiates a template under the
 * holder; ShowFoe builds on it and adds an opponent. The pooled effects and the sample unit clear
 * the field themselves, because they create their objects in another way. Later steps are handed
 * to Delay or Run on an object of the piece, so the opening methods do not wait for them.
 */
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Fx;
using OVMod.Tools.Arena;

namespace OVMod.Tools.Gallery;

/// <summary>Gallery pieces of units: actions, states, add-ons and effects that no unit of the game has.</summary>
public sealed class UnitShelf : IGalleryShelf
{
    public IEnumerable<GalleryPiece> Pieces =>
    [
        new("effect-parts", GalleryPlace.Arena, OpenEffectParts),
        new("pooled-effects", GalleryPlace.Arena, OpenPooledEffects),
        new("unit-props", GalleryPlace.Arena, holder => Show("props", holder).GetBelow<OVDissolver>()!.Dissolve(1)),
        new("unit-chaser", GalleryPlace.Arena, holder => ShowFoe("chaser", holder)),
        new("unit-states", GalleryPlace.Arena, OpenStates),
        new("unit-sample", GalleryPlace.Arena, OpenSample),
        new("widget-ring", GalleryPlace.Screen, OpenWidgetRing),
    ];

    private static NodeTemplate Template(string name) => Assets.Load<NodeTemplate>(new AssetName("effects", "gallery-" + name))!;

    private static Node Show(string name, Node holder)
    {
        Loop.FindFirst<ArenaField>()?.Clear();
        return Template(name).Instantiate(holder);
    }

    /// <summary>Creates an enemy five metres from a mech that neither fights nor dies.</summary>
    private static Actor ShowFoe(string name, Node holder)
    {
        // Show clears the field, so it comes before the opponent is spawned. The two stand at z =
        // 3 and z = -2, which gives the distance of 5.
        var foe = Show(name, holder).Get<Actor>()!;
        foe.Node.Position = new Vector3(0, 0, 3);
        var target = ArenaRoster.Spawn(ArenaRoster.All(1, 1)[0], true, new Vector3(0, 0, -2), Quaternion.Identity, holder)!;
        target.IsSimulating = true;
        target.SetControlType(ControlType.NONE);
        // WakeUp is tied to each unit's start callback instead of being called here, right after
        // the units are created.
        foreach (var unit in (Actor[])[foe, target])
            unit.OnStartCallback += static started => started.WakeUp();
        return foe;
    }

    private static void OpenEffectParts(Node holder)
    {
        var parts = Show("effect-parts", holder);
        var laser = parts.GetBelow<LaserBeam>()!;
        laser.Delay(0.2f, () => laser.Fire(parts.Find("Tinted")), 4);
        parts.GetBelow<ParticleBooster>(true)!.SetStatus(-1);
        foreach (var bone in (string[])["Spine", "Arm"])
            parts.GetBelow<OVSkinnedMeshRendererElement>()!.AddBone(bone);
        parts.GetBelow<OVAttachedEffectHelper>()!.AddEffect(parts.GetBelow<OVAttachedEffectSource>()!);
    }

    private static void OpenPooledEffects(Node holder)
    {
        Loop.FindFirst<ArenaField>()?.Clear();
        // The carrier has two tasks: the trail follows it, and its Delay times the end of both the
        // trail and the folding effect.
        var carrier = new Node("Carrier", holder) { Position = new Vector3(1, 1, -2) }.Add<OVMovement>();
        OVPoolManager.Spawn(Template("pop"), new Vector3(-3, 1, 0), Quaternion.Identity);
        OVPoolManager.Spawn(Template("puff"), new Vector3(-1, 1, 0), Quaternion.Identity);
        var trail = OVPoolManager.Spawn(Template("trail"))!.Get<TrailEffectWrapper>()!;
        trail.StartTrasing(carrier.Node);
        carrier.Delay(2, trail.StopTracing);
        var folding = OVPoolManager.Spawn(Template("folding"), new Vector3(3, 0, 0), Quaternion.Identity)!.Get<OVEffect>()!;
        // The value that Stop returns is the delay before ImmDestroy. If it returns 0.5, the
        // effect is stopped at 2 and destroyed at 2.5.
        carrier.Delay(2, () => carrier.Delay(folding.Stop(), folding.ImmDestroy));
    }

    private static void OpenStates(Node holder)
    {
        var foe = ShowFoe("signaller", holder);
        foe.Run(GoThroughStates(foe, foe.Controller!));
    }

    /// <summary>Plays four behaviours of the enemy for two seconds each: it waits, signals, walks to the mech, and bites it.</summary>
    private static IEnumerator<Wait> GoThroughStates(Actor foe, ActorController mind)
    {
        mind.m_aiDefState = foe.Node.GetBelow<OVAIStateWait>();
        mind.m_manualDefState = foe.Node.GetBelow<OVAIStateManualTouch>();
        yield return Wait.Seconds(2);
        foe.ActiveAction("SIGNAL");
        yield return Wait.Seconds(2);
        // The enemy starts at z = 3 and the mech stands at z = -2, so this goal is 3.7 away and
        // leaves 1.3 between them for the bite.
        mind.SetState(foe.Node.GetBelow<OVAIStateMoving>(), new Vector3(0, 0, -0.7f));
        yield return Wait.Seconds(2);
        mind.SetState(foe.Node.GetBelow<OVAIStateAttackSimulator>());
        foe.ActiveAction("BITE");
        yield return Wait.Seconds(2);
        foe.SetControlType(ControlType.MANUAL);
    }

    private static void OpenSample(Node holder)
    {
        Loop.FindFirst<ArenaField>()?.Clear();
        var row = Data.CharacterTable.Instance.Find(ArenaRoster.All(1, 1)[0].Id);
        var unit = (SampleCharacter)Entity.Character.InstantiateCharacter(row, Template("sample"), Vector3.Zero, Angles.FromEuler(0, 180, 0), holder)!;
        // StartReaction runs at once, as part of the argument, and its result sets the delay: if
        // it returns 1.5, StopReaction follows at 2.
        unit.Delay(unit.StartReaction() + 0.5f, () => unit.StopReaction());
    }

    private static void OpenWidgetRing(Node holder)
    {
        var ring = Show("widget-ring", holder).Get<OVAroundPlacement>()!;
        // The callback is set before Prepare, so that it is in place when the six elements are
        // made. Index 0 gets the label 1.
        ring.SetNewElementCallback(static (index, copy) => copy.GetBelow<Label>()!.Text = $"{index + 1}");
        ring.Prepare(6);
    }
}
