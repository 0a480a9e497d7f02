using System.Collections.Concurrent;

namespace Engine;

/// <summary>
/// What was made of a file, for the next one with the same bytes. Only runs for the rules alone keep anything: many of them follow one
/// another in a process, each with the same files, while a player has one run and needs the memory.
/// </summary>
/// <param name="most">With more than so many, it starts over.</param>
public sealed class Repeats<T>(int most) where T : class
{
    readonly ConcurrentDictionary<(int Length, int Hash), T> made = new();

    public T? Find(ReadOnlySpan<byte> file) => App.Unseen ? made.GetValueOrDefault(KeyOf(file)) : null;

    public void Keep(ReadOnlySpan<byte> file, T thing)
    {
        if (!App.Unseen)
            return;
        if (made.Count >= most)
            made.Clear();
        made[KeyOf(file)] = thing;
    }

    static (int, int) KeyOf(ReadOnlySpan<byte> file)
    {
        var hash = new HashCode();
        hash.AddBytes(file);
        return (file.Length, hash.ToHashCode());
    }
}
