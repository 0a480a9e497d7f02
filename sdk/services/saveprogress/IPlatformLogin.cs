/*
 * Puts the sign-in of different platforms behind one interface, with each outcome given to a
 * callback as a PlatformLoginResult. Google goes through the games service, where Login may ask
 * the player and RestoreSession may not. Facebook and Apple derive from MissingPlatformLogin,
 * which reports itself unavailable and answers every sign-in with a failure, so callers can treat
 * all platforms alike.
 */
namespace Tarvik.Services;

/// <summary>How a platform's sign-in came out.</summary>
public sealed record PlatformLoginResult(bool success, string? platform_id, string? error)
{
    /// <summary>
    /// Results made by Ok and Fail carry either an id or an error, never both.
    /// </summary>
    public static PlatformLoginResult Ok(string id) => new(true, id, null);

    public static PlatformLoginResult Fail(string error) => new(false, null, error);
}

/// <summary>A platform whose player ids an account can be bound to. Answers come on the main thread.</summary>
public interface IPlatformLogin
{
    PlatformType Type { get; }
    bool IsAvailable { get; }
    bool IsLoggedIn { get; }

    string? GetCurrentPlatformId();

    void Login(Action<PlatformLoginResult> callback);

    void Logout(Action? callback);

    /// <summary>Signs a player in again who was before, without asking anything.</summary>
    void RestoreSession(Action<PlatformLoginResult> callback);

    /// <summary>Each frame.</summary>
    void Tick();
}

/// <summary>By the platform's games service.</summary>
public sealed class GooglePlatformLogin : IPlatformLogin
{
    /// <summary>
    /// Looked up on each use, so a change of GamesServices.Current takes effect at once.
    /// </summary>
    static IGamesServices Service => GamesServices.Current;

    public PlatformType Type => PlatformType.Google;
    public bool IsAvailable => Service.IsConfigured;
    public bool IsLoggedIn => Service.IsAuthenticated;

    public string? GetCurrentPlatformId() => Service.PlayerId;

    public void Login(Action<PlatformLoginResult> callback) => SignIn(asksPlayer: true, "Google sign-in failed: ", callback);

    public void RestoreSession(Action<PlatformLoginResult> callback)
    {
        // A player who is still signed in is answered before RestoreSession returns, with no new
        // request and no signed-in event.
        if (Service is { IsAuthenticated: true, PlayerId: { } id })
            callback(PlatformLoginResult.Ok(id));
        else
            SignIn(asksPlayer: false, "Google silent restore failed: ", callback);
    }

    public void Logout(Action? callback) => GooglePlayGamesController.Instance.SignOut(callback);

    public void Tick() { }

    /// <summary>
    /// Both ways in end here. The answer is posted to the main thread, which keeps the interface's
    /// promise whichever thread the service calls back on.
    /// </summary>
    static void SignIn(bool asksPlayer, string failure, Action<PlatformLoginResult> callback) =>
        Service.Authenticate(asksPlayer, status => MainThread.Post(() =>
        {
            // Success without a player id counts as a failure, because an account is bound by that
            // id.
            if (status != GamesServices.Success || Service.PlayerId is not { } id)
            {
                Log.Info($"[SaveProgress] {failure}{status}");
                callback(PlatformLoginResult.Fail(failure + status));
                return;
            }
            // Emitted before the callback runs, and only for a sign-in that went through the
            // service.
            GooglePlayGamesController.EmitSignedInEvent();
            Log.Info("[SaveProgress] Google sign-in OK");
            callback(PlatformLoginResult.Ok(id));
        }));
}

/// <summary>A platform that this build has no part of.</summary>
public abstract class MissingPlatformLogin(PlatformType type, string why) : IPlatformLogin
{
    public PlatformType Type => type;
    public bool IsAvailable => false;
    public bool IsLoggedIn => false;

    public string? GetCurrentPlatformId() => null;

    /// <summary>
    /// The callback runs before Login returns, so a caller must have its own state ready
    /// beforehand.
    /// </summary>
    public void Login(Action<PlatformLoginResult> callback) => callback(PlatformLoginResult.Fail(why));

    /// <summary>
    /// There is nothing to sign out of, but the callback still runs so that a caller waiting on it
    /// can go on.
    /// </summary>
    public void Logout(Action? callback) => callback?.Invoke();

    public void RestoreSession(Action<PlatformLoginResult> callback) => Login(callback);

    public void Tick() { }
}

/// <summary>
/// The text is Vietnamese for the Facebook SDK not being installed or the FACEBOOK_SDK define being
/// missing. It reaches callers as the result's error.
/// </summary>
public sealed class FacebookPlatformLogin() : MissingPlatformLogin(PlatformType.FB, "Chưa cài Facebook SDK hoặc thiếu define FACEBOOK_SDK");

/// <summary>
/// Says, likewise, that Apple.GameKit isn't installed or the platform isn't iOS.
/// </summary>
public sealed class ApplePlatformLogin() : MissingPlatformLogin(PlatformType.Apple, "Chưa cài Apple.GameKit hoặc không phải iOS");
