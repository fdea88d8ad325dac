/*
 * Sets up a bare scene in which a test fires single shots at dummies and walls and steps time by
 * hand. Open must come first, since it resets the loop and creates the pool that Fire spawns from.
 * Parse makes the shot's template, and Run advances frames of fixed length, after which Dummy.Hits
 * tells how often a target was hit.
 */
using OVMod.Engine;
using OVMod.Engine.Templates;
using OVMod.Entity;
using OVMod.Entity.Helper;

namespace OVMod.Tests.Support;

/// <summary>A target that only counts the hits, and whose speed can be set.</summary>
public sealed class Dummy : Actor
{
    public int Hits { get; private set; }

    public float Pace { get; set; } = 4;

    /// <summary>
    /// Replaces the whole controller, so a second call discards the first values and does not add
    /// to them.
    /// </summary>
    public void Give(int attack, int armor)
    {
        var stats = new OVMod.Stats.Collection();
        stats.Add(new OVMod.Stats.Stats(OVMod.Stats.Type.DMB, attack));
        stats.Add(new OVMod.Stats.Stats(OVMod.Stats.Type.AM, armor));
        StatController = new OVMod.Stats.Controller(stats);
        StatController.Reset();
    }

    public override float MovementSpeed => Pace;

    public override bool IsAttackable() => true;

    public override bool OnHit(Actor? assailant, float increase, Vector3 position, Vector3 fromDirection, Hit? hitInfo)
    {
        Hits++;
        return true;
    }
}

/// <summary>An empty scene with an object pool, for single shots and movements.</summary>
public static class ShootingRange
{
    public const float Tick = 0.04f;

    public static void Open()
    {
        Loop.Reset();
        // A fixed seed makes the random numbers repeat from run to run.
        GameRandom.Seed(1);
        ComponentTypes.Add(typeof(OVPoolManager).Assembly);
        ComponentTypes.Add(typeof(Dummy).Assembly);
        new Node("Pool").Add<OVPoolManager>();
    }

    public static NodeTemplate Parse(string xml)
    {
        // Any name the reader asks for yields the same xml. Its fault list goes on to the
        // compiler, so one assertion covers both steps.
        var reader = new MarkupReader(_ => xml);
        var faults = reader.Faults;
        var template = TemplateCompiler.Compile("test", reader.Read("test")!, faults);
        Assert.Empty(faults);
        return template;
    }

    public static Dummy AddTarget(Vector3 place, string layer = "Enemy")
    {
        var node = new Node("Target", null, Layers.Index(layer)) { Position = place };
        node.Add(new SphereCollider { Radius = 0.5f });
        var dummy = new Dummy { m_autoAppearence = false };
        node.Add(dummy);
        return dummy;
    }

    public static BoxCollider AddWall(Vector3 place, Vector3 size, string layer = "Static")
    {
        var wall = new BoxCollider { Size = size };
        new Node("Wall", null, Layers.Index(layer)) { Position = place }.Add(wall);
        return wall;
    }

    /// <summary>Fires a shot from the origin along z.</summary>
    public static OVDamager Fire(NodeTemplate shot, Actor shooter, float range = 0)
    {
        // Matches the default layer of AddTarget; a target on another layer is not in this mask.
        shooter.m_hostileLayerMask = Layers.Mask("Enemy");
        var damager = OVPoolManager.Spawn(shot, Vector3.Zero, Quaternion.Identity)!.Get<OVDamager>()!;
        damager.Init(shooter, 1, false);
        // Zero keeps the range that the damager has after Init.
        if (range > 0)
            damager.MaxRange = range;
        return damager;
    }

    public static void Run(float seconds)
    {
        // Rounds to whole ticks: 1 second gives 25 frames, 0.05 gives one and 0.01 none.
        for (var i = MathF.Round(seconds / Tick); i > 0; i--)
            Loop.Frame(Tick);
    }
}
