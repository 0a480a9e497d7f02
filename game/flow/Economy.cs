using Tarvik.Services;

namespace Velmora.Flow;

/// <summary>The player's cash. It is the service layer's resource "gold", stored apart from the save.</summary>
public static class Economy
{
    public const string Gold = GoldResource.Id, Cheat = "cheat";

    /// <summary>How a customer's wish for paint or stickers came out. The job memory stores the numbers.</summary>
    public enum Ask { None, Right, Bad, Skipped, Little, Patchy }

    public static int Cash => Purse.GetInt;

    static AResource Purse => ResourceCollector.Instance.GetResourceInCollector(Gold);

    /// <summary>As much of a gain as the purse has room for: cash stops at the largest number instead of turning over.</summary>
    public static int Fitting(int amount) => (int)Math.Min(amount, (long)int.MaxValue - Cash);

    /// <summary>Takes over the cash that an older save held itself.</summary>
    public static void MoveOld(int amount)
    {
        if (amount <= 0)
            return;
        Purse.Add(Fitting(amount), Gold);
        Keep();
    }

    /// <summary>Writes the save too.</summary>
    public static void Add(int amount, string where, string? item)
    {
        Move(Math.Max(0, amount), where, item);
        Save.Write();
    }

    /// <summary>False, with nothing changed, when the cash doesn't cover it.</summary>
    public static bool Spend(int amount, string where, string? item)
    {
        if (Cash < amount)
            return false;
        Move(-Math.Max(0, amount), where, item);
        Save.Write();
        return true;
    }

    /// <summary>Whether a move of cash goes into the resource log: only what a real player does.</summary>
    public static bool Logged(string where) => where != Cheat && !Save.NoDisk && !TestPack.Active && !GameFlow.AutoRun;

    /// <summary>Adds cash, or takes it away when the amount is negative.</summary>
    public static void Move(int amount, string where, string? item)
    {
        amount = Fitting(amount);
        if (amount == 0)
            return;
        if (!Logged(where))
            _ = amount > 0 ? Purse.Add(amount, Gold) : Purse.Remove(-amount, Gold);
        else if (amount > 0)
            ResourceCollector.Instance.ResourceAdd(Gold, amount, Gold, where, item);
        else
            ResourceCollector.Instance.ResourceRemove(Gold, -amount, Gold, where, item);
        Keep();
    }

    /// <summary>Writes the save too.</summary>
    public static void Set(int amount)
    {
        Purse.Set(Math.Max(0, amount), Gold);
        Keep();
        Save.Write();
    }

    /// <summary>Puts the cash on the disk, now or when the disk takes it.</summary>
    public static void Keep()
    {
        if (!Save.NoDisk)
            Saving.Try("the cash", static () => GameDataCore.Instance.Save());
    }
}
