using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Player;

/// <summary>Holds the player's one save record. Whoever changes a field of <see cref="Data"/> calls <see cref="Write"/>.</summary>
public static class Save
{
    public const string Key = "velmora.save";

    /// <summary>The text before the last change, for when the present one can't be read.</summary>
    const string LastGoodKey = Key + ".good";

    const string BrokenKey = Key + ".broken";
    const string OldCashKey = "velmora.cash";
    const long FurthestJob = 1_000_000;

    static SaveData? data;

    static Save() => App.Stopped += () => (data, NoDisk) = (null, false);

    /// <summary>After everything stored has been forgotten.</summary>
    public static event Action? Forgotten;

    public static SaveData Data => data ?? Load();

    /// <summary>The record is neither read nor written: for automatic runs that must leave the player's progress alone.</summary>
    public static bool NoDisk { get; set; }

    /// <summary>
    /// A stored record couldn't be read, so the one in use is older or new, and must not replace the server's unasked.
    /// That holds over launches, until whoever has asked the server clears it.
    /// </summary>
    public static bool Damaged
    {
        get => Preferences.Damaged;
        set
        {
            Preferences.Damaged = value;
            Preferences.Flush();
        }
    }

    public static SaveData Load()
    {
        var stored = NoDisk ? null : ReadStored();
        data = Repaired(stored ?? new SaveData { cash = Math.Max(0, Preferences.GetInt(OldCashKey)) });
        if (data.cash > 0)
        {
            Economy.MoveOld(data.cash);
            data.cash = 0;
            Write();
        }
        CloudSave.Follow(data);
        return data;
    }

    public static void Write()
    {
        if (NoDisk)
            return;
        string text = JsonConvert.SerializeObject(Data);
        string before = Preferences.GetText(Key);
        if (before != "" && before != text)
            Preferences.Set(LastGoodKey, before);
        Preferences.Set(Key, text);
        Preferences.Flush();
        CloudSave.Dirty();
    }

    /// <summary>Wipes the player's progress and choices.</summary>
    public static void Reset()
    {
        if (!NoDisk)
        {
            Preferences.Delete(Key);
            Preferences.Delete(LastGoodKey);
            Preferences.Delete(OldCashKey);
        }
        data = Repaired(new SaveData());
        Payday.Square(data);
        Boosters.Reset();
        SkipDeposit.Settle();
        Economy.Set(0);
        Write();
        JobMemory.Clear();
        MiniGames.MiniGames.ResetProgress();
        Forgotten?.Invoke();
        Lang.Forget();
        MediaSettings.PublishAll();
    }

    /// <summary>The record together with the cash, for <see cref="Restore"/>.</summary>
    public static string Snapshot()
    {
        Data.cash = Economy.Cash;
        string text = JsonConvert.SerializeObject(Data);
        Data.cash = 0;
        return text;
    }

    public static void Restore(string json)
    {
        if (Parse(json, out string why) is not { } snapshot)
        {
            Log.Warn("[save] snapshot not restored: " + why);
            return;
        }

        // Setting the cash writes the record, and cash that is found in a stored record gets added at the next start.
        int cash = snapshot.cash;
        snapshot.cash = 0;
        data = Repaired(snapshot);
        Payday.Square(data);
        Economy.Set(cash);
    }

    /// <summary>Whether this lesson has been taught.</summary>
    public static bool Tip(string key) => Data.tips.Contains(key);

    public static void SetTip(string key)
    {
        if (Tip(key))
            return;
        Data.tips.Add(key);
        Write();
    }

    /// <summary>A save that uses the green mat without owning it is given it.</summary>
    public static void KeepGreenMat(SaveData? save)
    {
        BlueMatAgain(save);
        if (UsesUnownedMat(save, "green"))
            save!.mats.Add("green");
    }

    /// <summary>A save that uses the slate mat without owning it is given it, and goes back to blue.</summary>
    public static void BlueMatAgain(SaveData? save)
    {
        if (!UsesUnownedMat(save, "slate"))
            return;
        save!.mats.Add("slate");
        save.matColor = "blue";
    }

    static bool UsesUnownedMat(SaveData? save, string colour) =>
        save?.mats != null && save.matColor == colour && !save.mats.Contains(colour);

    static SaveData? ReadStored()
    {
        if (!Preferences.Has(Key) && !Preferences.Has(LastGoodKey))
            return null;
        string text = Preferences.GetText(Key);
        if (Parse(text, out string why) is { } stored)
            return stored;

        SetAside(text);
        string lastGood = Preferences.GetText(LastGoodKey);
        var save = Parse(lastGood, out _);
        if (save != null)
        {
            Log.Warn("[save] unreadable, going on from the last good copy: " + why);
            Preferences.Set(Key, lastGood);
        }
        else
        {
            Log.Warn("[save] unreadable, starting afresh: " + why);
            Preferences.Delete(Key);
            Preferences.Delete(LastGoodKey);
        }
        Damaged = true;
        return save;
    }

    /// <summary>Every record that was ever written names its job, so a text that doesn't is no record.</summary>
    static SaveData? Parse(string text, out string why)
    {
        why = "it names no job";
        try
        {
            var record = JObject.Parse(text);
            return record["job"] is JValue { Value: >= -1L and <= FurthestJob } ? JsonConvert.DeserializeObject<SaveData>(text) : null;
        }
        catch (JsonException fault)
        {
            why = fault.Message;
            return null;
        }
    }

    static void SetAside(string text)
    {
        string key = BrokenKey;
        for (int n = 2; Preferences.Has(key); n++)
            key = BrokenKey + n;
        Preferences.Set(key, text);
    }

    static SaveData Repaired(SaveData save)
    {
        SaveMarks.Complete(save);
        save.jobs = save.jobs.Where(entry => entry.Value != null).ToDictionary();
        KeepGreenMat(save);
        return save;
    }
}
