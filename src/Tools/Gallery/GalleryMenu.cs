/*
 * Builds its list once, when the dialog starts, from the gallery pieces and dialog samples for the
 * current place. OnSearch narrows m_all to m_shown and draws a button for each entry left, and
 * both a click and OnOpenFirst end in Choose.
 */
using OVMod.Engine.Ui;
using OVMod.Tools.Arena;
using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>
/// The developers' menu (F10). It lists the gallery pieces for the running scene and the sample dialogs. Typing filters the
/// list, and Enter opens the first entry.
/// </summary>
public sealed class GalleryMenu : Dialog
{
    public const string DialogName = "DEV_MENU_DIALOG";

    private const int InRow = 4;

    private TextInput? m_search;
    private OVUIWrapContent? m_list;
    private Label? m_count;
    private List<(string Name, Action Open)> m_all = [], m_shown = [];

    /// <summary>
    /// The arena is tested first and the lobby second; with neither present, the place counts as
    /// the screen.
    /// </summary>
    private static GalleryPlace Place =>
        Loop.FindFirst<ArenaField>() is not null ? GalleryPlace.Arena
        : LobbyNavigationDialog.Instance is not null ? GalleryPlace.Lobby
        : GalleryPlace.Screen;

    public void OnSearch()
    {
        var word = m_search.OrNull()?.Value.Trim() ?? "";
        // Matches any part of a name and ignores case, so "LEVEL" finds "dialog: level". An empty
        // word matches everything, which is how OnStart shows the full list.
        m_shown = m_all.FindAll(entry => entry.Name.Contains(word, StringComparison.OrdinalIgnoreCase));
        m_count.Print(Utils.Format("{0}/{1}", m_shown.Count, m_all.Count));
        m_list.OrNull()?.ShowCards<Button, (string Name, Action Open)>(m_shown, InRow, (button, entry) =>
        {
            button.Node.GetBelow<Label>().Print(entry.Name);
            button.Click.Set(() => Choose(entry.Open));
        });
    }

    public void OnOpenFirst()
    {
        if (m_shown is [var first, ..])
            Choose(first.Open);
    }

    protected override void OnStart()
    {
        base.OnStart();
        var place = Place;
        m_all =
        [
            .. GalleryPieces.All.Where(piece => piece.Place == place).Select(piece => (piece.Name, (Action)(() => GalleryPieces.Open(piece)))),
            .. DialogShow.SamplesFor(place).Select(sample => ("dialog: " + sample.Name, sample.Open)),
        ];
        OnSearch();
        m_search.OrNull()?.LeavesEscape = true;
        m_search.OrNull()?.IsFocused = true;
    }

    private void Choose(Action open)
    {
        // The menu closes first, so that it does not lie over or under what the action opens.
        Close();
        open();
    }
}
