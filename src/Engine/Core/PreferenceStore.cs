using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace OVMod.Engine;

/// <summary>Key-value settings in one JSON file.</summary>
public sealed class PreferenceStore
{
    private static readonly JsonSerializerOptions s_layout = new() { WriteIndented = true };

    private readonly string? m_path;
    private readonly JsonObject m_values = [];
    private bool m_changed;

    /// <summary>Reads the settings from a file, or from the first copy that is whole. Without a path they are kept in memory only.</summary>
    public PreferenceStore(string? path = null, IEnumerable<string>? copies = null)
    {
        m_path = path;
        foreach (var file in (copies ?? []).Prepend(path).Where(File.Exists))
            try
            {
                // Read one by one, because a duplicate key must not make all settings unreadable; its last value counts.
                using var document = JsonDocument.Parse(File.ReadAllText(file!));
                foreach (var setting in document.RootElement.EnumerateObject())
                    m_values[setting.Name] = JsonNode.Parse(setting.Value.GetRawText());
                return;
            }
            catch (Exception e) when (e is JsonException or InvalidOperationException or IOException or UnauthorizedAccessException)
            {
                Log.Warning($"No settings in {file}: {e.Message}");
            }
    }

    public bool Has(string key) => m_values.ContainsKey(key);

    public int GetInt(string key, int otherwise = 0) => m_values[key] is JsonValue v && v.TryGetValue(out double n) ? (int)Math.Clamp(n, int.MinValue, int.MaxValue) : otherwise;
    public float GetFloat(string key, float otherwise = 0) => m_values[key] is JsonValue v && v.TryGetValue(out double n) ? (float)n : otherwise;
    public string GetString(string key, string otherwise = "") => m_values[key] is JsonValue v && v.TryGetValue(out string? text) ? text : otherwise;

    public void Set(string key, int value) => Put(key, JsonValue.Create((double)value));
    // Through text, so that 0.1f is saved as 0.1 and not as 0.10000000149.
    public void Set(string key, float value) => Put(key, JsonValue.Create(double.Parse(value.ToString(CultureInfo.InvariantCulture), CultureInfo.InvariantCulture)));
    public void Set(string key, string value) => Put(key, JsonValue.Create(value));

    public void Delete(string key) => m_changed |= m_values.Remove(key);

    public void Save()
    {
        if (!m_changed || m_path == null)
            return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(m_path))!);
            WholeFile.Write(m_path, m_values.ToJsonString(s_layout));
            m_changed = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Settings not saved: {e.Message}");
        }
    }

    private void Put(string key, JsonNode value)
    {
        m_values[key] = value;
        m_changed = true;
    }
}
