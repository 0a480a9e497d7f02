using Velmora.MiniGames.Solder;
using Velmora.MiniGames.Tape;

namespace Velmora.MiniGames;

/// <summary>Where the games ask for custom puzzles.</summary>
public static class Puzzles
{
    /// <summary>Numbers up to this one are the games' own boards.</summary>
    public const int CustomBase = 1000;

    /// <summary>Hook: the stored puzzle of a game and a number.</summary>
    public static Func<string, int, Puzzle?>? Stored;

    static Puzzles() => App.Stopped += () => Stored = null;

    public static Puzzle? Find(string game, int number) => number > CustomBase ? Stored?.Invoke(game, number) : null;

    /// <exception cref="ArgumentException">A piece's kind is unknown.</exception>
    public static (int n, List<TapeGame.TapePiece> pieces) Tape(Puzzle puzzle) => (puzzle.n, [.. (puzzle.pieces ?? []).Select(TapePiece)]);

    /// <summary>The stroke is empty when the puzzle names none and there is none.</summary>
    public static SolderGame.Level Solder(Puzzle puzzle)
    {
        (List<Pt> joints, List<(int a, int b)> edges) = SolderDrawing(puzzle);
        List<int> order = puzzle.order is [_, ..] given ? [.. given] : SolderGame.EulerPath(joints.Count, edges) ?? [];
        return new(joints, edges, order, new(puzzle.ox, puzzle.oy, puzzle.sp, puzzle.gcols, puzzle.grows));
    }

    internal static (List<Pt> Joints, List<(int a, int b)> Edges) SolderDrawing(Puzzle puzzle) => (
        [.. (puzzle.pts ?? []).Chunk(2).Where(pair => pair.Length == 2).Select(pair => new Pt(pair[0], pair[1]))],
        [.. (puzzle.edges ?? []).Chunk(2).Where(pair => pair.Length == 2).Select(pair => (pair[0], pair[1]))]);

    static TapeGame.TapePiece TapePiece(TapePart part) =>
        new(Enum.Parse<TapeGame.Kind>(part.kind ?? ""), TapeGame.Pairs(part.cells ?? []), new Cell(part.atX, part.atY), part.trayRot);
}
