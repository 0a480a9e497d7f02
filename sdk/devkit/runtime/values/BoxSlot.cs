using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Tarvik.Devkit;

/// <summary>A kept value that other threads read without a lock: they see the old one or the new one, never a mix. Null isn't kept.</summary>
sealed class BoxSlot<T>
{
    volatile StrongBox<T>? kept;

    public bool TryGet([MaybeNullWhen(false)] out T value)
    {
        var seen = kept;
        value = seen is null ? default : seen.Value;
        return seen is not null;
    }

    public T Keep(T value)
    {
        kept = value is null ? null : new(value);
        return value;
    }

    public void Clear() => kept = null;
}
