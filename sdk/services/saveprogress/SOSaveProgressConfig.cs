namespace Tarvik.Services;

public sealed class SOSaveProgressConfig
{
    public bool autoLoginOnStart;
    public PlatformType autoLoginPlatform = PlatformType.Google;

    /// <summary>A player who doesn't choose between two saves is signed out of the platform too.</summary>
    public bool signOutSdkOnCancelPopup = true;

    /// <summary>How long the server's answer is awaited; 0 for the usual time.</summary>
    public float requestTimeoutSeconds = 15;

    /// <summary>For trying the pages without a server: nothing is sent.</summary>
    public bool sendCSToServer = true;

    /// <summary>And then every sign-in succeeds at once.</summary>
    public bool mockServerWriteLocally;

    public static SOSaveProgressConfig? Load() => Settings.Read<SOSaveProgressConfig>("SO_SaveProgress_Config");
}

public static class AccountInfoExtensions
{
    public static string? GetPlatformId(this AccountInfo? info, PlatformType type) => type switch
    {
        PlatformType.FB => info?.fb_id,
        PlatformType.Google => info?.google_id,
        PlatformType.Apple => info?.apple_id,
        _ => null,
    };

    public static bool HasPlatformId(this AccountInfo? info, PlatformType type) => !string.IsNullOrEmpty(info.GetPlatformId(type));

    public static void SetPlatformId(this AccountManager account, PlatformType type, string? id)
    {
        switch (type)
        {
            case PlatformType.FB:
                account.FB_id = id ?? "";
                break;
            case PlatformType.Google:
                account.Google_id = id ?? "";
                break;
            case PlatformType.Apple:
                account.Apple_id = id ?? "";
                break;
        }
    }

    public static void ApplyPlatformIdsFromServer(this AccountManager account, AccountInfo info)
    {
        foreach (var type in Enum.GetValues<PlatformType>())
            account.SetPlatformId(type, info.GetPlatformId(type));
    }
}
