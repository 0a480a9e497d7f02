namespace Tarvik.Ads;

/// <summary>
/// The player left for an advert, or for something else that the game opened: the next return shows no advert. On a phone, one that ends
/// sends the player back at once; where it was shown in the game itself, nobody returns, so the mark lapses.
/// </summary>
sealed class AwayMark
{
    /// <summary>Seconds of the game's time: the frame that follows an advert may begin a job, and last long.</summary>
    const double LapsesAfter = 1;

    double until;

    public void Begin() => until = double.PositiveInfinity;

    /// <summary>The advert was closed, or never came.</summary>
    public void End() => until = Math.Min(until, Clock.Time + LapsesAfter);

    /// <summary>Whether the player returns from there. The mark holds for one return.</summary>
    public bool Take()
    {
        bool isOn = Clock.Time < until;
        until = 0;
        return isOn;
    }
}
