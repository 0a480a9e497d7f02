namespace Tarvik.Ads;

/// <summary>
/// An advert network on this machine, for tests and for playing with adverts: it serves test adverts as its script says, the same ones each
/// time. What it tells comes on the main thread, at the beginning of a later frame.
/// </summary>
public sealed partial class LocalAdNetwork
{
    /// <summary>Its name in the settings.</summary>
    public const string Name = "local";

    readonly PriorityQueue<Action, (double Due, long Number)> waiting = new();
    readonly List<(Action Action, double Due)> arrivals = [];
    readonly Random chance;
    long number;

    static LocalAdNetwork() => App.Stopped += () => Current = null;

    public LocalAdNetwork(LocalAdScript script)
    {
        Script = script;
        chance = new Random(script.seed);
        (Mediation, MobileAds, Pool, Consent) = (new(this), new(this), new(this), new(this));
    }

    /// <summary>The one that serves this run.</summary>
    public static LocalAdNetwork? Current { get; private set; }

    /// <summary>May be changed while it runs.</summary>
    public LocalAdScript Script { get; }

    public LocalMediation Mediation { get; }
    public LocalMobileAds MobileAds { get; }
    public LocalAdPool Pool { get; }
    public LocalConsent Consent { get; }

    public static void StartFromSettings()
    {
        if (Settings.Read("ads") is not { } settings || (string?)settings["network"] is not { Length: > 0 } name)
            return;
        if (name == Name)
            Start(settings["script"]?.ToObject<LocalAdScript>() ?? new LocalAdScript());
        else
            Log.Warn($"[ads] the settings name the advert network '{name}', which this game doesn't know");
    }

    /// <summary>From now on it is the run's network.</summary>
    public static LocalAdNetwork Start(LocalAdScript script)
    {
        var network = Current = new LocalAdNetwork(script);
        (AdNetworks.Mediation, AdNetworks.MobileAds, AdNetworks.Pool) = (network.Mediation, network.MobileAds, network.Pool);
        (AdNetworks.Consent, AdNetworks.MakeNativeAd) = (network.Consent, () => new LocalNativeAd(network));
        App.FrameBegan += network.Deliver;
        return network;
    }

    internal double Between(double from, double to) => from + (to - from) * chance.NextDouble();

    internal bool Happens(double share) => chance.NextDouble() < share;

    internal void Later(double seconds, Action action) => arrivals.Add((action, Clock.Real + seconds));

    /// <summary>Answers with the advert that a load finds, or why it finds none.</summary>
    internal void Fetch(AdType format, string unit, double floor, Action<LocalAdvert?, AdError?> done)
    {
        double latency = Between(Script.minLatency, Script.maxLatency), price = PriceOf(unit);
        bool fills = Happens(Script.fillRate) && price >= floor;
        var code = DrawError();
        long milliseconds = (long)(latency * 1000);
        Later(latency, () =>
        {
            if (Script.offline)
                done(null, new AdError(AdErrorCode.NoNetwork, "offline", milliseconds));
            else if (!fills)
                done(null, new AdError(code, "no advert", milliseconds));
            else
                done(Make(format, unit, price) with { LatencyMs = milliseconds }, null);
        });
    }

    internal LocalAdvert Make(AdType format, string unit, double price) =>
        new(format, unit, price) { CreativeId = $"local-{++number}", ExpiresAt = Clock.Real + Script.expiresAfter };

    double PriceOf(string unit)
    {
        double drawn = Math.Round(Between(Script.minPrice, Script.maxPrice), 2);
        return Script.prices.GetValueOrDefault(unit, drawn);
    }

    AdErrorCode DrawError()
    {
        string? name = Script.errors is { Length: > 0 } names ? names[chance.Next(names.Length)] : null;
        return Enum.TryParse(name, out AdErrorCode code) ? code : AdErrorCode.NoFill;
    }

    /// <summary>What is asked for meanwhile waits for the next frame, however short its time.</summary>
    void Deliver()
    {
        foreach (var (action, due) in arrivals)
            waiting.Enqueue(action, (due, number++));
        arrivals.Clear();
        while (waiting.TryPeek(out var action, out var key) && key.Due <= Clock.Real)
        {
            waiting.Dequeue();
            try
            {
                action();
            }
            catch (Exception fault)
            {
                Log.Error("[ads] a listener of the local advert network threw", fault);
            }
        }
    }
}
