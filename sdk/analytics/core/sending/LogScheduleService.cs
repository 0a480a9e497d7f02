using System.Diagnostics;
using Tarvik.Services.RemoteConfig;

namespace Tarvik.Analytics;

/// <summary>Takes the records, and sends them in batches: every few seconds, and when the app stops.</summary>
public sealed class LogScheduleService : MySingleton<LogScheduleService>, IInit, IConfigUpdatedReact
{
    static readonly TimeSpan FirstFlush = TimeSpan.FromSeconds(15);
    static readonly TimeSpan PatienceAtQuit = TimeSpan.FromSeconds(3);

    readonly LogSendService _sender;
    readonly IUnsentLogRepository _store;
    readonly IZAppInfoRepository _app;
    readonly AnalyticConfigService _config;
    readonly LogDecorService _decor;
    readonly UnsentFlush _flush;
    readonly MyLock _flushLock = new();
    readonly CancellationTokenSource _quitting = new();
    RepeatAction? _repeatAction;
    Thread? _stopFlush;

    public LogScheduleService(
        LogSendService sender, IUnsentLogRepository store, IZAppInfoRepository app, AnalyticConfigService config, LogDecorService decor)
    {
        (_sender, _store, _app, _config, _decor) = (sender, store, app, config, decor);
        _flush = new UnsentFlush(store, sender);
        App.Quitting += GiveSendingItsTime;
    }

    TimeSpan Period => TimeSpan.FromSeconds(Math.Max(1, _config.BatchLogSendSec));

    public Task Init(CancellationToken cancellationToken)
    {
        if (!DataPlatform.IsSet)
            return Task.CompletedTask;
        _repeatAction = new RepeatAction(() => TryFlush(), Period, FirstFlush);
        _repeatAction.Schedule();
        Task.Run(Prepare, cancellationToken);
        return Task.CompletedTask;
    }

    /// <summary>The run that is due keeps its time.</summary>
    public void OnConfigUpdated() => _repeatAction?.TimeSpan = Period;

    /// <summary>For the next batch. Without a data platform the record is completed all the same: a turn begins with its record.</summary>
    public void Enqueue(IDataLog record)
    {
        if (Wrapped(record) is not { } envelope)
            return;
        _store.Enqueue(envelope);
        ZBigDataHooks.RaiseLogEnqueued(record);
    }

    public void EnqueueAll(IEnumerable<IDataLog> records)
    {
        var queued = records.Select(record => (record, envelope: Wrapped(record))).Where(pair => pair.envelope is not null).ToList();
        if (queued.Count == 0)
            return;
        _store.EnqueueAll(queued.Select(pair => pair.envelope!));
        foreach (var (record, _) in queued)
            ZBigDataHooks.RaiseLogEnqueued(record);
    }

    /// <summary>Records of an earlier run. When it returns, they are on the disk.</summary>
    public void Restore(IEnumerable<DataWrapper> envelopes)
    {
        _store.EnqueueAll(envelopes);
        _store.Persist();
    }

    /// <summary>Has a worker put all that waits on the disk, for a record that can't be made again.</summary>
    public void PersistSoon()
    {
        if (DataPlatform.IsSet)
            Task.Run(_store.Persist);
    }

    /// <summary>At once; with a later batch when that fails.</summary>
    public void SendNow(IDataLog record)
    {
        if (Wrapped(record) is not { } envelope)
            return;
        ZBigDataHooks.RaiseLogEnqueued(record);
        Task.Run(async () =>
        {
            if (await _sender.Send(envelope, _quitting.Token).ConfigureAwait(false) != SendResult.Accepted)
                _store.Enqueue(envelope);
        });
    }

    /// <summary>Sends what waits. False when another thread is at it.</summary>
    public bool TryFlush()
    {
        if (!DataPlatform.IsSet)
            return true;
        if (!_flushLock.TryLock(out var key))
            return false;
        using (key)
        {
            try
            {
                _flush.Run(_quitting.Token).GetAwaiter().GetResult();
            }
            catch (Exception fault)
            {
                Log.ErrorOnce("[analytics] sending failed", fault);
            }
            return true;
        }
    }

    /// <summary>Sends what waits while the app stops. Nobody waits for it, unless the game quits.</summary>
    public void FlushAtStop()
    {
        if (!DataPlatform.IsSet)
            return;
        _stopFlush = new Thread(() => TryFlush()) { IsBackground = true, Name = "Analytics at stop", Priority = ThreadPriority.Highest };
        _stopFlush.Start();
    }

    /// <summary>Everything is on the disk by now. What isn't sent in time goes with the next run.</summary>
    void GiveSendingItsTime()
    {
        var watch = Stopwatch.StartNew();
        if (_stopFlush?.Join(PatienceAtQuit) != false
            && _flushLock.TryLock(out var key, (int)Math.Max(0, (PatienceAtQuit - watch.Elapsed).TotalMilliseconds)))
            key.Dispose();
        _quitting.Cancel();
    }

    /// <summary>Wraps a record that goes nowhere: no frame shall wait for the code that the first real one needs to be compiled.</summary>
    static void Prepare() => _ = new DataWrapper(new ZLevelLog(new LevelPassParamV2 { difficulty = "-", extraMeta = [] }), "", "");

    DataWrapper? Wrapped(IDataLog record)
    {
        if (record is PlainLog { IsSendable: false })
            return null;
        _decor.Decor(record);
        return DataPlatform.IsSet ? new DataWrapper(record, _app.PackageName, _app.Platform) : null;
    }
}
