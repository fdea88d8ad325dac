using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.SubSystem;
using OVMod.UI;
using OVMod.UI.RvR;

namespace OVMod.Tools.Gallery;

/// <summary>Gallery pieces of the realm war and the siege war that their screens do not use.</summary>
public sealed class WarShelf : IGalleryShelf
{
    private const uint RedBase = 100, FirstPlanet = 1, NorthCannon = 110;

    public IEnumerable<GalleryPiece> Pieces =>
    [
        new("realm-warp-gate", GalleryPlace.Lobby, _ => OpenStructure("RVR_WARPGATE_DIALOG")),
        new("realm-protection-field", GalleryPlace.Lobby, _ => OpenStructure("RVR_PROTECTION_FIELD_DIALOG")),
        new("realm-board-marks", GalleryPlace.Lobby, OpenBoardMarks),
        new("realm-point-lines", GalleryPlace.Lobby, _ => OpenScene("realm_points")),
        new("realm-plain-hud", GalleryPlace.Lobby, _ => OpenScene("realm_hud")),
        new("siege-lists", GalleryPlace.Lobby, OpenSiegeLists),
    ];

    private static RvRSystem War => RvRSystem.Instance!;

    /// <summary>Opens the page of a structure. It uses a cannon's point, because the map has no such structure.</summary>
    private static void OpenStructure(string name) => War.Enter(() =>
    {
        War.Leave();
        DialogManager.Open<StructureDialog>(name)?.SetBattlePoint(War.GetBattlePoint(NorthCannon)!, null!, null, null, null, null);
    }, null);

    /// <summary>Shows the realm war's map with an invaders' ship, marked tiles, the name of a point, and the mark of a team.</summary>
    private static void OpenBoardMarks(Node holder) => War.Enter(() =>
    {
        var invader = new GaussPlayer();
        invader.Initialize(null);
        War.RedPawnList.Add(new RvRPawn
        {
            pid = invader.Name,
            ship_id = "SHIP_HERON",
            cur_point = RedBase,
            dst_point = NorthCannon,
            mv_start_time = UCTime.ToString(UCTime.Now),
            mv_end_time = UCTime.ToString(UCTime.AfterSeconds(War.CalculateTime(RedBase, NorthCannon, 0))),
        });
        var map = DialogManager.Open("RVR_MAP_DIALOG")!;
        map.Delay(0.5f, () => AddMarks(holder, RvRPlanarFigure.Instance!));
    }, null);

    private static void AddMarks(Node holder, RvRPlanarFigure figure)
    {
        War.RedPawnList.Clear();
        var marker = figure.FindIndicator(FirstPlanet)!;
        figure.UpdateBattleship(marker.BattlePoint!.Location);
        Bus.Send(Message.FOCUS_TO_BATTLE_POINT, marker);

        var focus = new Node("Focus", figure.Node).Add<FocusedIndicator>();
        focus.DefaultIndicator = marker;

        var mark = new Node("Team", holder);
        mark.Add<Label>().Text = PlayerManager.LocalPlayer!.ActiveTeam!.Name;
        mark.Add<Floater>().Anchor = marker.Get<Floater>()!.Anchor;
        var team = mark.Add<TeamIndicator>();
        team.Initialize(figure);
        team.UpdateTeam(PlayerManager.LocalPlayer.ActiveTeam);
        mark.SetActive(true);
    }

    /// <summary>Shows a crew as a list of units, and the travelling ships of the first siege war.</summary>
    private static void OpenSiegeLists(Node holder)
    {
        var crew = DialogManager.Open("SIEGEWAR_MATCH_INFO_DIALOG")!.Node.GetBelow<SelectUnitListPanel>(true)!;
        foreach (var unit in PlayerManager.LocalPlayer!.CharacterInventory.GetList().Take(3))
            crew.AddList(unit);

        var ships = new Node("Ships", holder).Add<Label>();
        var (siege, war) = (SiegeWarSystem.Instance!, SiegeWarSystem.Instance!.ViewWar!.Id);
        siege.SiegeWarSailShipList(war, () => ships.Text = string.Join('\n', siege.GetOtherPlayerShip(war)!.Select(ship => $"{ship.szRefId} {ship.CurPoint} - {ship.DstPoint}")));
    }

    private static void OpenScene(string scene)
    {
        PlayerManager.LocalPlayer!.TeamTable!.Prepare(null);
        Boot.RegisterScene("program/scenes", scene);
        Scenes.Load(scene);
    }
}
