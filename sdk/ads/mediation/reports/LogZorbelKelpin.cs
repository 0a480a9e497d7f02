using Tarvik.Services;

namespace Tarvik.Ads;

/// <summary>
/// Tells the app analytics when a player's full-screen adverts have reached a number or a sum. The game server names the events; how far
/// each has come is kept over runs. Main thread only.
/// </summary>
public sealed class LogZorbelKelpin
{
    static LogZorbelKelpin? instance;

    readonly List<CountTracker> _countTrackers;
    readonly List<CountTracker3> _countTrackers3;
    readonly List<ThresholdTracker> _thresholdKelPin2Trackers, _thresholdKelPin4Trackers;

    static LogZorbelKelpin() => App.Stopped += () => instance = null;

    LogZorbelKelpin()
    {
        var config = MediationConfig.Current;
        _countTrackers = Made<AdsCountEventsWrapper, CountTracker>(
            config.zorBelAdsThreshold, events => events.ads_count_events?.Select((e, i) => new CountTracker(e, i)));
        _countTrackers3 = Made<AdsCountEvents3Wrapper, CountTracker3>(
            config.zorBel3AdsThreshold, events => events.ads_count_events?.Select(e => new CountTracker3(e)));
        _thresholdKelPin2Trackers = Made<AdsThresholdEventsWrapper, ThresholdTracker>(
            config.kelPin2AdsThreshold, events => Reachable(events).Select(e => ThresholdTracker.KelPin2(e.Event, e.Position)));
        _thresholdKelPin4Trackers = Made<AdsThresholdEventsWrapper, ThresholdTracker>(
            config.kelPin4AdsThreshold, events => Reachable(events).Select(e => ThresholdTracker.KelPin4(e.Event)));
    }

    /// <summary>With the events that the server named when it was first asked for.</summary>
    public static LogZorbelKelpin Instance => instance ??= new LogZorbelKelpin();

    /// <param name="value">What one impression has earned, in US dollars.</param>
    public void Log(double value, AdType type)
    {
        if (type is not (AdType.Interstitial or AdType.Reward or AdType.AppOpen))
            return;
        _countTrackers3.ForEach(tracker => tracker.Count(value, type));
        if (type == AdType.AppOpen)
            return;
        _countTrackers.ForEach(tracker => tracker.Count(value));
        _thresholdKelPin2Trackers.ForEach(tracker => tracker.Add(value));
        _thresholdKelPin4Trackers.ForEach(tracker => tracker.Add(value));
    }

    /// <summary>None from a text that can't be read.</summary>
    static List<TTracker> Made<TWrapper, TTracker>(string? json, Func<TWrapper, IEnumerable<TTracker>?> make)
        where TWrapper : class
    {
        if (string.IsNullOrEmpty(json))
            return [];
        try
        {
            return json.JsonToObj<TWrapper>() is { } events ? [.. make(events) ?? []] : [];
        }
        catch (Exception)
        {
            return [];
        }
    }

    /// <summary>Subtracting nothing from a sum would never end.</summary>
    static IEnumerable<(AdsThresholdEvent Event, int Position)> Reachable(AdsThresholdEventsWrapper events) =>
        (events.ads_threshold_events ?? []).Select((e, i) => (e, i)).Where(pair => pair.e.value > 0);
}

public sealed class AdsCountEventsWrapper
{
    public List<AdsCountEvent>? ads_count_events;
}

public class AdsCountEvent
{
    public string name = "";
    public int count;
}

public sealed class AdsCountEvents3Wrapper
{
    public List<AdsCountEvent3>? ads_count_events;
}

public sealed class AdsCountEvent3 : AdsCountEvent
{
    /// <summary>The kinds that count.</summary>
    public bool rewarded, interstitial;

    /// <summary>Once the number is reached, every advert is told.</summary>
    public bool continuous;
}

public sealed class AdsThresholdEventsWrapper
{
    public List<AdsThresholdEvent>? ads_threshold_events;
}

public sealed class AdsThresholdEvent
{
    public string name = "";

    /// <summary>US dollars.</summary>
    public double value;

    /// <summary>Once the sum is reached, every advert is told.</summary>
    public bool continuous;
}
