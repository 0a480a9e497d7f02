/*
 * Follows each level offer from Show until it is decided, replaced, left behind by the player or
 * cut off by the end of the run, and returns a row for each one that ended. Every entry point
 * first calls CloseOld, so outdated offers are closed before the new event is handled. OnAppPause
 * writes the open ones to the pool, and the next run's first call returns them as AppExit.
 */
using Newtonsoft.Json;

namespace Tarvik.Analytics;

/// <summary>The open offers, one for each surface, and which of them are over. What is open at a stop is kept for the next run.</summary>
sealed class LevelOfferBook(IDataPool pool)
{
    const string PENDING_KEY = "tarvik.bigdata.level_offer.open";

    readonly Dictionary<string, LevelOfferRecord> _open = [];
    readonly Dictionary<string, int> _indexBySurface = [];
    string? _indexTurnId;
    bool _staleChecked;
    bool _persisted;

    public List<LevelOfferRow> Show(LevelOfferRecord offer)
    {
        // Has to come before the offer is stored, or the stale check would go over the new one
        // too.
        var rows = CloseOld(offer.playTurnId, offer.lastEndedTurnIdAtShow);
        if (offer.playTurnId is not null)
            offer.offerIndexInTurn = NextIndex(offer.playTurnId, offer.surfaceId);
        if (_open.TryGetValue(offer.surfaceId, out var replaced))
            rows.Add(new LevelOfferRow(replaced, null));
        _open[offer.surfaceId] = offer;
        return Kept(rows);
    }

    public List<LevelOfferRow> Decide(
        string surfaceId, string outcome, string? button, long now, string? openTurnId, string? lastEndedTurnId)
    {
        // If the player has moved on from the offer's turn, it is closed here without an outcome,
        // and the decision below finds nothing.
        var rows = CloseOld(openTurnId, lastEndedTurnId);
        if (_open.Remove(surfaceId, out var decided))
            rows.Add(new LevelOfferRow(decided, outcome, outcome == ZLevelOfferOutcome.Accept ? button : null, now));
        return Kept(rows);
    }

    public List<LevelOfferRow> OnAppPause(string? openTurnId, string? lastEndedTurnId)
    {
        var rows = CloseOld(openTurnId, lastEndedTurnId);
        // Also runs with nothing open while a copy is stored, so that the copy is deleted.
        if (_open.Count > 0 || _persisted)
            Persist();
        return rows;
    }

    /// <summary>Those of a run that died, and those whose turn the player has left behind.</summary>
    List<LevelOfferRow> CloseOld(string? openTurnId, string? lastEndedTurnId)
    {
        var rows = Leftovers();
        foreach (var (surface, offer) in _open.ToArray())
        {
            // An offer of turn T1 stays open when no turn is open and closes once T2 is. One made
            // between turns closes when another turn has ended.
            bool movedOn = offer.playTurnId is null
                ? offer.lastEndedTurnIdAtShow != lastEndedTurnId
                : openTurnId is not null && openTurnId != offer.playTurnId;
            if (movedOn && _open.Remove(surface))
                rows.Add(new LevelOfferRow(offer, null));
        }
        return rows;
    }

    List<LevelOfferRow> Leftovers()
    {
        // Only the first call in a run looks. Later the stored copy is this run's own, and its
        // offers may still be open.
        bool isFirst = !_staleChecked;
        _staleChecked = true;
        if (!isFirst || !pool.HasKey(PENDING_KEY))
            return [];
        string stored = pool.GetOrDefault(PENDING_KEY, "");
        // Deleted and synced before the rows are returned, so a crash right after can't make the
        // next run report them again.
        pool.Delete(PENDING_KEY);
        pool.TrySync();
        try
        {
            var offers = stored.JsonToObj<List<LevelOfferRecord?>>() ?? [];
            return [.. offers.OfType<LevelOfferRecord>().Select(offer => new LevelOfferRow(offer, ZLevelOfferOutcome.AppExit))];
        }
        catch (JsonException)
        {
            return [];
        }
    }

    /// <summary>
    /// Counts per surface within one turn: shop, shop, map gives 1, 2, 1, and a new turn starts
    /// again from 1.
    /// </summary>
    int NextIndex(string turnId, string surfaceId)
    {
        if (_indexTurnId != turnId)
            _indexBySurface.Clear();
        _indexTurnId = turnId;
        return _indexBySurface[surfaceId] = _indexBySurface.GetValueOrDefault(surfaceId) + 1;
    }

    List<LevelOfferRow> Kept(List<LevelOfferRow> rows)
    {
        // Once a copy is stored, it must lose the offers that ended, or a kill would report them
        // again as AppExit. A newly shown offer alone waits for the next pause.
        if (rows.Count > 0 && _persisted)
            Persist();
        return rows;
    }

    void Persist()
    {
        _persisted = _open.Count > 0;
        if (_persisted)
            pool.Save(PENDING_KEY, _open.Values.ToList().ToJson());
        else
            pool.Delete(PENDING_KEY);
        pool.TrySync();
    }
}
