namespace Velmora.MiniGames;

/// <summary>
/// Knows the second click of those who click twice where once is meant. On a piece that has only two ways to be, it would undo the first.
/// </summary>
public struct QuickClicks
{
    float since;
    int? piece;

    public void Tick(float dt) => since += dt;

    /// <summary>True for a click that comes so soon after the last one that counted, on the same piece: it is to do nothing.</summary>
    public bool Again(int piece, float within = 0.35f)
    {
        if (piece == this.piece && since <= within)
            return true;
        (this.piece, since) = (piece, 0);
        return false;
    }
}
