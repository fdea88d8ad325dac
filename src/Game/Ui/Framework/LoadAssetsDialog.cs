/*
 * Runs the loading steps in a chain: opening starts the tables, their success starts the bundles,
 * and the end of those closes the dialog and calls back. Both steps report to the same
 * LoadingPanel.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Loads the reference tables and then the bundles that stay open. What fails can be tried again.</summary>
public partial class LoadAssetsDialog : Dialog
{
    private LoadingPanel? m_loadingPanel;
    private Action? m_callback;

    /// <summary>
    /// Only stores the callback; loading starts in OnOpened.
    /// </summary>
    public void Load(Action? callback) => m_callback = callback;

    protected override void OnOpened()
    {
        base.OnOpened();
        LoadTables();
    }

    private void LoadTables()
    {
        // A failure asks the player and passes this same method as the retry, so the tables are
        // initialized again from the start.
        if (TableManager.Instance is { } tables)
            tables.Initialize(DataTableDef.s_tables, OnLoadingData, LoadBundles, _ => App.AskRetry("asset_failed_string", LoadTables));
    }

    private void LoadBundles()
    {
        // The bar still stands where the tables left it, so it goes back for the second step.
        OnLoadingData(0);
        if (AssetManager.Instance is { } assets)
            assets.LoadDefaultBundles(OnLoadingData, Finish);
        else
            Finish();
    }

    private void OnLoadingData(float progress) => m_loadingPanel.OrNull()?.SetProgress(progress);

    private void Finish()
    {
        // Taken out of the field before closing, so a second call of Finish could not run it
        // again.
        var callback = m_callback;
        m_callback = null;
        Close();
        callback?.Invoke();
    }
}

/// <summary>A word, a bar and a percentage.</summary>
public partial class LoadingPanel : Panel
{
    private Label? m_messageLabel, m_progressLabel;
    private ProgressBar? m_loadingSlider;

    public void SetProgress(float progress)
    {
        if (m_loadingSlider.Alive())
            m_loadingSlider.Value = progress;
        // The cast cuts off the fraction: 0.456 shows 45, and 100 appears only at a full 1.
        if (m_progressLabel.Alive())
            m_progressLabel.Text = Utils.Format("{0}", (int)(progress * 100));
    }

    public void SetMessage(string message)
    {
        if (m_messageLabel.Alive())
            m_messageLabel.Text = message;
    }
}
