/*
 * Defines the log of one step in linking a sign-in provider, the enums it uses, and the stored
 * form of the linked providers. The enums are written to JSON as text through WireText, so their
 * order and numbers don't matter there.
 */
using Newtonsoft.Json;

namespace Tarvik.Analytics;

[JsonConverter(typeof(WireText))]
public enum AccountProvider
{
    GooglePlayGames,
    GameCenter,
    Facebook,
    Apple,
    Google,
    Other,
}

[JsonConverter(typeof(WireText))]
public enum AccountLinkAction
{
    PromptShown,
    Success,
    Cancel,
    Fail,
    Unlink,
    Switch,
    SaveConflict,
}

[JsonConverter(typeof(WireText))]
public enum AccountInitiatedBy
{
    User,
    Auto,
}

[JsonConverter(typeof(WireText))]
public enum AccountLinkTrigger
{
    FirstOpen,
    Settings,
    Reward,
    Other,
}

[JsonConverter(typeof(WireText))]
public enum SaveConflictChoice
{
    KeepLocal,
    KeepCloud,
    Cancel,
}

/// <summary>A step in linking a sign-in provider.</summary>
public sealed class ZAccountLinkLog : ATarvikLog
{
    public AccountProvider provider;
    public AccountLinkAction action;
    [ZKey(RemoveIfNull = true)] public AccountInitiatedBy? initiatedBy;
    [ZKey(RemoveIfNull = true)] public AccountLinkTrigger? trigger;
    /// <summary>
    /// ConsentAccountService.Link clears this and both levels unless the action is SaveConflict.
    /// </summary>
    [ZKey(RemoveIfNull = true)] public SaveConflictChoice? conflictChoice;
    [ZKey(RemoveIfNull = true)] public int? localLevel;
    [ZKey(RemoveIfNull = true)] public int? cloudLevel;

    public override string Event => "z_sdk_account_link";
}

/// <summary>
/// Sorting by ordinal makes the same set give the same list, whatever order the game names them in
/// and whatever the device's language.
/// </summary>
public static class LinkedProviders
{
    /// <summary>In order, each once.</summary>
    public static List<string> ToWire(IEnumerable<AccountProvider> providers) =>
        [.. providers.Distinct().Select(provider => WireText.Of(provider)).Order(StringComparer.Ordinal)];
}
