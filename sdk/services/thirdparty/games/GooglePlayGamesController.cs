/*
 * Signs the player in through the platform's games service and sends achievement reports there.
 * The silent sign-in at creation and the one the player asks for share OnAnswer, which keeps the
 * result and emits the signed-in event on success. Sign-in answers may come from any thread, so
 * they are posted to the main thread first. GameCenterController offers similar sign-in methods
 * but only reports failure.
 */
namespace Tarvik.Services;

/// <summary>Signs the player in with the platform's games service, and reports achievements there.</summary>
public sealed class GooglePlayGamesController : AutoSingleton<GooglePlayGamesController>
{
    public const string EVENT_SIGNED_IN = "tarvik.gpg.signed_in";

    static IGamesServices Service => GamesServices.Current;

    /// <summary>
    /// Holds the last status given to OnAnswer. The methods below ask the service itself instead,
    /// as its state can change without passing through here.
    /// </summary>
    public bool IsAuthenticated { get; private set; }

    /// <summary>The start-up hook. Without a games service nothing is made.</summary>
    public static void AutoCreate()
    {
        if (Service.IsConfigured)
            _ = Instance;
    }

    public static void EmitSignedInEvent() => GameEvent.Emit(EVENT_SIGNED_IN);

    /// <summary>Without asking the player anything.</summary>
    public void Authenticate() => Service.Authenticate(asksPlayer: false, status => MainThread.Post(() => OnAnswer(status)));

    public void RequestSignIn(Action? onSuccess, Action? onFail)
    {
        // A player already signed in takes the success path without a prompt. The signed-in event
        // is emitted again each time, so its listeners must bear repeats.
        if (Service.IsAuthenticated)
        {
            OnAnswer(GamesServices.Success);
            onSuccess?.Invoke();
            return;
        }
        Service.Authenticate(asksPlayer: true, status => MainThread.Post(() =>
        {
            // A failure skips OnAnswer, leaving IsAuthenticated as it was. On success the event
            // goes out before onSuccess runs.
            if (status == GamesServices.Success)
                OnAnswer(status);
            (status == GamesServices.Success ? onSuccess : onFail)?.Invoke();
        }));
    }

    /// <summary>The player stays signed in with the service itself.</summary>
    public void SignOut(Action? onSuccess) => onSuccess?.Invoke();

    public void UnlockAchievement(string achievementId) => Service.ReportProgress(achievementId, 100, Told(
        $"AchievementId: {achievementId} unlocked!", "Failed to unlock achievement."));

    public void ReportProgressAchievement(string achievementId, float progress)
    {
        // Without a signed-in player SignedIn logs a warning and nothing is sent.
        if (SignedIn())
        {
            Service.ReportProgress(achievementId, progress, Told(
                $"achievementId: {achievementId} - progress: {progress}", "Failed to report progress achievement."));
        }
    }

    public void IncrementAchievement(string achievementId, int steps)
    {
        if (SignedIn())
        {
            Service.Increment(achievementId, steps, Told(
                $"AchievementId: {achievementId} incremented - step: {steps}", "Failed to increment achievement."));
        }
    }

    public void ShowAchievementsUI()
    {
        if (Service.IsAuthenticated)
            Service.ShowAchievements();
        else
            RequestSignIn(null, null);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Missing settings count as no automatic sign-in.
        if (SOGooglePlayGamesConfig.Load() is { autoLogin: true } && Service.IsConfigured)
            Authenticate();
    }

    /// <summary>
    /// Builds the callback for a report; both messages are made when the report is sent, and the
    /// answer picks one.
    /// </summary>
    static Action<bool> Told(string success, string failure) => done =>
    {
        if (done)
            Log.Info(success);
        else
            Log.Warn(failure);
    };

    static bool SignedIn()
    {
        if (!Service.IsAuthenticated)
            Log.Warn("User not login yet!");
        return Service.IsAuthenticated;
    }

    void OnAnswer(string status)
    {
        // Set before the event, so listeners that read the property see true.
        IsAuthenticated = status == GamesServices.Success;
        Log.Info("SignInStatus : " + status);
        if (IsAuthenticated)
            EmitSignedInEvent();
    }
}

/// <summary>The same bridge for another platform, which this isn't: it only says so.</summary>
public sealed class GameCenterController
{
    GameCenterController()
    {
    }

    public static GameCenterController Instance { get; } = new();

    public bool IsAuthenticated => false;

    public string? GetTeamPlayerId() => null;

    public void RequestSignIn(Action<string>? onSuccess, Action<string>? onFail) =>
        onFail?.Invoke("Game Center: an iOS build with APPLE_GAMECENTER_SDK only");

    public void SignOut(Action? onComplete) => onComplete?.Invoke();
}
