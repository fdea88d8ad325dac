/*
 * Builds a version line for the label on the same object, once at start and again whenever the
 * device reports that it is initialized, since store or server may differ by then.
 */
using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod;

/// <summary>Writes version, store and server into its label.</summary>
public sealed class OVUIVersion : Component
{
    private string m_prefixString = "VER";

    public void OnUpdateVersion()
    {
        // Without a label there is nothing to write.
        if (Get<Label>() is not { } label)
            return;
        var store = App.StoreType switch
        {
            ESTORE_TYPE.STORE_TYPE_GOOGLE => "G",
            ESTORE_TYPE.STORE_TYPE_APPLE => "A",
            ESTORE_TYPE.STORE_TYPE_ONESTORE => "O",
            ESTORE_TYPE.STORE_TYPE_GALAXY => "S",
            _ => "",
        };
        var gate = HttpNetworkManager.GetServer() switch
        {
            EServerGate.pl_12 => " - 12",
            EServerGate.pl_dev => " - dev",
            EServerGate.pl_test => " - test",
            _ => "",
        };
        // With the Google store and the dev server, the line is "VER", the program version and "_G
        // - dev". An unlisted store leaves nothing after the underscore.
        label.Text = $"{m_prefixString} {AssetDownloader.ProgramVersion}_{store}{gate}";
    }

    protected override void OnCreate() => Bus.Listen(Message.DEVICE_INITIALIZED, OnUpdateVersion);

    protected override void OnStart() => OnUpdateVersion();
}
