/*
 * Keeps one banner unit supplied with adverts and draws them on the network's stage. Load fetches
 * an advert and books the next load itself. What it finds is drawn at once while the banner is
 * shown, otherwise at the next Show.
 */
namespace Tarvik.Ads;

/// <summary>The strip at the bottom of the screen.</summary>
sealed class LocalBanner(LocalAdNetwork network, string unit)
{
    /// <summary>On a phone's screen of that size, in its own units.</summary>
    const float Height = 50, PhoneWidth = 475, PhoneHeight = 844;

    LocalAdvert? advert;
    bool shown, paid, gone;

    /// <summary>
    /// The smaller ratio decides: on 950 by 844 pixels they are 2 and 1, so the strip is 50 high.
    /// </summary>
    public static float Pixels => MathF.Round(Height * MathF.Min(Screen.Width / PhoneWidth, Screen.Height / PhoneHeight));

    public Action<LocalAdvert>? Loaded { get; init; }
    public Action<AdError>? LoadFailed { get; init; }
    public Action<LocalAdvert>? Paid { get; init; }

    /// <summary>Once, and from then on by itself.</summary>
    public void Load(double floor = 0) => network.Fetch(AdType.Banner, unit, floor, (found, error) =>
    {
        // A load still under way at Destroy ends here, which also breaks the chain of reloads.
        if (gone)
            return;
        // Booked before the result is looked at, so a failed load is followed by another too.
        network.Later(network.Script.bannerSeconds, () => Load(floor));
        if (found == null)
        {
            LoadFailed?.Invoke(error!);
            return;
        }
        (advert, paid) = (found, false);
        Loaded?.Invoke(found);
        Draw();
    });

    public void Show()
    {
        shown = true;
        Draw();
    }

    public void Hide()
    {
        if (!shown)
            return;
        shown = false;
        network.Stage?.ShowBanner(null, 0);
    }

    public void Destroy()
    {
        Hide();
        gone = true;
    }

    void Draw()
    {
        if (!shown || advert is not { } current)
            return;
        network.Stage?.ShowBanner(current, Pixels);
        if (!paid)
            network.Later(0, () => Paid?.Invoke(current));
        // Hiding and showing the same advert again doesn't pay twice; only a newly found one
        // resets this.
        paid = true;
    }
}
