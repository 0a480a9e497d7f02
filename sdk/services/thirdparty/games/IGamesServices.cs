namespace Tarvik.Services;

/// <summary>The platform's games service: who plays, and the achievements.</summary>
public interface IGamesServices
{
    /// <summary>There is such a service, and it knows this game.</summary>
    bool IsConfigured { get; }

    bool IsAuthenticated { get; }

    /// <summary>None before the player is signed in.</summary>
    string? PlayerId { get; }
    string? PlayerName { get; }

    /// <param name="asksPlayer">Shows the sign-in, where it must; else it only succeeds for a player that it remembers.</param>
    /// <param name="onAnswer">Hears "Success", or the name of the failure. From any thread.</param>
    void Authenticate(bool asksPlayer, Action<string> onAnswer);

    /// <param name="percent">Of the whole achievement.</param>
    void ReportProgress(string achievementId, float percent, Action<bool> onAnswer);

    void Increment(string achievementId, int steps, Action<bool> onAnswer);

    void ShowAchievements();
}

public static class GamesServices
{
    public const string Success = "Success";

    static IGamesServices? current;

    static GamesServices() => App.Stopped += () => current = null;

    /// <summary>A platform that has one sets it before the first scene; it lasts for the run.</summary>
    public static IGamesServices Current
    {
        get => current ??= new LocalGamesServices(SOGooglePlayGamesConfig.Load()?.localPlayerId);
        set => current = value;
    }
}

/// <summary>
/// A desktop has no games service. For trying the online save, the settings may name a player, who is then signed in whenever the game asks.
/// </summary>
public sealed class LocalGamesServices(string? player) : IGamesServices
{
    const string Unavailable = "NotAvailable";

    public bool IsConfigured => !string.IsNullOrEmpty(player);
    public bool IsAuthenticated { get; private set; }
    public string? PlayerId => IsAuthenticated ? player : null;
    public string? PlayerName => PlayerId;

    public void Authenticate(bool asksPlayer, Action<string> onAnswer)
    {
        IsAuthenticated = IsConfigured;
        onAnswer(IsAuthenticated ? GamesServices.Success : Unavailable);
    }

    public void ReportProgress(string achievementId, float percent, Action<bool> onAnswer) => onAnswer(false);

    public void Increment(string achievementId, int steps, Action<bool> onAnswer) => onAnswer(false);

    public void ShowAchievements() { }
}

public sealed class SOGooglePlayGamesConfig
{
    /// <summary>Signs a remembered player in at the start.</summary>
    public bool autoLogin = true;

    public AchievementData[] achievements = [];

    /// <summary>See <see cref="LocalGamesServices"/>. It ships empty.</summary>
    public string localPlayerId = "";

    public static SOGooglePlayGamesConfig? Load() => Settings.Read<SOGooglePlayGamesConfig>("SO_GooglePlayGames_Config");
}

public sealed class AchievementData
{
    public string? id;
    public string? des;
    public int stepsOfIncrement;
}
