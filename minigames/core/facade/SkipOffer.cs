namespace Velmora.MiniGames;

/// <summary>Which ways of skipping a puzzle are on offer. AdFree: the advert button skips without an advert.</summary>
public readonly record struct SkipOffer(bool Cash, bool Ad, bool AdFree)
{
    public bool Any => Cash || Ad;

    public bool Both => Cash && Ad;

    public override string ToString() => $"cash {Cash}, ad {Ad}{(AdFree ? " (free)" : "")}";
}
