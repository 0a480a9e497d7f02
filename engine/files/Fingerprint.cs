using System.Reflection;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Sums up what a thing was made from, so that the same isn't made twice in a process.</summary>
public struct Fingerprint
{
    const BindingFlags Own = BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic;

    HashCode hash;
    int length;

    public readonly (int Length, int Hash) Sum => (length, hash.ToHashCode());

    public void Add<T>(ReadOnlySpan<T> values) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(values);
        hash.AddBytes(bytes);
        length += bytes.Length;
    }

    /// <summary>All plain values that an object holds: whoever gives it another setting later need not think of this.</summary>
    public void AddSettings(object thing)
    {
        foreach (var field in thing.GetType().GetFields(Own | BindingFlags.Instance))
            Add(field.GetValue(thing));
    }

    /// <summary>The flags and numbers that all objects of a class go by, without those that only count.</summary>
    public void AddSwitches(Type type)
    {
        foreach (var field in type.GetFields(Own | BindingFlags.Static).Where(field => !field.IsDefined(typeof(LastsAttribute))))
        {
            if (field.GetValue(null) is bool or int or float)
                Add(field.GetValue(null));
        }
    }

    void Add(object? value)
    {
        if (value is int[] numbers)
            Add<int>(numbers);
        else if (value is float[] shares)
            Add<float>(shares);
        else
            hash.Add(value is string or ValueType ? value : value != null);
    }
}
