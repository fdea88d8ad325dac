using OVMod.Data;
using OVMod.Engine.Templates;
using OVMod.SubSystem;

namespace OVMod.UI.SiegeWar;

/// <summary>The lobby's page of the siege war: the board, the wars, the player's ships.</summary>
public sealed class SiegeWarMapDialog : Dialog
{
    /// <summary>So often the board asks what the others have done.</summary>
    private const float RefreshSeconds = 15;

    private NodeTemplate? m_mapPrefab;
    private Node? m_plates;
    private SiegeWarShipListPanel? m_shipListPanel;
    private SiegeWarMapListPanel? m_mapListPanel;
    private string m_music = "", m_lobbyMusic = "";

    private SiegeWarPlanarFigure? m_plnarFigure;
    private float m_untilRefresh = RefreshSeconds;

    public static SiegeWarMapDialog? Instance { get => field.OrNull(); private set; }

    private static SiegeWarSystem War => SiegeWarSystem.Instance!;

    /// <summary>Asks for the holders and the ships under way, and has the board show them.</summary>
    public static void Refresh(bool quiet = true)
    {
        if (War.ViewWar is { } war)
            War.SiegeWarPlanetList(war.Id, () =>
            {
                Bus.Send(Message.SGW_BATTLE_OTHER_SHIP_UPDATE);
                Bus.Send(Message.SGW_BATTLE_POINT_UPDATE);
            }, quiet: quiet);
    }

    public void OnMapSelect(Siegewar war)
    {
        War.ViewWar = war;
        UpdateMap(war);
    }

    public void OnSelectShip(Instance.Ship? ship)
    {
        War.SelectShip = ship;
        m_shipListPanel.OrNull()?.UpdateSelect(ship);
        m_plnarFigure.OrNull()?.SelectLoaclShip(ship?.RefId);
    }

    public void OnRank() => DialogManager.Open("SIEGEWAR_RANKING");

    public void OnOpenStore() => TokenShopDialog.Open(EPOINT_TYPE.SGW_POINTS);

    /// <summary>The board needs no answer to be drawn; holders and ships follow it.</summary>
    private void UpdateMap(Siegewar war)
    {
        SetTileMap(war);
        Refresh(quiet: false);
        m_mapListPanel.OrNull()?.UpdateSelect(war);
        UpdateShipList();
        SetViewStation(war);
    }

    private void SetTileMap(Siegewar war)
    {
        if (!m_plnarFigure.Alive() && m_mapPrefab?.Instantiate() is { } board)
        {
            DisplayGroup.Current?.Attach(0, board);
            m_plnarFigure = board.GetBelow<SiegeWarPlanarFigure>(true);
        }
        if (m_plnarFigure is not { } figure)
            return;
        figure.PlateParent = m_plates;
        figure.BuildMap(war);
        figure.UpdateLocalPlayerShip();
        figure.UpdateOtherPlayerShip();
        figure.UpdatePoint();
    }

    private void UpdateShipList()
    {
        var ships = (War.ViewWar is { } war ? War.GetLocalPlayerShip(war.Id) : null) ?? [];
        m_shipListPanel.OrNull()?.UpdateList(ships, OnSelectShip);
        OnSelectShip(ships.Find(ship => ship.RefId == War.SelectShip?.RefId) ?? ships.FirstOrDefault());
    }

    /// <summary>Whoever has no ship in the war is taken to where one can enter it.</summary>
    private void SetViewStation(Siegewar war)
    {
        if (!War.IsLocalPlayerShip(war.Id) && War.GetStation(war.Id) is { } stations)
            m_plnarFigure.OrNull()?.OnOpenBattlePointInfo(stations[GameRandom.Range(0, stations.Count)]);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Instance = this;
        Bus.Listen(Message.SGW_BATTLE_LOCAL_SHIP_UPDATE, UpdateShipList);
    }

    protected override void OnStarted()
    {
        Audio.Manager.Instance?.PlayMusic(m_music, 1);
        m_mapListPanel.OrNull()?.UpdateList(SiegewarTable.Instance.GetList().OrderBy(war => war.Id), OnMapSelect);
        if (War.ViewWar is { } war)
            UpdateMap(war);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (IsClosing || (m_untilRefresh -= GameTime.Delta) > 0)
            return;
        m_untilRefresh = RefreshSeconds;
        Refresh();
    }

    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        m_plnarFigure.OrNull()?.Node.Destroy();
        Audio.Manager.Instance?.PlayMusic(m_lobbyMusic, 1);
    }
}
