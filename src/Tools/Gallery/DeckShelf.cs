/*
 * Lists gallery pieces that open in the lobby, most of them a dialog or a HUD with made-up data. A
 * piece first puts what the dialog needs into the shared systems, or hands it over once the dialog
 * is open. Dialog and Prepare create whole entries for the simple cases, while Build, Products and
 * Loot supply nodes and data to the others. The shared systems are not reset afterwards, so a
 * changed mode or day stays for later pieces.
 */
using HttpRecvData;
using KW.UI;
using OVMod.Data;
using OVMod.Engine.Templates;
using OVMod.SubSystem;
using OVMod.SubSystem.Tutorial;
using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>Gallery pieces of decks, battle HUDs, results, rankings and stores.</summary>
public sealed class DeckShelf : IGalleryShelf
{
    public IEnumerable<GalleryPiece> Pieces =>
    [
        Dialog("deck-rob", "DECK_ROB_DIALOG"),
        new("deck-break-through", GalleryPlace.Lobby, _ =>
        {
            // The mode's state is set before the dialog opens, so that the dialog finds it.
            Manager.GetSystem<ModeSystem>()!.UpdateInfo(new() { Mode = (byte)EDAILY_MODES.BREAK_THROUGH, DailyBay = 1, FinalBay = 7 });
            DialogManager.Open("DECK_BREAK_THROUGH_DIALOG");
        }),
        new("mode-boss-on-friday", GalleryPlace.Lobby, _ =>
        {
            // Fixes the day, so that the piece looks the same on any day of the week.
            Manager.GetSystem<ModeSystem>()!.DayOfWeek = DayOfWeek.Friday;
            DialogManager.Open("BOSS_MODE_DIALOG");
        }),
        new("mode-survival-used-up", GalleryPlace.Lobby, _ =>
        {
            var modes = Manager.GetSystem<ModeSystem>()!;
            // The count is taken from the mode's own maximum, so the piece still shows the limit
            // when that number changes.
            modes.UpdateInfo(new() { Mode = (byte)EDAILY_MODES.SURVIVAL, Count = (uint)modes.GetMaxAvailableCount(EDAILY_MODES.SURVIVAL) });
            DialogManager.Open("SURVIVAL_MODE_DIALOG");
        }),
        Dialog("mode-break-through", "BREAK_THROUGH_MODE_DIALOG"),
        Dialog("mode-note", "BATTLE_MODE_DIALOG"),
        Prepare("prepare-team-battle", "PVP_TEAMPLAY"),
        Prepare("prepare-tag-match", "PVP_TAGMATCH"),
        Dialog("ranking-survival", "SURVIVAL_RANKING"),
        Dialog("ranking-battle-point", "BATTLE_POINT_RANKING_DIALOG"),
        new("result-rob", GalleryPlace.Lobby, _ =>
            DialogManager.Open<RobResultDialog>("PLAY_ROB_RESULT_DIALOG")?.SetResultInfo(null, new SModeEndRecv { DataAsset = Loot() })),
        new("result-break-through", GalleryPlace.Lobby, _ =>
        {
            // Uses the stage of the first row, so the table must not be empty. It is set before
            // the result dialog opens.
            Scene.Play.Stage = StageTable.Instance.Find(BThroughTable.Instance.GetList()[0].Stage);
            DialogManager.Open<BThroughResultDialog>("PLAY_BREAK_THROUGH_RESULT_DIALOG")?.SetResultInfo(null, new SModeEndRecv { DataAsset = Loot() });
        }),
        new("result-doubled-after-lesson", GalleryPlace.Lobby, _ =>
        {
            var dialog = DialogManager.Open<AdvenureResultDialog>("PLAY_MISSION_SUCCESS_DIALOG");
            // The loot is the same as in the other results; only the two flags mark it as doubled.
            dialog?.SetResultInfo(null, new SPveEndRecv { Reward = Loot(), DoubleItem = true, DoubleGamePoint = true });
            dialog?.SetTutorialSuccessActiveButton();
        }),
        new("status-rings", GalleryPlace.Lobby, holder => Build("dev_ring_gauges", holder).Get<CharInstanceStatusPanel>()!
            .SetCharacter(PlayerManager.LocalPlayer, PlayerManager.LocalPlayer!.ActiveTeam!.GetMember(0))),
        new("hud-field-buffs", GalleryPlace.Lobby, _ =>
        {
            var hud = DialogManager.Open<PlayHud>("PLAY_HUD_DIALOG")!;
            // The panels are opened before the buffs are handed over, so that there is a place to
            // show them.
            hud.OpenSubPanels();
            hud.SetBuffList([BuffTable.Instance.Find("PATCHED")!, BuffTable.Instance.Find("SLOWED")!]);
        }),
        new("radar-directional", GalleryPlace.Lobby, OpenRadar),
        new("store-popup", GalleryPlace.Lobby, _ => PopupStoreDialog.Open("GALLERY", Products("GOLD"))),
        new("store-list-slot", GalleryPlace.Lobby, holder => Build("dev_product_slot", holder).GetBelow<ProductListSlot>()!.SetInstance(Products("GOLD")[0], 1)),
        new("lesson-story", GalleryPlace.Lobby, holder => new ExplainGuide().Start(TutorialGuideTable.Instance.Find("TGUIDE03_03")!, _ => holder.SetActive(false))),
    ];

    /// <summary>
    /// For dialogs that need no preparation. The holder stays unused, because the DialogManager
    /// opens the dialog.
    /// </summary>
    private static GalleryPiece Dialog(string name, string template) => new(name, GalleryPlace.Lobby, _ => DialogManager.Open(template));

    /// <summary>
    /// The mode serves twice: "PVP_TAGMATCH" opens "PREPARE_PVP_TAGMATCH_DIALOG" and also selects
    /// the first stage of that mode.
    /// </summary>
    private static GalleryPiece Prepare(string name, string mode) => new(name, GalleryPlace.Lobby, _ =>
        DialogManager.Open<PreparePvPDialog>($"PREPARE_{mode}_DIALOG")?.SetStageInfo(mode, StageTable.Instance.GetFirstStage(mode, "")));

    /// <summary>
    /// Puts a template straight below the holder, without the DialogManager. Callers then look up
    /// the component they need on it or below it.
    /// </summary>
    private static Node Build(string template, Node holder) => AssetManager.Load<NodeTemplate>("uipack", template)!.Instantiate(holder);

    /// <summary>
    /// The slot piece takes the first entry, so its category needs at least one product.
    /// </summary>
    private static List<Store.Product> Products(string category) => Manager.GetSystem<Store>()!.GetCategory(category).ProductList;

    /// <summary>
    /// Creates a new object on each call, so result dialogs do not share one.
    /// </summary>
    private static SAsset Loot() => new()
    {
        AddPointInfo = new() { [(uint)EPOINT_TYPE.GAME_POINTS] = 1500 },
        AddItemInfo = new() { ["ALLOY_1"] = 8, ["EDGE_1"] = 4, ["LENS_1"] = 2, ["COIL_1"] = 6, ["REPAIR"] = 2, ["EXP_SMALL"] = 4 },
    };

    /// <summary>Places three marks around the lobby's camera: one is visible, one is far to the right, and one is behind the camera.</summary>
    private static void OpenRadar(Node holder)
    {
        // Comes first, because the camera is read from FloatingManager below.
        holder.Add<FloatingManager>();
        DialogManager.Open("DIRECTIONAL_RADAR_DIALOG");
        // The camera is both the radar's centre and the parent of the marks, so their positions
        // are relative to its view.
        var eye = RadarDialog.Center = FloatingManager.MainCamera!.Node;
        // Straight ahead at 8, almost 89 degrees to the right, and 6 behind.
        foreach (var place in (Vector3[])[new(0, 0, 8), new(20, 0, 0.5f), new(0, 0, -6)])
            RadarDialog.AddTarget(new Node("Mark", eye) { Position = place }, Color.White);
    }
}
