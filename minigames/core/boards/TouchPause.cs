namespace Velmora.MiniGames;

/// <summary>
/// How long the player has left the board alone. After a while of it, the teaching hand comes back: soon for someone who hasn't found a
/// move yet, much later for someone who has, and now thinks.
/// </summary>
public struct TouchPause
{
    const float HandReturnsAfter = 2.6f, Thinks = 12;

    float seconds, sinceStep, headway;

    /// <summary>The player has made a step in the right direction.</summary>
    bool knowsHow;

    public bool Touched { get; private set; }

    /// <summary>A finger is on the board.</summary>
    public bool Down { get; private set; }

    /// <param name="headway">The game's, before this touch.</param>
    public void Press(float headway)
    {
        if (!Touched)
            this.headway = headway;
        (Touched, Down, seconds) = (true, true, 0);
    }

    public void Release() => (Down, seconds) = (false, 0);

    /// <summary>True once for each such while, and only when the board has been touched before.</summary>
    public bool BringsHand(float dt, float headway)
    {
        sinceStep += dt;
        if (Touched && headway > this.headway)
            (knowsHow, sinceStep) = (true, 0);
        this.headway = headway;
        if (Down || (seconds += dt) <= HandReturnsAfter || (knowsHow && sinceStep <= Thinks))
            return false;
        seconds = sinceStep = 0;
        return Touched;
    }
}
