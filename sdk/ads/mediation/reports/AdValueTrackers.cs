/*
 * Adds up what adverts earn and logs an event when a number of adverts or a sum is reached. Each
 * tracker loads its progress when it's made and saves it as it counts, so a restart goes on from
 * there. CountTracker takes adverts of any kind, CountTracker3 filters them by type, and
 * ThresholdTracker watches the sum. The last two can become continuous, after which they log
 * single values instead of totals.
 */
using Tarvik.Services;

namespace Tarvik.Ads;

/// <summary>Tells what each so many adverts have earned together.</summary>
sealed class CountTracker
{
    /// <summary>
    /// Part of the stored keys: another text here would start players again from zero.
    /// </summary>
    const string CountKey = "ZorBel_Count_Tracker_Count", TotalKey = "ZorBel_Count_Tracker_Total_For_Count";

    readonly string eventName;
    readonly int limit;
    int count;
    double totalForCount;

    /// <param name="position">An older build kept the progress by it.</param>
    public CountTracker(AdsCountEvent setting, int position)
    {
        (eventName, limit) = (setting.name, setting.count);
        // Only the count's key is tested, and both values are then read from the same place. For
        // event "x" at position 2 the ending is "x" if that count exists, otherwise "2".
        string place = SaveLoadHandler.ExistsKey($"{CountKey}_{eventName}") ? eventName : position.ToString();
        count = SaveLoadHandler.Load($"{CountKey}_{place}", 0);
        totalForCount = SaveLoadHandler.Load($"{TotalKey}_{place}", 0d);
    }

    public void Count(double value)
    {
        count++;
        totalForCount += value;
        // With a limit of 3 and values 0.01, 0.02 and 0.03, the third call logs 0.06 and both
        // fields return to 0.
        if (count >= limit)
        {
            TarvikFirebaseLog.LogZorBel(eventName, totalForCount);
            (count, totalForCount) = (0, 0);
        }
        // Written under the name even when it was read by position, so the next start finds the
        // name.
        SaveLoadHandler.Save($"{CountKey}_{eventName}", count);
        SaveLoadHandler.Save($"{TotalKey}_{eventName}", totalForCount);
    }
}

/// <summary>The same for chosen kinds of adverts.</summary>
sealed class CountTracker3
{
    const string CountKey = "ZorBel_3_0_Count_Tracker_Count_", TotalKey = "ZorBel_3_0_Count_Tracker_Total_For_Count_";
    const string ContinuousKey = "ZorBel_3_0_Count_Tracker_Continuous_";

    readonly AdsCountEvent3 setting;
    int count;
    double totalForCount;
    /// <summary>
    /// Set once the first full count is reached and stored, so it outlasts the run; nothing here
    /// clears it.
    /// </summary>
    bool continuousActive;

    public CountTracker3(AdsCountEvent3 setting)
    {
        this.setting = setting;
        count = SaveLoadHandler.Load(CountKey + setting.name, 0);
        totalForCount = SaveLoadHandler.Load(TotalKey + setting.name, 0d);
        continuousActive = SaveLoadHandler.Load(ContinuousKey + setting.name, false);
    }

    public void Count(double value, AdType type)
    {
        // Needs the stored flag and the present setting: if the setting is switched off later,
        // ordinary counting resumes.
        if (continuousActive && setting.continuous)
        {
            TarvikFirebaseLog.LogZorBel(setting.name, value);
            return;
        }
        // An advert counts only if its own type is switched on. Other types end here, with nothing
        // changed or saved.
        if (!(type == AdType.Reward && setting.rewarded) && !(type == AdType.Interstitial && setting.interstitial))
            return;

        count++;
        totalForCount += value;
        if (count >= setting.count)
        {
            // The total includes the advert that filled the count.
            TarvikFirebaseLog.LogZorBel(setting.name, totalForCount);
            (count, totalForCount) = (0, 0);
            // Stored at once, so the next run begins in the continuous state.
            if (setting.continuous)
                SaveLoadHandler.Save(ContinuousKey + setting.name, continuousActive = true);
        }
        SaveLoadHandler.Save(CountKey + setting.name, count);
        SaveLoadHandler.Save(TotalKey + setting.name, totalForCount);
    }
}

/// <summary>Tells when the adverts have earned a sum.</summary>
sealed class ThresholdTracker
{
    const string KelPin2TotalKey = "KelPin_2_0_Count_Tracker_Total_For_Threshold";
    const string KelPin4TotalKey = "KelPin_4_0_Count_Tracker_Total_For_Threshold", UnlockedKey = "KelPin_4_0_Count_Tracker_Is_Unlocked_";

    readonly string eventName, totalKey;
    readonly double threshold;
    readonly bool continuous;
    double totalForThreshold;
    bool isUnlocked;

    /// <summary>
    /// Private because it loads nothing: KelPin2 and KelPin4 make the tracker and then read its
    /// progress.
    /// </summary>
    ThresholdTracker(AdsThresholdEvent setting, string totalKey, bool continuous) =>
        (eventName, threshold, this.totalKey, this.continuous) = (setting.name, setting.value, $"{totalKey}_{setting.name}", continuous);

    /// <param name="position">An older build kept the progress by it.</param>
    public static ThresholdTracker KelPin2(AdsThresholdEvent setting, int position)
    {
        var tracker = new ThresholdTracker(setting, KelPin2TotalKey, continuous: false);
        // Falls back to the position's key only while nothing is stored under the event's name;
        // Add saves under the name from then on.
        string stored = SaveLoadHandler.ExistsKey(tracker.totalKey) ? tracker.totalKey : $"{KelPin2TotalKey}_{position}";
        tracker.totalForThreshold = SaveLoadHandler.Load(stored, 0d);
        return tracker;
    }

    /// <summary>
    /// Knows no key by position, and unlike KelPin2 takes continuous from the setting and restores
    /// the unlocked state.
    /// </summary>
    public static ThresholdTracker KelPin4(AdsThresholdEvent setting)
    {
        var tracker = new ThresholdTracker(setting, KelPin4TotalKey, setting.continuous);
        tracker.totalForThreshold = SaveLoadHandler.Load(tracker.totalKey, 0d);
        tracker.isUnlocked = SaveLoadHandler.Load(UnlockedKey + setting.name, false);
        return tracker;
    }

    public void Add(double value)
    {
        // Once unlocked, a value is logged by itself and the total no longer grows.
        if (continuous && isUnlocked)
            TarvikFirebaseLog.LogKelPin(eventName, value);
        else
            Sum(value);
        SaveLoadHandler.Save(totalKey, totalForThreshold);
    }

    void Sum(double value)
    {
        totalForThreshold += value;
        if (!continuous)
        {
            // One event for each full threshold, and the rest is carried over: a total of 2.5 with
            // a threshold of 1 logs 1 twice and keeps 0.5.
            for (; totalForThreshold >= threshold; totalForThreshold -= threshold)
                TarvikFirebaseLog.LogKelPin(eventName, threshold);
        }
        else if (totalForThreshold >= threshold)
        {
            // Logs the whole sum, not the threshold: 0.9 and then 0.3 against 1 gives one event of
            // 1.2. The total isn't reduced, since later values bypass it.
            TarvikFirebaseLog.LogKelPin(eventName, totalForThreshold);
            SaveLoadHandler.Save(UnlockedKey + eventName, isUnlocked = true);
        }
    }
}
