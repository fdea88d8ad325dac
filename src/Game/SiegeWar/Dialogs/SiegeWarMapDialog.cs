using OVMod.Data;
using OVMod.Engine.Templates;
using OVMod.SubSystem;

namespace OVMod.UI.SiegeWar;

/// <summary>The lobby's page of the siege war: the board, the wars, the player's ships.</summary>
public sealed class SiegeWarMapDialog : Dialog
{
    private const float LoadSeconds = 0.5f;

    private NodeTemplate? m_mapPrefab;
    private Node? m_plates, m_shipPlates;
    private SiegeWarShipListPanel? m_shipListPanel;
    private SiegeWarMapListPanel? m_mapListPanel;
    [Names("music")]
    private string m_music = "", m_lobbyMusic = "";

    private SiegeWarPlanarFigure? m_plnarFigure;
    private bool m_isLoading, m_hasBoard;

    public static SiegeWarMapDialog? Instance { get => field.OrNull(); private set; }

    private static SiegeWarSystem War => SiegeWarSystem.Instance!;

    public void OnMapSelect(Siegewar war) => UpdateMap(war, () => ShowWar(war));

    public void OnSelectShip(Instance.Ship? ship)
    {
        War.SelectShip = ship;
        m_shipListPanel.OrNull()?.UpdateSelect(ship);
        m_plnarFigure.OrNull()?.SelectLoaclShip(ship?.RefId);
    }

    public void OnRank() => DialogManager.Open("SIEGEWAR_RANKING");

    public void OnOpenStore() => TokenShopDialog.Open(EPOINT_TYPE.SGW_POINTS);

    /// <summary>The board is built once the holders are known. When the list is refused, a board that stands already stays.</summary>
    private void UpdateMap(Siegewar war, Action loadEnd) => War.SiegeWarPlanetList(war.Id, () =>
    {
        if (this.Alive() && !IsClosing && !m_isLoading)
            Run(LoadMap(war, loadEnd));
    }, () => OnListFailed(war));

    /// <summary>The player's ships and the way into the war do not depend on the holders, so they are offered without a board.</summary>
    private void OnListFailed(Siegewar war)
    {
        if (!this.Alive() || IsClosing || m_isLoading || m_hasBoard)
            return;
        War.ViewWar = war;
        War.GetTileMap(war);
        PrepareFigure();
        ShowWar(war);
    }

    private void ShowWar(Siegewar war)
    {
        m_mapListPanel.OrNull()?.UpdateSelect(war);
        SetShipList(war);
        SetViewStation(war);
    }

    /// <summary>Builds the board when a point's dialog has loaded the list that was refused when the page opened.</summary>
    private void OnPointUpdate()
    {
        if (!m_hasBoard && !m_isLoading && !IsClosing && War.ViewWar is { } war && War.IsLocalPlayerShip(war.Id))
            Run(LoadMap(war, () => ShowWar(war)));
    }

    private IEnumerator<Wait> LoadMap(Siegewar war, Action loadEnd)
    {
        m_isLoading = true;
        DialogManager.HideProgress();
        DialogManager.ShowProgress(TextTable.Localization("SIEGEWAR_MAP_LOAD"), 0);
        yield return Wait.Seconds(LoadSeconds);
        EndLoading();
        War.ViewWar = war;
        SetTileMap(war);
        loadEnd();
    }

    private void EndLoading()
    {
        if (m_isLoading)
            DialogManager.HideProgress();
        m_isLoading = false;
    }

    private void SetMapList() => m_mapListPanel.OrNull()?.UpdateList(SiegewarTable.Instance.GetList().OrderBy(war => war.Id), OnMapSelect);

    /// <summary>Creates the map view with its sky and camera, but no cells yet.</summary>
    private void PrepareFigure()
    {
        if (!m_plnarFigure.Alive() && m_mapPrefab?.Instantiate() is { } board)
        {
            DisplayGroup.Current?.Attach(0, board);
            m_plnarFigure = board.GetBelow<SiegeWarPlanarFigure>(true);
        }
    }

    private void SetTileMap(Siegewar war)
    {
        PrepareFigure();
        if (m_plnarFigure is not { } figure)
            return;
        m_hasBoard = true;
        (figure.PlateParent, figure.ShipPlateParent) = (m_plates, m_shipPlates);
        figure.BuildMap(war);
        figure.UpdateLocalPlayerShip();
        figure.UpdateOtherPlayerShip();
        figure.UpdatePoint();
    }

    private void UpdateShipList() => SetShipList(War.ViewWar);

    private void SetShipList(Siegewar? war)
    {
        var ships = (war is null ? null : War.GetLocalPlayerShip(war.Id)) ?? [];
        m_shipListPanel.OrNull()?.UpdateList(ships, OnSelectShip);
        OnSelectShip(ships.Find(ship => ship.RefId == War.SelectShip?.RefId) ?? ships.FirstOrDefault());
    }

    /// <summary>
    /// Opens a station if the player has no ship in the war, since ships enter the war there. A lesson that was broken off after
    /// the ship had entered goes on at the ship's station.
    /// </summary>
    private void SetViewStation(Siegewar war)
    {
        if (War.GetStation(war.Id) is not { } stations)
            return;
        if (!War.IsLocalPlayerShip(war.Id))
            m_plnarFigure.OrNull()?.OnOpenBattlePointInfo(stations[GameRandom.Range(0, stations.Count)]);
        else if (TutorialManager.IsProgressing)
            m_plnarFigure.OrNull()?.OnOpenBattlePointInfo(stations.Find(tile => War.IsLocalPlayerShip(war.Id, tile.GetInfo<SiegewarPoint>()!.Id)));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Instance = this;
        DialogManager.AllowBackKey(false);
        Bus.Listen(Message.SGW_BATTLE_LOCAL_SHIP_UPDATE, UpdateShipList);
        Bus.Listen(Message.SGW_BATTLE_POINT_UPDATE, OnPointUpdate);
        Bus.ListenFor(this, Message.SYSTEM_NEW_DAY, () => War.Renew(War.ViewWar?.Id ?? 0));
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        DialogManager.AllowBackKey(true);
    }

    protected override void OnStarted()
    {
        Audio.Manager.Instance?.PlayMusic(m_music, 1);
        SetMapList();
        if (War.ViewWar is { } war)
            OnMapSelect(war);
    }

    /// <summary>The loading routine ends with the page, and its cover must not outlive it.</summary>
    protected override void OnDisable()
    {
        EndLoading();
        DialogManager.AllowBackKey(true);
        base.OnDisable();
    }

    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        m_plnarFigure.OrNull()?.Node.Destroy();
        Audio.Manager.Instance?.PlayMusic(m_lobbyMusic, 1);
    }
}
