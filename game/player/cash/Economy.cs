using Tarvik.Services;

namespace Velmora.Player;

/// <summary>The player's cash. It is the service layer's resource "gold", stored apart from the save.</summary>
public static partial class Economy
{
    public const string Gold = GoldResource.Id, Cheat = "cheat", StoryV = "lumo1:";

    /// <summary>How a customer's wish for paint or stickers came out. The job memory stores the numbers.</summary>
    public enum Ask { None, Right, Bad, Skipped, Little, Patchy }

    public static int Cash => Purse.GetInt;

    public static ResourceCollector Wallet => ResourceCollector.Instance;

    static AResource Purse => Wallet.GetResourceInCollector(Gold);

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

    /// <summary>A job's pay. It is stored together with the save as that now stands, or not at all.</summary>
    public static void Pay(string? key, int amount, bool replay)
    {
        if (key != null)
        {
            var record = Save.Data.jobs[key] = Save.Data.jobs.GetValueOrDefault(key) ?? new JobRecord();
            (record.best, record.times) = (Math.Max(record.best, amount), record.times + 1);
        }
        Payday.Store(Math.Max(0, amount), replay ? "job_replay" : "job_pay", key);
    }

    /// <summary>Takes as much of a fine as the cash covers, and gives that. It is stored as a pay is.</summary>
    public static int Fine(int amount, string? key)
    {
        int taken = Math.Max(0, Math.Min(Cash, amount));
        Payday.Store(-taken, "job_return", key);
        return taken;
    }

    public static int TimesRepaired(string key) => Save.Data.jobs.GetValueOrDefault(key)?.times ?? 0;

    public static bool StorySeen(string key) => Save.Data.storySeen.Contains(StoryV + key);

    public static void MarkStorySeen(string key)
    {
        if (StorySeen(key))
            return;
        Save.Data.storySeen.Add(StoryV + key);
        Save.Write();
    }

    /// <summary>Whether a move of cash goes into the resource log: only what a real player does.</summary>
    public static bool Logged(string where) =>
        where != Cheat && !Save.NoDisk && !WhoPlays.Tester && !WhoPlays.AutoRun && !WhoPlays.Staged;

    /// <summary>Adds cash, or takes it away when the amount is negative.</summary>
    public static void Move(int amount, string where, string? item)
    {
        amount = Fitting(amount);
        if (amount == 0)
            return;
        if (!Logged(where))
            _ = amount > 0 ? Purse.Add(amount, Gold) : Purse.Remove(-amount, Gold);
        else if (amount > 0)
            Wallet.ResourceAdd(Gold, amount, Gold, where, item);
        else
            Wallet.ResourceRemove(Gold, -amount, Gold, where, item);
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
