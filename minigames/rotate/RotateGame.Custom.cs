namespace Velmora.MiniGames.Rotate;

// Designers' own puzzles: one battery, orange lamps and plain wires.
public sealed partial class RotateGame
{
    /// <summary>Beyond this a cell is too small to aim at.</summary>
    const int MostCustomSide = 16;

    void LoadPuzzle(Puzzle p)
    {
        (def, BoardNumber, C, R, first) = (null, 0, p.cols, p.rows, -1);
        cells = [.. p.solved!.Take(C * R).Select(PartFor)];
        tiles = p.tiles![..(C * R)];
        Ready();

        Part? PartFor(int mask, int i) => mask == 0 ? null : new Part
        {
            kind = i == p.src ? Kind.Src : Bits(mask) == 1 ? Kind.Led : Kind.Wire,
            sol = mask,
            fix = i == p.src,
        };
    }

    /// <summary>Anybody can write a puzzle file, and a puzzle that can't be won would hold up the repair for good.</summary>
    static bool IsPlayable(Puzzle p)
    {
        string? fault = FaultOf(p);
        if (fault != null)
            Log.Warn($"[MiniGames] rotate puzzle {p.number} is skipped: {fault}");
        return fault == null;
    }

    static string? FaultOf(Puzzle p)
    {
        if (p.cols is < 1 or > MostCustomSide || p.rows is < 1 or > MostCustomSide)
            return $"its sides must be 1 to {MostCustomSide}";
        int count = p.cols * p.rows;
        if (p.solved == null || p.tiles == null || p.solved.Length < count || p.tiles.Length < count)
            return "it has fewer tiles than cells";
        if (p.src < 0 || p.src >= count || p.solved[p.src] == 0)
            return "its battery lies on no tile";

        var trial = new RotateGame();
        trial.LoadPuzzle(p);
        if (trial.Bot() is [])
            return "it has no tile to turn";
        for (int i = 0; i < count; i++)
            trial.tiles[i] = Turned(trial.tiles[i], trial.TapsFor(i));
        trial.Flow();
        return trial.SolvedNow ? null : "turning its tiles to the solution does not light them all";
    }
}
