namespace Tarvik.Ads;

/// <summary>
/// An advert network on this machine, for tests and for playing with adverts: it serves test adverts as its script says, the same ones each
/// time. What it tells comes on the main thread, at the beginning of a later frame.
/// </summary>
public sealed class LocalAdNetwork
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
        Mediation = new LocalMediation(this);
    }

    /// <summary>The one that serves this run.</summary>
    public static LocalAdNetwork? Current { get; private set; }

    /// <summary>May be changed while it runs.</summary>
    public LocalAdScript Script { get; }

    public LocalMediation Mediation { get; }

    /// <summary>While there is none, adverts run their time unseen.</summary>
    public IAdStage? Stage { get; set; }

    /// <summary>A full-screen advert is up.</summary>
    public bool Showing { get; private set; }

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
        AdNetworks.Mediation = network.Mediation;
        App.FrameBegan += network.Deliver;
        return network;
    }

    internal double Between(double from, double to) => from + (to - from) * chance.NextDouble();

    internal bool Happens(double share) => chance.NextDouble() < share;

    internal void Later(double seconds, Action action) => arrivals.Add((action, Clock.Real + seconds));

    /// <summary>The advert that a load finds, or why it finds none.</summary>
    internal void Fetch(AdType format, string unit, double floor, Action<LocalAdvert?, AdError?> done)
    {
        double latency = Between(Script.minLatency, Script.maxLatency), price = PriceOf(unit);
        bool fills = Happens(Script.fillRate) && price >= floor;
        long milliseconds = (long)(latency * 1000);
        Later(latency, () =>
        {
            if (Script.offline)
                done(null, new AdError(AdErrorCode.NoNetwork, "offline", milliseconds));
            else if (!fills)
                done(null, new AdError(DrawError(), "no advert", milliseconds));
            else
                done(new LocalAdvert(format, unit, price)
                {
                    CreativeId = $"local-{++number}", ExpiresAt = Clock.Real + Script.expiresAfter, LatencyMs = milliseconds,
                }, null);
        });
    }

    /// <summary>Runs the advert, and says at its end whether it was watched long enough.</summary>
    internal void Present(LocalAdvert advert, Action clicked, Action<bool> closed)
    {
        Showing = true;
        if (Stage is { } stage)
        {
            stage.Show(advert, Script.watchSeconds, clicked, Over);
            return;
        }
        bool patient = !Happens(Script.closedEarly);
        Later(patient ? Script.watchSeconds : Script.watchSeconds / 2, () => Over(patient));

        void Over(bool watched)
        {
            Showing = false;
            closed(watched);
        }
    }

    double PriceOf(string unit) =>
        Script.prices.TryGetValue(unit, out double price) ? price : Math.Round(Between(Script.minPrice, Script.maxPrice), 2);

    AdErrorCode DrawError() => Script.errors is { Length: > 0 } names && Enum.TryParse(names[chance.Next(names.Length)], out AdErrorCode code)
        ? code
        : AdErrorCode.NoFill;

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
