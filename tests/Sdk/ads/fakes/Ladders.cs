using System.Globalization;
using Tarvik.Ads;
using Tarvik.Analytics;
using Tarvik.Services.RemoteConfigCms;

namespace SdkTests;

/// <summary>A ladder at work on a fake mediation. Units are named after their format and place: "r0" is the lowest rewarded one.</summary>
sealed class Ladders
{
    double origin;

    Ladders(FakeMediation mediation) => Mediation = mediation;

    public static TheoryData<int> All => [.. Enumerable.Range(0, 9)];

    public FakeMediation Mediation { get; }

    /// <summary>Units with these multipliers, in this order.</summary>
    public static Ladders Start(
        int index, float[]? rewarded = null, float[]? interstitial = null, string delays = "5,10,30", object? config = null)
    {
        Layer.Start();
        return Begin(index, rewarded, interstitial, delays, config);
    }

    /// <summary>The same on services that run already.</summary>
    public static Ladders Begin(
        int index, float[]? rewarded = null, float[]? interstitial = null, string delays = "5,10,30", object? config = null)
    {
        var bench = new Ladders(new FakeMediation());
        Climb(index, rewarded, interstitial, delays, config);
        bench.Mark();
        return bench;
    }

    /// <summary>Starts the ladder on whatever network there is.</summary>
    public static void Climb(
        int index, float[]? rewarded = null, float[]? interstitial = null, string delays = "5,10,30", object? config = null)
    {
        DeviceSignals.Source = new Network();
        Push(index, config);
        Receive(rewarded, interstitial, delays);
        MultiCall.Instance.ProcessAdUnitId();
        MultiCall.Instance.OnMediationInitCompleted();
    }

    /// <summary>The game server sends the units.</summary>
    public static void Receive(float[]? rewarded, float[]? interstitial, string delays = "5,10,30")
    {
        new SCAdBidFloor { adBidFloors = [.. Rows("r", rewarded), .. Rows("i", interstitial)] }.OnData();

        IEnumerable<AdBidFloor> Rows(string format, float[]? multipliers) => (multipliers ?? []).Select(
            (multiplier, i) => new AdBidFloor
            {
                adUnitId = format + i,
                rewarded = format == "r",
                multiplier = multiplier,
                timeConfig = delays,
            });
    }

    /// <summary>As the game server does.</summary>
    public static void Push(int index, object? config = null)
    {
        var values = new Dictionary<string, object?> { [nameof(MultiCallConfig.moMulProviderIndexMax)] = index };
        foreach (var property in config?.GetType().GetProperties() ?? [])
            values[property.Name] = property.GetValue(config);
        new SCRemoteConfigs { configs = values }.OnData();
    }

    public static AdTypeMultiCall Rung(string unit) => MultiCall.Instance.Entries(TypeOf(unit))[unit];

    public void Fill(string unit, double revenue) => Mediation.Fill(TypeOf(unit), unit, revenue);

    public void Refuse(string unit) => Mediation.Refuse(TypeOf(unit), unit);

    public void Play(string unit) => Mediation.Play(TypeOf(unit), unit);

    /// <summary>Forgets the loads so far, and counts their time from now.</summary>
    public void Mark()
    {
        Mediation.Loads.Clear();
        origin = Clock.Real;
    }

    /// <summary>The loads of the next so many seconds: each unit, when it was asked for and its floor.</summary>
    public string LoadsIn(double seconds)
    {
        Mark();
        Rig.Seconds(seconds);
        return string.Join(", ", Mediation.Loads.Select(load =>
        {
            double tenths = Math.Floor((load.At - origin) * 10 + 1e-3) / 10;
            return $"{load.Unit}@{tenths.ToString("0.0", CultureInfo.InvariantCulture)}{(load.Floor == null ? "" : $"${load.Floor}")}";
        }));
    }

    static AdType TypeOf(string unit) => unit[0] == 'r' ? AdType.Reward : AdType.Interstitial;

    /// <summary>What the device says of its connection and its memory.</summary>
    public sealed class Network : IDeviceSignalSource
    {
        public event Action? LowMemory;

        public NetworkReachability Reachability { get; set; } = NetworkReachability.Local;

        public void RunLow() => LowMemory?.Invoke();
    }
}
