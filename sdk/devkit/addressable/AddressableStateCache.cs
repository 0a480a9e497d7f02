namespace Tarvik.Devkit;

/// <summary>
/// What is loaded, what is loading, and the one instance that each template's users share. Its callers hold <see cref="LockObject"/>.
/// </summary>
public static class AddressableStateCache
{
    static readonly Lock Lock = new();
    static readonly Dictionary<AddressableAssetKey, Dictionary<Type, CachedHandleEntry>> _operations = [];
    static readonly Dictionary<AddressableAssetKey, Dictionary<Type, Task<AssetHandle?>>> _loadingTasks = [];
    static readonly Dictionary<AddressableAssetKey, Node> _cachedInstances = [];

    static AddressableStateCache() => App.Stopped += () =>
    {
        lock (Lock)
        {
            _operations.Clear();
            _loadingTasks.Clear();
            _cachedInstances.Clear();
        }
    };

    public static Lock LockObject => Lock;

    public static CachedHandleEntry? TryGetEntry(AddressableAssetKey key, Type type) => _operations.GetValueOrDefault(key)?.GetValueOrDefault(type);

    public static CachedHandleEntry GetOrCreateEntry(AddressableAssetKey key, Type type)
    {
        if (TryGetEntry(key, type) is { } entry)
            return entry;
        return Of(_operations, key)[type] = new CachedHandleEntry();
    }

    public static Task<AssetHandle?>? TryGetLoadingTask(AddressableAssetKey key, Type type) =>
        _loadingTasks.GetValueOrDefault(key)?.GetValueOrDefault(type);

    public static void SetLoadingTask(AddressableAssetKey key, Type type, Task<AssetHandle?> task) => Of(_loadingTasks, key)[type] = task;

    public static void RemoveLoadingTask(AddressableAssetKey key, Type type)
    {
        if (_loadingTasks.TryGetValue(key, out var tasks) && tasks.Remove(type) && tasks.Count == 0)
            _loadingTasks.Remove(key);
    }

    public static Node? TryGetCachedInstance(AddressableAssetKey key)
    {
        if (!_cachedInstances.TryGetValue(key, out var instance) || instance.Alive)
            return instance;
        _cachedInstances.Remove(key);
        return null;
    }

    public static void SetCachedInstance(AddressableAssetKey key, Node? instance)
    {
        if (instance.Exists())
            _cachedInstances[key] = instance;
    }

    /// <summary>One user less: the handle that now nobody needs, and whether anything was known of the key.</summary>
    public static (AssetHandle? Handle, bool WasKnown) Release(AddressableAssetKey key, Type type)
    {
        if (!_operations.TryGetValue(key, out var entries))
            return (null, false);

        AssetHandle? unused = null;
        if (entries.TryGetValue(type, out var entry))
        {
            if (entry.refCount > 1)
            {
                entry.refCount--;
                return (null, true);
            }
            unused = entry.handle is { IsValid: true } ? entry.handle : null;
            entries.Remove(type);
            if (type == typeof(Node))
                _cachedInstances.Remove(key);
        }
        if (entries.Count == 0)
        {
            _operations.Remove(key);
            _cachedInstances.Remove(key);
        }
        return (unused, true);
    }

    public static void DebugLogState()
    {
        lock (Lock)
        {
            foreach (var (key, instance) in _cachedInstances)
                Log.Error($"AddressableStateCache Instance đã cache Key: {key} Value: {instance}");
            foreach (var (key, entries) in _operations)
            {
                int users = entries.Values.Sum(entry => Math.Max(entry.refCount, 0));
                Log.Error($"AddressableStateCache Thao tác Key: {key} Số type: {entries.Count} RefCount: {users}");
            }
        }
    }

    static Dictionary<Type, T> Of<T>(Dictionary<AddressableAssetKey, Dictionary<Type, T>> table, AddressableAssetKey key)
    {
        if (!table.TryGetValue(key, out var found))
            table[key] = found = [];
        return found;
    }

    public sealed class CachedHandleEntry
    {
        public AssetHandle? handle;
        public int refCount;
    }
}
