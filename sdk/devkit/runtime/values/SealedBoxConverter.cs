using Newtonsoft.Json;

namespace Tarvik.Devkit;

/// <summary>A box whose content type isn't known to the code that handles it.</summary>
interface ISealedBox
{
    object? Content { get; }

    ISealedBox With(object? content);
}

/// <summary>Writes a box as <c>{"HasValue":true,"Value":5}</c>. Left to itself the serialiser reads every box back empty.</summary>
sealed class SealedBoxConverter : JsonConverter
{
    const string ValueName = "Value";

    public override bool CanConvert(Type objectType) => objectType.IsAssignableTo(typeof(ISealedBox));

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        object? content = ((ISealedBox)value!).Content;
        writer.WriteStartObject();
        writer.WritePropertyName("HasValue");
        writer.WriteValue(content is not null);
        if (content is not null)
        {
            writer.WritePropertyName(ValueName);
            serializer.Serialize(writer, content, value.GetType().GenericTypeArguments[0]);
        }
        writer.WriteEndObject();
    }

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        var boxType = Nullable.GetUnderlyingType(objectType) ?? objectType;
        var box = (ISealedBox)Activator.CreateInstance(boxType)!;
        if (reader.TokenType == JsonToken.Null)
            return boxType == objectType ? box : null;
        if (reader.TokenType != JsonToken.StartObject)
            throw new JsonSerializationException($"A box is an object, not {reader.TokenType}.");

        while (reader.Read() && reader.TokenType == JsonToken.PropertyName)
        {
            bool isContent = ValueName.Equals(reader.Value);
            reader.Read();
            if (isContent)
                box = box.With(serializer.Deserialize(reader, boxType.GenericTypeArguments[0]));
            else
                reader.Skip();
        }
        return box;
    }
}
