using System.Text.Json;

namespace OVMod;

/// <summary>
/// What differs from build to build: the file "build.json" beside the program.
/// </summary>
public sealed record BuildSettings
{
    private static readonly JsonSerializerOptions s_form = new(JsonSerializerDefaults.Web) { ReadCommentHandling = JsonCommentHandling.Skip };

    public static BuildSettings Current { get; set; } = Load(Path.Combine(AppContext.BaseDirectory, "build.json"));

    /// <summary>Base addresses of the configuration server. Each ends with "/"; an empty one means the game's own server.</summary>
    public string ConfigServer { get; init; } = "";
    public string ConfigServerTest { get; init; } = "";
    public string ConfigServerDev { get; init; } = "";

    /// <summary>The login server for <see cref="EServerGate.pl_12"/>.</summary>
    public string SessionServerDev { get; init; } = "";

    public ESTORE_TYPE Store { get; init; } = ESTORE_TYPE.STORE_TYPE_ONESTORE;
    public bool Debug { get; init; }

    /// <summary>The key, of 32 letters, that encrypts texts on this device.</summary>
    public string CipherKey { get; init; } = "";

    public static BuildSettings Load(string path)
    {
        if (!File.Exists(path))
            return new BuildSettings();
        try
        {
            return JsonSerializer.Deserialize<BuildSettings>(File.ReadAllText(path), s_form) ?? new BuildSettings();
        }
        catch (Exception e) when (e is JsonException or IOException)
        {
            Logger.Error($"{path}: {e.Message}");
            return new BuildSettings();
        }
    }
}
