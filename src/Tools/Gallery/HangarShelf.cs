/*
 * Offers pieces for the hangar, team choice and unit lists, all run in the lobby because they need
 * its signed-in player or dialogs. Most open a dialog and then feed its panels by hand.
 */
using OVMod.Data;
using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>Gallery pieces of the unit and team screens.</summary>
public sealed class HangarShelf : IGalleryShelf
{
    public IEnumerable<GalleryPiece> Pieces =>
    [
        new("hangar-immediate", GalleryPlace.Lobby, _ => HangarDialog.Show(true)?.PrepareTutorialCharacter()),
        new("hangar-team-choice", GalleryPlace.Lobby, _ => OpenTeamChoice()),
        new("hangar-promotion-preview", GalleryPlace.Lobby, _ =>
            DialogManager.Open<CharPromoteDialog>("PROMOTION_CHAR_DIALOG")?.SetSource(CharacterTable.GetList("NORMAL", "INFIGHTER", 1)[0])),
        new("hangar-unit-rows", GalleryPlace.Lobby, _ => OpenRows()),
        new("hangar-catalogue", GalleryPlace.Lobby, _ => DialogManager.Open("DEV_CATALOGUE_DIALOG")!.Node.GetBelow<CharListPanel>()!.UpdateList()),
    ];

    private static void OpenTeamChoice()
    {
        var teams = PlayerManager.LocalPlayer!.TeamTable!;
        teams.Prepare(null);
        // The second team is optional: without it, the dialog opens with what Prepare has left in
        // the list.
        if (teams.Find(1) is { } second)
            teams.PreparedTeamsList.Add(second);
        DialogManager.Open("SELECT_TEAM_DIALOG");
    }

    private static void OpenRows()
    {
        var player = PlayerManager.LocalPlayer!;
        var dialog = DialogManager.Open("DEV_UNIT_ROWS_DIALOG")!.Node;
        var units = CharacterTable.GetList("NORMAL", "INFIGHTER", 1);

        var grid = dialog.GetBelow<CharGridElement>()!;
        grid.Initialize();
        // The ranges here and below throw if the table has too few matching units; three are
        // enough for both.
        units[..2].ForEach(grid.Add);

        var row = dialog.GetBelow<CharListElement>()!;
        var data = new CharListElement.Data();
        units[..3].ForEach(data.Add);
        // A click has to change the shared data first, because the row then redraws its selection
        // from it.
        data.m_selectCallback = unit =>
        {
            data.SetSelect(unit);
            row.UpdateSelection();
        };
        row.SetData(data);

        player.TeamTable!.Prepare(null);
        // Set before the panel receives the player. The picture stays on the real local player
        // after the dialog is closed.
        player.PhotoUrl = LobbyShelf.PictureUrl();
        dialog.GetBelow<PlayerInfo>()!.SetPlayer(player);
        dialog.GetBelow<CharSkinListPanel>()!.SetCharacter(player.ActiveTeam!.GetMember(0)!);
    }
}
