/*
 * Logs permission prompts and provider links, and remembers what later logs need: the linked
 * providers and whether the push question was seen, both in the pool, and the time of the last
 * system prompt, in memory. The two API classes only pass calls on to ConsentAccountService.
 * RequestPush asks the system itself and then goes through Prompt, so its question is recorded
 * like one that the game reports through OnPrompt.
 */
using System.Collections.Concurrent;
using Newtonsoft.Json;

namespace Tarvik.Analytics;

/// <summary>The player is asked for a permission or for consent.</summary>
public sealed class ZConsentApi(ConsentAccountService service)
{
    public void OnPrompt(PromptPermission permission, PromptKind kind, PromptTrigger? trigger = null, SoftResult? softResult = null) =>
        service.Prompt(permission, kind, trigger, softResult, null);

    /// <summary>Asks for the push permission. The answer is null where a platform has no such question.</summary>
    public void RequestPush(PromptTrigger trigger, Action<bool?> callback) => service.RequestPush(trigger, callback);
}

/// <summary>The player links a sign-in provider.</summary>
public sealed class ZAccountApi(ConsentAccountService service)
{
    public void OnLink(
        AccountProvider provider, AccountLinkAction action, AccountInitiatedBy? initiatedBy = null, AccountLinkTrigger? trigger = null,
        SaveConflictChoice? conflictChoice = null, int? localLevel = null, int? cloudLevel = null) => service.Link(new ZAccountLinkLog
        {
            provider = provider,
            action = action,
            initiatedBy = initiatedBy,
            trigger = trigger,
            conflictChoice = conflictChoice,
            localLevel = localLevel,
            cloudLevel = cloudLevel,
        });

    public void SetLinkedProviders(AccountProvider[]? providers) => service.SetLinkedProviders(providers);
}

public sealed class ConsentAccountService(LogScheduleService schedule, PermissionLogService permissions, IDataPool pool)
    : MySingleton<ConsentAccountService>
{
    const string LINKED_KEY = "tarvik.bigdata.account.linked_providers";
    const string PUSH_PROMPT_SEEN_KEY = "tarvik.bigdata.consent.push_prompt_seen";

    /// <summary>
    /// Times of the monotonic clock, to be compared only with that clock and within this run.
    /// </summary>
    readonly ConcurrentDictionary<PromptPermission, long> _lastSystemReportAt = new();

    public bool PushPromptSeen => pool.GetOrDefault(PUSH_PROMPT_SEEN_KEY, false);

    public List<string>? LinkedProvidersWire
    {
        get
        {
            try
            {
                // Parsed anew on each read. A text that can't be parsed gives null, the same as
                // not known.
                return pool.GetOrDefault(LINKED_KEY, "").JsonToObj<List<string>>();
            }
            catch (JsonException)
            {
                return null;
            }
        }
    }

    /// <summary>Since the game last told of the system's own question; null when it never did in this run.</summary>
    public long? SinceSystemReportMs(PromptPermission permission) =>
        _lastSystemReportAt.TryGetValue(permission, out long at) ? MonotonicClock.ElapsedMillis - at : null;

    public void Prompt(
        PromptPermission permission, PromptKind kind, PromptTrigger? trigger, SoftResult? softResult, SystemResult? systemResult)
    {
        bool bySystem = kind == PromptKind.System;
        if (bySystem)
        {
            // Only the system's question counts as seen. The game's own soft prompt doesn't set
            // this.
            if (permission == PromptPermission.Push)
                pool.Save(PUSH_PROMPT_SEEN_KEY, true);
            _lastSystemReportAt[permission] = MonotonicClock.ElapsedMillis;
        }
        // Each kind keeps only its own answer: a soft result given with a system prompt is
        // dropped, and a system result with any other kind too.
        schedule.Enqueue(new ZPermissionPromptLog
        {
            permission = permission,
            promptKind = kind,
            trigger = trigger,
            softResult = bySystem ? null : softResult,
            systemResult = bySystem ? systemResult : null,
        });
    }

    public void RequestPush(PromptTrigger trigger, Action<bool?> callback)
    {
        // With the permission already granted there is no question, so no prompt is logged; only
        // the permission's state is reported.
        if (DeviceSignals.PushPermission is { Granted: true })
        {
            permissions.ReportPermission(PermissionType.Push, ZPermissionValue.Granted);
            callback(true);
            return;
        }
        DeviceSignals.RequestPushPermission(result =>
        {
            // The platform has no such question, so nothing is logged and the push prompt isn't
            // marked as seen.
            if (result is null)
            {
                callback(null);
                return;
            }
            bool granted = result == SystemResult.Granted;
            // Runs before ReportPermission, so SinceSystemReportMs already has this prompt's time
            // when the permission service hears of the answer. Any result other than Granted is
            // reported as denied.
            Prompt(PromptPermission.Push, PromptKind.System, trigger, null, result);
            permissions.ReportPermission(PermissionType.Push, granted ? ZPermissionValue.Granted : ZPermissionValue.Denied);
            callback(granted);
        });
    }

    /// <summary>A choice and levels belong to a conflict of two saves only.</summary>
    public void Link(ZAccountLinkLog log)
    {
        // Changes the caller's log in place.
        if (log.action != AccountLinkAction.SaveConflict)
            (log.conflictChoice, log.localLevel, log.cloudLevel) = (null, null, null);
        // A level of -1 becomes null, 0 stays 0, and null stays null because its comparison is
        // false.
        log.localLevel = log.localLevel < 0 ? null : log.localLevel;
        log.cloudLevel = log.cloudLevel < 0 ? null : log.cloudLevel;
        schedule.Enqueue(log);
    }

    /// <summary>
    /// An empty array is stored as an empty list, which says that nothing is linked. Null takes
    /// back what was known.
    /// </summary>
    public void SetLinkedProviders(AccountProvider[]? providers) =>
        pool.Compute<string>(LINKED_KEY, _ => providers is null ? null : LinkedProviders.ToWire(providers).ToJson());
}
