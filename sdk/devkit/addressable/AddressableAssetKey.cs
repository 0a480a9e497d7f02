/*
 * Gives an asset one comparable identity, so that a path and a reference whose runtime key is the
 * same text lead to the same cache entry. Comparison is ordinal and thus case-sensitive.
 */
namespace Tarvik.Devkit;

/// <summary>What a thing is known by, whether it was asked for by its address or through a reference.</summary>
public readonly struct AddressableAssetKey(string? key) : IEquatable<AddressableAssetKey>
{
    readonly string? _key = key;

    public bool IsValid => !string.IsNullOrEmpty(_key);

    public static bool TryFromPath(string? path, out AddressableAssetKey key)
    {
        // Trimmed, so " a " and "a" are one key; null or blank text gives an invalid key and
        // false.
        key = new(string.IsNullOrWhiteSpace(path) ? null : path.Trim());
        return key.IsValid;
    }

    public static bool TryFromReference(AssetReference? reference, out AddressableAssetKey key)
    {
        key = new(reference is { RuntimeKeyIsValid: true } ? reference.RuntimeKey : null);
        return key.IsValid;
    }

    public bool Equals(AddressableAssetKey other) => string.Equals(_key, other._key, StringComparison.Ordinal);

    public override bool Equals(object? other) => other is AddressableAssetKey key && Equals(key);

    /// <summary>
    /// The default struct holds null, which hashes to 0 and equals any other key holding null.
    /// </summary>
    public override int GetHashCode() => _key?.GetHashCode() ?? 0;

    public override string ToString() => _key ?? "(invalid)";
}
