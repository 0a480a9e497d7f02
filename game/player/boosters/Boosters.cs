/*
 * Gives, spends and restores hints on the stored record. Everything goes through Data, which
 * notices when the record object has been replaced, registers its Hint anew and moves in the old
 * preferences. Give and UseHint change the record, log the change where Economy.Logged allows it,
 * and end in Keep; Restore skips the log.
 */
using Tarvik.Services;

namespace Velmora.Player;

/// <summary>The hints that the player owns. Their gains and spends are logged like the cash's.</summary>
public static class Boosters
{
    public const string Hint = "hint_booster", FromGift = "gift", FromAds = "ads", SpentOnHint = "hint";

    const string OldFree = "hintsFree2", OldGiven = "hintsGiven";

    static BoosterData? data;
    static bool movedOld;

    static Boosters() => App.Stopped += ResetStatic;

    /// <summary>The server can replace the record, alone or with all others, so it is asked for each time.</summary>
    public static BoosterData Data
    {
        get
        {
            var live = BoosterData.Instance;
            // The same object means that its Hint is already in the resource map. A new one has to
            // be registered, or the collector would be left with the Hint of the record before.
            if (live == data)
                return live;
            data = live;
            live.Hint ??= new HintBooster();
            ResourceCollector.Instance.AddToResourcesMap(live.Hint, live);
            MoveOld(live);
            return live;
        }
    }

    public static int Hints => Data.Hint.Quantity;

    public static void Give(int amount, string where, string? item)
    {
        int before = Hints;
        if (!Data.Hint.Add(amount, Hint))
            return;
        if (Economy.Logged(where))
            ResourceLog.LogAdd(Hint, amount, before, Hints, where, item, null, null);
        Keep();
    }

    /// <summary>Gives what is still owed of the gifts earned so far.</summary>
    public static void GiveGifts(int earned, string? item)
    {
        int given = Data.hintGifts;
        if (given >= earned)
            return;
        // Raised before Give, because Give ends by saving the record, so the mark and the hints go
        // out in one write. With 3 given and 5 earned, the mark becomes 5 and 2 hints are added.
        Data.hintGifts = earned;
        Give(earned - given, FromGift, item);
    }

    /// <summary>False when none is left.</summary>
    public static bool UseHint(string? item)
    {
        int before = Hints;
        if (!Data.Hint.Remove(1, Hint))
            return false;
        if (Economy.Logged(SpentOnHint))
            ResourceLog.LogRemove(Hint, 1, before, Hints, SpentOnHint, item, null, null);
        Keep();
        return true;
    }

    public static void Reset() => Restore((0, 0));

    public static (int hints, int gifts) Snapshot() => (Hints, Data.hintGifts);

    public static void Restore((int hints, int gifts) s)
    {
        Data.Hint.Set(s.hints, Hint);
        Data.hintGifts = Math.Max(0, s.gifts);
        Keep();
    }

    public static void ResetStatic() => (data, movedOld) = (null, false);

    /// <summary>Older versions kept both numbers among the preferences.</summary>
    static void MoveOld(BoosterData record)
    {
        if (movedOld || Save.NoDisk)
            return;
        movedOld = true;
        if (!Preferences.Has(OldFree) && !Preferences.Has(OldGiven))
            return;
        int free = Math.Max(0, Preferences.GetInt(OldFree));
        record.Hint.Add(free, Hint);
        // The higher count wins: a lower one would let GiveGifts give the same gifts again.
        record.hintGifts = Math.Max(record.hintGifts, Preferences.GetInt(OldGiven));
        // Saved before the old keys go, so that a run which ends in between still has the old
        // numbers.
        Keep();
        Preferences.Delete(OldFree);
        Preferences.Delete(OldGiven);
        Preferences.Flush();
        Log.Info($"[boosters] the old free hints moved in: {free} (gifts given {record.hintGifts})");
    }

    static void Keep()
    {
        if (Save.NoDisk)
            return;
        Saving.Try("the hints", static () => BoosterData.Instance.Save());
        CloudSave.Dirty();
    }
}
