/*
 * Plays the second advert network for tests, installed as AdNetworks.MobileAds when it is made.
 * Each load is kept as a record with its callback, which the test answers by Fill or Fail. A fill
 * hands over an Advert, whose own methods then raise the events of a show: opening, paying,
 * rewarding and closing.
 */
using Tarvik.Ads;

namespace SdkTests;

/// <summary>The second network, which does nothing by itself: the test answers each load and ends each show.</summary>
sealed class FakeMobileAds : IMobileAds
{
    /// <summary>
    /// Kept from Initialize until the test calls Start, which throws if nobody has asked for the
    /// network yet.
    /// </summary>
    Action<string?>? started;

    public FakeMobileAds() => AdNetworks.MobileAds = this;

    public event Action<bool>? AppStateChanged;

    /// <summary>Every load so far.</summary>
    public List<Load> Loads { get; } = [];

    public bool Asked => started != null;
    public bool EventsOnMainThread { get; set; }

    /// <summary>It throws at every load of an interstitial.</summary>
    public bool Broken { get; set; }

    public string[] Units => [.. Loads.Select(load => load.Unit)];

    public void Start(string? state = "ready") => started!(state);

    /// <summary>The player leaves the game and comes back.</summary>
    public void Return() => AppStateChanged!(true);

    void IMobileAds.Initialize(Action<string?> done) => started = done;

    /// <summary>
    /// The exception is thrown while the argument is worked out, so a broken load leaves no record
    /// in Loads.
    /// </summary>
    void IMobileAds.LoadInterstitial(string unit, IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done) =>
        Loads.Add(Broken ? throw new InvalidOperationException() : new(unit, extras, done));

    void IMobileAds.LoadRewarded(string unit, IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done) =>
        Loads.Add(new(unit, extras, done));

    void IMobileAds.LoadAppOpen(string unit, IReadOnlyDictionary<string, string> extras, Action<IMobileAd?, MobileAdError?> done) =>
        Loads.Add(new(unit, extras, done));

    IMobileBanner IMobileAds.MakeBanner(string unit) => throw new NotSupportedException();

    void IMobileAds.OpenInspector(string testDeviceId, Action<string?> closed) => throw new NotSupportedException();

    public sealed record Load(string Unit, IReadOnlyDictionary<string, string> Extras, Action<IMobileAd?, MobileAdError?> Done)
    {
        /// <summary>US cents for 1000 impressions.</summary>
        public string? Floor => Extras.GetValueOrDefault("rusd");

        /// <summary>
        /// The price travels as text in the response's extras. The callback runs before the advert
        /// is returned, so its receiver can subscribe before the test raises anything.
        /// </summary>
        public Advert Fill(string usd = "", string currency = "USD", string id = "")
        {
            var extras = new Dictionary<string, string> { ["ad_value_string"] = usd, ["ad_value_currency"] = currency };
            var ad = new Advert(new(id, extras, "net", ""));
            Done(ad, null);
            return ad;
        }

        public void Fail() => Done(null, new(3, "no fill"));
    }

    public sealed class Advert(MobileAdResponse response) : IMobileAd
    {
        /// <summary>
        /// Null until Show passes it in, and also when the show was asked for without one; Reward
        /// then throws.
        /// </summary>
        Action<double, string>? reward;

        public event Action<MobileAdValue>? Paid;
        public event Action? Opened, Closed, Clicked;
        public event Action<MobileAdError>? Failed;

        public MobileAdResponse Response => response;
        public bool CanShow { get; set; } = true;
        public bool Shown { get; private set; }
        public bool Destroyed { get; private set; }

        public void Show(Action<double, string>? onReward) => (Shown, reward) = (true, onReward);

        public void Destroy() => Destroyed = true;

        /// <summary>
        /// This and the other events are raised without a null check, so a test fails loudly when
        /// nobody listens.
        /// </summary>
        public void Open() => Opened!();

        public void Click() => Clicked!();

        public void Pay(long micros) => Paid!(new(micros, "", 3));

        public void Reward() => reward!(1, "coin");

        public void Close() => Closed!();

        public void Fail() => Failed!(new(1, "expired"));
    }
}
