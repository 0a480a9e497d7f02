namespace Tarvik.Devkit;

public static class GeneralExtensions
{
    /// <summary>A cast whose failure, null included, names both sides.</summary>
    public static T As<T>(this object? obj) =>
        obj is T value ? value : throw new InvalidCastException($"Value {obj} is not of type {typeof(T).Name}");
}

public static class ArrayExtension
{
    public static T[] Concat<T>(this T[] x, T[] y) => [.. x, .. y];

    public static T[] SubArray<T>(this T[] data, int index, int length) => data.AsSpan(index, length).ToArray();
}
