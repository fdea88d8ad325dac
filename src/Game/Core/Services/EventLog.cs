using System.Text;

namespace OVMod;

/// <summary>What would go to analytics services stays on this device: one line an event, in a file that starts anew when it is full.</summary>
public static class EventLog
{
    private const long LargestFile = 1 << 20;

    public static string FilePath => App.DataPath + "/events.log";

    public static void Write(string service, string name, IEnumerable<KeyValuePair<string, string>>? values = null)
    {
        var line = new StringBuilder($"{UCTime.ToString(DateTime.UtcNow)} {service} {name}");
        foreach (var (key, value) in values ?? [])
            line.Append($" {key}={value}");
        line.Replace('\n', ' ').Append('\n');
        try
        {
            if (AssetDownloader.GetFileLength(FilePath) > LargestFile)
                File.Delete(FilePath);
            File.AppendAllText(FilePath, line.ToString());
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning("Event not written: " + e.Message);
        }
    }
}
