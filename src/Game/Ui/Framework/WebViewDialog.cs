namespace OVMod.UI;

/// <summary>A page of the web inside the game.</summary>
public partial class WebViewDialog : Dialog
{
    public void SetUrl(string caption, string? url, Action? closeCallback) => AddCloseCallback(closeCallback);

    public static string LocalAddress(string filePath) => filePath;
}
