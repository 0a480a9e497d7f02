namespace Velmora.Player;

/// <summary>
/// Cash paid for skipping repairs that no saved progress holds yet. It is noted on the disk, so that whoever loses the repair,
/// even to a power cut, gets the cash back. Note and cash are two writes; their order lets a kill between them favour the player.
/// </summary>
public static class SkipDeposit
{
    const string Key = "velmora.skipdeposit";

    /// <summary>No job's skips cost this much: a larger note is damaged.</summary>
    const int Most = 100_000;

    /// <summary>False when the player can't afford it.</summary>
    public static bool Pay(int price, string? device)
    {
        if (Economy.Cash < price)
            return false;
        Note(Math.Min(Held + price, Most));
        return Economy.Spend(price, "mini_game", device);
    }

    /// <summary>The repairs are saved, or the progress that they belonged to is wiped: nothing is owed any more.</summary>
    public static void Settle() => Note(0);

    /// <summary>The repairs are lost.</summary>
    public static void PayBack()
    {
        if (Held <= 0)
            return;
        Economy.Set(Economy.Cash + Economy.Fitting(Held));
        Settle();
    }

    static int Held => !Save.NoDisk && Preferences.GetInt(Key) is > 0 and <= Most and var held ? held : 0;

    static void Note(int amount)
    {
        if (Save.NoDisk || amount == Held)
            return;
        Preferences.Set(Key, amount);
        Preferences.Flush();
    }
}
