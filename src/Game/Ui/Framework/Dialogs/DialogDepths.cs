namespace OVMod.UI;

/// <summary>
/// Sets the drawing depth of every dialog. The depth in a dialog's template gives its layer (pages and boxes, questions,
/// notices, covers) and its least depth. Within a layer, a newer dialog lies above an older one. All depths are calculated
/// again at each change, so they do not grow over time.
/// </summary>
internal static class DialogDepths
{
    public const int LayerSize = 1000;

    /// <summary>The least distance between two dialogs. A page's navigation bar lies in between.</summary>
    private const int Step = 20;

    /// <summary>All dialogs, the lowest first.</summary>
    private static readonly List<Dialog> s_dialogs = [];

    public static void PutOnTop(Dialog dialog)
    {
        TakeOut(dialog);
        s_dialogs.Add(dialog);
        Arrange();
    }

    /// <summary>Takes out this very dialog, not another one of its name.</summary>
    private static void TakeOut(Dialog dialog) => s_dialogs.RemoveAll(other => ReferenceEquals(other, dialog));

    /// <summary>
    /// Moves the lobby's bar right above the shown page, if that page or one below it has folded the bar. Its handle is then
    /// visible everywhere, the unfolded bar is whole, and boxes still cover it.
    /// </summary>
    private static void PutBarOnPage()
    {
        if (s_dialogs.Find(dialog => dialog is LobbyNavigationDialog) is not { } bar)
            return;
        s_dialogs.Remove(bar);
        var isFolded = s_dialogs.Exists(dialog => dialog.Alive() && !dialog.IsClosing && dialog.Get<LobbyNavigationHelper>() is not null);
        s_dialogs.Insert(isFolded ? 1 + s_dialogs.FindLastIndex(dialog => dialog.Alive() && dialog.Node.ActiveSelf && dialog.UsingStack) : 0, bar);
    }

    public static void Remove(Dialog dialog)
    {
        TakeOut(dialog);
        Arrange();
    }

    private static void Arrange()
    {
        PutBarOnPage();
        var highest = 0;
        foreach (var dialog in s_dialogs)
            highest = Math.Max(highest, LayerOf(dialog));
        for (var layer = 0; layer <= highest; layer++)
            Arrange(layer);
    }

    private static void Arrange(int layer)
    {
        int above = 0, least = int.MinValue;
        foreach (var dialog in s_dialogs)
            if (LayerOf(dialog) == layer)
                above++;
        foreach (var dialog in s_dialogs)
        {
            if (LayerOf(dialog) != layer)
                continue;
            var most = (layer + 1) * LayerSize - above-- * Step;
            var depth = Math.Min(Math.Max(dialog.TemplateDepth, least), most);
            dialog.SetDepth(depth);
            least = depth + Step;
        }
    }

    private static int LayerOf(Dialog dialog) => dialog.Alive() ? dialog.TemplateDepth / LayerSize : -1;
}
