using System.Collections.Concurrent;

namespace Engine;

/// <summary>
/// What was made of a file, for the next one with the same bytes; or of anything that has a fingerprint. Only runs for the rules alone keep anything: many of them follow one
/// another in a process, each with the same files, while a player has one run and needs the memory.
/// </summary>
/// <param name="most">With more than so many, it starts over.</param>
public sealed class Repeats<T>(int most) where T : class
{
    readonly ConcurrentDictionary<(int Length, int Hash), T> made = new();

    public T? Find(ReadOnlySpan<byte> file) => App.Unseen ? Find(PrintOf(file)) : null;

    public T? Find(Fingerprint source) => App.Unseen ? made.GetValueOrDefault(source.Sum) : null;

    public void Keep(ReadOnlySpan<byte> file, T thing)
    {
        if (App.Unseen)
            Keep(PrintOf(file), thing);
    }

    public void Keep(Fingerprint source, T thing)
    {
        if (!App.Unseen)
            return;
        if (made.Count >= most)
            made.Clear();
        made[source.Sum] = thing;
    }

    static Fingerprint PrintOf(ReadOnlySpan<byte> file)
    {
        var print = new Fingerprint();
        print.Add(file);
        return print;
    }
}
