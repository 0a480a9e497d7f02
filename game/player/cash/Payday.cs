using Tarvik.Services;

namespace Velmora.Player;

/// <summary>
/// A job's pay lies with the cash and the step to the next job in the save: two files, of which a kill or the disk may let only one be
/// written. So each is given the number of the job's end and what the other needs, and at the next start the one that is ahead mends
/// the one that is behind.
/// </summary>
public static class Payday
{
    static PayStub? Stored => GameDataCore.Instance.resources.GetValueOrDefault(PayStub.Id) as PayStub;

    /// <summary>Writes the save as it now stands, and moves the cash: both or neither.</summary>
    internal static void Store(int amount, string where, string? item)
    {
        // From here on this machine's play is worth more than what the server announced and never sent.
        AccountManager.Instance.ServerIsAhead = false;
        var save = Save.Data;
        if (!Saving.Behind)
            save.lastPays.Clear();
        save.paydays = Math.Max(save.paydays, Stored?.Number ?? 0) + 1;
        save.lastPays.Add(amount);
        Save.Write();

        Stamp(save);
        Economy.Move(amount, where, item);
        if (amount == 0)
            Economy.Keep();
    }

    /// <summary>Ends what the last run left half stored.</summary>
    public static void Settle()
    {
        // The cash may be the server's already, and the save not yet.
        if (Save.NoDisk || CloudSave.Due)
            return;
        var save = Save.Data;
        int ahead = save.paydays - (Stored?.Number ?? 0);
        if (ahead > 0)
        {
            long owed = save.lastPays.TakeLast(ahead).Sum(pay => (long)pay);
            Stamp(save);
            Economy.Set((int)Math.Clamp(Economy.Cash + owed, 0, int.MaxValue));
        }
        else if (ahead < 0 && Stored is { } stub)
        {
            (save.paydays, save.job, save.restarted) = (stub.Number, Math.Max(-1, stub.Job), stub.Job == save.job ? save.restarted : -1);
            save.lastPays.Clear();
            Save.Write();
        }
    }

    /// <summary>For a record that takes the save's place together with its own cash: neither owes the other anything.</summary>
    internal static void Square(SaveData save)
    {
        save.paydays = Stored?.Number ?? 0;
        save.lastPays.Clear();
        Stored?.Job = save.job;
    }

    static void Stamp(SaveData save) => GameDataCore.Instance.resources[PayStub.Id] = new PayStub { Number = save.paydays, Job = save.job };
}
