using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json;

namespace Tarvik.Devkit;

/// <summary>One value or nothing. It never holds null and never changes.</summary>
[JsonConverter(typeof(SealedBoxConverter))]
public readonly struct SealedBox<T> : IEquatable<SealedBox<T>>, ISealedBox
{
    /// <summary>The empty box.</summary>
    public static readonly SealedBox<T> Instance = default;

    readonly T? _val;

    internal SealedBox(T? value)
    {
        _val = value;
        HasValue = value is not null;
    }

    public bool HasValue { get; }
    public T Value => HasValue ? _val! : throw new InvalidOperationException("Box is empty");
    object? ISealedBox.Content => HasValue ? _val : null;

    public bool TryGetValue([MaybeNullWhen(false)] out T value)
    {
        value = _val;
        return HasValue;
    }

    public bool Equals(SealedBox<T> other) => HasValue == other.HasValue && EqualityComparer<T>.Default.Equals(_val, other._val);

    public override bool Equals(object? obj) => obj is SealedBox<T> other && Equals(other);

    public override int GetHashCode() => HashCode.Combine(_val, HasValue);

    public static bool operator ==(SealedBox<T> left, SealedBox<T> right) => left.Equals(right);

    public static bool operator !=(SealedBox<T> left, SealedBox<T> right) => !left.Equals(right);

    ISealedBox ISealedBox.With(object? content) => content is null ? Instance : new SealedBox<T>((T)content);
}

public static class SealedBox
{
    public static SealedBox<TG> Empty<TG>() => SealedBox<TG>.Instance;

    public static SealedBox<TG> Of<TG>(TG? t) => new(t);

    public static SealedBox<TG> OfNullable<TG>(TG? t) where TG : struct => t is { } value ? new(value) : default;

    public static SealedBox<TResult> Map<T, TResult>(this SealedBox<T> sealedBox, Func<T, TResult?> map)
    {
        ArgumentNullException.ThrowIfNull(map);
        return sealedBox.TryGetValue(out var value) ? new(map(value)) : default;
    }

    public static T? AsNullable<T>(this SealedBox<T> sealedBox) where T : struct => sealedBox.HasValue ? sealedBox.Value : null;

    public static T? OrNull<T>(this SealedBox<T> sealedBox) where T : class => sealedBox.HasValue ? sealedBox.Value : null;
}
