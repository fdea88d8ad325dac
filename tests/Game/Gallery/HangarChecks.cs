/*
 * Checks the hangar's pieces: its unit list, the choice of a team, the unit cards, the catalogue
 * and the promotion preview. GalleryTests creates the class by reflection and finds a check by its
 * key, which has to be the name of a piece. By the time a check runs, GalleryGame has opened the
 * piece, so the scripts start inside the dialog. They mix played input with direct calls on the
 * panels. The game lives on for the next piece, and with it the changes made to the local player.
 */
using Common;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;
using PacketDataDef;

namespace OVMod.Tests.Game.Gallery;

public sealed class HangarChecks : IShelfChecks
{
    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["hangar-immediate"] = (game, _) =>
        {
            game.Play("run 1", "gone HANGAR_DIALOG/TopNavigationBar 0", "click Recruit", "wait CHARACTER_INFO_DIALOG");
            Assert.False(CharacterInfoDialog.Current!.IsAssignedTeam);
            game.Play("run 1", "key Escape", "gone CHARACTER_INFO_DIALOG");
            var list = HangarDialog.Instance!.Node.GetBelow<CharInstanceListPanel>()!;
            var listed = list.Node.GetAllBelow<CharInstanceInfo>().Select(card => card.Instance);
            // First runs the query at once, so this unit is picked from the cards as they are
            // before the list is filtered.
            var free = listed.First(unit => unit is { IsAssignedTeam: false });
            var row = list.Node.GetBelow<CharInstanceListElement>()!;
            // Asks for all six places of the row, but only units outside a team and not exploring
            // may get the mark. A card without a unit fails the pattern too and must stay
            // unmarked.
            row.UpdateSelection([true, true, true, true, true, true]);
            Assert.All(row.Node.GetAllBelow<CharInstanceInfo>(), card => Assert.Equal(card.Instance is { IsAssignedTeam: false, IsExploring: false }, card.Node.Find("Chosen")!.IsActive));
            list.SetExceptionCharacter(free);
            list.UpdateList();
            Assert.DoesNotContain(free, list.Node.GetAllBelow<CharInstanceInfo>().Select(card => card.Instance));
            list.LevelFilter = 1;
            list.UpdateList();
            Assert.All(list.Node.GetAllBelow<CharInstanceInfo>(), card => Assert.Equal(1u, card.Instance!.Level));

            // A locked place in a team can be tapped.
            var (captain, slot, asked) = (PlayerManager.LocalPlayer!, HangarDialog.Instance!.Node.GetBelow<TeamInfo>()!, -1);
            var level = captain.Level;
            // At level 1 the place with index 2 is still locked. The real level comes back right
            // after the tap, before the next dialog is opened.
            captain.Level = 1;
            slot.SetTeam(captain, null, 2, null, index => asked = index);
            slot.OnExpandSlot();
            captain.Level = level;
            Assert.Equal(2, asked);
            HangarDialog.Instance!.OnSelectedTutorialEquipWeapon();
            Assert.Equal(2, CharacterInfoDialog.Current!.TeamSlot);
        },
        ["hangar-team-choice"] = (game, _) =>
        {
            game.Play("run 1", "wait Team1/Out", "gone Team2/Out 0");
            // Nothing has been clicked yet, so the team with index 1 is the one chosen on opening.
            Assert.Equal(1, Loop.FindFirst<SelectTeamDialog>()!.Team!.Index);
        },
        ["hangar-unit-rows"] = (game, _) =>
        {
            game.Play("expect Grid1 \"Lynx\"", "gone Grid2 0", "run 1", "click Choice2", "wait Choice2/Chosen", "gone Choice0/Chosen 0", "expect Skins \"Yard Colours\"");
            Assert.Equal(1, Loop.FindFirst<CharGridElement>()!.Node.Parent!.Find("Life")!.Get<ProgressBar>()!.Value, 0.01f);

            // The realm's badge is hidden until the player has a realm.
            game.Play("wait Captain/Photo", "gone Captain/Badge 0");
            // The photo may come later than its card, so this waits until the picture is enabled.
            Assert.True(HeadlessGame.Until(() => Loop.FindFirst<CharGridElement>()!.Node.Parent!.Find("Photo")!.Get<Picture>()!.Enabled));
            PlayerManager.LocalPlayer!.Realm = Instance.RealmInfo.Create(new REALM_INFO { Type = (byte)EREALM_TYPE.REALM_BLUE });
            var card = Loop.FindFirst<CharGridElement>()!.Node.Parent!.GetBelow<PlayerInfo>()!;
            // The realm was set directly on the player, so the card is told to read it again
            // before the badge is expected.
            card.UpdateStatus();
            game.Play("wait Captain/Badge", "run 0.2");
            Assert.Equal("realm-blue", card.Node.Find("Badge")!.Get<Sprite>()!.Name);
        },
        ["hangar-catalogue"] = (game, _) =>
        {
            var list = Loop.FindFirst<CharListPanel>()!;
            game.Play("run 1", "click Tabs/DEFENDER");
            Assert.Equal("DEFENDER", list.SelectedCharacter!.Vocation);
            game.Play("click Tabs/INVADER", "click Tendencies/ACID");
            // The second filter must keep the first: after ACID is clicked, the chosen unit still
            // has to be an INVADER.
            Assert.Equal(("INVADER", "ACID"), (list.SelectedCharacter.Vocation, list.SelectedCharacter.Tendency));
        },
        ["hangar-promotion-preview"] = (game, _) =>
        {
            game.Play("run 1", "expect Limit/To \"20\"", "wait Materials/Row");
            // The preview lists the materials, but its button must not start a promotion.
            Assert.False(Loop.FindFirst<CharPromoteDialog>()!.Node.Find("Plate/Execute")!.Get<Button>()!.Enabled);
        },
    };
}
