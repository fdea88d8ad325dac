/*
 * Keeps a table of named samples, each an action that opens one shared dialog, often with made-up
 * data, and prepares what these actions read. In its own scene, OnCreate loads tables, early texts
 * and server settings, so it has to run before a sample is opened there. The developers' menu asks
 * SamplesFor for the entries that suit the running scene and runs an action only when its entry is
 * chosen. Samples that need a player or a unit build one with Neighbour, which LobbyShelf uses
 * too.
 */
using OVMod.Data;
using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>Sets up the scene "show/dialogs", which works without a server, and opens any of the shared dialogs with sample data.</summary>
public sealed class DialogShow : Component
{
    /// <summary>The samples in the menu of the lobby: dialogs for testers, and those that no screen opens.</summary>
    private static readonly string[] s_inLobby =
    [
        "items", "unit", "level", "captain", "stages", "login", "servers", "platform", "profile",
        "neighbour", "description", "word", "percent", "special", "workbench", "teams", "technique",
    ];

    /// <summary>Texts that the server normally sends before the sign-in.</summary>
    private static readonly string[] s_early =
    [
        "terms_of_service_title", "terms_of_service_string", "privacy_policy_title", "privacy_policy_string", "more_string", "accept_string",
    ];

    /// <summary>
    /// Building this table runs none of the actions, so it needs no game data yet. Where an action
    /// goes on with ?., neither the call nor its arguments are evaluated if no dialog is returned:
    /// "neighbour" then builds no sample player. "machine" calls Neighbour twice and gets two
    /// separate players with equal data, so the unit shown is not an object of the player beside
    /// it. A name has to match its entry in s_inLobby exactly to appear in the lobby.
    /// </summary>
    private static readonly (string Name, Action Open)[] s_shows =
    [
        ("message", () => DialogManager.Message("NOT_ENOUGH_CASH_POINTS")),
        ("question", () => DialogManager.OptionalMessage("GAME_MUST_BE_RESTARTED_TO_CHANGE_LANGUAGE", null)),
        ("lost-captain", () => DialogManager.Choice(TextTable.Localization("CAPTAIN_UNKNOWN"), "QUIT", "BEGIN_ANEW", () => { }, () => { })),
        ("lost-report", () => DialogManager.Choice(TextTable.Localization("RESULT_NO_STORAGE"), "SEND_AGAIN", "GIVE_UP", () => { }, () => { })),
        ("retry", () => DialogManager.Choice(TextTable.Localization("SERVER_STATE_NOT_WRITABLE"), "RETRY", "QUIT", () => { }, () => { })),
        ("refusal", () => DialogManager.Refusal("FRIENDS_REQUEST_REFUSED")),
        ("answers", () => DialogManager.OptionalMessageEx(TextTable.Localization("LOGOUT_OF_THIS_DEVICE"), "1", "2", "3", () => { }, () => { }, null, null)),
        ("price", () => DialogManager.ConsumeMessage("ACHIEVEMENT_REFRESH_NOTI", EPOINT_TYPE.GAME_POINTS, 12000, null)),
        ("notice", () => DialogManager.Notice("NOT_ENOUGH_GAME_POINTS")),
        ("banner", () => DialogManager.Notification("UNUSABLE_AUTO_CONTROL", 3)),
        ("waiting", () => DialogManager.OpenWaitingDialog("REQUEST_CONNECTION_INFO")),
        ("progress", () => DialogManager.ShowProgress()),
        ("start", () => DialogManager.OpenStartDialog()),
        ("account", () => DialogManager.Open("ACCOUNT_DIALOG")),
        ("terms", () => DialogManager.OpenTermsDialog()),
        ("tables", () => DialogManager.SystemLoadingDialog()),
        ("update", () => DialogManager.OpenUpdateDialog()?.OnUpdateDownloadFileCount(3, 12)),
        ("maintenance", () => DialogManager.OpenMaintenanceDialog(TextTable.Localization("service_notify_maintenance"))),
        ("loading", () => DialogManager.Open<LoadingDialog>("SCENE_LOAD_DIALOG")?.OnProgress(0.456f)),
        ("web", () => DialogManager.OpenWeb("TERMS", "")),
        ("options", DialogManager.OpenOption),
        ("guide", () => DialogManager.Open<GuideDialog>("COMMON_GUIDE_DIALOG")?.SetMessage("GUIDE_SAMPLE")),
        ("name", () => DialogManager.Open("PLAYER_NAME_DIALOG")),
        ("hand", () => DialogManager.Open("HAND_TYPE_SELECT_DIALOG")),
        ("login", () => DialogManager.Open("LOGIN_DIALOG")),
        ("servers", () => DialogManager.Open("SERVER_DIALOG")),
        ("delay", () => DialogManager.Open<DelayDialog>("DELAY_DIALOG")?.Set(1, null, true)),
        ("tip", () => DialogManager.Open<SimpleTipDialog>("SIMPLE_TIP_DIALOG")?.SetMessage(TextTable.Localization("LOGOUT_OF_THIS_DEVICE"), 5)),
        ("description", () => DialogManager.Open<DescriptionDialog>("DESCRIPTION_DIALOG")?.SetInfo("SPECIAL_OFFER", "OFFER_NONE")),
        ("explain", () => DialogManager.Open<ExplainDialog>("EXPLAIN_DIALOG")?.SetMessage("STORY_INTRO")),
        ("ticker", () => DialogManager.Open<OVScrollLabelDialog>("SCROLL_LABEL_DIALOG")?.AddMessage(TextTable.Localization("OFFER_NONE"))),
        ("word", () => DialogManager.Open<OVUIGuideNotiDialog>("GUIDE_NOTI_DIALOG")?.SetMessage(TextTable.Localization("LIMITED_OFFER"))),
        ("percent", () => DialogManager.Open<OVUIProgressDialog>("PROGRESS_DIALOG")?.SetProgress(0.42f)),
        ("offer", () => DialogManager.Open("HQ_LIMITED_PRODUCT_DIALOG")),
        ("platform", () => DialogManager.Open("PLATFORM_DIALOG")),
        ("items", () => DialogManager.Open("DEV_ITEM_LIST_DIALOG")),
        ("level", () => DialogManager.Open<OVUIDCharacterLevelModifier>("DEV_LEVEL_DIALOG")?.SetCharacter(Neighbour().ActiveTeam?.GetMember(0))),
        ("captain", () => DialogManager.Open("DEV_PLAYER_LEVEL_DIALOG")),
        ("stages", () => DialogManager.Open<UI.Dev.DevStagePlayer>("DEV_STAGE_DIALOG")?.SetStage(StageTable.Instance.GetStageList("PVE")[0])),
        ("special", () => DialogManager.Open("SPECIAL_PRODUCT_DIALOG")),
        ("profile", () => DialogManager.Open("PROFILE_DIALOG")),
        ("neighbour", () => DialogManager.Open<OVHQOtherDefaultDialog>("HQ_OTHER_DEFAULT_DIALOG")?.OnReceivedPlayerInfo(Neighbour())),
        ("hangar", () => DialogManager.Open<OVHQCharacterListDialog>("HQ_CHARACTER_LIST_DIALOG")?.SetPlayer(Neighbour())),
        ("machine", () => DialogManager.Open<OVUIOtherCharacterInfoDialog>("HQ_OTHER_CHARACTER_INFO_DIALOG")?.SetCharacter(Neighbour(), Neighbour().ActiveTeam?.GetMember(0))),
        ("promoted", () => DialogManager.Open<OVUICharacterLevelNotiDialog>("CHARACTER_LEVEL_NOTI_DIALOG")?.SetInfo(Neighbour().ActiveTeam!.GetMember(0)!)),
        ("level-up", () => DialogManager.Open("LEVEL_UP_NOTI_DIALOG")),
        ("unit", () => DialogManager.Open("DEV_UNIT_DIALOG")),
        ("technique", () => DialogManager.Open<ItemPromoteDialog>("PROMOTION_TECH_DIALOG")?.SetSource(Promotable())),
    ];

    /// <summary>
    /// Since &amp;&amp; binds more tightly than ||, the screen gets every sample, the lobby those
    /// named in s_inLobby, and the arena none. "items" is thus offered on the screen and in the
    /// lobby, but "price" only on the screen.
    /// </summary>
    public static IEnumerable<(string Name, Action Open)> SamplesFor(GalleryPlace place) =>
        s_shows.Where(show => place == GalleryPlace.Screen || place == GalleryPlace.Lobby && s_inLobby.Contains(show.Name));

    /// <summary>A sample player with one unit of each kind.</summary>
    public static Instance.SpecifiedPlayer Neighbour()
    {
        var units = new List<SUnitInfo>();
        var items = new List<ITEM_INFO>();
        foreach (var row in CharacterTable.GetList().Where(row => row.Category == "NORMAL"))
        {
            // Ids count from 1 in table order, and the count is read before the unit is added: the
            // first unit gets "1" and its weapon "w1".
            var id = (units.Count + 1).ToString(Utils.Culture);
            // A missing set or a null element becomes an empty string. The item is still listed
            // then, but the length test below leaves the unit without equipment.
            var weapon = row.SetInfo?.GetElement("WEAPON") ?? "";
            items.Add(new() { Idx = "w" + id, ItemRefId = weapon, Amount = 1, UpgradeRefId = "" });
            // EquipId has to repeat the Idx of the item added just before, as this is what ties
            // the weapon to the unit.
            units.Add(new()
            {
                UnitInfo = new() { Idx = id, UnitRefId = row.Id, Lev = row.MaxLevel, UpgradeRefId = "", DurUpdatedTime = "", ExploreCompletionTime = "", DecalRefId = "", SkinRef = "", ShipRef = "" },
                EquipInfo = weapon.Length > 0 ? [new() { Slot = "WEAPON", EquipId = "w" + id }] : [],
            });
        }
        var player = new Instance.SpecifiedPlayer();
        // The last unit serves as the icon, so units[^1] throws if the tables hold no NORMAL row.
        // The team takes the first, the ninth and the last unit: with 12 rows, its docks name "1",
        // "9" and "12".
        player.Initialize(new SPlayerInfo
        {
            PlayerId = "7", Name = "Margin of Error", Lev = 12, Icon = units[^1].UnitInfo.UnitRefId, ItemInfo = items, UnitInfo = units,
            TeamInfo = [new() { TeamId = 0, szName = "Alpha", UnitId_Dock1 = "1", UnitId_Dock2 = "9", UnitId_Dock3 = units.Count.ToString(Utils.Culture) }],
        });
        // The number is the TeamId given above. Callers read ActiveTeam straight from the returned
        // player, so the team has to be activated here, after Initialize has received it.
        player.ActivateTeam(0);
        return player;
    }

    /// <summary>No technique of the tables can be promoted, so a weapon's promotion stands in.</summary>
    private static Instance.Item Promotable()
    {
        var item = new Instance.Item { RefId = "WP_THUNDER_1", Count = 1 };
        // This item is made by hand and does not come from an inventory, so its reference is
        // updated here, once RefId says which row it is.
        item.UpdateReference();
        return item;
    }

    protected override void OnCreate()
    {
        // The tables come first because the next statement already reads texts through TextTable,
        // and the samples later read units and stages from them.
        TableManager.LoadAll(Boot.Settings.Content);
        // The outer dictionary has one entry, the current language, and the inner one maps each
        // key to its text. ToDictionary throws on a duplicate, so a key may stand in s_early only
        // once.
        Language.SetData(new() { [Language.Code] = s_early.ToDictionary(key => key, TextTable.Localization)! });
        App.SetConfigServerData("""{ "auth_guest": "true", "coupon": "true" }""");
    }
}
