namespace Velmora.Flow;

/// <summary>The player's cash.</summary>
public static class Economy
{
    static Economy() => App.Stopped += () => Cash = 0;

    /// <summary>How a customer's wish for paint or stickers came out. The job memory stores the numbers.</summary>
    public enum Ask { None, Right, Bad, Skipped, Little, Patchy }

    public static int Cash { get; private set; }

    /// <summary>Takes over the cash that an older save held itself.</summary>
    public static void MoveOld(int amount) => Cash += Math.Max(0, amount);

    /// <summary>Writes the save too.</summary>
    public static void Set(int amount)
    {
        Cash = Math.Max(0, amount);
        Save.Write();
    }
}
