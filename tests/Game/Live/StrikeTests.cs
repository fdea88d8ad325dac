/*
 * Fights the same duel twice at once, with real entities in a Battlefield and with Fighters in the
 * server's Skirmish, and compares how often the target is hit. Duel builds both pairs and counts
 * the hits through their events. Its Run keeps them in step: on each tick it copies the target's
 * position to the shadow, lets the test act and then advances the skirmish by the same tick. The
 * tests differ only in what sets off the attacks.
 */
using OVMod.Data;
using OVMod.Entity;
using OVMod.Server.RealTime.Battles;

namespace OVMod.Tests.Game.Live;

/// <summary>The server has no clips and colliders, only tables of their effects. These tests compare the tables with the game.</summary>
public sealed class StrikeTests : IDisposable
{
    private const float Seconds = 12;

    private readonly Battlefield m_field = new();

    public void Dispose() => m_field.Dispose();

    /// <summary>One unit for each way of holding a weapon.</summary>
    [Theory]
    [InlineData("unit-shrikeG1", 1.2f)]
    [InlineData("unit-piledriverG1", 1.2f)]
    [InlineData("unit-terrapinG1", 1.2f)]
    [InlineData("unit-cindermothG3", 1.2f)]
    [InlineData("unit-mistralG1", 5)]
    [InlineData("unit-fletcherG1", 5)]
    [InlineData("unit-thunderboxG1", 5)]
    public void The_server_strikes_like_the_game(string row, float distance)
    {
        var duel = new Duel(m_field, row, null, distance);
        // The server's fighter presses whenever the game's unit really starts an attack, so both
        // strike at the same moments and only the hits are compared. A null action counts as no
        // dash.
        duel.Unit.OnActiveWeapon += (_, action) => duel.Shadow.Press(action?.EndsWith("DASH", StringComparison.Ordinal) == true);
        duel.Run(Seconds, () => duel.Unit.ActiveWeapon(true));
        Assert.True(duel.Hits > 0);
        // Allows 15 percent and one hit more on either side: 20 hits in the game accept 16 to 24
        // on the server.
        Assert.InRange(duel.ServerHits, duel.Hits * 0.85 - 1, duel.Hits * 1.15 + 1);
    }

    /// <summary>
    /// Collects the differences instead of stopping at the first, so one run names each technique
    /// whose table is off.
    /// </summary>
    [Fact]
    public void Every_technique_hits_on_the_server_as_often_as_in_the_game()
    {
        var faults = new List<string>();
        foreach (var item in ItemTable.Instance.GetItemList("TECHNIQUE", "", 0, ""))
        {
            // A new field for each technique keeps units and effects of the previous one out of
            // the count.
            using var field = new Battlefield();
            var technique = TechniqueTable.Instance.Find(item.Technique, 0)!;
            var form = TechniqueForm.Of(technique);
            Assert.True(form is not null, technique.Implement);
            // Half the reach, but within 1.5 and 4: a reach of 2 gives 1.5, and a reach of 12
            // gives 4.
            var duel = new Duel(field, "unit-shrikeG3", item.Id, Math.Clamp(form.Delivery.Reach / 2, 1.5f, 4));
            Assert.True(duel.Unit.ActivateTechnique(duel.Unit.GetTechnique(technique.Id), true) && duel.Shadow.Use(technique.Id));
            // A second use right after the first must be refused, or the server would let a player
            // repeat a technique at will.
            Assert.False(duel.Shadow.Use(technique.Id));
            duel.Run(4, () => { });
            // The division is whole: 10 hits allow a difference of 2, or 3 if the delivery has a
            // speed. One side hitting while the other never does is a fault even within that
            // margin, such as 1 against 0.
            if (Math.Abs(duel.ServerHits - duel.Hits) > duel.Hits / 4 + (form.Delivery.Speed > 0 ? 1 : 0) || duel.Hits > 0 != duel.ServerHits > 0)
                faults.Add($"{technique.Implement}: {duel.Hits} in the game, {duel.ServerHits} on the server");
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>A unit in front of a target, once in the game and once as the server simulates it.</summary>
    private sealed class Duel
    {
        private readonly Skirmish m_skirmish = new();
        private readonly Entity.Character m_dummy;
        private readonly Fighter m_dummyShadow;

        public Duel(Battlefield field, string row, string? technique, float distance)
        {
            Unit = field.Add(row, Vector3.Zero, control: ControlType.MANUAL, technique: technique);
            m_dummy = field.Add("unit-bastionG1", new Vector3(0, 0, distance), isEnemy: true, control: ControlType.NONE);
            (m_dummy.IsSimulating, m_dummy.m_isHeavyType) = (true, true);
            m_dummy.OnHitCallback += _ => Hits++;
            Battlefield.Run(3.5f);
            Unit.Target = m_dummy;
            m_dummyShadow = new Fighter(new Seat(1, 0), m_dummy.RefCharacter!, m_skirmish);
            // Starts where the unit stands. Run never copies the unit's position here, so from
            // then on this fighter moves only as the server simulates it.
            Shadow = new Fighter(new Seat(0, 0), Unit.RefCharacter!, m_skirmish) { Target = m_dummyShadow, Position = Vector3.Zero };
            m_skirmish.Fighters.AddRange([Shadow, m_dummyShadow]);
            m_skirmish.Struck += (_, _) => ServerHits++;
        }

        public Entity.Character Unit { get; }

        public Fighter Shadow { get; }

        public int Hits { get; private set; }

        public int ServerHits { get; private set; }

        /// <summary>
        /// Returning false lets the field run for the full time. The position is copied before the
        /// skirmish updates, so a target that was pushed away is judged where it stands now.
        /// </summary>
        public void Run(float seconds, System.Action hands) => Battlefield.Run(seconds, () =>
        {
            m_dummyShadow.Position = m_dummy.GetPosition();
            hands();
            m_skirmish.Update(Battlefield.Tick);
            return false;
        });
    }
}
