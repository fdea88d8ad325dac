/*
 * Plays short fights on a Battlefield and checks which actions, techniques and special moves a
 * unit carries out. Units are added, the field runs for a moment so that they get ready, then the
 * test gives orders and lets time pass. Battlefield.Run stops early when its condition holds and
 * returns whether it did. Actions progress during these runs, so results are read after one.
 */
using OVMod.Engine;
using OVMod.Engine.Motion;
using OVMod.Entity;

namespace OVMod.Tests.Game.Battle.Units;

public sealed class ActionTests : IDisposable
{
    private readonly Battlefield m_field = new();

    public void Dispose() => m_field.Dispose();

    /// <summary>
    /// A dash stands for an idle unit, so that idling can be listed and compared like an action.
    /// </summary>
    private static string Now(Actor unit) => unit.ActionTable!.CurAction?.m_name ?? "-";

    /// <summary>Holds the fire button and lists the unit's actions until it is idle. Releases the button at the named action.</summary>
    private static string Press(Actor unit, string letGoAt = "")
    {
        var seen = new List<string>();
        unit.ActiveWeapon(true);
        // The button is let go before the action is noted, and the run ends at the first idle
        // step. A list without "-" at its end therefore means that the unit was still busy after 6
        // seconds.
        Battlefield.Run(6, () =>
        {
            if (Now(unit) == letGoAt)
                unit.ActiveWeapon(false);
            // An action lasts many steps but is listed once, until another follows.
            if (seen.LastOrDefault() != Now(unit))
                seen.Add(Now(unit));
            return Now(unit) == "-";
        });
        unit.ActiveWeapon(false);
        return string.Join(' ', seen);
    }

    /// <summary>
    /// The foe stands 2.5 ahead. The first press spends the dash, so the next two begin with TWO_1.
    /// Letting go during TWO_2 still finishes that blow but keeps TWO_3 from following. Even with
    /// the button held, the combo ends after its third blow.
    /// </summary>
    [Fact]
    public void A_combo_goes_on_while_the_button_is_held()
    {
        var unit = m_field.Add("unit-piledriverG1", new(0, 0, 0), control: ControlType.MANUAL);
        m_field.Add("unit-terrapinG1", new(0, 0, 2.5f), isEnemy: true, ControlType.NONE).IsSimulating = true;
        Battlefield.Run(4);

        Assert.Equal("TWO_DASH -", Press(unit));
        Assert.Equal("TWO_1 TWO_2 -", Press(unit, letGoAt: "TWO_2"));
        Assert.Equal("TWO_1 TWO_2 TWO_3 -", Press(unit));
        Battlefield.Run(2);
        Assert.Equal("TWO_DASH -", Press(unit)); // the dash is ready again
    }

    [Fact]
    public void A_magazine_gets_back_only_what_it_lacks()
    {
        // The expected time comes from the missing share: 7 of 10 bullets are gone, so 7 / 10 x 5
        // = 3.5 seconds.
        var unit = m_field.Add("unit-thunderboxG1", new(0, 0, 0), control: ControlType.MANUAL);
        m_field.Add("unit-terrapinG1", new(0, 0, 5), isEnemy: true, ControlType.NONE).IsSimulating = true;
        Battlefield.Run(3);
        var gun = (ActionRange)unit.Weapon!.ActionArray[0];
        (gun.m_magazine, gun.m_reloadTime, gun.m_frequency) = (10, 5, 5);
        // Longer than the whole reload time of 5 that was just set.
        Battlefield.Run(6);

        unit.ActiveWeapon(true);
        Assert.Equal("ONE_FIRE", Now(unit));
        Assert.True(gun.IsMovable);
        Assert.True(Battlefield.Run(4, () => Left(gun) == 3));
        unit.ActiveWeapon(false);
        Assert.True(Battlefield.Run(1, () => Now(unit) == "-"));
        // The clock starts when the unit is idle, not at the last shot.
        var start = GameTime.Now;
        Assert.True(Battlefield.Run(6, gun.IsAvailable));
        Assert.InRange(GameTime.Now - start, 3.3, 3.6);

        // Reads a private field by its name. Renaming that field breaks this test when it runs,
        // not when it is compiled.
        static int Left(ActionRange gun) => (int)typeof(ActionRange).GetField("m_remainedBullets", System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Instance)!.GetValue(gun)!;
    }

    [Fact]
    public void A_technique_waits_for_another_and_cools_afterwards()
    {
        var unit = m_field.Add("unit-terrapinG2", new(0, 0, 0), control: ControlType.MANUAL, technique: "TQ_BULWARK");
        Battlefield.Run(0.2f);
        var technique = unit.GetTechnique("TECH_BULWARK")!;
        var armour = unit.StatController!.PhyscalArmor;

        // The action, the invincibility and the extra armour are checked without a run in between,
        // so they have to start within this call.
        Assert.True(unit.ActivateTechnique(technique, true));
        Assert.Equal(("TECH_BULWARK", true, false), (Now(unit), unit.IsInvincible, unit.IsControlable));
        Assert.True(unit.StatController.PhyscalArmor > armour);
        Assert.True(unit.ActivateTechnique(technique, true)); // waits for the running action
        Assert.False(unit.ActivateTechnique(technique, true)); // only one technique can wait
        Battlefield.Run(3);
        Assert.Equal(("-", OVMod.Stats.Technique.Status.COOLING, false), (Now(unit), technique.CurStatus, unit.IsInvincible));
    }

    [Theory]
    [InlineData("WHIRL", 4, "")]
    [InlineData("QUAKE", 1, "STUNNED")]
    [InlineData("FRENZY", 0, "FRENZY")]
    [InlineData("SPARKS", 8, "")]
    [InlineData("FROST", 1, "SLOWED")]
    [InlineData("SCATTER", 1, "PUSHED")] // the other shots miss
    [InlineData("BULWARK", 0, "BULWARK")]
    [InlineData("HOOK", 1, "HOOKED")]
    [InlineData("GONG", 2, "DAZED")]
    [InlineData("MEND", 0, "MENDED")]
    [InlineData("COMET", 3, "STUNNED")]
    [InlineData("MERIDIAN", 10, "")]
    [InlineData("AEGIS", 2, "UNTOUCHED")]
    public void Each_technique_strikes_as_often_as_it_says_and_brings_its_buff(string id, int hits, string buff)
    {
        // These four are tested at 1.8 with another unit; the rest are used from a distance of 4.
        var near = id is "WHIRL" or "QUAKE" or "GONG" or "AEGIS";
        var unit = m_field.Add(near ? "unit-piledriverG2" : "unit-thunderboxG2", new(0, 0, 0), control: ControlType.MANUAL, technique: "TQ_" + id);
        var foe = m_field.Add("unit-mammothG2", new(0, 0, near ? 1.8f : 4), isEnemy: true, ControlType.NONE);
        foe.IsSimulating = foe.m_isHeavyType = true;
        var struck = 0;
        // Holds the buffs of both sides, so the expected name may belong to the unit or to its
        // foe. A repeated buff counts once, while a second kind would fail the test.
        var buffs = new HashSet<string>();
        foe.AddHitCallback((_, _) => struck++);
        foreach (var either in new Actor[] { unit, foe })
            either.StatController!.SetBuffCallback(started => { buffs.Add(started.Reference.Id); either.OnBuffStart(started); }, either.OnBuffEnd);
        Battlefield.Run(0.2f);
        unit.Target = foe;

        Assert.True(unit.ActivateTechnique(unit.GetTechnique("TECH_" + id), true));
        // Long enough for techniques that strike many times, such as the ten hits of MERIDIAN.
        Battlefield.Run(5);

        Assert.Equal((hits, buff), (struck, string.Join(' ', buffs)));
        Assert.Empty(m_field.Errors);
    }

    [Fact]
    public void Bombs_that_still_fall_when_their_unit_is_relieved_strike()
    {
        var unit = m_field.Add("unit-thunderboxG2", Vector3.Zero, control: ControlType.MANUAL, technique: "TQ_COMET");
        var foe = Battlefield.AddNpc("npc-scrapper", new(0, 0, 11));
        foe.IsSimulating = true;
        // The test gives no order to move; it waits until the two are close enough for the bombs.
        Assert.True(Battlefield.Run(10, () => Vector3.Distance(unit.Node.WorldPosition, foe.Node.WorldPosition) <= 2.2f));
        var hits = 0;
        foe.AddHitCallback((_, _) => hits++);

        unit.ActivateTechnique(unit.GetTechnique("TECH_COMET")!, true);
        Battlefield.Run(1.2f);
        // The unit leaves 1.2 seconds after the start. All three hits must still be counted, as
        // many as when it stays.
        unit.TagOut(false);
        Battlefield.Run(3);

        Assert.Equal(3, hits);
    }

    [Fact]
    public void Special_moves_dash_or_stand_like_a_wall()
    {
        var dasher = m_field.Add("unit-shrikeG1", new(0, 0, 0), control: ControlType.MANUAL);
        var wall = m_field.Add("unit-terrapinG1", new(5, 0, 0), control: ControlType.MANUAL);
        Battlefield.Run(0.2f);

        Assert.True(dasher.InvokeCharacteristic(Vector3.Zero));
        // A second call during the move is refused.
        Assert.False(dasher.InvokeCharacteristic(Vector3.Zero));
        Assert.True(dasher.IsInvincible);
        Battlefield.Run(1);
        Assert.False(dasher.IsInvokedCharacteristic);
        // Without a direction the dash goes against the way the unit faces, which is towards
        // positive Z here.
        Assert.InRange(dasher.Node.WorldPosition.Z, -8.6f, -7.2f); // backwards, because the unit was standing still

        Assert.True(wall.InvokeCharacteristic(Vector3.Zero));
        Battlefield.Run(1);
        // Unlike the dash, the wall is still up after a second. It stands until it is cancelled,
        // and its cooling time is then running.
        Assert.True(wall.IsInvokedCharacteristic && wall.IsInvincible);
        wall.CancelCharacteristic();
        Assert.False(wall.IsInvincible);
        Assert.True(wall.CharacteristicCooltime > 0);
    }

    [Fact]
    public void A_unit_on_show_has_a_reaction()
    {
        // The template decides the kind of unit: the one for showing characters gives a
        // SampleCharacter.
        var shown = Entity.Character.InstantiateCharacter(Data.CharacterTable.Instance.Find("unit-shrikeG1"), Battlefield.Template("system:character-show"),
            Vector3.Zero, Quaternion.Identity, null);
        Assert.InRange(Assert.IsType<SampleCharacter>(shown).PlayAnimation("Reaction"), 1, 3);
    }

    [Fact]
    public void New_gear_brings_its_own_way_to_fight()
    {
        var unit = m_field.Add("unit-piledriverG1", new(0, 0, 0), control: ControlType.MANUAL);
        Battlefield.Run(0.2f);
        Assert.Equal("M_TWO", ((MechAnimation)unit.Node.GetBelow<ClipAnimation>()!).Weapon);

        // Taking the weapon off must change the animation set and the list of actions. Techniques
        // are left out of the comparison because they do not come from the weapon's combo.
        unit.RefCharacter!.UnequipItem("WEAPON", unit.RefCharacter.GetEquippedItem("WEAPON")!);
        Battlefield.Run(0.2f);

        Assert.Equal("M_UNARMED", ((MechAnimation)unit.Node.GetBelow<ClipAnimation>()!).Weapon);
        Assert.Equal("FIST_1 FIST_2 FIST_3", string.Join(' ', unit.ActionTable!.ActionList.Where(action => action is not ActionTechnique).Select(action => action.m_name)));
        // Exactly one animation may remain, otherwise the old one would still be attached beside
        // the new.
        Assert.Single(unit.Node.GetAllBelow<Entity.Ani.EntityAnimation>(true));
        // The character's data is refreshed before the unit that is built from it. Afterwards
        // there must be one skin, not two.
        unit.RefCharacter.UpdateReference();
        unit.UpdateReference();
        Battlefield.Run(0.2f);
        Assert.Single(unit.Node.GetAllBelow<Skin>(true));
        Assert.Empty(m_field.Errors);
    }
}
