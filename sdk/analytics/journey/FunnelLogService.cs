/*
 * Turns funnel steps into records and judges each by its funnel's shape, with its notes kept in
 * the data pool. LogStep picks the record class, and that class's constructor calls back into
 * Check. Check notes the step, fills in the funnel's day and, for a step that counts, measures
 * play time and passed levels since the first step and the previous one.
 */
namespace Tarvik.Analytics;

/// <summary>Decides which steps of a funnel count, and measures how far apart they are.</summary>
public sealed class FunnelLogService(
    LogScheduleService schedule, FunnelRegistry registry, IDataPool pool, ITimeRepository time, IZPlayerSessionService session,
    IZPlayerGeneralRepository general) : MySingleton<FunnelLogService>
{
    const string Invalid = "Dwh Log invalid logic : ";
    const string JoinDay = "_joinDay";
    const string PlayMarkCycle = "_playMarkCycle", PlayMarkEnter = "_playMarkEnter", PlayMarkStep = "_playMarkStep";
    const string LevelMarkEnter = "_levelMarkEnter", LevelMarkStep = "_levelMarkStep";

    public void LogStep(FunnelParam? param)
    {
        if (param is null)
            return;
        // The constructors take the step, so it is already noted when Enqueue gets the record.
        schedule.Enqueue(registry.ShapeOf(param.funnelName) switch
        {
            FunnelShape.OncePerCycle => new OncePerCycleFunnelLog(param),
            FunnelShape.Repeatable => new RepeatableFunnelLog(param),
            _ => new OnceOrderedFunnelLog(param),
        });
    }

    public int? CurrentPriority(string funnelName)
    {
        // Step 0 opens the funnel, so without it there is no place to give.
        if (registry.ShapeOf(funnelName) != FunnelShape.OnceOrdered || !HasPassed(funnelName, 0))
            return null;
        int last = 0;
        // With 0, 1 and 2 noted, 3 is missing and the answer is 2.
        while (HasPassed(funnelName, last + 1))
            last++;
        return last;
    }

    public bool HasPassed(string funnelName, int priority) => pool.HasKey($"{funnelName}{priority}");

    public bool HasPassed(string funnelName, string cycleId, string action, int priority) =>
        pool.HasKey(CycleKey(funnelName, cycleId, action, priority));

    public DateTime? LastJoinDay(string funnelName) => Stamp(funnelName + JoinDay)?.ToLocalTime();

    /// <summary>Takes the step: one that counts is noted, and won't count again.</summary>
    public DecorInfo Check(AFunnelLog log)
    {
        // The record's class outranks the registry, which is asked only for classes not named
        // here, such as ZFunnelLog.
        var shape = log switch
        {
            RepeatableFunnelLog => FunnelShape.Repeatable,
            OncePerCycleFunnelLog => FunnelShape.OncePerCycle,
            _ => registry.ShapeOf(log.param.funnelName),
        };
        log.funnelShape = shape.ToWireName();
        // A per-cycle step without a cycle id falls to the last case: it counts each time and
        // isn't noted.
        var result = shape switch
        {
            FunnelShape.OnceOrdered => CheckOrdered(log),
            FunnelShape.OncePerCycle when !string.IsNullOrEmpty(log.param.cycleId) => CheckCycle(log),
            _ => new DecorInfo(true, ""),
        };
        // Once-ordered funnels take their day from step 0 in CheckOrdered instead.
        if (shape != FunnelShape.OnceOrdered)
            StampJoinDay(log);
        // A refused step must not move the marks, or the next distance would be measured from it.
        if (result.valid)
            StampDistances(log);
        return result;
    }

    static string CycleKey(string funnelName, string? cycleId, string action, int priority) =>
        $"{funnelName}_{cycleId}_{action}_{priority}";

    DecorInfo CheckOrdered(AFunnelLog log)
    {
        var (name, priority) = (log.param.funnelName, log.param.priority);
        // Step 3 without step 2 is refused before it is noted, so it can still count once 2 was
        // taken. Its funnelDay stays empty.
        if (priority != 0 && !HasPassed(name, priority - 1))
            return new(false, $"{Invalid}Funnel {name} not created in order in this device instance");
        bool isNew = TakeOnce($"{name}{priority}");
        // Read after TakeOnce, so that step 0 finds the time it has just saved.
        log.funnelDay = DayOf(Stamp($"{name}0"));
        return new(isNew, isNew ? "" : $"{Invalid}This device already joined the funnel {name} of the priority {priority}");
    }

    DecorInfo CheckCycle(AFunnelLog log)
    {
        var param = log.param;
        bool isNew = TakeOnce(CycleKey(param.funnelName, param.cycleId, param.action, param.priority));
        return new(isNew, isNew
            ? ""
            : $"{Invalid}Funnel {param.funnelName} already logged '{param.action}' "
                + $"at priority {param.priority} in cycle '{param.cycleId}'");
    }

    bool TakeOnce(string key)
    {
        bool isNew = false;
        // Looks and saves in one call to the pool. A time already there is handed back unchanged,
        // as the funnel's day rests on when step 0 was first taken.
        pool.Compute<DateTime>(key, since =>
        {
            isNew = since is null;
            return since ?? time.UtcNow();
        });
        return isNew;
    }

    void StampJoinDay(AFunnelLog log)
    {
        string key = log.param.funnelName + JoinDay;
        // Only a join moves the day: a "claim" two days later still carries the day of the join.
        if (log.param.action == ZFunnelAction.Join)
            pool.Save(key, time.UtcNow());
        log.funnelDay = DayOf(Stamp(key));
    }

    /// <summary>
    /// HasKey comes first, as the fallback would make a missing time look like the present one.
    /// </summary>
    DateTime? Stamp(string key) => pool.HasKey(key) ? pool.GetOrDefault(key, time.UtcNow()) : null;

    /// <summary>
    /// Without a saved moment the day is today, in local time.
    /// </summary>
    string DayOf(DateTime? moment) => MyTime.DateToString((moment ?? time.UtcNow()).ToLocalTime());

    void StampDistances(AFunnelLog log)
    {
        string name = log.param.funnelName, cycle = log.param.cycleId ?? "";
        double played = session.TotalPlayTime.TotalSeconds;
        int passed = general.MaxPassedLevel;
        // Each funnel has one set of marks, and it holds for one cycle. A step with another cycle
        // id starts them anew, even if that cycle was seen before.
        if (pool.HasKey(name + PlayMarkEnter) && pool.GetOrDefault(name + PlayMarkCycle, "") == cycle)
        {
            log.playSecSinceEnter = Since(played, name + PlayMarkEnter);
            log.playSecSincePrevStep = Since(played, name + PlayMarkStep);
            log.levelsSinceEnter = Since(passed, name + LevelMarkEnter);
            log.levelsSincePrevStep = Since(passed, name + LevelMarkStep);
        }
        else
        {
            // The first step has none before it, so the two distances to the previous step stay
            // null while those to the start are 0.
            pool.Save(name + PlayMarkCycle, cycle);
            pool.Save(name + PlayMarkEnter, played);
            pool.Save(name + LevelMarkEnter, passed);
            (log.playSecSinceEnter, log.levelsSinceEnter) = (0, 0);
        }
        // Saved last, since the distances above need the previous step's values: entered at 100
        // seconds, last step at 160 and now 200, they are taken from 100 and 160, and only then
        // does 200 replace 160.
        pool.Save(name + PlayMarkStep, played);
        pool.Save(name + LevelMarkStep, passed);
    }

    /// <summary>
    /// A missing mark gives null, so that an unknown distance isn't told as 0.
    /// </summary>
    long? Since(double value, string mark) => pool.HasKey(mark) ? PlayDistance.Delta(value, pool.GetOrDefault(mark, value)) : null;
}
