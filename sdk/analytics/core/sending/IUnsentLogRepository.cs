namespace Tarvik.Analytics;

/// <summary>Where records wait until the platform has them. Two equal envelopes are still two.</summary>
public interface IUnsentLogRepository : IMySingleton, ITerminal, IPioneer
{
    void Enqueue(DataWrapper envelope);

    void EnqueueAll(IEnumerable<DataWrapper> envelopes);

    /// <summary>True when any was there.</summary>
    bool RemoveAll(IEnumerable<DataWrapper> envelopes);

    /// <summary>The oldest ones, which stay.</summary>
    List<DataWrapper> PeekAll();

    /// <summary>When it returns, all that waits is on the disk, unless that refused.</summary>
    void Persist();
}
