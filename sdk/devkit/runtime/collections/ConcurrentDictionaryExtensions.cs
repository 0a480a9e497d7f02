using System.Collections.Concurrent;

namespace Tarvik.Devkit;

public static class ConcurrentDictionaryExtensions
{
    /// <summary>
    /// Reads, changes and writes one key atomically; null stands for an absent key, both ways.
    /// The computation runs again when another thread got in between.
    /// </summary>
    public static TV? Compute<TK, TV>(this ConcurrentDictionary<TK, TV> dict, TK key, Func<TV?, TV?> computation)
        where TK : notnull where TV : class =>
        dict.ComputeBox(key, box => SealedBox.Of(computation(box.OrNull()))).OrNull();

    public static TV? Compute<TK, TV>(this ConcurrentDictionary<TK, TV> dict, TK key, Func<TV?, TV?> computation)
        where TK : notnull where TV : struct =>
        dict.ComputeBox(key, box => SealedBox.OfNullable(computation(box.AsNullable()))).AsNullable();

    public static TV GetOrDefault<TK, TV>(this ConcurrentDictionary<TK, TV> dict, TK key, TV orDefault) where TK : notnull =>
        dict.TryGetValue(key, out var stored) ? stored : orDefault;

    public static TV GetOrDefault<TK, TV>(this ConcurrentDictionary<TK, TV> dict, TK key, Func<TV> orDefault) where TK : notnull =>
        dict.TryGetValue(key, out var stored) ? stored : orDefault();

    static SealedBox<TV> ComputeBox<TK, TV>(this ConcurrentDictionary<TK, TV> dict, TK key, Func<SealedBox<TV>, SealedBox<TV>> computation)
        where TK : notnull
    {
        while (true)
        {
            bool present = dict.TryGetValue(key, out var seen);
            var result = ResultOf(computation, present ? SealedBox.Of(seen) : default);
            bool written = (present, result.HasValue) switch
            {
                (true, true) => dict.TryUpdate(key, result.Value, seen!),
                (true, false) => dict.TryRemove(KeyValuePair.Create(key, seen!)),
                (false, true) => dict.TryAdd(key, result.Value),
                (false, false) => true,
            };
            if (written)
                return result;
        }
    }

    static SealedBox<TV> ResultOf<TV>(Func<SealedBox<TV>, SealedBox<TV>> computation, SealedBox<TV> current)
    {
        try
        {
            return computation(current);
        }
        catch (ReturnNullException)
        {
            return default;
        }
    }
}
