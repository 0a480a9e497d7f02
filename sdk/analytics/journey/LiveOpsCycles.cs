namespace Tarvik.Analytics;

/// <summary>Where the player stands: Unix milliseconds, seconds played, the highest level passed, level attempts.</summary>
readonly record struct LiveOpsMeasures(long NowMs, double PlaySec, double Passes, double Attempts);

/// <summary>
/// What is kept of one event: the cycle that runs, and the player's way through up to two cycles, so that a late claim in the last one
/// still measures right. It is a view of the pool and has no state of its own.
/// </summary>
sealed class LiveOpsCycles(IDataPool pool, string prefix)
{
    const string DeclaredCycle = "_declaredCycle";

    static readonly (string declared, string kept)[] schedule =
        [("_declaredIndex", "_schedIndex"), ("_declaredStart", "_schedStart"), ("_declaredEnd", "_schedEnd")];

    /// <summary>Empty for one without an id; null when none was ever declared.</summary>
    public string? Declared => pool.GetOrDefault<string?>(prefix + DeclaredCycle, null);

    public LiveOpsSlot? CurrentSlot => Find(Declared ?? "");

    LiveOpsSlot[] Slots => [new(pool, prefix, "_a"), new(pool, prefix, "_b")];

    public void Declare(string cycle, int? index, long? start, long? end)
    {
        if (Declared != cycle)
            Array.ForEach(schedule, pair => pool.Delete(prefix + pair.declared));
        pool.Save(prefix + DeclaredCycle, cycle);
        foreach (var (pair, value) in schedule.Zip([index, start, end]))
        {
            if (value is not null)
                pool.Save(prefix + pair.declared, value.Value);
        }
        if (Find(cycle) is { } slot)
            KeepSchedule(slot);
    }

    /// <summary>From the declaration, or from what was kept of an earlier cycle.</summary>
    public void FillSchedule(LiveOpsParam param)
    {
        string cycle = param.liveOpsCycleId ?? "";
        bool isOld = Declared is { Length: > 0 } declared && declared != cycle;
        var slot = isOld ? Find(cycle) : null;
        if (isOld && slot is null)
            return;
        long?[] values = [.. schedule.Select(pair => Stored(isOld ? slot!.Key(pair.kept) : prefix + pair.declared))];
        param.cycleIndex ??= (int?)values[0];
        param.cycleStartTs ??= values[1];
        param.cycleEndTs ??= values[2];
    }

    /// <summary>The player's way through that cycle, begun now if there is none. Null for an old cycle that is forgotten.</summary>
    public LiveOpsSlot? Resolve(string cycle, LiveOpsMeasures now)
    {
        if (Find(cycle) is { } held)
            return held;
        if (Declared is { Length: > 0 } declared && declared != cycle)
            return null;
        var slot = Choose();
        slot.Open(cycle, now);
        Array.ForEach(schedule, pair => pool.Delete(slot.Key(pair.kept)));
        KeepSchedule(slot);
        return slot;
    }

    LiveOpsSlot? Find(string cycle) => Array.Find(Slots, slot => !slot.IsFree && slot.Cycle == cycle);

    LiveOpsSlot Choose()
    {
        var slots = Slots;
        if (Array.Find(slots, slot => slot.IsFree) is { } free)
            return free;
        // Never the one that holds the running cycle.
        return slots.Where(slot => slot.Cycle != Declared).MinBy(slot => slot.EnterTs) ?? slots[0];
    }

    void KeepSchedule(LiveOpsSlot slot)
    {
        if ((Declared ?? "") != slot.Cycle)
            return;
        foreach (var (declared, kept) in schedule)
        {
            if (Stored(prefix + declared) is { } value)
                pool.Save(slot.Key(kept), value);
        }
    }

    long? Stored(string key) => pool.HasKey(key) ? pool.GetOrDefault(key, 0L) : null;
}
