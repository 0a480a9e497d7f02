namespace Tarvik.Ads;

/// <summary>
/// The player left for an advert, or for something else that the game opened: the next return shows no advert. On a phone, one that ends
/// sends the player back at once; where it was shown in the game itself, nobody returns, so the mark lapses.
/// </summary>
sealed class AwayMark
{
    const double LapsesAfter = 1;

    double until;

    public void Begin() => until = double.PositiveInfinity;

    /// <summary>The advert was closed, or never came.</summary>
    public void End() => until = Math.Min(until, Clock.Real + LapsesAfter);

    /// <summary>Whether the player returns from there. The mark holds for one return.</summary>
    public bool Take()
    {
        bool isOn = Clock.Real < until;
        until = 0;
        return isOn;
    }
}
