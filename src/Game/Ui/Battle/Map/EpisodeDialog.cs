namespace OVMod.UI;

/// <summary>An episode's story.</summary>
public partial class EpisodeDialog : Dialog
{
    /// <summary>Title and description are text ids; contents name what must be downloaded first.</summary>
    public void SetInfo(string title, string desc, string contents) => NotBuilt.Yet();
}
