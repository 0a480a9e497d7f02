using System.Reflection;

namespace Velmora.Player;

/// <summary>Who keeps a field of <see cref="SaveData"/> beside the disk.</summary>
[Flags]
public enum By
{
    /// <summary>Nobody: it stays on this machine, and a fresh start clears it.</summary>
    DiskOnly = 0,

    /// <summary>The server, which brings it to the player's other machines.</summary>
    Server = 1,

    /// <summary>A fresh start: it is a choice, not progress.</summary>
    FreshStart = 2,
}

[AttributeUsage(AttributeTargets.Field)]
public sealed class KeptAttribute(By by) : Attribute
{
    public By By => by;

    /// <summary>A yes in the save stays one, whatever the server's copy says.</summary>
    public bool StaysTrue { get; init; }
}

/// <summary>Copies the fields of <see cref="SaveData"/> by their marks, to and from records that have fields of the same names.</summary>
public static class SaveMarks
{
    static readonly (FieldInfo Field, KeptAttribute Kept)[] all =
        [.. typeof(SaveData).GetFields(BindingFlags.Public | BindingFlags.Instance).Select(field => (field, MarkOf(field)))];

    public static IEnumerable<string> KeptBy(By by) => all.Where(each => each.Kept.By.HasFlag(by)).Select(each => each.Field.Name);

    /// <summary>Nothing in the copy is shared with the original. What that lacks gets its usual value.</summary>
    public static void Copy(By by, object from, object to)
    {
        var usual = new SaveData();
        foreach (var (field, kept) in all.Where(each => each.Kept.By.HasFlag(by)))
        {
            if (kept.StaysTrue && to is SaveData && field.GetValue(to) is true)
                continue;
            FieldOf(to, field.Name).SetValue(to, CopyOf(FieldOf(from, field.Name).GetValue(from) ?? field.GetValue(usual)));
        }
    }

    /// <summary>Gives what an old or damaged record lacks its usual value.</summary>
    public static void Complete(SaveData save)
    {
        var usual = new SaveData();
        foreach (var (field, _) in all.Where(each => each.Field.GetValue(save) == null))
            field.SetValue(save, field.GetValue(usual));
    }

    static KeptAttribute MarkOf(FieldInfo field) =>
        field.GetCustomAttribute<KeptAttribute>()
        ?? throw new InvalidOperationException($"SaveData.{field.Name} has no mark that says who keeps it");

    static FieldInfo FieldOf(object record, string name) =>
        record.GetType().GetField(name) ?? throw new InvalidOperationException($"{record.GetType().Name} has no field {name}");

    static object? CopyOf(object? value) => value switch
    {
        null or string or ValueType => value,
        List<string> words => new List<string>(words),
        Dictionary<string, string> words => new Dictionary<string, string>(words),
        Dictionary<string, int> numbers => new Dictionary<string, int>(numbers),
        Dictionary<string, JobRecord?> jobs => jobs.ToDictionary(
            entry => entry.Key, entry => new JobRecord { best = entry.Value?.best ?? 0, times = entry.Value?.times ?? 0 }),
        _ => throw new NotSupportedException($"no copy of a {value.GetType()} is known"),
    };
}
