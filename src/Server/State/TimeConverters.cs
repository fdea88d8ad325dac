using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace OVMod.Server.State;

/// <summary>Saves a moment in the form of <see cref="ServerClock.Text"/>. Saves from before 28 December 2026 also have the ISO form, and empty texts.</summary>
internal sealed class MomentConverter : JsonConverter<DateTime>
{
    public override DateTime Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
        reader.GetString() is { Length: > 0 } text ? DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind) : default;

    public override void Write(Utf8JsonWriter writer, DateTime value, JsonSerializerOptions options) => writer.WriteStringValue(ServerClock.Text(value));
}

/// <summary>Saves a day. In saves from before 28 December 2026, it is the moment at which the day begins.</summary>
internal sealed class DayConverter : JsonConverter<DateOnly>
{
    private const string Form = "yyyy-MM-dd";

    public override DateOnly Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
        reader.GetString() is { Length: > 0 } text ? DateOnly.ParseExact(text.AsSpan(0, Math.Min(text.Length, Form.Length)), Form, CultureInfo.InvariantCulture) : default;

    public override void Write(Utf8JsonWriter writer, DateOnly value, JsonSerializerOptions options) =>
        writer.WriteStringValue(value.ToString(Form, CultureInfo.InvariantCulture));
}
