using System.Text.Json;
using System.Text.Json.Serialization;

namespace Willowgate;

/// <summary>How the files of the web services are read: null counts as an empty text, and a number may be written as a text.</summary>
static class ServiceJson
{
    static readonly JsonSerializerOptions s_options =
        new() { Converters = { new NullAsEmpty() }, NumberHandling = JsonNumberHandling.AllowReadingFromString };

    /// <summary>Null when the text cannot be read as a `T`.</summary>
    public static T? Read<T>(string text) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(text, s_options);
        }
        catch (JsonException e)
        {
            // Its own message may quote the rest of the text, which can hold a key.
            Log.Warn($"No {typeof(T).Name}: line {e.LineNumber + 1} cannot be read, at {e.Path}");
            return null;
        }
    }

    sealed class NullAsEmpty : JsonConverter<string>
    {
        public override bool HandleNull => true;
        public override string Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.GetString() ?? "";
        public override void Write(Utf8JsonWriter writer, string value, JsonSerializerOptions options) => writer.WriteStringValue(value);
    }
}
