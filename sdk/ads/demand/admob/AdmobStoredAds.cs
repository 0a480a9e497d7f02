namespace Tarvik.Ads;

/// <summary>An advert that waits to be shown.</summary>
/// <param name="Revenue">US dollars for one impression; 0 when the network didn't say.</param>
/// <param name="FloorUsd">What it had to earn at least.</param>
/// <param name="LoadedAt">By <see cref="Clock.Real"/>.</param>
public sealed record AdmobStoredAd(IMobileAd Ad, double Revenue, double FloorUsd, double LoadedAt)
{
    public MobileAdResponse Response => Ad.Response;
    internal bool LossRecorded { get; set; }
}

/// <summary>The adverts of one slot. Those that have expired are dropped whenever somebody asks. Any thread may call.</summary>
public sealed class AdmobStoredAds
{
    readonly Lock _lock = new();
    readonly List<AdmobStoredAd> _ads = [];

    public int Count
    {
        get
        {
            lock (_lock)
                return Valid().Count;
        }
    }

    /// <summary>The one that earns most, the earlier of equal ones.</summary>
    public AdmobStoredAd? Best
    {
        get
        {
            lock (_lock)
                return Valid().MaxBy(ad => ad.Revenue);
        }
    }

    public void Add(AdmobStoredAd ad)
    {
        lock (_lock)
            _ads.Add(ad);
    }

    /// <summary>It belongs to the caller from now on.</summary>
    public AdmobStoredAd? TakeBest()
    {
        lock (_lock)
        {
            var best = Valid().MaxBy(ad => ad.Revenue);
            _ads.Remove(best!);
            return best;
        }
    }

    /// <inheritdoc cref="AdmobBidSettings.LostResponses"/>
    public void ClaimLostResponseIds(List<string> into, double? loadedBefore)
    {
        lock (_lock)
        {
            foreach (var ad in Valid())
            {
                if (ad.LossRecorded || ad.LoadedAt > loadedBefore)
                    continue;
                ad.LossRecorded = true;
                if (ad.Response.ResponseId is { Length: > 0 } id)
                    into.Add(id);
            }
        }
    }

    public void ReleaseAllAds()
    {
        lock (_lock)
        {
            _ads.ForEach(ad => ad.Ad.Destroy());
            _ads.Clear();
        }
    }

    List<AdmobStoredAd> Valid()
    {
        _ads.RemoveAll(ad =>
        {
            bool expired = !ad.Ad.CanShow;
            if (expired)
                ad.Ad.Destroy();
            return expired;
        });
        return _ads;
    }
}
