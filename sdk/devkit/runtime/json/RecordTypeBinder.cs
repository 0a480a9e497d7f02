using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Tarvik.Devkit;

/// <summary>
/// Files and servers choose what "$type" names, and making an object runs its code.
/// So it may name only our own records, plain values, and the common collections of those.
/// </summary>
sealed class RecordTypeBinder : DefaultSerializationBinder
{
    static readonly Type[] PlainValues =
        [typeof(object), typeof(string), typeof(decimal), typeof(DateTime), typeof(DateTimeOffset), typeof(TimeSpan), typeof(Guid)];

    static readonly Type[] Collections = [typeof(List<>), typeof(Dictionary<,>), typeof(HashSet<>), typeof(Nullable<>)];

    static readonly Type[] NoRecords =
        [typeof(Component), typeof(IMySingleton), typeof(IDisposable), typeof(IZFile), typeof(IMyAction), typeof(Delegate)];

    public override Type BindToType(string? assemblyName, string typeName)
    {
        var type = base.BindToType(assemblyName, typeName);
        return IsAllowed(type) ? type : throw new JsonSerializationException($"{typeName} is no record type.");
    }

    // What couldn't be read back is refused while it can still be told to the one who stores it.
    public override void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
    {
        if (!IsAllowed(serializedType))
            throw new JsonSerializationException($"{serializedType} is no record type.");
        base.BindToName(serializedType, out assemblyName, out typeName);
    }

    static bool IsAllowed(Type type)
    {
        if (type.IsArray)
            return IsAllowed(type.GetElementType()!);
        if (type.IsConstructedGenericType)
            return IsAllowed(type.GetGenericTypeDefinition()) && type.GenericTypeArguments.All(IsAllowed);
        if (type.IsPrimitive || PlainValues.Contains(type) || Collections.Contains(type))
            return true;
        return ZReflection.IsOurs(type) && !NoRecords.Any(type.IsAssignableTo);
    }
}
