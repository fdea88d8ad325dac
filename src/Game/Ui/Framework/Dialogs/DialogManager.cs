using OVMod.Collections.Generic;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.Template;

namespace OVMod.UI;

/// <summary>
/// Opens, finds and closes dialogs by name, keeps the stack of pages, and passes on the back key. It outlives the scenes;
/// each new scene starts with empty lists.
/// </summary>
public partial class DialogManager : SystemSingleton<DialogManager>
{
    private const string Bundle = "uipack";

    private readonly AdjustableStack<Dialog> m_openedList = new(), m_pagingStack = new();
    private readonly Dictionary<string, NodeTemplate> m_storedPrefabs = new(StringComparer.Ordinal);

    /// <summary>The boxes that a page has hidden by opening. They show again when that page closes.</summary>
    private readonly List<(Dialog Page, Dialog Box)> m_coveredBoxes = [];
    private string m_reservedDialog = "";

    /// <summary>Gets the back key when the front dialog cannot be closed with it.</summary>
    public Dialog? DefaultDialog { get; set; }

    /// <summary>The open question. It gets the back key before all other dialogs.</summary>
    public Dialog? ModalDialog { get; set; }

    /// <summary>If set, gets the back key in place of <see cref="DefaultDialog"/>.</summary>
    public Dialog? SubSystemDialog { get; set; }

    /// <summary>While this is off, the back key does nothing, for example while a scene loads.</summary>
    public bool EnableBackProcess { get; set; } = true;

    public bool IsReservedDialog => m_reservedDialog.Length > 0;

    /// <summary>Returns the open dialog of this name, or opens a new one. Null when it cannot be opened.</summary>
    public static T? Open<T>(string name, string? caption = null, Action? backHandler = null) where T : class
    {
        if (!IsValidInstance)
            return null;
        foreach (var dialog in Instance!.m_openedList)
            if (dialog.Alive() && string.Equals(dialog.Name, name, StringComparison.OrdinalIgnoreCase))
            {
                if (Instance.m_coveredBoxes.RemoveAll(covered => ReferenceEquals(covered.Box, dialog)) > 0)
                    Instance.BringToFront(dialog);
                return dialog as T;
            }
        return Instance.GetDialogPrefab(name) is { } template ? Open<T>(template, name, caption, backHandler) : null;
    }

    public static Dialog? Open(string name, string? caption = null, Action? backHandler = null) => Open<Dialog>(name, caption, backHandler);

    /// <summary>Opens a new dialog from a template, even if one of this name is open.</summary>
    public static T? Open<T>(NodeTemplate? template, string name, string? caption = null, Action? backHandler = null) where T : class
    {
        if (template is null || !IsValidInstance)
            return null;
        var instance = template.Instantiate(OVUISystem.Parent, name);
        instance.SetActive(true);
        if (instance.Get<T>() is not { } wanted || instance.Get<Dialog>() is not { } dialog)
        {
            Logger.Error($"{name} is no {typeof(T).Name}");
            instance.Destroy();
            return null;
        }
        dialog.Open(caption, backHandler);
        Instance!.m_openedList.Push(dialog);
        if (dialog.UsingStack)
            Instance.CoverBoxes(dialog);
        if (Network.HttpNetworkManager.LostMessage is { } lost)
        {
            // Only that message leads on, so nothing may lie over it.
            Instance.m_coveredBoxes.RemoveAll(covered => ReferenceEquals(covered.Box, lost));
            Instance.BringToFront(lost);
        }
        return wanted;
    }

    /// <summary>Loads the template from the UI bundle on first use and caches it.</summary>
    public NodeTemplate? GetDialogPrefab(string name)
    {
        if (m_storedPrefabs.TryGetValue(name, out var template))
            return template;
        AssetManager.Bundle? bundle = null;
        template = AssetManager.IsValidInstance
            ? AssetManager.Instance!.LoadAsset<NodeTemplate>(Bundle, name, out bundle)
            : Assets.Load<NodeTemplate>(new AssetName(Bundle, name.ToLowerInvariant()));
        if (template is null)
            return null;
        if (template.RootHas<Dialog>())
            return m_storedPrefabs[name] = template;
        Logger.Error($"{name} is no dialog");
        if (bundle is not null)
            AssetManager.Instance!.UnloadAsset(template, bundle);
        return null;
    }

    public static bool IsOpen(string name)
    {
        if (IsValidInstance)
            foreach (var dialog in Instance!.m_openedList)
                if (dialog.Alive() && string.Equals(dialog.Name, name, StringComparison.OrdinalIgnoreCase))
                    return true;
        return false;
    }

    /// <summary>The topmost open dialog of exactly this name.</summary>
    public Dialog? GetDialog(string name)
    {
        foreach (var dialog in m_openedList)
            if (dialog.Alive() && dialog.Name == name)
                return dialog;
        return null;
    }

    public bool IsOnTop(Dialog? dialog) => dialog is not null && ReferenceEquals(Front, dialog);

    public void Close(string name) => GetDialog(name)?.Close();

    public void RemoveFromOpenedTable(Dialog dialog) => m_openedList.Remove(dialog);

    // ---------- pages ----------

    /// <summary>Puts a page on top of the stack and hides the one below.</summary>
    public void AddToStack(Dialog dialog)
    {
        ShowTop(false);
        m_pagingStack.Push(dialog);
    }

    /// <summary>Shows or hides the top page. It stays hidden while an exclusive dialog is open.</summary>
    public void ShowCurStack(bool visible)
    {
        if (visible)
            foreach (var dialog in m_openedList)
                if (dialog.Alive() && dialog is { IsExclusive: true, IsClosing: false })
                    return;
        ShowTop(visible);
    }

    /// <summary>Removes a page from the stack. If it was on top, the page below shows again.</summary>
    public void RemoveFromStack(Dialog dialog)
    {
        var wasOnTop = ReferenceEquals(m_pagingStack.Peek(), dialog);
        if (m_pagingStack.Remove(dialog) && wasOnTop)
            ShowCurStack(true);
        if (m_coveredBoxes.Count > 0)
            ShowBoxesBelow(dialog);
    }

    private void ShowBoxesBelow(Dialog page)
    {
        foreach (var box in TakeCoveredBoxes(other => ReferenceEquals(other, page)))
            box.Reveal(true);
    }

    /// <summary>Whether all pages above this one may be left; without a page, all pages.</summary>
    public bool MayLeavePages(Dialog? page = null) =>
        m_pagingStack.TakeWhile(other => !ReferenceEquals(other, page)).All(other => !other.Alive() || other.IsClosing || other.MayLeave);

    /// <summary>Closes the pages above this one, and the boxes from which they were opened. Returns false, and closes nothing, while one of the pages may not be left.</summary>
    public bool ReturnTo(Dialog? page)
    {
        if (!MayLeavePages(page))
            return false;
        var above = m_pagingStack.TakeWhile(other => !ReferenceEquals(other, page)).ToList();
        foreach (var box in TakeCoveredBoxes(above.Contains))
            box.OrNull()?.Close();
        foreach (var other in above)
            other.OrNull()?.Close();
        return true;
    }

    /// <summary>Closes all pages in the same way.</summary>
    public bool ClearStack() => ReturnTo(null);

    private void CoverBoxes(Dialog page)
    {
        foreach (var box in m_openedList.Where(dialog => dialog.Alive() && dialog is { IsBox: true, IsClosing: false, Node.IsActive: true }).Reverse().ToList())
        {
            if (page.StaysBelowBoxes || LobbyNavigationDialog.IsTellingNews || box is WebViewDialog)
            {
                BringToFront(box);
                continue;
            }
            m_coveredBoxes.Add((page, box));
            box.Reveal(false);
        }
    }

    private List<Dialog> TakeCoveredBoxes(Predicate<Dialog> isPage)
    {
        var boxes = m_coveredBoxes.Where(covered => isPage(covered.Page)).Select(covered => covered.Box).ToList();
        m_coveredBoxes.RemoveAll(covered => isPage(covered.Page));
        return boxes;
    }

    private void BringToFront(Dialog box)
    {
        box.Reveal(true);
        m_openedList.Remove(box);
        m_openedList.Push(box);
        DialogDepths.PutOnTop(box);
    }

    private void ShowTop(bool visible)
    {
        while (m_pagingStack.Count > 0 && !m_pagingStack.Peek().Alive())
            m_pagingStack.Pop();
        m_pagingStack.Peek()?.Node.SetActive(visible);
    }

    // ---------- later ----------

    public void ReserveDialog(string dialogName) => m_reservedDialog = dialogName;

    /// <summary>Opens the dialog that another screen has reserved for the lobby, once.</summary>
    public bool OpenReservedDialog()
    {
        if (!IsReservedDialog)
            return false;
        var name = m_reservedDialog;
        m_reservedDialog = "";
        Open(name);
        return true;
    }

    // ---------- the back key ----------

    private Dialog? Front => m_openedList.FirstOrDefault(dialog => dialog.Alive());

    /// <summary>True while the topmost dialog is a box that the player cannot close, such as the search for an opponent, or a cover says what the game waits for.</summary>
    public bool IsBusy => WaitingDialog.Instance is not null || Front is { IsBox: true, CloseableWithBackKey: false };

    /// <summary>
    /// Switches the back key off while a page is not ready for it, and on again. There is one switch for all pages: one that is
    /// covered switches the key on before the page above it can switch it off.
    /// </summary>
    public static void AllowBackKey(bool allow)
    {
        if (IsValidInstance)
            Instance!.EnableBackProcess = allow;
    }

    /// <summary>What the back key would press or close that the player must have seen. Null when any press of it counts.</summary>
    public static Node? BackKeyTarget =>
        IsValidInstance && (Instance!.ModalDialog.OrNull() ?? Instance.Front) is { CloseableWithBackKey: true } top ? top.BackKeyTarget : null;

    /// <summary>Passes the back key to the dialog that comes first. Returns true if the key needs no further handling.</summary>
    public bool BackKeyProcessing()
    {
        if (!EnableBackProcess || ProgressDialog.IsVisible)
            return true;
        if (ModalDialog.Alive())
            return !ModalDialog.CloseableWithBackKey || ModalDialog.TryBackKey();
        if (Front is not { } top)
            return false;
        if (top.CloseableWithBackKey)
        {
            top.TryBackKey();
            return true;
        }
        return (SubSystemDialog.OrNull() ?? DefaultDialog.OrNull())?.TryBackKey() ?? false;
    }

    protected override void Initialize()
    {
        base.Initialize();
        EnableBackProcess = true;
    }

    protected override void Reset()
    {
        m_openedList.Clear();
        m_pagingStack.Clear();
        m_coveredBoxes.Clear();
        EnableBackProcess = true;
        base.Reset();
    }
}
