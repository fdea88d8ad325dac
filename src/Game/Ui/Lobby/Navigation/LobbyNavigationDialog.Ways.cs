using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

// The handlers of the bar's buttons. Some of these are toggles, which also call the handler when they switch off; such calls are ignored.
public partial class LobbyNavigationDialog
{
    private const string Missions = "ACHIEVEMENTS_DIALOG", Store = "STORE_DIALOG";

    /// <summary>Whether a press has nothing to open: its toggle went off, or the present page may not be left.</summary>
    private bool IsIdle => Toggle.Current is { Value: false } || IsHeld;

    /// <summary>
    /// Opens a page, or returns to its screen if that is open below others, as the hangar can be above a deck. The argument is
    /// the page's name or a node with that name.
    /// </summary>
    public void OnActivatePage(object? page)
    {
        if (IsIdle)
            return;
        var name = (page as Node)?.Name ?? page as string ?? "";
        if (DialogManager.Instance?.GetDialog(Array.Find(m_pageInfos, info => info.m_name == name)?.m_template ?? "") is { } screen)
            Uncover(screen);
        else
            ActivaPage(name, false, null);
    }

    public void OnEnter2Realm()
    {
        if (!IsIdle && !ReturnTo("RvR"))
            Enter2Realm();
    }

    public void OnSiegeWar()
    {
        if (!IsIdle && !ReturnTo("SiegeWar"))
            EnterSiegeWar();
    }

    public void OnSpaceship()
    {
        if (IsIdle || ReturnTo("BattleShipGallery"))
            return;
        if (PlayerManager.LocalPlayer?.IsUnlockSiegeWar == true)
            ActivaPage("BattleShipGallery", false, null);
        else
            GuideDialog.Explain("BATTLESHIP_EXPLAIN");
    }

    public void OnPvP()
    {
        if (!IsIdle && !ReturnTo("PvP"))
            OpenPvP();
    }

    public void OnAchievements()
    {
        if (IsHeld)
            return;
        Uncover(DialogManager.Instance?.GetDialog(Missions));
        if (PlayerManager.LocalPlayer?.IsAvailableAchievements == true)
            DialogManager.Open(Missions);
        else
            GuideDialog.Explain("ACHIEVEMENTS_EXPLAIN");
    }

    public void OnSelectedStore()
    {
        if (IsHeld)
            return;
        Uncover(DialogManager.Instance?.GetDialog(Store));
        MainStoreDialog.Open("SPECIAL", null);
        IgawrksManager.Retention("shop_open");
        ThirdPartyManager.Instance?.Event("shop_open");
    }

    public void OnOpenToggle()
    {
        if (Toggle.Current is { } toggle)
            OpenDefaultPanels(toggle.Value);
    }

    /// <summary>If the wanted page is already open below other screens, returns to it. Returns false if another page is open.</summary>
    private bool ReturnTo(string page)
    {
        if (CurrentPage != page)
            return false;
        Uncover(m_curDialog.OrNull());
        return true;
    }

    /// <summary>Closes everything above a screen that is open, and folds the bar again if the screen had folded it.</summary>
    private void Uncover(Dialog? screen)
    {
        if (screen is null)
            return;
        DialogManager.Instance?.ReturnTo(screen);
        if (m_isFolded)
            Inactivate();
    }

    /// <summary>Opens the realm war. A player without a realm chooses one first.</summary>
    public void Enter2Realm()
    {
        if (PlayerManager.LocalPlayer is not { IsUnlockRvRSystem: true } player)
        {
            GuideDialog.Explain("RVR_EXPLAIN");
            return;
        }
        if (RvRSystem.Instance is not { IsEntered: false } war)
            return;
        ChooseWay();
        if (player.AssignedRealm != EREALM_TYPE.REALM_NONE)
            Enter();
        else if (DialogManager.Open("RVR_CHOOSE_REALM") is RvR.RealmChooseDialog choice)
            choice.SetChooseCallback(Enter);

        // The invader's units are downloaded separately, as the group "rvr".
        void Enter() => DownloadThen("rvr", () => war.Enter(
            OpenMap,
            () => DialogManager.Message("RVR_SERVER_IS_BUSY_OR_MAINTENANCE", Return2BeforePage)));

        void OpenMap()
        {
            ActivaPage("RvR", false, null);
            if (CurrentPage != "RvR")
                war.Leave(); // a page that may not be left, such as that of a live match, has opened meanwhile
        }
    }

    /// <summary>Opens the siege war, after downloading its content and loading the list of ships.</summary>
    public void EnterSiegeWar()
    {
        if (PlayerManager.LocalPlayer?.IsUnlockSiegeWar != true)
        {
            GuideDialog.Explain("SIEGEWAR_EXPLAIN");
            return;
        }
        ChooseWay();
        DownloadThen(StageTable.Instance.GetFirstStage("SIEGEWAR", "")?.Episode ?? "", Enter);

        void Enter() => SiegeWarSystem.Instance?.SiegeWarShipList(isSuccess =>
        {
            if (isSuccess)
                ActivaPage("SiegeWar", false, null);
        });
    }

    private static void DownloadThen(string group, Action goOn)
    {
        if (group.Length > 0 && AssetDownloader.IsValidInstance && AssetDownloader.Instance!.IsAvailableUpdate(group)
            && DialogManager.OpenUpdateDialog() is { } update)
            update.Download(group, GoOn);
        else
            GoOn();

        void GoOn()
        {
            DialogManager.ShowProgress(); // the war's list may have to wait for one that was asked for quietly
            goOn();
        }
    }
}
