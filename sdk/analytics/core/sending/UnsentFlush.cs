namespace Tarvik.Analytics;

/// <summary>
/// Sends what waits, as one batch. One that the platform refuses is split until the records at fault stand alone; these are dropped
/// once the platform takes others, so that they block nothing. While it takes none, everything stays.
/// </summary>
sealed class UnsentFlush(IUnsentLogRepository store, LogSendService sender)
{
    /// <summary>What doesn't fit into one flush is left to the next.</summary>
    const int MostRequests = 24;

    // Refused alone while nothing else was accepted. They go last, so that others are tried.
    readonly HashSet<DataWrapper> doubted = [];

    public async Task Run(CancellationToken token)
    {
        var waiting = store.PeekAll();
        if (waiting.Count == 0)
            return;

        doubted.IntersectWith(waiting);
        // When they fill the store's window, no other gets there to show that the platform takes records again.
        if (doubted.Count == waiting.Count && doubted.Count > TieredUnsentLogRepository.RAM_CAP - TieredUnsentLogRepository.SEGMENT_SIZE)
            doubted.Clear();
        var round = new Round(sender, token);
        if (await round.Send(waiting.FindAll(envelope => !doubted.Contains(envelope)), split: true).ConfigureAwait(false))
            await round.Send([.. doubted], split: round.Accepted.Count > 0).ConfigureAwait(false);

        store.RemoveAll(round.Accepted);
        if (round.Accepted.Count == 0)
        {
            doubted.UnionWith(round.Refused);
            return;
        }
        store.RemoveAll(round.Refused);
        foreach (var refused in round.Refused)
            Log.WarnOnce($"[analytics] the data platform refuses a record '{refused.@event}', which is dropped");
    }

    sealed class Round(LogSendService sender, CancellationToken token)
    {
        int requests;

        public List<DataWrapper> Accepted { get; } = [];
        public List<DataWrapper> Refused { get; } = [];

        /// <summary>False when there is no use in sending more now.</summary>
        public async Task<bool> Send(List<DataWrapper> batch, bool split)
        {
            if (batch.Count == 0)
                return true;
            if (requests++ == MostRequests)
                return false;

            var result = await sender.SendBatch(batch, token).ConfigureAwait(false);
            if (result == SendResult.Failed)
                return false;
            if (result == SendResult.Accepted || batch.Count == 1)
            {
                (result == SendResult.Accepted ? Accepted : Refused).AddRange(batch);
                return true;
            }
            int half = batch.Count / 2;
            return split
                && await Send(batch[..half], split).ConfigureAwait(false)
                && await Send(batch[half..], split).ConfigureAwait(false);
        }
    }
}
