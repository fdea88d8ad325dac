/*
 * Lets ships fight without the duel's user interface: Meet launches two that target each other,
 * Use activates a module by its id, and Run steps the loop by whole frames. The tests then read
 * hits, life, stats or the number of active pooled objects. Launchers, turrets and warp pads are
 * tested on small node trees of their own. The Battlefield in m_field is created before each test
 * and disposed after it.
 */
using Common;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Entity.ShipComponent;

namespace OVMod.Tests.Game.Battle.Ships;

public sealed class ShipBattleTests : IDisposable
{
    /// <summary>
    /// Seconds: a module takes effect after Delay, and Turn is long enough for the delay and the
    /// duration together (2 + 6 &lt; 10).
    /// </summary>
    private const float Delay = 2, Duration = 6, Turn = 10;

    private readonly Battlefield m_field = new();

    public void Dispose() => m_field.Dispose();

    /// <summary>Creates two ships that face each other as in a duel.</summary>
    private static (Entity.Ship Own, Entity.Ship Other) Meet(string own = "SHIP_LONGNIGHT", string other = "SHIP_LONGNIGHT", float apart = 23)
    {
        // Both ships must exist before either can get its target, so the targets are set after the
        // two launches.
        Entity.Ship one = Launch(own, "Player", new(-apart / 2, 9, -2), 82), two = Launch(other, "Enemy", new(apart / 2, 9, 4), -116);
        (one.Target, two.Target) = (two, one);
        return (one, two);

        static Entity.Ship Launch(string id, string layer, Vector3 place, float heading)
        {
            var owned = Instance.Ship.Create(ShipTable.Instance.Find(id)!);
            owned.UpdateReference();
            var ship = ShipTable.Instantiate(owned.Reference)!.Get<Entity.Ship>()!;
            (ship.Node.Position, ship.Node.Euler) = (place, new Vector3(0, heading, 0));
            ship.Node.SetLayer(Layers.Index(layer));
            ship.SetInstance(owned);
            ship.WakeUp();
            return ship;
        }
    }

    private static void Use(Entity.Ship ship, string module) =>
        ship.ActivateModule(ship.Instance!.GetModule(ShipModuleTable.Instance.Find(module)!)!, Duration, Delay);

    private static void Run(float seconds, float tick = Battlefield.Tick)
    {
        // Counts whole frames instead of adding up time, so rounding errors cannot add a frame:
        // 1.9 seconds at 20 frames a second are 38 frames.
        for (var i = MathF.Round(seconds / tick); i > 0; i--)
            Loop.Frame(tick);
    }

    [Theory]
    [InlineData(20, 26)]
    [InlineData(25, 21)]
    [InlineData(30, 26)]
    public void Every_weapon_of_every_ship_lands_all_its_hits_within_its_turn_at_any_tick_rate(int rate, float apart)
    {
        var ships = ShipTable.Instance.GetList(0);
        for (var i = 0; i < ships.Count; i++)
        {
            // The opponent's offset depends on the rate, 4, 5 or 6 places along the list, so each
            // rate pairs the ships differently. The modulo wraps round the end of the list.
            var (own, other) = Meet(ships[i].Id, ships[(i + rate / 5) % ships.Count].Id, apart);
            var hits = 0;
            // As in the stage tests, hits then take no life, so one target can stand all the
            // weapons in turn.
            other.IsSimulating = true;
            other.AddHitCallback((_, _) => hits++);
            foreach (var weapon in own.Instance!.WeaponModules.OfType<Instance.ShipModule>())
            {
                hits = 0;
                own.ActivateModule(weapon, Duration, Delay);
                // Stops 0.1 seconds short of the delay, when nothing may have hit yet. The next
                // run ends 9.9 seconds after the activation, by when all hits must have landed and
                // the weapon must be inactive.
                Run(Delay - 0.1f, 1f / rate);
                Assert.Equal(0, hits);
                Run(Turn - Delay, 1f / rate);
                Assert.True(weapon.Reference.Hit == hits, $"{ships[i].Id} {weapon.Reference.Id}: {hits} hits");
                Assert.False(own.FindEquippedModule(weapon.Category, weapon.Slot)!.IsActivated);
            }
            // Both ships go at once, so that the next pair meets alone.
            own.Node.DestroyNow();
            other.Node.DestroyNow();
        }
        Assert.Empty(m_field.Errors);
    }

    [Fact]
    public void A_defence_stops_its_own_type_of_fire_best_and_leaves_with_its_turn()
    {
        var (own, other) = Meet();
        // Measures one turn of AUTOCANNON fire as the life lost from a full bar. The defence is
        // switched off before returning, so that the next measurement starts without it.
        uint Damage(string? defence)
        {
            other.Life = other.MaxLife;
            Use(own, "AUTOCANNON");
            if (defence is not null)
                Use(other, defence);
            Run(Turn);
            other.InactivateModule();
            return other.MaxLife - other.Life;
        }

        // The undefended turn comes last on purpose: a defence that outlived its turn would lower
        // this figure too, and the comparison would fail.
        uint plated = Damage("PLATING"), mirrored = Damage("MIRROR"), open = Damage(null);
        Assert.True(plated < open / 2 && plated < mirrored && mirrored < open, $"{plated}, {mirrored}, {open}");
        Run(3);
        // Three more seconds let the last shots and effects end, and then the pool must have
        // nothing active.
        Assert.Equal(0, OVPoolManager.ActivatedCount);
    }

    /// <summary>
    /// SIGNALS and JAMMER are held back until a weapon is used. JAMMER replaces SIGNALS, so DOC
    /// rises with the first LANCE while CDI stays at 0, and the second LANCE finds nothing held
    /// back any more.
    /// </summary>
    [Fact]
    public void Only_the_last_module_held_back_joins_the_next_turn_and_only_once()
    {
        var (own, _) = Meet();
        var invoked = new List<string>();
        Bus.Listen<Entity.Ship, Instance.ShipModule>(Message.RVR_SHIP_INVOKED_BUFF_MODULE, (_, module) => invoked.Add(module.Reference.Id));
        float Stat(OVMod.Stats.Type type) => own.StatController!.GetStatValue(type, OVMod.Stats.ClampType.RAWFLOAT);

        Use(own, "SIGNALS");
        Use(own, "JAMMER");
        Assert.Equal(0, Stat(OVMod.Stats.Type.DOC));
        Use(own, "LANCE");
        Assert.True(Stat(OVMod.Stats.Type.DOC) > 0 && Stat(OVMod.Stats.Type.BEA_DMB) > 0 && Stat(OVMod.Stats.Type.CDI) == 0);
        Use(own, "LANCE");
        Assert.Equal(0, Stat(OVMod.Stats.Type.DOC));
        Assert.Equal(["JAMMER"], invoked);

        // A broken-off duel also ends the bonus of the turn.
        own.Node.DestroyNow();
        Assert.Equal(0, Stat(OVMod.Stats.Type.BEA_DMB));
    }

    [Fact]
    public void A_lost_ship_stays_burns_and_fires_no_more()
    {
        var (own, other) = Meet();
        // With one point of life left, the first hit is enough. Both weapons have the same delay,
        // so the ship falls around the time its own torpedoes are due, and its weapon must be
        // stopped by then.
        other.Life = 1;
        Use(own, "LANCE");
        Use(other, "TORPEDOES");
        Run(Delay + 0.5f);
        Assert.False(other.IsLive());
        Assert.False(other.FindEquippedModule(ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON, 2)!.IsActivated);
        Run(20);
        // Alive() still holds for a ship that is no longer IsLive(): the wreck stays in the scene,
        // and pooled objects are still active 20 seconds later.
        Assert.True(other.Alive() && OVPoolManager.ActivatedCount > 0);
    }

    [Fact]
    public void A_launcher_waits_for_its_doors_and_a_turret_for_its_aim()
    {
        var node = ShootingRange.Parse("""
            <Deck>
              <Mark pos="0,0,-20"/>
              <Tubes is="ShipComponent.Launcher" magazine="2" frequency="10" doorOpenTime=".5" leftDoorTransform="#Door" leftDoorAngles="0,0,80" targetTransform="#Mark"><Door/></Tubes>
              <Gun is="ShipComponent.Turret" bodyAnchor="#Body" barrelAnchor="#Barrel" targetTransform="#Mark"><Body rot="0,80,0"><Barrel/></Body></Gun>
            </Deck>
            """).Instantiate();
        var (tubes, gun) = (node.GetBelow<Launcher>()!, node.GetBelow<Turret>()!);
        tubes.m_projectilePrefab = gun.m_projectilePrefab = Battlefield.Template("battleship:shell");
        tubes.TriggerOn();
        // The doors take 0.5 seconds, so nothing has left after 0.4, and after 0.8 both shots of
        // the magazine are out.
        Run(0.4f);
        Assert.Equal(0, OVPoolManager.ActivatedCount);
        Run(0.4f);
        Assert.Equal((2, true), (OVPoolManager.ActivatedCount, tubes.IsAvailable));

        Run(3);
        gun.TriggerOn();
        Run(1);
        // The mark lies behind the gun, at 180 degrees, but the body turns from 80 only as far as
        // 90. It therefore never aims true and holds its fire, and the launcher's shots have left
        // the pool's count by now.
        Assert.Equal((0, 90), (OVPoolManager.ActivatedCount, MathF.Round(gun.m_bodyAnchor!.Euler.Y)));
        // Moves the mark to about 14 degrees off straight ahead, where the gun can aim at it and
        // fires once.
        gun.m_targetTransform!.Position = new Vector3(5, 0, 20);
        Run(0.2f);
        Assert.Equal(1, OVPoolManager.ActivatedCount);
    }

    [Fact]
    public void Who_arrives_on_a_warp_pad_is_not_sent_back()
    {
        var pads = ShootingRange.Parse("""
            <Pads>
              <Here is="WarpDrive SphereCollider" isTrigger="true" destination="#There" pos="0,9,0"/>
              <There is="WarpDrive SphereCollider" isTrigger="true" destination="#Here" pos="9,9,0"/>
            </Pads>
            """).Instantiate();
        var seen = 0;
        // One warp shows two effects, one at each end, so the number of effects tells how often
        // the unit was sent.
        foreach (var drive in pads.GetAllBelow<WarpDrive>())
            drive.m_warpInEffect = drive.m_warpOutEffect = Battlefield.Template("effects:warp");
        var unit = ShootingRange.AddTarget(new Vector3(0, 9, 0));
        // Puts the unit at x, runs the loop for 0.2 seconds and counts the root nodes named Warp.
        void Step(float x)
        {
            unit.Node.Position = new Vector3(x, 9, 0);
            Run(0.2f);
            seen = Loop.Roots.Count(root => root.Name == "Warp");
        }

        Step(0);
        Assert.Equal(2, seen);
        // The first warp has already brought the unit here, so standing on this pad must not send
        // it back. Only after leaving it for x = 5 does coming back count as a new entry, which
        // brings the effects from 2 to 4.
        Step(9);
        Assert.Equal(2, seen);
        Step(5);
        Step(9);
        Assert.Equal(4, seen);
    }
}
