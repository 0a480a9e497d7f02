/*
 * Stores the resources of GameDataCore and brings them back as their own classes, which it looks
 * up by id in GameDataCoreRegistry.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvik.Services;

/// <summary>Resources by id as one object. The id tells the class; one that no class carries is dropped on reading.</summary>
public sealed class ResourcesConverter : JsonConverter
{
    /// <summary>
    /// Json.NET doesn't ask this for a converter named by an attribute on a member, as on
    /// GameDataCore.resources.
    /// </summary>
    public override bool CanConvert(Type objectType) => objectType.IsAssignableTo(typeof(IResource));

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        writer.WriteStartObject();
        foreach (var (id, resource) in value.As<Dictionary<string, AResource>>())
        {
            writer.WritePropertyName(id);
            serializer.Serialize(writer, resource);
        }
        writer.WriteEndObject();
    }

    public override object ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        var resources = new Dictionary<string, AResource>();
        // A stored null becomes an empty dictionary, so OnInit can still add to it.
        if (reader.TokenType == JsonToken.Null)
            return resources;
        foreach (var property in JObject.Load(reader).Properties())
        {
            // An id dropped here is also missing from the next save.
            if (GameDataCoreRegistry.Get(property.Name) is { } type)
                resources.PutIfNotNull(property.Name, (AResource?)property.Value.ToObject(type, serializer));
        }
        return resources;
    }
}
