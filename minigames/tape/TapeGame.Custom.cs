namespace Velmora.MiniGames.Tape;

public sealed partial class TapeGame
{
    // Beyond these a cell is too small to aim at, and laying out the tray doubles in cost with every piece.
    const int MostCustomSide = 16;
    const int MostCustomPieces = 16;

    /// <summary>The board of a custom puzzle: its burn is what its pieces cover, with no posts and no ×2 cells.</summary>
    public static BoardDef FromPuzzle(Puzzle cp)
    {
        (int n, var pieces) = Puzzles.Tape(cp);
        SolDef[] sol = [.. pieces.Select((piece, i) => S(i, [.. piece.Covered.Select(c => c.y * n + c.x)]))];
        int[] patch = [.. sol.SelectMany(x => x.cells).Distinct().Order()];
        int tier = Math.Clamp(cp.tier, 0, Tiers.MAX) + 1;
        return Bd(tier, "pack", n, n, patch, [], [.. pieces.Select(TrayEntry)], sol, cp.nameVi ?? cp.name ?? "");

        static TrayDef TrayEntry(TapePiece piece) =>
            new() { n = "custom", cells = [.. piece.@base.SelectMany(c => A(c.x, c.y))], turns = piece.trayRot, kind = piece.kind };
    }

    /// <summary>Anybody can write a puzzle file, and a puzzle that can't be won would hold up the repair for good.</summary>
    static bool IsPlayable(Puzzle cp)
    {
        string? fault = FaultOf(cp);
        if (fault != null)
            Log.Warn($"[MiniGames] tape puzzle {cp.number} is skipped: {fault}");
        return fault == null;
    }

    static string? FaultOf(Puzzle cp)
    {
        if (cp.n is < 1 or > MostCustomSide)
            return $"its side must be 1 to {MostCustomSide}";
        if (cp.pieces is not { Count: >= 1 and <= MostCustomPieces })
            return $"it must have 1 to {MostCustomPieces} pieces";
        if (cp.pieces.Any(part => !Enum.GetNames<Kind>().Contains(part?.kind)))
            return "a piece is of an unknown kind";

        var pieces = Puzzles.Tape(cp).pieces;
        Cell[] cells = [.. pieces.SelectMany(piece => piece.Covered)];
        if (pieces.Any(piece => piece.@base.Length == 0))
            return "a piece has no cells";
        if (cells.Any(c => c.x < 0 || c.y < 0 || c.x >= cp.n || c.y >= cp.n))
            return "a piece lies off the grid";
        return cells.Distinct().Count() < cells.Length ? "pieces overlap" : null;
    }
}
