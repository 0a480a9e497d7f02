using System.Collections;
using System.Reflection;

namespace Tarvik.UI;

/// <summary>Marks a plain settings object whose references to a template's parts follow into each copy of the template.</summary>
public interface ITemplateSettings
{
}

/// <summary>
/// Copies templates: what a component of the kit refers to inside its template is, in the copy, the copied thing. Collections that are not
/// public hold what happens while it runs, and begin empty.
/// </summary>
public static class Templates
{
    static readonly Dictionary<Type, FieldInfo[]> references = [];
    static readonly MethodInfo copyOf = typeof(object).GetMethod("MemberwiseClone", BindingFlags.Instance | BindingFlags.NonPublic)!;

    public static Node Clone(Node template, Node? parent = null) => template.Clone(parent, Connect);

    static void Connect(Component copy, IReadOnlyDictionary<IAlive, IAlive> became) => Follow(copy, became);

    static void Follow(object holder, IReadOnlyDictionary<IAlive, IAlive> became)
    {
        foreach (var field in ReferencesOf(holder.GetType()))
        {
            if (field.GetValue(holder) is not { } held)
                continue;
            object copied = IsState(field)
                ? Activator.CreateInstance(held.GetType())!
                : Copied(held, became);
            if (copied != held)
                field.SetValue(holder, copied);
        }
    }

    static object Copied(object held, IReadOnlyDictionary<IAlive, IAlive> became)
    {
        if (held is IAlive thing)
            return became.GetValueOrDefault(thing, thing);
        if (held is ITemplateSettings)
        {
            object settings = copyOf.Invoke(held, null)!;
            Follow(settings, became);
            return settings;
        }
        var list = (IList)copyOf.Invoke(held, null)!;
        if (!held.GetType().IsArray)
        {
            // A list's plain copy would share its array.
            list = (IList)Activator.CreateInstance(held.GetType())!;
            foreach (object? item in (IList)held)
                list.Add(item);
        }
        for (int i = 0; i < list.Count; i++)
        {
            if (list[i] is IAlive or ITemplateSettings)
                list[i] = Copied(list[i]!, became);
        }
        return list;
    }

    /// <summary>The engine's own components know what to do when they are copied.</summary>
    static FieldInfo[] ReferencesOf(Type type)
    {
        if (references.TryGetValue(type, out var known))
            return known;
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var found = new List<FieldInfo>();
        for (var at = type; at != null && at.Assembly != typeof(Node).Assembly && at != typeof(object); at = at.BaseType)
            found.AddRange(at.GetFields(own).Where(static field => CanRefer(field.FieldType) || IsState(field)));
        return references[type] = [.. found];
    }

    static bool IsState(FieldInfo field) => !field.IsPublic && field.FieldType.Namespace == typeof(List<>).Namespace
        && field.FieldType is { IsInterface: false, IsValueType: false };

    static bool CanRefer(Type type) => IsReference(type)
        || (type.IsArray && IsReference(type.GetElementType()!))
        || (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) && IsReference(type.GetGenericArguments()[0]));

    static bool IsReference(Type type) =>
        type == typeof(Node) || type.IsAssignableTo(typeof(Component)) || type.IsAssignableTo(typeof(ITemplateSettings));
}
