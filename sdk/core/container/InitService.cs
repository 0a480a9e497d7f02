using System.Collections.Concurrent;

namespace Tarvik.Core;

/// <summary>Builds the container and starts its services, one at a time, each after those that it needs.</summary>
public static class InitService
{
    static readonly TimeSpan TimeLimit = TimeSpan.FromSeconds(30);
    static readonly ConcurrentDictionary<Type, ExecState> states = new();
    static readonly AtomicRef<bool> triggered = new();
    static volatile ExecState allInitState;

    static InitService() => App.Stopped += Forget;

    /// <summary>It ends <see cref="ExecState.Succeed"/> also when single services failed: ask <see cref="InitState"/> about those.</summary>
    public static ExecState AllInitState => allInitState;

    public static ExecState InitState(IInit service) => states.GetOrAdd(service.GetType(), ExecState.NotStarted);

    /// <summary>The start-up hook. The ready-listeners are told now; the first <see cref="IInit"/> runs in the next frame.</summary>
    public static void Init()
    {
        if (!triggered.CompareAndSet(false, true))
            return;
        if (App.Running)
            MainGameObj.DoTask(CallInit);
        foreach (var info in MySingletonService.InfosOf<ISingletonServiceReady>())
            TellReady(info);
    }

    static async Task CallInit()
    {
        var timer = new Devkit.Timer();
        var hostGone = MainGameObj.Instance.DestroyToken;
        allInitState = ExecState.Processing;
        var services = MySingletonService.InfosOf<IInit>();
        await Task.Yield();

        foreach (var info in services)
        {
            if (info.TryInstance() is IInit service)
                await Start(service, hostGone);
            else
                states[info.Factory.InstanceType] = ExecState.Failed;
        }
        allInitState = ExecState.Succeed;
        SingletonLogger.Instance.Info(timer.LogTotal("Starting the services"));
    }

    // The time limit only cancels the token: a service that ignores it holds back all the others.
    static async Task Start(IInit service, CancellationToken hostGone)
    {
        var type = service.GetType();
        states[type] = ExecState.Processing;
        using var timeOut = new CancellationTokenSource(TimeLimit, MyTime.Source);
        using var either = CancellationTokenSource.CreateLinkedTokenSource(timeOut.Token, hostGone);
        try
        {
            await service.Init(either.Token);
            states[type] = ExecState.Succeed;
        }
        catch (Exception error) when (error is not OperationCanceledException || !hostGone.IsCancellationRequested)
        {
            states[type] = ExecState.Failed;
            string reason = timeOut.IsCancellationRequested ? $"no answer in {TimeLimit.TotalSeconds} s" : error.Message;
            Log.Warn($"[services] {type.Name} did not start, the others go on: {reason}");
        }
    }

    static void TellReady(FactoryInfo info)
    {
        try
        {
            (info.TryInstance() as ISingletonServiceReady)?.OnSingletonServiceReady();
        }
        catch (Exception error)
        {
            Log.Error($"[services] {info.Factory.InstanceType.Name} failed when the container was ready", error);
        }
    }

    static void Forget()
    {
        states.Clear();
        triggered.Value = false;
        allInitState = ExecState.NotStarted;
    }
}
