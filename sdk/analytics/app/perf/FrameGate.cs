namespace Tarvik.Analytics;

/// <summary>Lets those frames pass in which the app was really drawing.</summary>
struct FrameGate
{
    /// <summary>In a longer one it wasn't.</summary>
    const float NOT_RENDERING_SEC = 2;

    bool skipNext;

    /// <summary>The next frame spans the pause.</summary>
    public void MarkResumed() => skipNext = true;

    public bool Passes(float dt)
    {
        bool skipped = skipNext;
        skipNext = false;
        return !skipped && dt is > 0 and <= NOT_RENDERING_SEC;
    }
}
