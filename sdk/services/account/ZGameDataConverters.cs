/*
 * Turns records into JSON and back, choosing the class by the "__type" inside each record.
 * ZGameDataDictConverter handles the whole map and hands each value to ZGameDataConverter.Read,
 * which gets an object from ZGameDataRegistry and fills it. What the registry doesn't know comes
 * back as null and is left out of the map.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvik.Services;

/// <summary>Reads a record into the class that its "__type" names; an unknown one gives null.</summary>
public sealed class ZGameDataConverter : JsonConverter
{
    /// <summary>
    /// With false the serializer writes a record by its own rules and doesn't call WriteJson.
    /// </summary>
    public override bool CanWrite => false;

    public override bool CanConvert(Type objectType) => objectType.IsAssignableTo(typeof(ZGameData));

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer) =>
        Read(JToken.Load(reader), serializer);

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) =>
        throw new NotSupportedException("The serialiser writes a record by itself.");

    internal static ZGameData? Read(JToken token, JsonSerializer serializer)
    {
        if (token is not JObject json || !json.TryGetString(nameof(ZGameData.__type), out string? name))
            return null;
        var record = ZGameDataRegistry.Instance.GetGameDataInstance(name);
        // Populate fills an object that exists already, so the serializer doesn't come back to
        // this converter for the same record, and a field missing in the JSON keeps its default.
        if (record is not null)
            serializer.Populate(json.CreateReader(), record);
        return record;
    }
}

/// <summary>The map of records as one object. Records that are unknown, skipped or without a type name are left out, both ways.</summary>
public sealed class ZGameDataDictConverter : JsonConverter<Dictionary<string, ZGameData>>
{
    public override void WriteJson(JsonWriter writer, Dictionary<string, ZGameData>? value, JsonSerializer serializer)
    {
        writer.WriteStartObject();
        foreach (var (name, record) in value ?? [])
        {
            if (record is null || ZGameDataTypeAttribute.Of(record.GetType()) is not { Skip: false })
                continue;
            // Sets __type before writing, since a record made with new may still lack it, and Read
            // couldn't find its class then.
            record.NameItself();
            writer.WritePropertyName(name);
            serializer.Serialize(writer, record);
        }
        writer.WriteEndObject();
    }

    public override Dictionary<string, ZGameData>? ReadJson(
        JsonReader reader, Type objectType, Dictionary<string, ZGameData>? existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        // Null and {} differ for AccountManager: null keeps the device's records, an empty map
        // leaves only those with StaysWithoutServers.
        if (reader.TokenType == JsonToken.Null)
            return null;
        var records = new Dictionary<string, ZGameData>();
        foreach (var property in JObject.Load(reader).Properties())
            records.PutIfNotNull(property.Name, ZGameDataConverter.Read(property.Value, serializer));
        return records;
    }
}
