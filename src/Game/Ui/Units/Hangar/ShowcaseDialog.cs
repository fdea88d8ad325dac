namespace OVMod.UI;

/// <summary>A page that has the screen to itself and one machine on the stand.</summary>
public abstract class ShowcaseDialog : Dialog
{
    private protected readonly Showcase m_showcase = new();

    protected override void OnEnable()
    {
        base.OnEnable();
        LobbyNavigationDialog.Show(false);
        m_showcase.SetVisible(true);
    }

    protected override void OnDisable()
    {
        m_showcase.SetVisible(false);
        LobbyNavigationDialog.Show(true);
        base.OnDisable();
    }

    /// <summary>The next page may need the stand at once.</summary>
    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        m_showcase.Clear();
    }

    protected override void OnDestroy()
    {
        m_showcase.Clear();
        base.OnDestroy();
    }
}
