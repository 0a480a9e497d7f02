/*
 * Loads assets and counts their users, with all shared state in AddressableStateCache under its
 * LockObject. A load first tries the kept entry, then joins a running load of the same key and
 * type or starts one, and takes its count only once the asset is there. Preloading takes the same
 * path without counting. The prefab methods load the template as a Node, then clone it or hand out
 * the shared instance. Each successful load has to be paired with a release for the same key and
 * type.
 */
using System.Runtime.CompilerServices;

namespace Tarvik.Devkit;

/// <summary>
/// Things by address, counted: each load wants a release, and the last one lets go. Loads of the same thing at the same time are one. A
/// load that fails gives none, after three tries.
/// </summary>
public static class AddressableHelper
{
    public static Task<T?> Load<T>(string? path) where T : class => ByPath<T>(path, "Load");

    public static Task<Node?> Load(string? path) => Load<Node>(path);

    public static Task<T?> LoadByReference<T>(AssetReference? reference) where T : class => ByReference<T>(reference, "LoadByReference");

    public static Task<Node?> LoadByReference(AssetReference? reference) => LoadByReference<Node>(reference);

    public static Task<T?> LoadDataAsset<T>(string? path) where T : class => Load<T>(path);

    public static Task<T?> LoadDataAssetByReference<T>(AssetReference? reference) where T : class => LoadByReference<T>(reference);

    /// <summary>Doesn't count as a user.</summary>
    public static void PreloadPrefab(string? path) => Preload<Node>(path);

    /// <inheritdoc cref="PreloadPrefab"/>
    public static void PreloadPrefabByReference(AssetReference? reference) => PreloadReferred<Node>(reference);

    /// <inheritdoc cref="PreloadPrefab"/>
    public static void PreloadDataAsset<T>(string? path) where T : class => Preload<T>(path);

    /// <inheritdoc cref="PreloadPrefab"/>
    public static void PreloadDataAssetByReference<T>(AssetReference? reference) where T : class => PreloadReferred<T>(reference);

    /// <summary>An instance of a template; unless told otherwise, the one that all callers share.</summary>
    public static Task<T?> LoadPrefab<T>(string? path, Node? parent = null, bool reuseCachedInstance = true) where T : Component
    {
        if (!IsPath(path, out var key, "LoadPrefab"))
            return Task.FromResult<T?>(null);
        // This load counts as one user of the Node template, also when the shared instance is
        // returned. The matching call is therefore Release(path), not Release<T>(path) with the
        // component type.
        return Instance<T>(key, Load(path), path!, parent, reuseCachedInstance);
    }

    /// <inheritdoc cref="LoadPrefab"/>
    public static Task<T?> LoadPrefabByReference<T>(AssetReference? reference, Node? parent = null, bool reuseCachedInstance = true)
        where T : Component
    {
        if (!IsReference(reference, out var key, "LoadPrefabByReference"))
            return Task.FromResult<T?>(null);
        return Instance<T>(key, LoadByReference(reference), key.ToString(), parent, reuseCachedInstance);
    }

    /// <summary>
    /// T must be the type used for loading, because entries are kept by key and type together.
    /// </summary>
    public static void Release<T>(string? path) where T : class
    {
        if (AddressableAssetKey.TryFromPath(path, out var key))
            ReleaseCore<T>(key);
        else
            Log.Warn("AddressableHelper > Release được gọi với path null/rỗng.");
    }

    public static void Release(string? path) => Release<Node>(path);

    public static void ReleaseByReference<T>(AssetReference? reference) where T : class
    {
        if (AddressableAssetKey.TryFromReference(reference, out var key))
            ReleaseCore<T>(key);
        else
            Log.Warn("AddressableHelper > ReleaseByReference được gọi với reference null hoặc không hợp lệ.");
    }

    public static void ReleaseByReference(AssetReference? reference) => ReleaseByReference<Node>(reference);

    static bool IsPath(string? path, out AddressableAssetKey key, string operation)
    {
        if (AddressableAssetKey.TryFromPath(path, out key))
            return true;
        Log.Error($"AddressableHelper > {operation} được gọi với path null/rỗng.");
        return false;
    }

    static bool IsReference(AssetReference? reference, out AddressableAssetKey key, string operation)
    {
        if (AddressableAssetKey.TryFromReference(reference, out key))
            return true;
        Log.Error($"AddressableHelper > {operation} được gọi với reference null hoặc không hợp lệ.");
        return false;
    }

    static Task<T?> ByPath<T>(string? path, string operation) where T : class =>
        IsPath(path, out var key, operation) ? LoadCore<T>(key, () => AssetLoader.Load<T>(path!), path!) : Task.FromResult<T?>(null);

    static Task<T?> ByReference<T>(AssetReference? reference, string operation) where T : class =>
        IsReference(reference, out var key, operation) ? LoadCore<T>(key, reference!.Load<T>, key.ToString()) : Task.FromResult<T?>(null);

    /// <summary>
    /// CallerMemberName fills in the public method that called, such as PreloadPrefab, so the error
    /// names what the user wrote.
    /// </summary>
    static void Preload<T>(string? path, [CallerMemberName] string operation = "") where T : class
    {
        if (IsPath(path, out var key, operation))
            PreloadCore<T>(key, () => AssetLoader.Load<T>(path!), path!);
    }

    static void PreloadReferred<T>(AssetReference? reference, [CallerMemberName] string operation = "") where T : class
    {
        if (IsReference(reference, out var key, operation))
            PreloadCore<T>(key, reference!.Load<T>, key.ToString());
    }

    /// <summary>
    /// Returns null when the load failed or the asset can't be used; no user is counted then, so
    /// there is nothing to release.
    /// </summary>
    static async Task<T?> LoadCore<T>(AddressableAssetKey key, Func<AssetHandle> loadFunc, string logLabel) where T : class
    {
        Task<AssetHandle?> loading;
        lock (AddressableStateCache.LockObject)
        {
            if (Use<T>(key) is { } here)
                return here;
            // Looking up and starting happen under one lock, so two callers can't both start. If A
            // and B ask for the same asset, A starts the load, B gets A's task, and each adds its
            // own user afterwards, two in all.
            loading = AddressableStateCache.TryGetLoadingTask(key, typeof(T)) ?? StartLoading<T>(key, loadFunc, logLabel);
        }
        // Awaited outside the lock, which the pipeline itself needs in order to store the handle.
        if (await loading is null)
            return null;
        lock (AddressableStateCache.LockObject)
            return Use<T>(key);
    }

    /// <summary>
    /// Nobody awaits the task started here; the pipeline logs its failures. With a usable handle or
    /// a running load there is nothing to do.
    /// </summary>
    static void PreloadCore<T>(AddressableAssetKey key, Func<AssetHandle> loadFunc, string logLabel) where T : class
    {
        lock (AddressableStateCache.LockObject)
        {
            bool isHere = AddressableStateCache.TryGetEntry(key, typeof(T))?.handle is { IsValid: true, Status: AssetStatus.Succeeded };
            if (!isHere && AddressableStateCache.TryGetLoadingTask(key, typeof(T)) == null)
                StartLoading<T>(key, loadFunc, logLabel);
        }
    }

    static Task<AssetHandle?> StartLoading<T>(AddressableAssetKey key, Func<AssetHandle> loadFunc, string logLabel) where T : class
    {
        // On a worker: the caller holds the lock, and the load may end at once.
        var task = Task.Run(async () =>
        {
            try
            {
                return await AddressableLoadPipeline.LoadWithRetryAndCache<T>(key, loadFunc, logLabel).ConfigureAwait(false);
            }
            finally
            {
                // A finished load that stayed here would answer for all later ones.
                lock (AddressableStateCache.LockObject)
                    AddressableStateCache.RemoveLoadingTask(key, typeof(T));
            }
        });
        // Stored while the caller still holds the lock. The finally block above waits for that
        // lock, so it can't remove the task before it is stored, however quickly the load ends.
        // The pipeline keeps the handle before the task is removed, so a successful load is found
        // as one or the other.
        AddressableStateCache.SetLoadingTask(key, typeof(T), task);
        return task;
    }

    /// <summary>The loaded thing, with one user more.</summary>
    static T? Use<T>(AddressableAssetKey key) where T : class
    {
        var entry = AddressableStateCache.TryGetEntry(key, typeof(T));
        // The caller must hold the lock. The count goes up only if the handle is valid and
        // succeeded, the result is a T, and an IAlive result is still alive; otherwise the entry
        // is left untouched.
        if (entry?.handle is not { IsValid: true, Status: AssetStatus.Succeeded, Result: T thing } || thing is IAlive { Alive: false })
            return null;
        entry.refCount++;
        return thing;
    }

    static async Task<T?> Instance<T>(AddressableAssetKey key, Task<Node?> loading, string logLabel, Node? parent, bool reuseCachedInstance)
        where T : Component
    {
        if (await loading is not { } template)
            return null;
        // Each call makes a clone of its own, and the cached instance is neither read nor
        // replaced.
        if (!reuseCachedInstance)
            return Part(template.Clone(parent), "Prefab đã instantiate");
        lock (AddressableStateCache.LockObject)
        {
            // Lookup, cloning and storing share one lock, so simultaneous callers get the same
            // node. The cache key has no component type, so requests for different components
            // share it too. A parent passed here is ignored once the instance exists; it stays
            // where the first caller put it.
            if (AddressableStateCache.TryGetCachedInstance(key) is { } shared)
                return Part(shared, "Instance đã cache");
            var made = template.Clone(parent);
            AddressableStateCache.SetCachedInstance(key, made);
            return Part(made, "Prefab đã instantiate");
        }

        // A missing component gives null with a warning, but the user counted by the load remains
        // and still wants its release.
        T? Part(Node instance, string what)
        {
            var part = instance.Get<T>();
            if (part == null)
                Log.Warn($"AddressableHelper > {what} [{logLabel}] thiếu component {typeof(T).Name}.");
            return part;
        }
    }

    static void ReleaseCore<T>(AddressableAssetKey key) where T : class
    {
        AssetHandle? unused;
        bool wasKnown;
        lock (AddressableStateCache.LockObject)
            (unused, wasKnown) = AddressableStateCache.Release(key, typeof(T));
        // The cache decides under the lock whether a handle has to go; letting go happens outside
        // it, so the lock isn't held during that work.
        unused?.Release();
        if (!wasKnown)
            Log.Warn($"AddressableHelper > Asset không tìm thấy hoặc đã được release: {key}");
    }
}
