namespace Tarvik.Ads;

/// <summary>One unit on a format's ladder, and the advert that it holds.</summary>
sealed class LadderSlot(KvnLadderEntry entry)
{
    public KvnLadderEntry Entry => entry;
    public KvnAd? Ad { get; set; }
    public bool IsLoading { get; set; }

    /// <summary>Counts its loads, so that the answer to an older one is known.</summary>
    public int LoadSequence { get; set; }

    /// <summary>US dollars that its advert earns.</summary>
    public double Revenue { get; set; }

    public bool IsReady => !IsLoading && Ad?.IsNativeAdReady() == true;

    public void DropAd()
    {
        Ad?.Destroy();
        (Ad, Revenue) = (null, 0);
    }
}

/// <summary>What a format has loaded, and what it shows.</summary>
sealed class PreparedAdInfo
{
    public List<LadderSlot> Slots { get; set; } = [];

    /// <summary>Counts the times that loading began from the first unit.</summary>
    public int CycleSequence { get; set; }

    public Routine? FloorRoutine { get; set; }
    public KvnNativeShow? Showing { get; set; }

    /// <summary>The one that earns most; of equal ones that with the higher floor, then the earlier.</summary>
    public LadderSlot? FindBestReadySlot() => Slots.Where(slot => slot.IsReady)
        .OrderByDescending(slot => slot.Revenue).ThenByDescending(slot => slot.Entry.multiplier).FirstOrDefault();
}

/// <param name="Done">Hears of its end.</param>
sealed record KvnNativeShow(KvnAdType Type, KvnAd Ad, Action? Done);
