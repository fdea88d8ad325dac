namespace OVMod.UI;

/// <summary>Shows a download of new files.</summary>
public partial class UpdateDialog : Dialog
{
    /// <summary>Loads a group of files (none: those that belong to no group) once the dialog stands, then closes and calls back.</summary>
    public void Download(string? group, Action? callback) => NotBuilt.Yet();
}
