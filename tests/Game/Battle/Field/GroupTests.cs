/*
 * Builds a phase by hand and follows it from its start to the callback that reports its end. The
 * constructor fetches the holder for 2; a test fills it, or the enemies' node, with groups, a
 * spawner or a lone unit, and only then calls Start, which takes the phase through Initialize,
 * OnPrepare and OnPhaseStart. Kill reports deaths, and m_clears counts the reports, so that a
 * phase that ends twice is noticed.
 */
using OVMod.Engine;
using OVMod.Entity.Group;
using OVMod.Field;

namespace OVMod.Tests.Game.Battle.Field;

public sealed class GroupTests : IDisposable
{
    private readonly Battlefield m_field = new();
    private readonly Node m_stage = new("Stage");
    private readonly Phase m_phase;
    private readonly DiffFilter m_holder;
    private int m_clears;

    public GroupTests()
    {
        m_phase = new Phase { m_enemiesGroup = new Node("Foes", m_stage) };
        new Node("Phase", m_stage).Add(m_phase);
        m_holder = m_phase.GetDiffFilter(2)!;
    }

    public void Dispose() => m_field.Dispose();

    [Fact]
    public void Reinforcements_come_after_a_group_or_when_a_unit_is_worn_down_and_the_phase_waits_for_them()
    {
        Assert.Equal("2", m_holder.Node.Name);
        var first = AddGroup("Front", "ActorGroup");
        var late = AddGroup("Late", "SupportingUnitGroup", "FRONT", 2);
        // The target is a single unit here: AddGroup names the one it registers after its group,
        // with "-1" added. For Late, the target was a whole group and the value a delay in
        // seconds.
        var guard = AddGroup("Guard", "HealthCheckerGroup", "late-1", 0.5f);
        Assert.Null(m_holder.GetGroup("Nobody", "UnknownGroup", "", 0, 0));
        // A name that is taken gives the existing group, whatever its case and whichever type is
        // asked for.
        Assert.Same(first, m_holder.GetGroup("fRONT", "SupportingUnitGroup", "", 0, 0));
        Start();

        Kill(first);
        // Late is due 2 seconds after Front has fallen: not yet after 1.5 seconds, but after 2.5.
        Battlefield.Run(1.5f);
        Assert.False(late.Members[0].Node.IsActive);
        Battlefield.Run(1);
        Assert.True(late.Members[0].Node.IsActive);
        Assert.False(guard.Members[0].Node.IsActive);

        Kill(late); // dies without a hit, as from poison
        Battlefield.Run(1);
        Assert.True(guard.Members[0].Node.IsActive);
        Assert.Equal(0, m_clears);
        Kill(guard);
        Assert.Equal(1, m_clears);
        Battlefield.Run(3);
        Assert.Equal(1, m_clears);
    }

    [Fact]
    public void A_spawner_keeps_its_number_until_all_have_come_and_the_phase_ends_with_the_last_one()
    {
        var spawner = new Spawner { m_prefab = Battlefield.Template("npc:npc-skitter"), m_maxMaintainCount = 2, m_maxSpawnCount = 3 };
        var node = new Node("Nest", m_phase.m_enemiesGroup);
        node.Add(spawner);
        new Node("Point", node).Add(new OVSpawnPoint());
        Start();
        Battlefield.Run(0.2f);
        Assert.Equal(2, spawner.Members.Count);
        Kill(spawner, 1);
        Battlefield.Run(0.2f);
        Assert.Equal((2, 3), (spawner.Members.Count, spawner.SpawnedCount));
        // All three have come by now, so nobody replaces this one. The last still lives, and the
        // phase must stay open.
        Kill(spawner, 1);
        Battlefield.Run(2);
        Assert.Equal(0, m_clears);
        Kill(spawner, 1);
        Assert.True(spawner.IsCompleted);
        Assert.Equal(1, m_clears);
    }

    private ActorGroup AddGroup(string name, string type, string target = "", float value = 0)
    {
        var group = m_holder.GetGroup(name, type, target, 0, value)!;
        ActorGroup.Register(null!, group.Node, name + "-1", "npc-skitter", new Vector3(0, 0, 5), Vector3.Zero);
        return group;
    }

    [Fact]
    public void A_unit_without_a_group_wakes_with_its_phase_which_ends_once_also_when_it_is_cut_short()
    {
        var loner = Battlefield.Template("npc:npc-gunner").Instantiate(m_holder.Node).Get<Entity.Actor>()!;
        Start();
        Assert.True(Battlefield.Run(3, loner.IsAttackable));

        // Cutting the phase short also kills the loner, and neither that death nor the second call
        // may report the end again.
        m_phase.OnPhaseClear();
        m_phase.OnPhaseClear();
        Assert.False(loner.IsLive());
        Battlefield.Run(2);
        Assert.Equal(1, m_clears);
    }

    private void Start()
    {
        m_phase.Initialize(null!, true, _ => m_clears++);
        m_phase.OnPrepare(null);
        m_phase.OnPhaseStart();
        Battlefield.Run(0.5f);
    }

    private static void Kill(ActorGroup group, int count = 9)
    {
        // A death can take the unit out of Members, so the loop runs over a copy. The default of 9
        // is more than a group holds here and so means all of them.
        foreach (var unit in group.Members.Take(count).ToArray())
            unit.OnDeath();
    }
}
