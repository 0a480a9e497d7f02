using System.Collections.Concurrent;

namespace Engine;

/// <summary>The interned name of a shader's input. A string turns into one by itself; keep it in a field to spare the look-up.</summary>
public readonly record struct PropertyId
{
    [Lasts(As.Cache)] static readonly ConcurrentDictionary<string, int> Numbers = new();
    [Lasts(As.Cache)] static readonly List<string> Names = [""];

    public PropertyId(string name) => Number = Numbers.GetOrAdd(name, Intern);

    public int Number { get; }

    public string Name
    {
        get
        {
            lock (Names)
                return Names[Number];
        }
    }

    public static implicit operator PropertyId(string name) => new(name);

    public override string ToString() => Name;

    static int Intern(string name)
    {
        lock (Names)
        {
            Names.Add(name);
            return Names.Count - 1;
        }
    }
}
