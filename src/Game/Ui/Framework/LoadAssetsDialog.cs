namespace OVMod.UI;

/// <summary>Loads the reference tables and the bundles that stay open.</summary>
public partial class LoadAssetsDialog : Dialog
{
    public void Load(Action? callback) => NotBuilt.Yet();
}
