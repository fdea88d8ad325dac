using System.Text.Json;
using OVMod.Engine.Content;

namespace OVMod.Data;

/// <summary>The bundle of the reference database and the key that opens it. The content builder writes them next to the program.</summary>
public sealed record DatabaseSettings(string Bundle, string Key)
{
    public const string SettingsBundle = "program/tables";
    public const string SettingsFile = "database.json";

    /// <summary>Reads the settings from a content folder; null when it has no database.</summary>
    public static DatabaseSettings? Read(ContentFolder? content) =>
        content is not null && content.TryRead($"{SettingsBundle}:{SettingsFile}", out var bytes)
            ? JsonSerializer.Deserialize<DatabaseSettings>(bytes.Span)
            : null;

    /// <summary>The name of the asset in a bundle, which is the last part of the bundle's name.</summary>
    public static string AssetOf(string bundle) => bundle[(bundle.LastIndexOf('/') + 1)..];
}
