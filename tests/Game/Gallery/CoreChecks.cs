using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.Gallery;

public sealed class CoreChecks : IShelfChecks
{
    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["script-flow"] = (game, holder) =>
        {
            var flow = holder.Find("Flow")!.Get<ScriptFlow>()!;
            game.Play("run 1");
            Assert.Equal("Touch", flow.CurrentState);
            Pointer.Click(new Vector2(5, 5));
            game.Play("run 1");
            Assert.Equal("Profile", flow.CurrentState);
            DialogManager.Open("PROFILE_DIALOG");
            game.Play("run 1");
            Assert.False(holder.Find("Panel")!.Get<Panel>()!.IsActive);
        },
        ["scene-event"] = (game, _) =>
        {
            var (opener, opened) = (App.UrlOpener, "");
            App.UrlOpener = url => opened = url;
            game.Play("expect Readout Available", "click Yes");
            App.UrlOpener = opener;
            Assert.Equal("http://localhost/", opened);
            Assert.True(new OVEventPVEPlay { m_eventKey = "GALLERY_EVENT" }.IsCompleted);
        },
        ["screen-figures"] = (game, _) => game.Play("expect Readout \"LANDSCAPE_W16H9, object 7\"", "expect \"FPS Display\" FPS"),
        ["helper-values"] = (game, _) => game.Play("expect Readout \"1,0.5,0,1; 3,-4; 2; True; 12; True; 3, 4, last True, height 6; 1970-01-01 00:01:00\""),
        ["rsa-round-trip"] = (game, _) => game.Play("expect Readout \"Round 12\""),
        ["push-message"] = (game, _) => game.Play("expect Readout \"Allowed: True, not allowed: False\""),
        ["packed-bytes"] = (game, _) => game.Play("expect Readout \"203 bytes in 12, whole: True\""),
        ["device-sign-in"] = (game, _) => game.Play("expect Readout \"Guest, the same again: True\""),
        ["revenue-report"] = (game, _) => game.Play("expect Readout \"revenue EUR 4.99\""),
        ["forgotten-player"] = (game, _) => game.Play("expect Readout \"Player: False, server: False, system: 0.5\""),
        ["hard-reset"] = (game, _) =>
        {
            var root = App.Instance;
            game.Play("wait Terms 20");
            Assert.NotSame(root, App.Instance);
        },
        ["loading-scene"] = (game, _) => game.Play("run 0.2", "wait Show 0", "gone Show 2"),
        ["ship-tool"] = (game, _) =>
        {
            game.Play("wait Activate", "run 2");
            var tool = Loop.FindFirst<Dev.ShipManagement>()!;
            var first = tool.m_shipNameLabel!.Text;
            game.Play("click NextShip", "click weapon", "click Activate");
            Assert.NotEqual(first, tool.m_shipNameLabel.Text);
            Assert.True(HeadlessGame.Until(() => tool.m_moduleTable.Any(category => category.m_modules.Any(module => module.IsActivated)), 10));
        },
        ["dodge-costs"] = (game, _) => game.Play("expect Readout \"SHOOTER: 35 of 100\""),
        ["lobby-cover"] = (game, _) =>
        {
            game.Play("run 0.2");
            Assert.ThrowsAny<Exception>(() => game.Play("click Campaign"));
            Loop.FindFirst<LobbyDialog>()!.ActiveProgressCover(false);
            game.Play("click Campaign", "wait PVE_MAP_DIALOG");
        },
        ["maintenance-notice"] = (game, _) => game.Play("expect Maintenance \"No service is planned\""),
    };
}
