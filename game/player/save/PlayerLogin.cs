using System.Collections.Concurrent;
using Tarvik.Services;

namespace Velmora.Player;

/// <summary>
/// The game's side of the online save: it starts the steps of a sign-in, and hands on what becomes of them on the main thread, once a frame.
/// </summary>
public static class PlayerLogin
{
    public enum Note { SignedIn, Failed, SignedOut, SignOutFailed, Kicked, Conflict }

    public const PlatformType Platform = PlatformType.Google;
    public const string PlatformName = "Google Play Games";

    static readonly ConcurrentQueue<(Note Note, ConflictInfo? Conflict, string? Why)> heard = [];
    static bool started;

    static PlayerLogin() => App.Stopped += () =>
    {
        started = Switching = Busy = false;
        Heard = null;
        heard.Clear();
    };

    public static event Action<Note, ConflictInfo?, string?>? Heard;

    /// <summary>There is something to sign in with.</summary>
    public static bool Offered => GamesServices.Current.IsConfigured;

    /// <summary>The player's account is linked to it.</summary>
    public static bool Bound => AccountManager.Instance.AccountInfo.HasPlatformId(Platform);

    /// <summary>The player chose the server's account, whose data hasn't come yet.</summary>
    public static bool Switching { get; private set; }

    /// <summary>A sign-in or a sign-out is running.</summary>
    public static bool Busy { get; private set; }

    public static int Code => Math.Max(0, AccountManager.Instance.Code);

    static SaveProgressController? Ctrl => started ? SaveProgressController.Current.IfAlive() : null;

    /// <summary>Where there is nothing to sign in with, nothing is made.</summary>
    public static void Start()
    {
        if (started || !Offered)
            return;
        started = true;
        var controller = SaveProgressController.Instance;
        controller.OnPlatformLoginSuccess += _ => Hear(Note.SignedIn);
        controller.OnPlatformLoginFailed += (_, why) => Hear(Note.Failed, why: why);
        controller.OnPlatformLogoutSuccess += _ => Hear(Note.SignedOut);
        controller.OnPlatformLogoutFailed += (_, why) => Hear(Note.SignOutFailed, why: why);
        controller.OnConflictRequiresChoice += conflict => Hear(Note.Conflict, conflict);
        controller.OnAnotherDeviceLoginReceived += _ => Hear(Note.Kicked);
        controller.OnServerAccountTaken += CloudSave.HoldForAccount;
    }

    public static void SignIn()
    {
        if (Ctrl is not { } controller)
        {
            Hear(Note.Failed, why: "not started");
            return;
        }
        Busy = true;
        controller.LoginPlatform(Platform);
    }

    public static void SignOut()
    {
        if (Ctrl is not { } controller)
            return;
        Busy = true;
        controller.LogoutPlatform(Platform);
    }

    /// <summary>Settles a conflict for the server's account, or for this machine's.</summary>
    public static void Choose(bool server)
    {
        if (Ctrl is not { } controller)
            return;
        Switching |= server;
        controller.SelectAccount(server ? AccountChoice.Server : AccountChoice.Client);
    }

    public static void Cancel()
    {
        Busy = false;
        Ctrl?.CancelConflictResolution();
    }

    /// <summary>From any thread; the listeners are told at the next <see cref="Pump"/>.</summary>
    public static void Hear(Note note, ConflictInfo? conflict = null, string? why = null) => heard.Enqueue((note, conflict, why));

    public static void Pump()
    {
        while (heard.TryDequeue(out var next))
        {
            Busy &= next.Note == Note.Conflict;
            Log.Info($"[login] {next.Note}{(next.Why == null ? "" : ": " + next.Why)}");
            Heard?.Invoke(next.Note, next.Conflict, next.Why);
        }
    }

    public static void AccountCame() => Switching = false;
}
