/*
 * Runs a load up to three times and stores the first handle that succeeds in the shared cache
 * entry. Failed handles are released on the way, and a result of the wrong type ends the attempts
 * at once. It never counts users; callers do that after the task has finished.
 */
namespace Tarvik.Devkit;

/// <summary>One load with its further tries, for all who asked meanwhile.</summary>
static class AddressableLoadPipeline
{
    const int _MAX_RETRY_COUNT = 3;
    const int PauseMilliseconds = 100;

    /// <summary>The handle that is now kept; none when every try failed.</summary>
    public static async Task<AssetHandle?> LoadWithRetryAndCache<T>(AddressableAssetKey key, Func<AssetHandle> createLoad, string logLabel)
        where T : class
    {
        string type = typeof(T).Name;
        for (int attempt = 1; ; attempt++)
        {
            // Reset for each try. If createLoad throws, it stays null, the status reads
            // InvalidHandle, and the try counts as failed like any other.
            AssetHandle? handle = null;
            try
            {
                handle = createLoad();
                await handle.Completion.ConfigureAwait(false);
            }
            catch (Exception fault)
            {
                Log.Warn($"AddressableHelper > Ngoại lệ khi tải [{logLabel}] dưới dạng {type} (lần thử {attempt}/{_MAX_RETRY_COUNT}): {fault}");
            }

            if (handle is { IsValid: true, Status: AssetStatus.Succeeded })
                return Keep<T>(key, handle, logLabel);

            string status = handle is { IsValid: true } ? handle.Status.ToString() : "InvalidHandle";
            handle?.Release();
            if (attempt == _MAX_RETRY_COUNT)
            {
                Log.Warn($"AddressableHelper > Vượt quá giới hạn thử lại ({_MAX_RETRY_COUNT}) cho asset: {logLabel} dưới dạng {type} (trạng thái: {status})");
                return null;
            }
            Log.Warn($"AddressableHelper > Tải asset thất bại: {logLabel} dưới dạng {type} (lần thử {attempt}/{_MAX_RETRY_COUNT}, trạng thái: {status}). Đang thử lại...");
            // The pause grows with the attempt: 100 ms after the first, 200 ms after the second.
            // The third failure returns before reaching it.
            await Task.Delay(attempt * PauseMilliseconds).ConfigureAwait(false);
        }
    }

    static AssetHandle? Keep<T>(AddressableAssetKey key, AssetHandle handle, string logLabel) where T : class
    {
        // The load itself succeeded, so this isn't tried again; the handle is released and the
        // callers get null.
        if (handle.Result is not T || handle.Result is IAlive { Alive: false })
        {
            Log.Error($"AddressableHelper > Đã tải asset nhưng không thể ép kiểu sang {typeof(T).Name}. Path: {logLabel}");
            handle.Release();
            return null;
        }
        lock (AddressableStateCache.LockObject)
        {
            var entry = AddressableStateCache.GetOrCreateEntry(key, typeof(T));
            // An entry can still hold a valid handle from an earlier load, for example one whose
            // asset is no longer alive. It is released before being replaced, unless it is the
            // same handle, which would otherwise be stored after its release.
            if (entry.handle is { IsValid: true } && entry.handle != handle)
                entry.handle.Release();
            entry.handle = handle;
        }
        return handle;
    }
}
