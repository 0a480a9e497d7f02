/*
 * Takes funnel steps from the game, answers how far the player got, and keeps the shape that
 * decides how often a step counts. ZFunnelApi passes steps and questions to FunnelLogService,
 * which asks FunnelRegistry for the shape at each step. The game therefore has to register a
 * funnel in each run before its first step, or the default for its name applies.
 */
using System.Collections.Concurrent;

namespace Tarvik.Analytics;

/// <summary>Steps of which the platform counts how many players get how far.</summary>
public sealed class ZFunnelApi(FunnelLogService log, FunnelRegistry registry)
{
    public void Register(string? funnelName, FunnelShape shape) => registry.Register(funnelName, shape);

    public void OnStep(FunnelParam? param) => log.LogStep(param);

    public void OnStep(
        string funnelName, string action, int priority = 0, int? currentLevel = null, string? cycleId = null, int? cycleIndex = null,
        long? cycleStartTs = null, long? cycleEndTs = null, FieldMap? extraMeta = null) => OnStep(new FunnelParam
        {
            funnelName = funnelName,
            action = action,
            priority = priority,
            currentLevel = currentLevel,
            cycleId = cycleId,
            cycleIndex = cycleIndex,
            cycleStartTs = cycleStartTs,
            cycleEndTs = cycleEndTs,
            extraMeta = extraMeta,
        });

    /// <summary>The last step up to which none is missing; only for a funnel whose steps have an order.</summary>
    public int? CurrentPriority(string funnelName) => log.CurrentPriority(funnelName);

    /// <summary>
    /// Finds steps of once-ordered funnels. A per-cycle step is noted under a longer key, which
    /// only the overload with cycle and action looks up.
    /// </summary>
    public bool HasPassed(string funnelName, int priority) => log.HasPassed(funnelName, priority);

    public bool HasPassed(string funnelName, string cycleId, string action, int priority) =>
        log.HasPassed(funnelName, cycleId, action, priority);

    /// <summary>
    /// Set by a "join" step in a funnel that isn't once-ordered, and null until then.
    /// </summary>
    public DateTime? LastJoinDay(string funnelName) => log.LastJoinDay(funnelName);
}

/// <summary>Which funnel has which shape. Registrations last for the run.</summary>
public sealed class FunnelRegistry : MySingleton<FunnelRegistry>
{
    readonly ConcurrentDictionary<string, FunnelShape> _shapes = new()
    {
        [ZFunnelName.Ftue] = FunnelShape.OnceOrdered,
        [ZFunnelName.BattlePass] = FunnelShape.Repeatable,
        [ZFunnelName.DailyQuest] = FunnelShape.Repeatable,
        [ZFunnelName.PiggyBank] = FunnelShape.Repeatable,
        [ZFunnelName.LuckyWheel] = FunnelShape.Repeatable,
    };

    public void Register(string? funnelName, FunnelShape shape)
    {
        // The last registration wins, even over the shapes preset above; an empty name is ignored.
        if (!string.IsNullOrEmpty(funnelName))
            _shapes[funnelName] = shape;
    }

    public FunnelShape ShapeOf(string? funnelName)
    {
        if (string.IsNullOrEmpty(funnelName))
            return FunnelShape.OnceOrdered;
        // A registration outranks the prefix. Unregistered, "event_race" is once per cycle, while
        // "race" and "Event_race" are once-ordered, as the comparison minds upper and lower case.
        return _shapes.TryGetValue(funnelName, out var shape) ? shape
            : funnelName.StartsWith(ZFunnelName.EventPrefix, StringComparison.Ordinal) ? FunnelShape.OncePerCycle
            : FunnelShape.OnceOrdered;
    }

    public bool IsRepeatable(string? funnelName) => ShapeOf(funnelName) == FunnelShape.Repeatable;
}
