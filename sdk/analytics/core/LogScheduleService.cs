namespace Tarvik.Analytics;

/// <summary>Takes the records, and sends them in batches.</summary>
public sealed class LogScheduleService : MySingleton<LogScheduleService>
{
    /// <summary>For the next batch.</summary>
    public void Enqueue(IDataLog record) => ZBigDataHooks.RaiseLogEnqueued(record);

    public void EnqueueAll(IEnumerable<IDataLog> records) { }

    public void EnqueueAll(IEnumerable<DataWrapper> envelopes) { }

    /// <summary>At once; with a later batch when that fails.</summary>
    public void SendNow(IDataLog record) { }
}
