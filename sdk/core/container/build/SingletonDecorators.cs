using System.Reflection;

namespace Tarvik.Core;

/// <summary>Finds the members of a service that carry <see cref="InjectAttribute"/>: fields first, then properties.</summary>
public static class SingletonDecorators
{
    const BindingFlags Members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    public static IEnumerable<ISingletonDecorateRequirement> Scan(
        Type scanType, IReadOnlyList<Type> consideringTypes, IReadOnlyList<ISingletonParamResolver> paramResolvers)
    {
        foreach (var field in scanType.GetFields(Members).Where(IsInjected))
            yield return new FieldDecorateRequirement(field, Resolve("field", field, field.FieldType));

        foreach (var property in scanType.GetProperties(Members).Where(IsInjected))
        {
            if (!property.CanWrite)
                throw new SingletonException($"Property {property.Name} of InjectAttribute {scanType.FullName} is not writable");
            yield return new PropertyDecorateRequirement(property, Resolve("property", property, property.PropertyType));
        }

        ISingletonParamRequirement Resolve(string kind, MemberInfo member, Type type) => paramResolvers.Resolve(
            type, new ParamContext(member), consideringTypes,
            $"Resolving {kind} {member.Name} of {member.DeclaringType!.Name} failed: type {type.Name}");
    }

    static bool IsInjected(MemberInfo member) => Attribute.IsDefined(member, typeof(InjectAttribute));
}
