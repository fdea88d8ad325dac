using OVMod.Engine;
using OVMod.UI;

namespace OVMod.Tests.Game.Gallery;

public sealed class DeckChecks : IShelfChecks
{
    public Dictionary<string, PieceCheck> Checks => new()
    {
        ["deck-rob"] = Plays("expect Stage/Goal \"The vault is open.\"", "wait ROB/Open"),
        ["deck-break-through"] = Plays("expect Chosen/Number \"2\"", "wait Chosen/Cleared", "click ClearTo", "expect Chosen/Number \"7\""),
        ["mode-boss-on-friday"] = (game, _) =>
        {
            game.Play("wait BOSS_FORGE/Open", "expect BOSS_MODE_DIALOG/Runs \"3 of 3\"", "run 1");
            var lastEntry = Loop.FindFirst<BossModeDialog>()!.Node.GetAllBelow<DayOfWeekInfo>().Last();
            Assert.InRange(lastEntry.Node.WorldPosition.X, 0, 640);
        },
        ["mode-survival-used-up"] = Plays("expect SURVIVAL_MODE_DIALOG/Runs \"0 of\"", "gone SURVIVAL_PIER/Open 1"),
        ["mode-break-through"] = Plays("wait BREAK_THROUGH/Open"),
        ["mode-note"] = Plays("run 1", "click BATTLE_MODE_DIALOG/Blocker", "gone BATTLE_MODE_DIALOG"),
        ["prepare-team-battle"] = Plays("expect Member1 \"Lynx\"", "click Ready", "wait DECK_PVP_TEAMPLAY_DIALOG"),
        ["prepare-tag-match"] = Plays(
            "click Ready", "wait DECK_PVP_TAGMATCH_DIALOG", "run 3", "click TopNavigationBar/Back", "wait PVP_TAGMATCH_RANKING", "gone DECK_PVP_TAGMATCH_DIALOG"),
        ["ranking-survival"] = Plays(
            "expect Standing \"Bronze\"", "expect BySeason \"Tier\"", "click Weeks", "wait ByWeek", "gone BySeason",
            "click Standing/Leagues", "run 1", "click RANK_INFO_DIALOG/Plate/List/Rows/Row_03", "expect Chosen \"Silver\"", "key Escape", "gone RANK_INFO_DIALOG",
            "click Ready", "wait DECK_SURVIVAL_DIALOG"),
        ["ranking-battle-point"] = Plays("click BATTLE_POINT_RANKING_DIALOG/Plate/Close", "gone BATTLE_POINT_RANKING_DIALOG"),
        ["result-rob"] = Plays("expect Ledger/Coins \"1500\"", "wait Slot6/Shine"),
        ["result-break-through"] = (game, _) =>
        {
            game.Play("wait Slot7/Shine");
            var paid = Loop.FindFirst<BThroughResultDialog>()!.Node.Find("Ledger/FirstTime")!.Get<ArticleInfo>()!.Article;
            Assert.Equal(Data.BThroughTable.Instance.GetList()[0].FirstClearRewardType, paid?.Id);
        },
        ["result-doubled-after-lesson"] = (game, _) =>
        {
            game.Play("expect Gold/Coins \"1,500\"", "wait Place3/Star", "wait Slot6/Double", "run 1", "gone Slot7 0.1");
            Assert.False(Loop.FindFirst<AdvenureResultDialog>()!.Node.Find("Ledger/Again")!.Get<Engine.Ui.Button>()!.Enabled);
            game.Play("click Ledger/Store");
            Assert.True(MainStoreDialog.IsReserved);
            MainStoreDialog.IsReserved = false;
        },
        ["status-rings"] = (game, holder) =>
        {
            var stats = PlayerManager.LocalPlayer!.ActiveTeam!.GetMember(0)!.StatController;
            stats.Life = stats.MaxLife / 3;
            game.Play("run 0.2");
            Assert.Equal([90, 270], holder.GetAllBelow<BuildCircleMesh>().Select(ring => MathF.Round(ring.endAngle)));
            holder.GetBelow<CharInstanceStatusPanel>()!.OnInvalidate();
            game.Play("wait Cover");
        },
        ["hud-field-buffs"] = (game, _) =>
        {
            game.Play("run 0.5");
            var icons = Loop.FindFirst<PlayHud>()!.Node.GetAllBelow<OVMod.UI.Buff>();
            Assert.Equal(2, icons.Select(icon => icon.Node.WorldPosition.X).Distinct().Count());
        },
        ["radar-directional"] = (game, _) =>
        {
            game.Play("expect DIRECTIONAL_RADAR_DIALOG \"100m\"");
            var arrows = Loop.FindFirst<DirectionalRadarDialog>()!.Node.GetAllBelow<DirectionalRadarIndicator>().Select(arrow => arrow.Node.WorldPosition).ToList();
            Assert.Equal(2, arrows.Count);
            Assert.Contains(arrows, place => place.X > 300);
            Assert.Contains(arrows, place => place.Y < -200);
        },
        ["store-popup"] = (game, _) =>
        {
            game.Play("expect Card0 \"Pocket money\"", "click NotToday", "click POPUP_STORE_DIALOG/Plate/Close", "gone POPUP_STORE_DIALOG");
            PopupStoreDialog.Open("GALLERY", []);
            Assert.False(DialogManager.IsOpen("POPUP_STORE_DIALOG"));
        },
        ["store-list-slot"] = (game, holder) =>
        {
            game.Play("expect Card \"Pocket money\"");
            Assert.NotNull(holder.GetBelow<Engine.Ui.Picture>()!.Texture);
        },
        ["lesson-story"] = (game, holder) =>
        {
            game.Play("wait EPISODE_DIALOG/Ok");
            Assert.True(holder.ActiveSelf);
            game.Play("click EPISODE_DIALOG/Ok", "gone EPISODE_DIALOG", "run 1");
            Assert.False(holder.ActiveSelf);
        },
    };

    private static PieceCheck Plays(params string[] lines) => (game, _) => game.Play(lines);
}
