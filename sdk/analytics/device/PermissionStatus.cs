namespace Tarvik.Analytics;

/// <summary>From a device's reading to the word for a permission's state; null when it can't be told.</summary>
public static class PushStatusResolver
{
    public const string Provisional = "provisional";

    const int FirstSdkWithPermission = 33;

    public static string? Resolve(PushPermissionReading reading, bool promptSeen, bool? newInstall)
    {
        if (reading.IosAuthorizationStatus is { } status)
            return Ios(status);
        if (reading.AndroidSdk is not { } sdk)
            return null;
        return sdk < FirstSdkWithPermission
            ? Granted(reading.NotificationsEnabled)
            : reading.Granted == false ? Ungranted(reading.Rationale == true || promptSeen, newInstall) : Granted(reading.Granted);
    }

    public static string? Att(int status) => status switch
    {
        0 => ZPermissionValue.NotDetermined,
        1 => ZPermissionValue.Restricted,
        2 => ZPermissionValue.Denied,
        3 => ZPermissionValue.Authorized,
        _ => null,
    };

    static string? Ios(int status) => status switch
    {
        0 => ZPermissionValue.NotDetermined,
        1 => ZPermissionValue.Denied,
        2 or 4 => ZPermissionValue.Granted,
        3 => Provisional,
        _ => null,
    };

    static string? Granted(bool? granted) => granted is { } known ? (known ? ZPermissionValue.Granted : ZPermissionValue.Denied) : null;

    static string? Ungranted(bool wasAsked, bool? newInstall) =>
        wasAsked ? ZPermissionValue.Denied : newInstall == true ? ZPermissionValue.NotDetermined : null;
}

public static class PermissionAutoRead
{
    /// <summary>A change this soon after the game told of the system's question is the answer to that one.</summary>
    internal const long GAME_REPORT_WINDOW_MS = 10_000;

    /// <summary>Whether a read status is new, and whether it shows that the system has asked the player by itself.</summary>
    public static (bool changed, bool systemPromptAnswered) Decide(string? last, string? current, bool promptsByItself,
        long? msSinceGameReport)
    {
        if (current is null || current == last)
            return (false, false);
        bool answered = promptsByItself && last == ZPermissionValue.NotDetermined && current != PushStatusResolver.Provisional
            && msSinceGameReport is not <= GAME_REPORT_WINDOW_MS;
        return (true, answered);
    }
}
