/*
 * Turns each event into a line of UTC time, service, name and key=value pairs. Disk errors end in
 * a warning, so the caller goes on.
 */
using System.Text;

namespace OVMod;

/// <summary>Writes analytics events to a file on this device, one per line. A full file is started anew.</summary>
public static class EventLog
{
    private const long LargestFile = 1 << 20;

    public static string FilePath => App.DataPath + "/events.log";

    public static void Write(string service, string name, IEnumerable<KeyValuePair<string, string>>? values = null)
    {
        var line = new StringBuilder($"{UCTime.ToString(DateTime.UtcNow)} {service} {name}");
        foreach (var (key, value) in values ?? [])
            line.Append($" {key}={value}");
        // Line breaks within values become spaces, keeping one event on one line.
        line.Replace('\n', ' ').Append('\n');
        try
        {
            // Checked before appending, so the last line may carry the file past 1,048,576 bytes.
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
