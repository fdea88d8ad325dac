/*
 * Opens lobby and account dialogs and hands them the data that they would otherwise lack. Screen
 * pieces use table rows or the sample player of DialogShow, while lobby pieces work with the
 * running friend and notice systems. Callbacks only show a short notice, so a developer sees that
 * a choice has arrived. Notices and friends share one sample picture, which PictureUrl stores on
 * disk.
 */
using OVMod.Data;
using OVMod.Engine.Rendering;
using OVMod.Social;
using OVMod.UI;
using OVMod.UI.Dev;
using OVMod.UI.Server;

namespace OVMod.Tools.Gallery;

/// <summary>Gallery pieces of the lobby: dialogs that the game does not open or leaves empty.</summary>
public sealed class LobbyShelf : IGalleryShelf
{
    /// <summary>The file name of the picture in the sample notice and for the sample friend.</summary>
    private const string PictureName = "gallery-photo.jpg";

    /// <summary>
    /// "neighbour-lobby" and "friend-photo" go on only when UpdateFriends calls back with a group.
    /// The first takes FriendList[0] and so needs at least one recommended friend.
    /// </summary>
    public IEnumerable<GalleryPiece> Pieces =>
    [
        new("chat-line", GalleryPlace.Screen, _ => DialogManager.Open<ChatNotiDialog>("CHAT_NOTI_DIALOG")!.SetMessage(
            new(0, ChannelManager.ESubType.NONE, 7, "Margin of Error", "Who left [b]this[/b] in the bay?", false))),
        new("ticker", GalleryPlace.Screen, _ => DialogManager.Open<OVScrollLabelDialog>("SCROLL_LABEL_DIALOG")!.AddMessage("The docks close early")),
        new("unit-level-notice", GalleryPlace.Screen, _ =>
            DialogManager.Open<OVUICharacterLevelNotiDialog>("CHARACTER_LEVEL_NOTI_DIALOG")!.SetInfo(DialogShow.Neighbour().ActiveTeam!.GetMember(0)!)),
        new("platform-choice", GalleryPlace.Screen, _ =>
            DialogManager.Open<OVUIPlatformDialog>("PLATFORM_DIALOG")!.SetSelectedCallback(() => DialogManager.NoticeIndirect("Chosen"))),
        new("unit-maker", GalleryPlace.Screen, _ => DialogManager.Open<OVUIDCharacterMaker>("DEV_UNIT_DIALOG")!.SetCharacter(CharacterTable.GetList()[0])),
        new("stage-picker", GalleryPlace.Screen, _ => OpenStagePicker()),
        new("server-list", GalleryPlace.Screen, _ => OpenServers()),
        new("captain-level-picker", GalleryPlace.Lobby, _ => DialogManager.Open("DEV_PLAYER_LEVEL_DIALOG")),
        new("neighbour-lobby", GalleryPlace.Lobby, _ => FriendSystem.Instance!.UpdateFriends(EFRIEND_TYPE.RECOMMENDED, group =>
            DialogManager.Open<NeighborLobbyDialog>("NEIGHBOR_LOBBY_DIALOG")!.RequestPlayerInfo(group.FriendList[0].id))),
        new("service-notices", GalleryPlace.Lobby, _ => OpenNotices()),
        new("new-daily-missions", GalleryPlace.Lobby, _ => DialogManager.Open<MainAchievementsDialog>("ACHIEVEMENTS_DIALOG")!.UpdateDailyAchievements()),
        new("friend-name", GalleryPlace.Lobby, _ => DialogManager.Open("DEV_FRIEND_DIALOG")),
        new("friend-photo", GalleryPlace.Lobby, _ => FriendSystem.Instance!.UpdateFriends(EFRIEND_TYPE.FRIEND, OpenFriends)),
    ];

    private static void OpenStagePicker()
    {
        var picker = DialogManager.Open<DevStagePlayer>("DEV_STAGE_DIALOG")!;
        picker.SetStage(StageTable.Instance.GetStageList("PVE")[0]);
        // The callback reports the chosen range and grade as a notice and starts no stage.
        picker.SetStartCallback((first, last, grade) => DialogManager.NoticeIndirect(Utils.Format("{0} to {1}, grade {2}", first.Id, last.Id, grade)));
    }

    private static void OpenServers()
    {
        var dialog = DialogManager.Open<ServerDialog>("SERVER_DIALOG")!;
        // Two entries with different addresses let the notice below show which of them was
        // selected.
        dialog.SetServers([new() { m_address = "http://127.0.0.1:1/" }, new() { m_address = "http://127.0.0.1:2/" }]);
        dialog.OnSelectedServer += server => DialogManager.NoticeIndirect(server.m_address);
    }

    private static void OpenNotices()
    {
        // If the setting is missing, the page is an empty string, and the second notice is still
        // built, with an empty link.
        var page = App.GetConfigServerData(App.EConfigData.web_notice_url) ?? "";
        // The list is set before the dialog opens. One notice is already rewarded and the other
        // still offers 500 points, so both states can be seen together.
        NotiSystem.Instance!.SetList(
        [
            new() { noticeId = "1", title = "An older notice", description = "Its reward has been taken.", isRewarded = true },
            new()
            {
                noticeId = "2", title = "The bay is repainted", description = $"[url={page}]Read what the harbour master has to say about it.[/url]",
                imageUrl = PictureUrl(), urlLink = page, articleType = nameof(EPOINT_TYPE.GAME_POINTS), articleValue = 500,
            },
        ]);
        DialogManager.Open("MAIL_DIALOG");
    }

    private static void OpenFriends(FriendSystem.Group friends)
    {
        // Take(1) changes the first friend only and does nothing for an empty group, so the dialog
        // opens either way. The photo is set before that, as the dialog is given no data of its
        // own.
        foreach (var friend in friends.FriendList.Take(1))
            friend.photoUrl = PictureUrl();
        DialogManager.Open("FRIENDS_DIALOG");
    }

    /// <summary>Saves a picture as if it had been downloaded, because no server offers photos, and returns its address.</summary>
    internal static string PictureUrl()
    {
        // Does nothing if the folder exists; without the folder, writing the file would throw.
        Directory.CreateDirectory(App.InstantPath);
        // If the texture is missing, no file is written, but the address is still returned. An
        // existing picture is overwritten on each call.
        if (Assets.Load<Texture>(new AssetName("loading", "loading_00")) is { } picture)
            File.WriteAllBytes(Path.Combine(App.InstantPath, PictureName), picture.File.Span);
        // The address ends in the name of the saved file, which ties the two together; change both
        // through PictureName.
        return "http://127.0.0.1:1/" + PictureName;
    }
}
