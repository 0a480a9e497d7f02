using System.Collections.Concurrent;

namespace Tarvik.Ads;

/// <summary>
/// The way to the pool's plug-in. What it tells, on any thread, is heard on the main thread, when the queue is drained. A call that fails is
/// logged, and answers with nothing.
/// </summary>
static class DFPoolNative
{
    public const int FORMAT_INTERSTITIAL = 0;
    public const int FORMAT_REWARDED = 1;

    static readonly ConcurrentQueue<Action> _queue = new();
    static readonly Listener _listener = new();

    static DFPoolNative() => App.Stopped += () =>
    {
        _queue.Clear();
        (AdLoaded, AdFailed, AdPaid) = (null, null, null);
    };

    /// <summary>Handle, US dollars for one impression, source and response id.</summary>
    public static event Action<int, double, string, string>? AdLoaded;

    /// <summary>Handle, code, message and response id.</summary>
    public static event Action<int, int, string, string>? AdFailed;

    /// <summary>Slot, handle, millionths of the currency, that currency, precision and source.</summary>
    public static event Action<string, int, long, string, int, string>? AdPaid;

    public static bool IsSupported => AdNetworks.Pool != null;

    public static bool Init(bool debugLog, bool adValueInMicros) => Ask(pool => pool.Init(_listener, debugLog, adValueInMicros));

    /// <inheritdoc cref="IAdPoolPlugin.LoadAd"/>
    public static void LoadAd(int format, int handle, string adUnitId, double floorEcpmUsd, string? uaChannel, string? daysSinceInstall) =>
        Tell(pool => pool.LoadAd(format, handle, adUnitId, floorEcpmUsd, uaChannel ?? "", daysSinceInstall ?? ""));

    /// <inheritdoc cref="IAdPoolPlugin.BindSlot"/>
    public static bool BindSlot(string slotId, int handle) => Ask(pool => pool.BindSlot(slotId, handle));

    /// <inheritdoc cref="IAdPoolPlugin.RebindPending"/>
    public static bool RebindPending(string slotId, int handle) => Ask(pool => pool.RebindPending(slotId, handle));

    /// <inheritdoc cref="IAdPoolPlugin.ReleaseSlot"/>
    public static void ReleaseSlot(string slotId) => Tell(pool => pool.ReleaseSlot(slotId));

    public static void ClearSlot(string slotId) => Tell(pool => pool.ClearSlot(slotId));
    public static void DestroyAd(int handle) => Tell(pool => pool.DestroyAd(handle));
    public static PoolSlotState GetSlotState(string slotId) => Ask(pool => pool.GetSlotState(slotId));

    public static void Drain()
    {
        while (_queue.TryDequeue(out var action))
        {
            try
            {
                action();
            }
            catch (Exception fault)
            {
                Log.Error("[DFPool] a notice of the plug-in failed", fault);
            }
        }
    }

    static void Tell(Action<IAdPoolPlugin> call) => Ask(pool =>
    {
        call(pool);
        return true;
    });

    static T Ask<T>(Func<IAdPoolPlugin, T> call) where T : struct
    {
        try
        {
            return AdNetworks.Pool is { } pool ? call(pool) : default;
        }
        catch (Exception fault)
        {
            Log.Error("[DFPool] a call of the plug-in failed", fault);
            return default;
        }
    }

    sealed class Listener : IAdPoolListener
    {
        public void OnAdLoaded(int handle, double valueUsd, string source, string responseId) =>
            _queue.Enqueue(() => AdLoaded?.Invoke(handle, valueUsd, source, responseId));

        public void OnAdFailed(int handle, int code, string message, string responseId) =>
            _queue.Enqueue(() => AdFailed?.Invoke(handle, code, message, responseId));

        public void OnAdPaid(string slotId, int handle, long micros, string currency, int precision, string source) =>
            _queue.Enqueue(() => AdPaid?.Invoke(slotId, handle, micros, currency, precision, source));
    }
}
