/*
 * Sends labels (a key and a value) for the user, the session, the open play turn and an ad view as
 * log records, and passes level labels to EntityLabelService. ZLabelApi only forwards;
 * LabelLogService runs each label through LabelGuardState, wraps it in a LabelParam and enqueues
 * the record. The guard and the map of last user values are shared state, used under one lock.
 */
namespace Tarvik.Analytics;

/// <summary>Keys and values by which the platform groups what it knows. One that isn't allowed is dropped.</summary>
public sealed class ZLabelApi(LabelLogService labels, EntityLabelService entities)
{
    public void User(string labelKey, object? value) => labels.LabelUser(labelKey, value);

    public void Session(string labelKey, object? value) => labels.LabelSession(labelKey, value);

    public void LevelPlayTurn(string labelKey, object? value) => labels.LabelLevelPlayTurn(labelKey, value);

    public void AdView(AdType type, string labelKey, object? value) => labels.LabelAdView(type, labelKey, value);

    /// <summary>Kept, and told with the records of that level.</summary>
    public void Level(int levelId, string labelKey, object? value) => entities.Set(LabelEntityKind.Level, $"{levelId}", labelKey, value);
}

public sealed class LabelLogService(LogScheduleService schedule, LevelTurnService turns, AdViewCache adViews, IDataPool pool)
    : MySingleton<LabelLogService>
{
    const string PERSIST_USER_KEYS = "Analytic_UserLabelKeys";

    readonly Lock _lock = new();
    /// <summary>
    /// Held in memory only, so the first label of a key in a new run is sent even when its value is
    /// unchanged.
    /// </summary>
    readonly FieldMap _lastUserValues = [];

    /// <summary>
    /// Built on first use from the stored keys. It is read only inside Check, under the lock, since
    /// the lazy fill is not atomic by itself.
    /// </summary>
    LabelGuardState Guard => field ??= new LabelGuardState(pool.GetOrDefault<string[]>(PERSIST_USER_KEYS, []));

    /// <summary>Not sent when the label has that value already.</summary>
    public void LabelUser(string labelKey, object? value)
    {
        if (!Check(labelKey, value, userScope: true))
            return;
        lock (_lock)
        {
            // Equals on boxed values compares the type too: after 5, a second 5 is skipped but 5L
            // is sent. A null for a key not seen in this run is also sent.
            if (_lastUserValues.TryGetValue(labelKey, out object? last) && Equals(last, value))
                return;
            _lastUserValues[labelKey] = value;
        }
        schedule.Enqueue(new ZUserLabelLog(Param(labelKey, value)));
    }

    public void LabelSession(string labelKey, object? value)
    {
        if (Check(labelKey, value, userScope: false))
            schedule.Enqueue(new ZSessionLabelLog(Param(labelKey, value)));
    }

    public void LabelLevelPlayTurn(string labelKey, object? value)
    {
        if (!string.IsNullOrEmpty(turns.OpenPlayTurnId) && Check(labelKey, value, userScope: false))
            schedule.Enqueue(new ZTurnLabelLog(Param(labelKey, value)));
    }

    public void LabelAdView(AdType type, string labelKey, object? value)
    {
        // The id is read once, so the record carries the same view that was tested. With no
        // current view the label is dropped before the guard sees it.
        if (adViews.CurrentViewId(type) is { Length: > 0 } view && Check(labelKey, value, userScope: false))
            schedule.Enqueue(new ZAdViewLabelLog(Param(labelKey, value)) { adViewId = view });
    }

    public bool Check(string labelKey, object? value, bool userScope)
    {
        lock (_lock)
        {
            if (Guard.Check(labelKey, value, userScope) != LabelCheck.Ok)
                return false;
            // The guard may have added or removed a key just now, so the list is stored before the
            // lock is released.
            if (userScope)
                pool.Save(PERSIST_USER_KEYS, Guard.UserKeys);
            return true;
        }
    }

    static LabelParam Param(string labelKey, object? value) => new() { labelKey = labelKey, labelValue = value };
}
