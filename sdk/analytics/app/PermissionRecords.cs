/*
 * Defines what is sent about permissions: a value that changed, and a prompt that was shown.
 * ZPermissionLog takes its event name from the PermissionType and flattens a PermissionParam,
 * corrected in its constructor, into its own map. ZPermissionPromptLog has one fixed event name
 * and describes the prompt through enums that WireText converts.
 */
using Newtonsoft.Json;

namespace Tarvik.Analytics;

public enum PermissionType
{
    Att,
    AdsConsent,
    Push,
}

public static class PermissionTypeExtensions
{
    /// <summary>
    /// A number outside the enum gets the "unknown" event instead of an exception.
    /// </summary>
    public static string ToEventId(this PermissionType type) => type switch
    {
        PermissionType.Att => "z_sdk_permission_att",
        PermissionType.AdsConsent => "z_sdk_permission_ads_consent",
        PermissionType.Push => "z_sdk_permission_push",
        _ => "z_sdk_permission_unknown",
    };
}

public static class ZPermissionValue
{
    public const string Authorized = "authorized";
    public const string Restricted = "restricted";
    public const string NotDetermined = "not_determined";
    public const string Granted = "granted";
    public const string Denied = "denied";
}

public enum AttStatus
{
    NotDetermined,
    Restricted,
    Denied,
    Authorized,
}

public static class AttStatusExtensions
{
    /// <summary>
    /// NotDetermined has no arm of its own; it shares the default with numbers outside the enum.
    /// </summary>
    public static string ToPermissionValue(this AttStatus status) => status switch
    {
        AttStatus.Restricted => ZPermissionValue.Restricted,
        AttStatus.Denied => ZPermissionValue.Denied,
        AttStatus.Authorized => ZPermissionValue.Authorized,
        _ => ZPermissionValue.NotDetermined,
    };
}

public class PermissionParam : ZParam
{
    public string permissionValue = UNKNOWN;
    [ZKey(RemoveIfNull = true)] public int? currentLevel;
    public FieldMap? extraMeta;

    /// <summary>
    /// The nested extraMeta entry is taken out before its pairs are merged in, otherwise the extras
    /// would be in the map twice.
    /// </summary>
    public override FieldMap ToDictionary() => ZExtraMeta.MergeExtras(base.ToDictionary().RemoveKey(nameof(extraMeta)), extraMeta);

    public override void CorrectValues()
    {
        permissionValue = CheckNonBlank(permissionValue, nameof(permissionValue));
        currentLevel = CheckNumberNonNegative(currentLevel, nameof(currentLevel));
    }
}

/// <summary>A permission has another value than the last time.</summary>
public sealed class ZPermissionLog : ATarvikLog
{
    /// <summary>
    /// Left out of the fields because the event name already tells the type.
    /// </summary>
    [ZKey(Ignore = true)] public PermissionType type;
    public PermissionParam param;

    public ZPermissionLog(PermissionType type, PermissionParam param)
    {
        // Corrects the caller's own object in place, before it is kept. Values set on the param
        // after this point aren't checked again.
        param.CorrectValues();
        (this.type, this.param) = (type, param);
    }

    public override string Event => type.ToEventId();

    public override FieldMap ToDictionary() => Flatten(base.ToDictionary(), param);
}

/// <summary>
/// The order differs from PermissionType, so convert by name and not by number: PermissionType.Push
/// is 2, which here is AdsConsent.
/// </summary>
[JsonConverter(typeof(WireText))]
public enum PromptPermission
{
    Att,
    Push,
    AdsConsent,
}

[JsonConverter(typeof(WireText))]
public enum PromptKind
{
    /// <summary>The game's own explanation.</summary>
    Soft,

    /// <summary>
    /// The platform's own dialog. PermissionAutoReadService logs this kind when a changed reading
    /// shows that the player has answered.
    /// </summary>
    System,
}

[JsonConverter(typeof(WireText))]
public enum PromptTrigger
{
    FirstOpen,
    LevelWin,
    LevelStart,
    Settings,
    Feature,
    Reward,
    Other,
}

[JsonConverter(typeof(WireText))]
public enum SoftResult
{
    Accept,
    Decline,
    Dismiss,
}

[JsonConverter(typeof(WireText))]
public enum SystemResult
{
    Granted,
    Denied,
    DeniedDontAskAgain,
}

/// <summary>The player was asked for a permission.</summary>
public sealed class ZPermissionPromptLog : ATarvikLog
{
    public PromptPermission permission;
    public PromptKind promptKind;
    /// <summary>
    /// This and the two results are left out when null. A prompt inferred by
    /// PermissionAutoReadService carries only the permission and the kind.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public PromptTrigger? trigger;
    [ZKey(RemoveIfNull = true)] public SoftResult? softResult;
    [ZKey(RemoveIfNull = true)] public SystemResult? systemResult;

    public override string Event => "z_sdk_permission_prompt";
}
