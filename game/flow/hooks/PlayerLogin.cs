namespace Velmora.Flow;

/// <summary>The platform's sign-in. There is none to offer yet.</summary>
public static class PlayerLogin
{
    static PlayerLogin() => App.Stopped += () => Offered = Bound = false;

    public static bool Offered { get; set; }

    /// <summary>The player's account is linked to it.</summary>
    public static bool Bound { get; set; }
}
