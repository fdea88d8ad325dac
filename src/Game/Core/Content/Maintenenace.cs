/*
 * Turns the JSON text of a notice into its three strings; broken JSON is logged and gives null, as
 * does the literal null.
 */
using System.Text.Json;

namespace OVMod;

/// <summary>The notice of coming maintenance.</summary>
public sealed class Maintenenace
{
    /// <summary>
    /// Without IncludeFields the serializer skips public fields, leaving them empty.
    /// </summary>
    private static readonly JsonSerializerOptions s_form = new() { IncludeFields = true };

    public string message = "", startDate = "", endDate = "";

    public static Maintenenace? Parse(string jsonText)
    {
        try
        {
            return JsonSerializer.Deserialize<Maintenenace>(jsonText, s_form);
        }
        catch (JsonException e)
        {
            Log.Error(e.Message);
            return null;
        }
    }
}
