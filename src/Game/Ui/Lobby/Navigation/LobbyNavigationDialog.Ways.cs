using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

// What the buttons of the bar do. They serve toggles too, of which only the one that goes on counts.
public partial class LobbyNavigationDialog
{
    private const string Missions = "ACHIEVEMENTS_DIALOG", Store = "STORE_DIALOG";

    private static bool IsSwitchedOff => Toggle.Current is { Value: false };

    /// <summary>The argument is the page's name, or an object that is called like it.</summary>
    public void OnActivatePage(object? page)
    {
        var name = (page as Node)?.Name ?? page as string ?? "";
        if (!IsSwitchedOff && !ReturnTo(name))
            ActivaPage(name, false, null);
    }

    public void OnEnter2Realm()
    {
        if (!IsSwitchedOff && !ReturnTo("RvR"))
            Enter2Realm();
    }

    public void OnSiegeWar()
    {
        if (!IsSwitchedOff && !ReturnTo("SiegeWar"))
            EnterSiegeWar();
    }

    public void OnSpaceship()
    {
        if (IsSwitchedOff || ReturnTo("BattleShipGallery"))
            return;
        if (PlayerManager.LocalPlayer?.IsUnlockSiegeWar == true)
            ActivaPage("BattleShipGallery", false, null);
        else
            GuideDialog.Explain("BATTLESHIP_EXPLAIN");
    }

    public void OnPvP()
    {
        if (!IsSwitchedOff && !ReturnTo("PvP"))
            OpenPvP();
    }

    public void OnAchievements()
    {
        Uncover(DialogManager.Instance?.GetDialog(Missions));
        if (PlayerManager.LocalPlayer?.IsAvailableAchievements == true)
            DialogManager.Open(Missions);
        else
            GuideDialog.Explain("ACHIEVEMENTS_EXPLAIN");
    }

    public void OnSelectedStore()
    {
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

    /// <summary>From a screen that was opened over the page which is asked for: true when there was one to return to.</summary>
    private bool ReturnTo(string page)
    {
        if (CurrentPage != page)
            return false;
        Uncover(m_curDialog.OrNull());
        return true;
    }

    /// <summary>Closes what lies over a screen that is open already, and folds the bar there again.</summary>
    private void Uncover(Dialog? screen)
    {
        if (screen is null)
            return;
        DialogManager.Instance?.ReturnTo(screen);
        if (m_isFolded)
            Inactivate();
    }

    /// <summary>A player without a realm chooses one first.</summary>
    public void Enter2Realm()
    {
        if (PlayerManager.LocalPlayer is not { IsUnlockRvRSystem: true } player)
        {
            GuideDialog.Explain("RVR_EXPLAIN");
            return;
        }
        if (RvRSystem.Instance is not { IsEntered: false } war)
            return;
        if (player.AssignedRealm != EREALM_TYPE.REALM_NONE)
            Enter();
        else if (DialogManager.Open("RVR_CHOOSE_REALM") is RvR.RealmChooseDialog choice)
            choice.SetChooseCallback(Enter);

        // The invader's units lie in a download group of their own.
        void Enter() => DownloadThen("rvr", () => war.Enter(
            () => ActivaPage("RvR", false, null),
            () => DialogManager.Message("RVR_SERVER_IS_BUSY_OR_MAINTENANCE", Return2BeforePage)));
    }

    /// <summary>What the war needs is loaded before its page opens.</summary>
    public void EnterSiegeWar()
    {
        if (PlayerManager.LocalPlayer?.IsUnlockSiegeWar != true)
        {
            GuideDialog.Explain("SIEGEWAR_EXPLAIN");
            return;
        }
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
            update.Download(group, goOn);
        else
            goOn();
    }
}
