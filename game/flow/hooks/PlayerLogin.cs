namespace Velmora.Flow;

/// <summary>The platform's sign-in. There is none to offer yet.</summary>
public static class PlayerLogin
{
    static PlayerLogin() => App.Stopped += () => Offered = Bound = Switching = false;

    public static bool Offered { get; set; }

    /// <summary>The player's account is linked to it.</summary>
    public static bool Bound { get; set; }

    /// <summary>The player is changing to another account.</summary>
    public static bool Switching { get; set; }

    public static void Start() { }

    public static void Pump() { }

    public static void AccountCame() => Switching = false;
}
