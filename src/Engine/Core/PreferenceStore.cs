using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace OVMod.Engine;

/// <summary>Key-value settings in one JSON file. Each save writes beside and renames, so a kill loses nothing.</summary>
public sealed class PreferenceStore
{
    private static readonly JsonSerializerOptions s_layout = new() { WriteIndented = true };

    private readonly string? _path;
    private readonly JsonObject _values = [];
    private bool _changed;

    /// <summary>Without a path the settings live in memory only.</summary>
    public PreferenceStore(string? path = null)
    {
        _path = path;
        if (path == null || !File.Exists(path)) return;
        try
        {
            if (JsonNode.Parse(File.ReadAllText(path)) is JsonObject read) _values = read;
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Settings start anew: {e.Message}");
        }
    }

    public bool Has(string key) => _values.ContainsKey(key);

    public int GetInt(string key, int otherwise = 0) => _values[key] is JsonValue v && v.TryGetValue(out double n) ? (int)Math.Clamp(n, int.MinValue, int.MaxValue) : otherwise;
    public float GetFloat(string key, float otherwise = 0) => _values[key] is JsonValue v && v.TryGetValue(out double n) ? (float)n : otherwise;
    public string GetString(string key, string otherwise = "") => _values[key] is JsonValue v && v.TryGetValue(out string? text) ? text : otherwise;

    public void Set(string key, int value) => Put(key, JsonValue.Create((double)value));
    public void Set(string key, float value) => Put(key, JsonValue.Create(double.Parse(value.ToString(CultureInfo.InvariantCulture), CultureInfo.InvariantCulture)));
    public void Set(string key, string value) => Put(key, JsonValue.Create(value));

    public void Delete(string key) => _changed |= _values.Remove(key);

    public void DeleteAll()
    {
        _changed |= _values.Count > 0;
        _values.Clear();
    }

    public void Save()
    {
        if (!_changed || _path == null) return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(_path))!);
            string beside = _path + ".new";
            File.WriteAllText(beside, _values.ToJsonString(s_layout));
            File.Move(beside, _path, true);
            _changed = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Settings not saved: {e.Message}");
        }
    }

    private void Put(string key, JsonNode value)
    {
        _values[key] = value;
        _changed = true;
    }
}
