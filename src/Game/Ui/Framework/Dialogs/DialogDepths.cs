namespace OVMod.UI;

/// <summary>
/// Gives every living dialog a depth from its place among the others. The depth in a dialog's template names its layer
/// (pages and boxes, questions, notices, covers) and is the least that it gets; within a layer a later dialog lies above
/// an earlier one. The depths are worked out anew at every change, so they do not grow with use.
/// </summary>
internal static class DialogDepths
{
    public const int LayerSize = 1000;

    /// <summary>Leaves room for a page's navigation bar.</summary>
    private const int Step = 20;

    /// <summary>The lowest first.</summary>
    private static readonly List<Dialog> s_dialogs = [];

    public static void PutOnTop(Dialog dialog)
    {
        s_dialogs.RemoveAll(other => ReferenceEquals(other, dialog));
        s_dialogs.Add(dialog);
        Arrange();
    }

    /// <summary>The lobby's bar stands right above the page that has folded it away: that page leaves it a handle, and boxes still cover it.</summary>
    private static void PutBarOnPage()
    {
        if (s_dialogs.Find(dialog => dialog is LobbyNavigationDialog) is not { } bar)
            return;
        s_dialogs.Remove(bar);
        s_dialogs.Insert(1 + s_dialogs.FindLastIndex(dialog => dialog.Alive() && dialog.Node.ActiveSelf && dialog.Get<LobbyNavigationHelper>() is not null), bar);
    }

    public static void Remove(Dialog dialog)
    {
        s_dialogs.RemoveAll(other => ReferenceEquals(other, dialog));
        Arrange();
    }

    private static void Arrange()
    {
        PutBarOnPage();
        foreach (var layer in s_dialogs.Where(dialog => dialog.Alive()).GroupBy(dialog => dialog.TemplateDepth / LayerSize))
        {
            var above = layer.Count();
            var least = int.MinValue;
            foreach (var dialog in layer)
            {
                var most = (layer.Key + 1) * LayerSize - above-- * Step;
                var depth = Math.Min(Math.Max(dialog.TemplateDepth, least), most);
                dialog.SetDepth(depth);
                least = depth + Step;
            }
        }
    }
}
