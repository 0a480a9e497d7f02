namespace Velmora.Player;

/// <summary>Whether this is a developer's installation: by the command line, else by the flag that the game server keeps.</summary>
public static class CheatAccess
{
    const int Allowance = 10000;

    static bool? granted;

    static CheatAccess() => App.Stopped += () => (granted, Changed) = (null, null);

    /// <summary>After the answer has turned. Listeners are dropped when the run ends.</summary>
    public static event Action? Changed;

    public static bool Granted => granted ??= Work();

    /// <summary>This is a developer's installation, and the developer doesn't want to play as a player just now.</summary>
    public static bool On => Granted && Save.Data.cheat;

    /// <summary>A phone's players must not open the cheats by a switch.</summary>
    static bool ArgsAllowed => !Hardware.Current.Mobile;

    static bool UserFlag
    {
        get
        {
            try
            {
                return CheatUserData.Instance.cheat;
            }
            catch (Exception fault)
            {
                Log.Error("[cheat] the account's flag can't be read, so it counts as off", fault);
                return false;
            }
        }
    }

    /// <summary>With the cheats on, the player has at least 10,000 in cash.</summary>
    public static void TopUp()
    {
        if (On)
            Economy.Add(Allowance - Economy.Cash, Economy.Cheat, null);
    }

    /// <summary>The account's flag may have changed.</summary>
    public static void Refresh()
    {
        bool before = granted ?? false;
        granted = Work();
        if (granted != before)
            Changed?.Invoke();
    }

    static bool Work() => ArgsAllowed switch
    {
        true when Switches.Has("-nocheat") => false,
        true when Switches.Has("-cheat") => true,
        _ => UserFlag,
    };
}
