/*
 * Runs two loading stages in a chain once the dialog has opened: tables first, then bundles, then
 * closing and the caller's callback. Both stages report to the same progress panel, and a failed
 * table stage offers to run again.
 */
using OVMod.Data;

namespace OVMod.UI;

/// <summary>Loads the reference tables and then the bundles that stay open. What fails can be tried again.</summary>
public class LoadAssetsDialog : Dialog
{
    private LoadingPanel? m_loadingPanel;
    private Action? m_callback;

    public void Load(Action? callback) => m_callback = callback;

    protected override void OnOpened()
    {
        base.OnOpened();
        LoadTables();
    }

    private void LoadTables()
    {
        if (TableManager.Instance is { } tables)
            tables.Initialize(DataTableDef.s_tables, OnLoadingData, LoadBundles, _ => App.AskRetry("asset_failed_string", LoadTables));
    }

    private void LoadBundles()
    {
        // The second stage fills the same bar from the start.
        OnLoadingData(0);
        if (AssetManager.Instance is { } assets)
            assets.LoadDefaultBundles(OnLoadingData, Finish);
        else
            Finish();
    }

    private void OnLoadingData(float progress)
    {
        Loop.Hurry();
        m_loadingPanel.OrNull()?.SetProgress(progress);
    }

    private void Finish()
    {
        // Cleared before it is called, so one Load gives at most one call, made after Close.
        var callback = m_callback;
        m_callback = null;
        Close();
        callback?.Invoke();
    }
}
