/*
 * Turns presses on the bar into pages, dialogs or explanations. Handlers shared with toggles test
 * IsSwitchedOff first, and features that must be unlocked ask the local player and otherwise call
 * LobbyWays.Explain. The realm war and the siege war need an answer from their systems, so their
 * pages open from callbacks. LobbyWays checks that a dialog's template exists before opening it.
 */
using OVMod.Data;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

// What the buttons of the bar do. They serve toggles too, of which only the one that goes on counts.
public partial class LobbyNavigationDialog
{
    /// <summary>
    /// False when there is no current toggle, so a plain button gets through as well as a toggle
    /// that goes on.
    /// </summary>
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
        // The gallery shares its unlock with the siege war. A missing player counts as locked.
        if (PlayerManager.LocalPlayer?.IsUnlockSiegeWar == true)
            ActivaPage("BattleShipGallery", false, null);
        else
            LobbyWays.Explain("BATTLESHIP_EXPLAIN");
    }

    public void OnPvP()
    {
        if (!IsSwitchedOff)
            ActivaPage("PvP", false, null);
    }

    public void OnAchievements()
    {
        if (PlayerManager.LocalPlayer?.IsAvailableAchievements == true)
            LobbyWays.Open("ACHIEVEMENTS_DIALOG");
        else
            LobbyWays.Explain("ACHIEVEMENTS_EXPLAIN");
    }

    public void OnSelectedStore()
    {
        LobbyWays.OpenStore("SPECIAL");
        // The press is reported even if the store turns out to be unavailable.
        IgawrksManager.Retention("shop_open");
        ThirdPartyManager.Instance?.Event("shop_open");
    }

    public void OnOpenToggle()
    {
        // Both directions matter here: going on passes true and going off passes false.
        if (Toggle.Current is { } toggle)
            OpenDefaultPanels(toggle.Value);
    }

    public void OnSelectedNoti() { }

    public void OnSelectedCafe() { }

    /// <summary>A player without a realm chooses one first.</summary>
    public void Enter2Realm()
    {
        if (PlayerManager.LocalPlayer is not { IsUnlockRvRSystem: true } player)
        {
            LobbyWays.Explain("RVR_EXPLAIN");
            return;
        }
        // Stops if the war is already entered, so that a second press does not enter it again.
        if (!CanOpen("RvR") || RvRSystem.Instance is not { IsEntered: false } war)
            return;
        // Without a realm, entering waits for the dialog's callback. If the dialog is not built,
        // Open has already told the player and nothing more happens.
        if (player.AssignedRealm != EREALM_TYPE.REALM_NONE)
            Enter();
        else if (LobbyWays.Open("RVR_CHOOSE_REALM") is RvR.RealmChooseDialog choice)
            choice.SetChooseCallback(Enter);

        // The page opens on success. On failure the player reads a message and then returns to the
        // page before.
        void Enter() => war.Enter(
            () => ActivaPage("RvR", false, null),
            () => DialogManager.Message("RVR_SERVER_IS_BUSY_OR_MAINTENANCE", Return2BeforePage));
    }

    /// <summary>What the war needs is loaded before its page opens.</summary>
    public void EnterSiegeWar()
    {
        if (PlayerManager.LocalPlayer?.IsUnlockSiegeWar != true)
        {
            LobbyWays.Explain("SIEGEWAR_EXPLAIN");
            return;
        }
        if (!CanOpen("SiegeWar"))
            return;
        // The first stage's episode names the assets to download. Without stages the name is empty
        // and the download is skipped.
        var group = StageTable.Instance.GetStageList("SIEGEWAR") is [var stage, ..] ? stage.Episode : "";
        // The order matters: the instance is tested before it is used, and the dialog is opened
        // last, when an update is known to be available. If no dialog opens, the war is entered
        // without the download.
        if (group.Length > 0 && AssetDownloader.IsValidInstance && AssetDownloader.Instance!.IsAvailableUpdate(group)
            && DialogManager.OpenUpdateDialog() is { } update)
            update.Download(group, Enter);
        else
            Enter();

        // Runs at once or after the download. If the ship list cannot be loaded, the page stays
        // closed.
        void Enter() => SiegeWarSystem.Instance?.SiegeWarShipList(isSuccess =>
        {
            if (isSuccess)
                ActivaPage("SiegeWar", false, null);
        });
    }
}

/// <summary>Ways out of the lobby's screens. What is not built yet says that it opens later.</summary>
internal static class LobbyWays
{
    /// <summary>
    /// Returns null after the notice, so callers must be ready for no dialog.
    /// </summary>
    public static Dialog? Open(string dialog)
    {
        if (IsBuilt(dialog))
            return DialogManager.Open(dialog);
        DialogManager.Notice("THIS_FEATURE_IS_NOT_YET_AVAILABLE");
        return null;
    }

    /// <summary>
    /// Looks up the lower-case name, so "ACHIEVEMENTS_DIALOG" is sought as "achievements_dialog".
    /// The invariant form keeps the result the same in every system language.
    /// </summary>
    public static bool IsBuilt(string dialog) => Assets.Exists(typeof(NodeTemplate), new AssetName("uipack", dialog.ToLowerInvariant()));

    public static void OpenStore(string category) => MainStoreDialog.Open(category, store =>
    {
        if (store is null)
            DialogManager.Notice("THIS_FEATURE_IS_NOT_YET_AVAILABLE");
    });

    /// <summary>Why something is still closed.</summary>
    public static void Explain(string textId)
    {
        // Falls back to a plain message with the same text if the guide is not built or does not
        // open.
        if (IsBuilt("COMMON_GUIDE_DIALOG") && DialogManager.Open<GuideDialog>("COMMON_GUIDE_DIALOG") is { } guide)
            guide.SetMessage(textId);
        else
            DialogManager.Message(textId);
    }
}
