/*
 * Checks what is kept on the device: a one-line identity file, AES-encrypted texts, and marker
 * folders whose names pick the server. xUnit makes a new instance for each test, so the field
 * initialisers give it a temporary folder of its own and note the static data path. Dispose puts
 * that path back and then deletes the folder.
 */
using OVMod.Network;

namespace OVMod.Tests.Game.Net;

public sealed class DeviceIdentityTests : IDisposable
{
    private readonly DirectoryInfo m_folder = Directory.CreateTempSubdirectory("ovmod-device-");
    private readonly string m_before = App.DataPath;

    public void Dispose()
    {
        App.DataPath = m_before;
        m_folder.Delete(recursive: true);
    }

    [Fact]
    public void The_identity_file_lies_in_the_data_folder_and_gives_its_first_line()
    {
        App.DataPath = Path.Combine(m_folder.FullName, "data");
        var file = new CConfigFile("guid_config.txt");
        Assert.Null(file.ReadStringFromFile());
        file.WriteStringToFile(Guid.NewGuid().ToString());
        // This text is shorter than the 36 characters of the GUID, so leftovers would show if a
        // write did not replace the whole content.
        file.WriteStringToFile("short");
        Assert.Equal("short", file.ReadStringFromFile());
        Assert.Equal("short" + Environment.NewLine, File.ReadAllText(Path.Combine(App.DataPath, "guid_config.txt")));
    }

    [Fact]
    public void Texts_on_the_device_can_be_read_again_with_their_key()
    {
        const string Key = "0123456789abcdef0123456789abcdef";
        Assert.Equal("", OVSecurity.AESEncrypt256("", Key));
        Assert.Equal("", OVSecurity.AESDecrypt256(null, Key));
        // Made with: printf ä | openssl enc -aes-256-cbc -K (the key in hexadecimal) -iv (zeros) -base64
        Assert.Equal("ä", OVSecurity.AESDecrypt256("GHt08zP9sqLpgJvNl9OxFA==", Key));
        Assert.Equal("GHt08zP9sqLpgJvNl9OxFA==", OVSecurity.AESEncrypt256("ä", Key));
    }

    [Fact]
    public void Marker_folders_choose_the_servers()
    {
        HttpNetworkManager.MarkerFolder = m_folder.FullName;
        Assert.Equal(Common.EServerGate.pl_live, HttpNetworkManager.GetServer());
        m_folder.CreateSubdirectory("Pl_12");
        // Pl_12 matches no gate, so the choice stays at the default.
        Assert.Equal(Common.EServerGate.pl_live, HttpNetworkManager.GetServer());
        m_folder.CreateSubdirectory("PL_DEV");
        Assert.Equal(Common.EServerGate.pl_dev, HttpNetworkManager.GetServer());
        m_folder.CreateSubdirectory("pl_test");
        // PL_DEV still exists at this point, so pl_test takes precedence when both folders are
        // there.
        Assert.Equal(Common.EServerGate.pl_test, HttpNetworkManager.GetServer());
    }
}
