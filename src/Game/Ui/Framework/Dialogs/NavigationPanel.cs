using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The bar of a page, with its title and the back button.</summary>
public class NavigationPanel : Panel
{
    private const int DepthAbovePage = 10;

    private Label? m_labelCaption;
    private Action? m_backCallback;

    public void SetInfo(string? caption, UiPanel? basePanel, Action? backCallback)
    {
        StayAbove(basePanel);
        m_backCallback = backCallback;
        if (!string.IsNullOrEmpty(caption))
            SetCaption(TextTable.Localization(caption));
    }

    public void SetCaption(string caption) => m_labelCaption.Print(caption);

    public void OnBack() => m_backCallback?.Invoke();

    public void SetBackCall(Action? backCallback) => m_backCallback = backCallback;

    internal void StayAbove(UiPanel? basePanel)
    {
        if (Get<UiPanel>() is { } own && basePanel.Alive())
            own.Depth = basePanel.Depth + DepthAbovePage;
    }
}

/// <summary>Folds the lobby's bar while its page is open.</summary>
public sealed class LobbyNavigationHelper : Component
{
    private bool m_befStatus;

    public void OnOpen() => m_befStatus = LobbyNavigationDialog.Inactivate();

    public void OnClose()
    {
        if (m_befStatus)
            LobbyNavigationDialog.Activate();
        m_befStatus = false;
    }
}

/// <summary>Hides the lobby's bar while its page is shown.</summary>
public sealed class LobbyNavigationHider : Component
{
    protected override void OnEnable() => LobbyNavigationDialog.Show(false);

    protected override void OnDisable() => LobbyNavigationDialog.Show(true);
}
