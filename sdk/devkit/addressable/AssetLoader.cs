namespace Tarvik.Devkit;

public enum AssetStatus
{
    None,
    Succeeded,
    Failed,
}

/// <summary>One load. Whoever holds it releases it once; from then on it is no longer valid.</summary>
public sealed class AssetHandle
{
    readonly TaskCompletionSource done = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public bool IsValid { get; private set; } = true;
    public AssetStatus Status { get; private set; }
    public object? Result { get; private set; }

    /// <summary>Ends when the load has, also badly.</summary>
    public Task Completion => done.Task;

    public void Release()
    {
        IsValid = false;
        Result = null;
    }

    internal void End(AssetStatus status, object? result)
    {
        (Status, Result) = (status, IsValid ? result : null);
        done.TrySetResult();
    }
}

/// <summary>An address that is set in data, not in code.</summary>
public sealed class AssetReference(string? runtimeKey)
{
    public string? RuntimeKey => runtimeKey;

    public bool RuntimeKeyIsValid => !string.IsNullOrWhiteSpace(runtimeKey);

    public AssetHandle Load<T>() where T : class => AssetLoader.Load<T>(runtimeKey!);
}

/// <summary>Loads what the game ships by its address. Any thread may ask; the work is done on the main thread.</summary>
public static class AssetLoader
{
    static readonly Func<string, Type, object?> shipped = LoadShipped;

    /// <summary>Where the things come from. A test's own source lasts for the run.</summary>
    internal static Func<string, Type, object?> Source { get; set; } = shipped;

    static AssetLoader() => App.Stopped += () => Source = shipped;

    public static AssetHandle Load<T>(string address) where T : class
    {
        var handle = new AssetHandle();
        MainThread.Post(() =>
        {
            try
            {
                object? thing = Source(address, typeof(T));
                handle.End(thing == null ? AssetStatus.Failed : AssetStatus.Succeeded, thing);
            }
            catch (Exception fault)
            {
                Log.Warn($"[assets] '{address}' can't be loaded: {fault.Message}");
                handle.End(AssetStatus.Failed, null);
            }
        });
        return handle;
    }

    static object? LoadShipped(string address, Type type) =>
        typeof(Resources).GetMethod(nameof(Resources.Load))!.MakeGenericMethod(type).Invoke(null, [address]);
}
