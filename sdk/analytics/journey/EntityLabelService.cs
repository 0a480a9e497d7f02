/*
 * Holds labels per entity in memory and in the data pool, and keeps each bundle within a byte
 * budget. Both public setters lead to the private Set, which differs only in the budget it is
 * given. Set and BundleFor take the same lock and reach a bundle through Restored, which loads it
 * from the pool at its first use.
 */
using System.Text;
using Newtonsoft.Json;

namespace Tarvik.Analytics;

/// <summary>Keeps a small bundle of labels for each level, across runs.</summary>
public sealed class EntityLabelService(IDataPool pool) : MySingleton<EntityLabelService>
{
    const string PERSIST_PREFIX = "Analytic_EntityLabels_";
    const int MAX_BUNDLE_BYTES = 256;

    /// <summary>Kept free of the game's labels, for the module's own.</summary>
    const int RESERVED_REGISTERED_BYTES = 48;

    readonly Dictionary<string, FieldMap> _bundles = [];
    readonly Lock _lock = new();

    /// <summary>
    /// The game's own labels are refused beyond 256 - 48 = 208 bytes for the whole bundle.
    /// </summary>
    public EntityLabelSet Set(LabelEntityKind kind, string? entityId, string? labelKey, object? value) =>
        Set(kind, entityId, labelKey, value, MAX_BUNDLE_BYTES - RESERVED_REGISTERED_BYTES);

    /// <summary>A label of the module's own, for which there is always room.</summary>
    public EntityLabelSet SetRegistered(LabelEntityKind kind, string? entityId, string? labelKey, object? value) =>
        Set(kind, entityId, labelKey, value, MAX_BUNDLE_BYTES);

    /// <summary>A copy; null when there are none.</summary>
    public FieldMap? BundleFor(LabelEntityKind kind, string? entityId)
    {
        if (string.IsNullOrEmpty(entityId))
            return null;
        // Copied under the lock, so the caller can change the result without touching the kept
        // bundle.
        lock (_lock)
            return Restored(StoreKey(kind, entityId)) is { Count: > 0 } bundle ? new(bundle) : null;
    }

    static string StoreKey(LabelEntityKind kind, string entityId) => $"{kind}_{entityId}";

    /// <summary>
    /// Counts the JSON with its quotes and braces, in UTF-8, so a letter outside ASCII costs more
    /// than one byte.
    /// </summary>
    static int MeasureBytes(FieldMap bundle) => bundle.Count == 0 ? 0 : Encoding.UTF8.GetByteCount(bundle.ToJson());

    EntityLabelSet Set(LabelEntityKind kind, string? entityId, string? labelKey, object? value, int budget)
    {
        if (string.IsNullOrEmpty(entityId) || string.IsNullOrEmpty(labelKey))
            return EntityLabelSet.BlankKey;
        string key = StoreKey(kind, entityId);
        lock (_lock)
        {
            var bundle = Restored(key);
            // The change is tried on a copy: if it proves too big, the kept bundle is still as it
            // was.
            var changed = new FieldMap(bundle);
            if (value is null)
                changed.Remove(labelKey);
            else
                changed[labelKey] = value;
            if (MeasureBytes(changed) > budget)
                return EntityLabelSet.BundleTooBig;
            _bundles[key] = changed;
            // An emptied bundle gives the pool null instead of an empty JSON object.
            pool.Compute<string>(PERSIST_PREFIX + key, _ => changed.Count > 0 ? changed.ToJson() : null);
            return EntityLabelSet.Ok;
        }
    }

    /// <summary>
    /// Call it with _lock held, as it may add to _bundles.
    /// </summary>
    FieldMap Restored(string key) => _bundles.TryGetValue(key, out var bundle) ? bundle : _bundles[key] = Stored(key);

    FieldMap Stored(string key)
    {
        try
        {
            return pool.GetOrDefault(PERSIST_PREFIX + key, "").JsonToObj<FieldMap>() ?? [];
        }
        catch (JsonException)
        {
            // Stored text that can't be parsed counts as no labels, and the next accepted Set
            // replaces it.
            return [];
        }
    }
}
