namespace OVMod.UI;

/// <summary>Somebody explains something, page by page.</summary>
public partial class CommonGuideDialog : Dialog
{
    public void SetMessage(string messageId) => NotBuilt.Yet();
}
