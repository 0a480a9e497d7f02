namespace Velmora.MiniGames;

/// <summary>How long the player has left the board alone. After a while of it, the teaching hand comes back.</summary>
public struct TouchPause
{
    const float HandReturnsAfter = 2.6f;

    float seconds;

    public bool Touched { get; private set; }

    /// <summary>A finger is on the board.</summary>
    public bool Down { get; private set; }

    public void Press() => (Touched, Down, seconds) = (true, true, 0);

    public void Release() => (Down, seconds) = (false, 0);

    /// <summary>True once for each such while, and only when the board has been touched before.</summary>
    public bool BringsHand(float dt)
    {
        if (Down || (seconds += dt) <= HandReturnsAfter)
            return false;
        seconds = 0;
        return Touched;
    }
}
