using System.Collections.Concurrent;
using Tarvik.Services;

namespace Velmora.Flow;

/// <summary>
/// The platform's sign-in. There is none to offer yet: whoever brings one sets <see cref="Module"/> and reports to
/// <see cref="Post"/>.
/// </summary>
public static class PlayerLogin
{
    public enum Note { SignedIn, Failed, SignedOut, SignOutFailed, Kicked, Conflict }

    /// <summary>The steps of a sign-in service. Its Choose hears whether the online save is to be kept.</summary>
    public sealed record Steps(Action SignIn, Action SignOut, Action<bool> Choose, Action Cancel);

    public const string PlatformName = "Google Play Games";

    static readonly ConcurrentQueue<(Note Note, ConflictInfo? Conflict, string? Why)> notes = [];

    static PlayerLogin() => App.Stopped += () =>
    {
        Offered = Bound = Switching = Busy = false;
        (Module, Heard) = (null, null);
        notes.Clear();
    };

    public static event Action<Note, ConflictInfo?, string?>? Heard;

    public static Steps? Module { get; set; }
    public static bool Offered { get; set; }

    /// <summary>The player's account is linked to it.</summary>
    public static bool Bound { get; set; }

    /// <summary>The player is changing to another account.</summary>
    public static bool Switching { get; set; }

    /// <summary>A sign-in or a sign-out is running.</summary>
    public static bool Busy { get; private set; }

    public static int Code => Math.Max(0, AccountManager.Instance.Code);

    public static void Start() { }

    public static void SignIn()
    {
        Busy = Module != null;
        if (Module == null)
            Post(Note.Failed, why: "not started");
        Module?.SignIn();
    }

    public static void SignOut()
    {
        Busy = Module != null;
        Module?.SignOut();
    }

    public static void Choose(bool server) => Module?.Choose(server);

    public static void Cancel()
    {
        Busy = false;
        Module?.Cancel();
    }

    /// <summary>From any thread; it is heard at the next <see cref="Pump"/>.</summary>
    public static void Post(Note note, ConflictInfo? conflict = null, string? why = null) => notes.Enqueue((note, conflict, why));

    public static void Pump()
    {
        while (notes.TryDequeue(out var heard))
        {
            Busy &= heard.Note == Note.Conflict;
            Log.Info($"[login] {heard.Note}{(heard.Why == null ? "" : ": " + heard.Why)}");
            Heard?.Invoke(heard.Note, heard.Conflict, heard.Why);
        }
    }

    public static void AccountCame() => Switching = false;
}
