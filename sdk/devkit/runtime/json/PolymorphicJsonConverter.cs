using System.Collections.Concurrent;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Tarvik.Devkit;

/// <summary>Reads a value declared as an interface or abstract class into its only implementation among the scanned types.</summary>
public sealed class PolymorphicJsonConverter : JsonConverter
{
    public static readonly PolymorphicJsonConverter Instance = new();

    readonly ConcurrentDictionary<Type, SealedBox<Type>> virtualToConcrete = new();

    public override bool CanConvert(Type objectType) => objectType.IsAbstract && ConcreteOf(objectType).HasValue;

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return null;
        if (ConcreteOf(objectType).TryGetValue(out var concrete))
            return JObject.Load(reader).ToObject(concrete, serializer);
        throw new JsonSerializationException(
            $"Could not determine concrete type for interface/abstract '{objectType.Name}'. This might indicate that no suitable "
            + "concrete implementation was found or that an unexpected state occurred after CanConvert returned true.");
    }

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => serializer.Serialize(writer, value);

    SealedBox<Type> ConcreteOf(Type declared) => virtualToConcrete.GetOrAdd(declared, Search);

    static SealedBox<Type> Search(Type declared)
    {
        var found = ZReflection.Instance.GetConcreteTypes(declared).ToList();
        if (found.Count <= 1)
            return SealedBox.Of(found.FirstOrDefault());
        throw new InvalidOperationException(
            $"Too many concrete implementations found for '{declared.Name}': {string.Join(", ", found.Select(type => type.Name))}. "
            + "This converter requires exactly one concrete implementation for automatic detection. "
            + "Consider using a type discriminator in your JSON or a more specialized converter for this type.");
    }
}
