/*
 * Plays the native advert plug-in for tests by replacing the factory AdNetworks.MakeNativeAd. The
 * code under test gets a new Advert from each call of the factory, and the test finds the same one
 * in Made or by its unit. Loading and showing only store what was passed; Fill, Fail, Pay and
 * Close then answer through the stored listener or callback.
 */
using Tarvik.Ads;

namespace SdkTests;

/// <summary>The native advert plug-in, which does nothing by itself: the test answers for each advert.</summary>
sealed class FakeNativeAds
{
    public FakeNativeAds() => AdNetworks.MakeNativeAd = () =>
    {
        // Broken is copied when the advert is made, so switching it later touches only adverts
        // made after that.
        var ad = new Advert { Broken = Broken };
        Made.Add(ad);
        return ad;
    };

    /// <summary>From now on, each is.</summary>
    public bool Broken { get; set; }

    /// <summary>One for each load.</summary>
    public List<Advert> Made { get; } = [];

    public Advert[] Of(string unit) => [.. Made.Where(ad => ad.Unit == unit)];

    public sealed class Advert : INativeAdPlugin
    {
        INativeAdListener? listener;
        double revenue;
        bool ready;
        Action<string>? done;

        public string Unit { get; private set; } = "";
        public string? Floor { get; private set; }
        public double LoadedAt { get; private set; }
        public bool Shown { get; private set; }
        public bool Hidden { get; private set; }
        public bool Destroyed { get; private set; }

        /// <summary>It throws when it is asked for a floor, or to show.</summary>
        public bool Broken { get; init; }

        public void Fill(double usd)
        {
            (ready, revenue) = (true, usd);
            // The advert is ready before the listener hears of it. The frames run afterwards let
            // work put off to a later frame finish before the test checks anything.
            listener!.OnLoadingCompleted(0, "");
            Rig.Frames();
        }

        public void Fail()
        {
            listener!.OnLoadingCompleted(3, "no fill");
            Rig.Frames();
        }

        public void Pay(long micros, string currency, string source = "") => listener!.OnAdPaid(source, Unit, micros, currency);

        public void Close()
        {
            // Stored by ShowNativeAd, so closing an advert that was not shown throws.
            done!("");
            Rig.Frames();
        }

        void INativeAdPlugin.InitNative(int type, int ratio, string unit, int closeDelaySec, long countdownDelay) => Unit = unit;

        void INativeAdPlugin.SetNativeListener(INativeAdListener listener) => this.listener = listener;

        /// <summary>
        /// A broken advert still loads when no floor is given. When it throws, Floor and LoadedAt
        /// keep their old values, as the whole tuple is worked out first.
        /// </summary>
        void INativeAdPlugin.LoadNativeAd(int type, int ratio, string? floor) =>
            (Floor, LoadedAt) = (Broken && floor != null ? throw new InvalidOperationException() : floor, Clock.Real);

        /// <summary>
        /// A show uses up the fill, so the advert is not ready again until the next one. A broken
        /// show throws before anything is assigned and leaves it ready.
        /// </summary>
        void INativeAdPlugin.ShowNativeAd(
            int type, int style, int openPosition, int closePosition, IReadOnlyList<int>? closeWeights, Action<string> done) =>
                (Shown, ready, this.done) = (Broken ? throw new InvalidOperationException() : true, false, done);

        void INativeAdPlugin.HideNativeAd(int type) => Hidden = true;

        bool INativeAdPlugin.IsNativeAdReady(int type) => ready && !Destroyed;

        double INativeAdPlugin.GetLoadedRevenue(int type) => revenue;

        void INativeAdPlugin.DestroyNativeAd() => Destroyed = true;
    }
}
