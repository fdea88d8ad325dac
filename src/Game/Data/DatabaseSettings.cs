using System.Text.Json;
using OVMod.Engine.Content;

namespace OVMod.Data;

/// <summary>Where the reference database lies and the key that opens it. The content builder leaves them beside the program.</summary>
public sealed record DatabaseSettings(string Bundle, string Key)
{
    public const string SettingsBundle = "program/tables";
    public const string SettingsFile = "database.json";

    /// <summary>The settings of some content; none when it holds no database.</summary>
    public static DatabaseSettings? Read(ContentFolder? content) =>
        content is not null && content.TryRead($"{SettingsBundle}:{SettingsFile}", out var bytes)
            ? JsonSerializer.Deserialize<DatabaseSettings>(bytes.Span)
            : null;

    /// <summary>A bundle's asset is named like the last part of the bundle's name.</summary>
    public static string AssetOf(string bundle) => bundle[(bundle.LastIndexOf('/') + 1)..];
}
