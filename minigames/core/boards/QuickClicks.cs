namespace Velmora.MiniGames;

/// <summary>
/// Knows the second click of those who click twice where once is meant. On a piece that has only two ways to be, it would undo the first.
/// </summary>
public struct QuickClicks
{
    float since;
    int? piece;

    /// <summary>Quarters by which the piece has been turned by the present quick clicks, and by those before them.</summary>
    int quarters, before;

    public void Tick(float dt) => since += dt;

    /// <summary>True for a click that comes so soon after the last one that counted, on the same piece: it is to do nothing.</summary>
    public bool Again(int piece, float within = 0.35f)
    {
        if (piece == this.piece && since <= within)
            return true;
        (before, quarters) = (piece == this.piece ? quarters : 0, 1);
        (this.piece, since) = (piece, 0);
        return false;
    }

    /// <summary>
    /// The same for a click that turns a piece by a quarter. Two quick ones turn it twice, unless it would then lie as before them, or as
    /// before the last two: so a hand that always clicks twice can lay it each way.
    /// </summary>
    /// <param name="halfTurnShows">Upside down, the piece isn't the same.</param>
    public bool TurnsBack(int piece, bool halfTurnShows)
    {
        if (!Again(piece))
            return false;
        bool back = quarters == 1 && (!halfTurnShows || before == 2);
        quarters += back ? 0 : 1;
        return back;
    }
}
