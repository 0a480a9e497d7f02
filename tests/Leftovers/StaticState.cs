using System.Collections;
using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Leftovers;

/// <summary>
/// What the static fields of our assemblies hold at one moment, down to the last value, each under its path. What <see cref="LastsAttribute"/>
/// marks is left out, and whatever was destroyed counts as null.
/// </summary>
public sealed class StaticState
{
    const BindingFlags Declared = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>The first token of the metadata table that lists, among others, each generic type as it is used.</summary>
    const int FirstTypeSpec = 0x1B000001;

    static readonly Assembly[] ours =
        [typeof(App).Assembly, typeof(Tarvik.ServiceLayer).Assembly, typeof(Velmora.MiniGames.MiniGames).Assembly, typeof(GameFlow).Assembly];

    /// <summary>Their content is no state: it is made on demand, or belongs to its keys.</summary>
    static readonly Type[] closed = [typeof(Lazy<>), typeof(ConditionalWeakTable<,>), typeof(ThreadLocal<>)];

    static readonly FieldInfo[] fields =
        [.. ours.SelectMany(TypesOf).Where(type => !IsMarked(type)).SelectMany(type => type.GetFields(BindingFlags.Static | Declared)).Where(MayChange)];

    readonly Dictionary<string, string> values = [];
    readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);

    StaticState()
    {
        foreach (var field in fields)
        {
            seen.Clear();
            Add($"{field.DeclaringType}.{NameOf(field)}", field.GetValue(null));
        }
    }

    /// <summary>Now, after every type's static constructor has run.</summary>
    public static StaticState Read()
    {
        foreach (var type in fields.Select(field => field.DeclaringType!).Distinct())
            RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        return new StaticState();
    }

    /// <summary>One line for each field that holds something else now, with the first of its differences.</summary>
    public List<string> ChangesTo(StaticState now) =>
    [
        .. from path in values.Keys.Union(now.values.Keys)
           let change = (Old: values.GetValueOrDefault(path, "nothing"), New: now.values.GetValueOrDefault(path, "nothing"))
           where change.Old != change.New
           group $"{path}: {change.Old} -> {change.New}" by path.Split(' ')[0] into changes
           orderby changes.Key
           select changes.Count() == 1 ? changes.First() : $"{changes.First()} (and {changes.Count() - 1} more)",
    ];

    static IEnumerable<Type> TypesOf(Assembly assembly)
    {
        var types = assembly.GetTypes().ToHashSet();
        for (int token = FirstTypeSpec; TypeAt(assembly.ManifestModule, token, out var type); token++)
        {
            if (type is { IsGenericType: true } && IsOurs(type))
                types.Add(type);
        }
        return types.Where(type => !type.ContainsGenericParameters && !type.IsDefined(typeof(CompilerGeneratedAttribute)));
    }

    /// <summary>False beyond the table's end. A type that depends on its place in the code is null.</summary>
    static bool TypeAt(Module module, int token, out Type? type)
    {
        type = null;
        try
        {
            type = module.ResolveType(token);
        }
        catch (ArgumentOutOfRangeException)
        {
            return false;
        }
        catch (ArgumentException)
        {
            // It names a parameter of a generic type or method.
        }
        return true;
    }

    static bool IsOurs(Type type) => ours.Contains(type.Assembly);
    static bool IsMarked(MemberInfo member) => member.IsDefined(typeof(LastsAttribute));
    static bool MayChange(FieldInfo field) => !field.IsLiteral && !IsMarked(field);

    /// <summary>A property's own field is called after it.</summary>
    static string NameOf(FieldInfo field) => field.Name is ['<', .. var name] ? name[..name.IndexOf('>')] : field.Name;

    void Add(string path, object? value)
    {
        values[path] = value switch
        {
            null or IAlive { Alive: false } => "null",
            Delegate called => string.Join(" + ", called.GetInvocationList().Select(each => $"{each.Method.DeclaringType}.{each.Method.Name}")),
            string or MemberInfo or Enum => $"\"{value}\"",
            _ when value.GetType().IsPrimitive => Convert.ToString(value, CultureInfo.InvariantCulture)!,
            _ => value.GetType().Name,
        };
        if (value is not (null or IAlive { Alive: false } or Delegate or string or MemberInfo or Enum) && !value.GetType().IsPrimitive)
            AddContent(path, value, value.GetType());
    }

    void AddContent(string path, object value, Type type)
    {
        if (IsMarked(type) || (type.IsGenericType && closed.Contains(type.GetGenericTypeDefinition())) || (!type.IsValueType && !seen.Add(value)))
            return;
        if (value is IDictionary table)
        {
            foreach (DictionaryEntry entry in table)
                Add($"{path} [{entry.Key}]", entry.Value);
        }
        else if (value is IEnumerable many && !IsOurs(type))
        {
            foreach (var (i, each) in many.Cast<object?>().Index())
                Add($"{path} [{i}]", each);
        }
        else
        {
            for (var from = type; from != null && (type.IsValueType || IsOurs(from)); from = from.BaseType)
            {
                foreach (var field in from.GetFields(BindingFlags.Instance | Declared).Where(MayChange))
                    Add($"{path} {NameOf(field)}", field.GetValue(value));
            }
        }
    }
}
