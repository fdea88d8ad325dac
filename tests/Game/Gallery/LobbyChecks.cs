/*
 * Checks notices, pickers, the server list, friends and the visit to a neighbour's lobby. Many of
 * these pieces need no more than one script, in which a click is followed by the text or dialog
 * that it must bring. Where the text depends on game data, the expected words are built from the
 * same tables or player, so a change of the data does not break the check. Neighbour has its own
 * method because it must remember units over the end of the visit.
 */
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.Gallery;

public sealed class LobbyChecks : IShelfChecks
{
    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["chat-line"] = (game, _) => game.Play("expect CHAT_NOTI_DIALOG \"left [b]this\"", "run 2", "wait CHAT_NOTI_DIALOG 0", "gone CHAT_NOTI_DIALOG 2"),
        ["ticker"] = (game, _) =>
        {
            // Single also fails when the message is shown twice.
            var message = Loop.Find("SCROLL_LABEL_DIALOG")!.GetAllBelow<Label>().Single(label => label.Text == "The docks close early").Node;
            var before = message.Position.X;
            game.Play("run 1");
            // The text runs to the left, so its X falls and the difference is positive. The wide
            // range allows for the length of the frames.
            Assert.InRange(before - message.Position.X, 30, 90);
        },
        ["unit-level-notice"] = (game, _) => game.Play("expect CHARACTER_LEVEL_NOTI_DIALOG \"has reached level 30\"", "gone CHARACTER_LEVEL_NOTI_DIALOG 5"),
        ["platform-choice"] = (game, _) => game.Play("click Choose", "expect Notice \"Chosen\"", "wait Notice", "gone Notice", "click Choose", "run 1", "gone Notice 0"),
        ["unit-maker"] = (game, _) => game.Play($"expect Plate/Id \"{CharacterTable.GetList()[0].Id}\"", "run 0.5", "click Submit", "run 0.5", "wait DEV_UNIT_DIALOG", "key Escape", "gone DEV_UNIT_DIALOG"),
        ["stage-picker"] = (game, _) =>
        {
            // The expected range runs from the first PVE stage to the one after it. At grade 1 the
            // second star must be off.
            var first = StageTable.Instance.GetStageList("PVE")[0];
            game.Play("click Before", "click After", "click Less", "gone Star2 0", "click Submit",
                $"expect Notice \"{first.Id} to {StageTable.Instance.NextStage(first)!.Id}, grade 1\"");
        },
        ["server-list"] = (game, _) => game.Play("click Server_01", "expect Notice \":2/\"", "gone SERVER_DIALOG"),
        ["captain-level-picker"] = (game, _) =>
        {
            Loop.FindFirst<OVMod.UI.Dev.PlayerLevelModifier>()!.OnSelectedUp();
            // The captain's level is read after the step up, and the dialog must still be one
            // ahead of it: choosing a level does not apply it.
            game.Play($"expect DEV_PLAYER_LEVEL_DIALOG \"Lv {PlayerManager.LocalPlayer!.Level + 1}\"");
        },
        ["neighbour-lobby"] = (game, _) => Neighbour(game),
        ["new-daily-missions"] = (game, _) => game.Play($"expect MessageBox \"{TextTable.Localization("OV_RESET_DAILY_ACHIEVEMENTS")}\"", "click Confirm", "wait ACHIEVEMENTS_DIALOG"),
        ["service-notices"] = (game, _) =>
        {
            game.Play("click TabNotices", "expect Notices/List/Rows/Item \"repainted\"", "click Notices/List/Rows/Item/Read", "wait NOTICE_DIALOG", "gone NoPhoto", "run 1");
            // The missing-photo sign is gone by now, so the picture must have its texture.
            Assert.NotNull(Loop.FindFirst<RemoteImage>()!.Get<Picture>()!.Texture);
            game.Play("click NOTICE_DIALOG/Plate/Take", "wait Notice/Plate/Text");
            var words = Loop.Find("NOTICE_DIALOG/Plate/Words")!;
            // The link is a part of the label's text and has no node to click by path. The pointer
            // therefore goes to a fixed distance from the label, which has to be adapted when the
            // text or its layout changes.
            Pointer.Click(Pointer.PixelOf(words) + new System.Numerics.Vector2(-120, 88));
            Assert.True(HeadlessGame.Until(() => Loop.FindFirst<WebViewDialog>() is not null, 2));
        },
        ["friend-name"] = (game, _) =>
        {
            game.Play("run 0.5", "type Okoro", "expect Plate/Name \"Okoro\"", "key Enter", "run 0.1");
            // Enter sends the name, after which the field must be empty again.
            Assert.Equal("", Loop.Find("DEV_FRIEND_DIALOG/Plate/Name")!.Get<TextInput>()!.Value);
        },
        ["friend-photo"] = (game, _) =>
        {
            game.Play("wait Face/Photo");
            var face = Loop.FindFirst<RemoteImage>()!.Node;
            Assert.True(HeadlessGame.Until(() => face.Get<Picture>()!.Texture is not null));
            // The picture that stands in for a photo must be switched off once the real one has
            // loaded.
            Assert.False(face.Parent!.Find("Picture")!.ActiveSelf);
        },
    };

    /// <summary>
    /// Visits the first recommended friend, has a friend request refused and leaves again. The
    /// neighbour's units must go with the dialog.
    /// </summary>
    private static void Neighbour(HeadlessGame game)
    {
        game.Play("wait NEIGHBOR_LOBBY_DIALOG/Ask", "run 1");
        var name = OVMod.Social.FriendSystem.Instance![Common.EFRIEND_TYPE.RECOMMENDED].FriendList[0].name;
        // ToList fixes the units seen during the visit. A lazy query would search again after
        // leaving and look at other units.
        var shown = Loop.FindAll<Entity.Character>().Where(unit => unit.Node.IsActive).ToList();
        Assert.NotEmpty(shown);
        // The server is told to refuse before Ask is clicked, so the request ends in the message
        // box. Enter closes that box, and only then does Escape leave the lobby.
        game.Play($"expect NEIGHBOR_LOBBY_DIALOG/Captain \"{name}\"", "server refuse?path=friend&code=5", "click Ask", "expect MessageBox \"could not be sent\"",
            "run 1", "key Enter", "gone Notice", "key Escape", "gone NEIGHBOR_LOBBY_DIALOG", "run 1");
        Assert.DoesNotContain(shown, unit => unit.Alive());
    }
}
