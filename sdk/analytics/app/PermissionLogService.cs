/*
 * Logs a permission only when its value changes. ReportPermission compares a value with the one
 * last told, kept in the pool for each type. ReadNow turns the device's push and ATT states into
 * words and passes each to Apply, which compares it with the last device reading under a key of
 * its own. Only a changed reading goes on to ReportPermission, and it may also yield a prompt log.
 */
namespace Tarvik.Analytics;

/// <summary>Tells of a permission whenever its value is another than the last that was told.</summary>
public sealed class PermissionLogService(IDataPool pool, LogScheduleService schedule) : MySingleton<PermissionLogService>
{
    const string LAST_SENT_PREFIX = "Analytic_Permission_";

    /// <summary>True when the value was new, and so was told.</summary>
    public bool ReportPermission(PermissionType type, string? value, int? currentLevel = null, FieldMap? extraMeta = null)
    {
        string key = LAST_SENT_PREFIX + type;
        // An empty value is neither told nor stored, so "granted", then null, then "granted" again
        // is told once.
        if (string.IsNullOrEmpty(value) || pool.GetOrDefault(key, "") == value)
            return false;
        schedule.Enqueue(new ZPermissionLog(
            type, new PermissionParam { permissionValue = value, currentLevel = currentLevel, extraMeta = extraMeta }));
        pool.Save(key, value);
        return true;
    }
}

/// <summary>Notices permissions that were changed in the system's settings.</summary>
public sealed class PermissionAutoReadService(
    PermissionLogService permissions, ConsentAccountService consent, LogScheduleService schedule, IDataPool pool)
    : MySingleton<PermissionAutoReadService>
{
    const string NATIVE_LAST_PREFIX = "tarvik.bigdata.permission.native_last_";

    /// <summary>The two words as they stand; null for what the device doesn't tell.</summary>
    public (string? push, string? att) ReadNow()
    {
        string? push = null, att = null;
        if (DeviceSignals.PushPermission is { } reading)
        {
            // Three states: null when the key is absent, which the resolver can tell from a stored
            // false.
            bool? newInstall = pool.HasKey(LoadStepLedger.NEW_INSTALL) ? pool.GetOrDefault(LoadStepLedger.NEW_INSTALL, false) : null;
            push = PushStatusResolver.Resolve(reading, consent.PushPromptSeen, newInstall);
            Apply(PermissionType.Push, PromptPermission.Push, push, promptsByItself: reading.IosAuthorizationStatus is not null);
        }
        if (DeviceSignals.IosAttStatus is { } status)
        {
            att = PushStatusResolver.Att(status);
            Apply(PermissionType.Att, PromptPermission.Att, att, promptsByItself: true);
        }
        return (push, att);
    }

    /// <summary>
    /// The two memories can differ: if the game has already reported "granted", a first device
    /// reading of "granted" can count as changed here and still add no second permission log. The
    /// prompt log therefore depends on the decision and not on what ReportPermission returns.
    /// </summary>
    void Apply(PermissionType type, PromptPermission prompt, string? word, bool promptsByItself)
    {
        string key = NATIVE_LAST_PREFIX + type;
        string? last = pool.GetOrDefault<string?>(key, null);
        var (changed, answered) = PermissionAutoRead.Decide(last, word, promptsByItself, consent.SinceSystemReportMs(prompt));
        if (!changed)
            return;
        permissions.ReportPermission(type, word);
        if (answered)
            schedule.Enqueue(new ZPermissionPromptLog { permission = prompt, promptKind = PromptKind.System });
        // Saved only after a change was handled; an unchanged reading returns earlier and leaves
        // the stored word alone.
        pool.Save(key, word);
    }
}
