/*
 * Carries the exchange between SaveProgressController and the server. The controller fills and
 * sends the CS messages; each SC message hands itself to the live controller in OnData and is
 * dropped when there is none. SCUpdatePlatformIDResult answers CSUpdatePlatformID, and its
 * conflict leads to CSSelectAccount.
 */
using Tarvik.Services.Network;

namespace Tarvik.Services;

[ZAMessage("cs_save_progress_update_platform_id")]
public sealed class CSUpdatePlatformID : CSMessage
{
    /// <summary>
    /// A PlatformType cast to its number, so renumbering that enum changes what the server reads.
    /// </summary>
    public int platform_type;
    public string? platform_id;
}

[ZAMessage("cs_save_progress_logout_platform")]
public sealed class CSLogoutPlatform : CSMessage
{
    public int platform_type;
}

[ZAMessage("cs_save_progress_select_account")]
public sealed class CSSelectAccount : CSMessage
{
    public int platform_type;
    public string? platform_id;
    /// <summary>
    /// An AccountChoice as its number, under the same rule as platform_type.
    /// </summary>
    public int choice;
}

/// <summary>The id is this account's now, or it belongs to another.</summary>
[ZAMessage("sc_save_progress_update_platform_id_rsp")]
public sealed class SCUpdatePlatformIDResult : SCMessage
{
    public const int STATUS_OK = 0;
    public const int STATUS_CONFLICT = 1;

    public int status;

    /// <summary>This account; in a conflict, the other.</summary>
    public AccountInfo? updated_account;

    /// <summary>
    /// The controller reads the conflict and current fields only when status is 1, and copies them
    /// into a ConflictInfo.
    /// </summary>
    public int conflict_platform_type;
    public string? conflict_platform_id;
    public int conflict_code, conflict_level, conflict_coin;
    public string? conflict_last_played;
    public int current_code, current_level, current_coin;
    public string? current_last_played;

    public bool IsConflict => status == STATUS_CONFLICT;

    public override void OnData() => SaveProgressController.Current.IfAlive()?.OnSCUpdatePlatformIDResult(this);
}

[ZAMessage("sc_save_progress_account_updated")]
public sealed class SCAccountUpdated : SCMessage
{
    /// <summary>
    /// When null, the ids stay as they are, but the pending login still ends as a success.
    /// </summary>
    public AccountInfo? account;

    public override void OnData() => SaveProgressController.Current.IfAlive()?.OnSCAccountUpdated(this);
}

/// <summary>The player's id has gone over to an account on another device.</summary>
[ZAMessage("sc_save_progress_another_device_login")]
public sealed class SCAnotherDeviceLogin : SCMessage
{
    public int platform_type;
    /// <summary>
    /// The controller clears by platform_type alone; this only reaches the subscribers of
    /// OnAnotherDeviceLoginReceived.
    /// </summary>
    public string? platform_id;

    public override void OnData() => SaveProgressController.Current.IfAlive()?.OnSCAnotherDeviceLogin(this);
}
