using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

// What the buttons of the bar do. They serve toggles too, of which only the one that goes on counts.
public partial class LobbyNavigationDialog
{
    private static bool IsSwitchedOff => Toggle.Current is { Value: false };

    /// <summary>The argument is the page's name, or an object that is called like it.</summary>
    public void OnActivatePage(object? page)
    {
        if (!IsSwitchedOff)
            ActivaPage((page as Node)?.Name ?? page as string ?? "", false, null);
    }

    public void OnEnter2Realm()
    {
        if (!IsSwitchedOff)
            Enter2Realm();
    }

    public void OnSiegeWar()
    {
        if (!IsSwitchedOff)
            EnterSiegeWar();
    }

    public void OnSpaceship()
    {
        if (IsSwitchedOff)
            return;
        if (PlayerManager.LocalPlayer?.IsUnlockSiegeWar == true)
            ActivaPage("BattleShipGallery", false, null);
        else
            GuideDialog.Explain("BATTLESHIP_EXPLAIN");
    }

    public void OnPvP()
    {
        if (!IsSwitchedOff)
            OpenPvP();
    }

    public void OnAchievements()
    {
        if (PlayerManager.LocalPlayer?.IsAvailableAchievements == true)
            DialogManager.Open("ACHIEVEMENTS_DIALOG");
        else
            GuideDialog.Explain("ACHIEVEMENTS_EXPLAIN");
    }

    public void OnSelectedStore()
    {
        MainStoreDialog.Open("SPECIAL", null);
        IgawrksManager.Retention("shop_open");
        ThirdPartyManager.Instance?.Event("shop_open");
    }

    public void OnOpenToggle()
    {
        if (Toggle.Current is { } toggle)
            OpenDefaultPanels(toggle.Value);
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
        DownloadThen(StageTable.Instance.GetStageList("SIEGEWAR") is [var stage, ..] ? stage.Episode : "", Enter);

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
