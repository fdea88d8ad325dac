/*
 * Sends a chosen defender into a campaign battle and checks two things there: that lost life comes
 * back over time, and that the ring on the special move's button is no longer full after the move
 * was used. The team is changed before the fight starts, and the unit's life is set directly once
 * the controls are there.
 */
using OVMod.Engine.Ui;
using OVMod.Tools.Driving;

namespace OVMod.Tests.Journeys;

public sealed class BattleShowTests
{
    [Fact]
    public void A_lone_defender_recovers_and_the_ring_shows_what_is_left_of_the_special_move()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt", "click Campaign", "wait PVE_MAP_DIALOG", "run 1", "click Go", "wait DECK_PVE_ADVENTURE_DIALOG", "run 1");
        var player = PlayerManager.LocalPlayer!;
        var defender = player.CharacterInventory.GetList().Find(unit => unit.RefId == "unit-bastionG2")!;
        player.ActiveTeam!.SetMember(0, defender.Id);
        player.ActiveTeam.SetMember(1, "");
        player.ActiveTeam.SetMember(2, "");
        Assert.True(defender.StatController.LifePerSeconds > 0);

        game.Play("click Fight", "wait EPISODE_DIALOG/Ok 60", "click EPISODE_DIALOG/Ok", "wait Controls/Attack 60", "run 1");
        var unit = Scene.Play.Instance!.Participant!.GetActivatedCharacterEntity()!;
        // No hit may lower the life while recovery is measured, and half of it must be missing so
        // that there is room to recover.
        unit.SetForceInvincible(true);
        unit.Life = unit.MaxLife / 2;
        var life = unit.Life;
        game.Play("run 5");
        // LifePerSeconds is a share of the full life. At 0.01 and a full life of 1000, five
        // seconds bring 50, of which at least 60 percent, 30, must have arrived.
        Assert.InRange(unit.Life, life + 0.6 * 5 * defender.StatController.LifePerSeconds * unit.MaxLife, unit.MaxLife);

        game.Play("key Shift 1.5");
        var special = new DriveScript(new InputDriver(), static () => { }, TextWriter.Null).Seen("Controls/Special")!;
        var ring = special.GetAllBelow<Sprite>().Single(sprite => sprite.Name == "ring");
        Assert.InRange(ring.Amount, 0, 0.95f);
    }
}
