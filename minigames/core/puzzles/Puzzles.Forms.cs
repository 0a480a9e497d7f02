using Velmora.MiniGames.Rotate;
using Velmora.MiniGames.Solder;
using Velmora.MiniGames.Tape;
using Velmora.MiniGames.Traces;

namespace Velmora.MiniGames;

// From a record to the form that its game takes, and from a game's generator to a record.
public static partial class Puzzles
{
    public static bool Seedable(string game) => game is "tape" or "rotate" or "solder";

    /// <summary>The masks that a tile shows as it is turned.</summary>
    public static HashSet<int> Turns(int m) => [m, .. Enumerable.Range(1, 3).Select(turns => RotateGame.Turned(m, turns))];

    /// <summary>A record without a number or a name. A seed below 0 copies the job's own level.</summary>
    /// <exception cref="ArgumentException">The game has no custom puzzles.</exception>
    public static Puzzle FromGenerator(string game, int job, long seed)
    {
        job = Math.Clamp(job, 1, Tiers.JOBS);
        var made = new Puzzle { tier = Tiers.TierOf(job), source = seed < 0 ? $"copy:{job}" : $"seed:{job}:{seed}" };
        switch (game)
        {
            case "traces":
                (made.n, var paths) = TracesGame.TraceLevel(job);
                made.paths = TracePaths(made.n, paths);
                break;
            case "tape":
                (made.n, var pieces) = TapeGame.TapeLevel(job, seed);
                made.pieces = pieces.ConvertAll(PartOf);
                break;
            case "rotate":
                (made.cols, made.rows, made.src, made.solved, made.tiles) = RotateGame.RotateLevel(job, seed);
                break;
            case "solder":
                var level = SolderGame.SolderLevel(job, seed);
                made.pts = [.. level.pts.SelectMany(joint => new[] { joint.x, joint.y })];
                made.edges = [.. level.edges.SelectMany(edge => new[] { edge.a, edge.b })];
                made.order = [.. level.order];
                (made.ox, made.oy, made.sp, made.gcols, made.grows) = level.grid;
                break;
            default:
                throw new ArgumentException($"game {game}");
        }
        return made;

        static TapePart PartOf(TapeGame.TapePiece piece) => new()
        {
            kind = piece.kind.ToString(),
            cells = [.. piece.@base.SelectMany(cell => new[] { cell.x, cell.y })],
            atX = piece.at.x,
            atY = piece.at.y,
            trayRot = piece.trayRot,
        };
    }

    public static string TracePaths(int n, IEnumerable<IReadOnlyList<Cell>> paths)
    {
        return string.Join(',', paths.Select(path => path[0].y * n + path[0].x + string.Concat(path.Zip(path.Skip(1), Step))));

        static char Step(Cell from, Cell to) =>
            (to.x - from.x, to.y - from.y) switch { (-1, _) => 'L', (1, _) => 'R', (_, 1) => 'D', _ => 'U' };
    }

    /// <exception cref="FormatException">A path has no first cell.</exception>
    public static (int n, List<List<Cell>> paths) Traces(Puzzle puzzle) => TracesGame.ParseTrace($"{puzzle.n}:{puzzle.paths}");

    public static (int cols, int rows, int src, int[]? solved, int[]? tiles) Rotate(Puzzle puzzle) =>
        (puzzle.cols, puzzle.rows, puzzle.src, puzzle.solved, puzzle.tiles);

    /// <exception cref="ArgumentException">A piece's kind is unknown.</exception>
    public static (int n, List<TapeGame.TapePiece> pieces) Tape(Puzzle puzzle) => (puzzle.n, [.. (puzzle.pieces ?? []).Select(TapePiece)]);

    /// <summary>The stroke is empty when the puzzle names none and there is none.</summary>
    public static SolderGame.Level Solder(Puzzle puzzle)
    {
        (var joints, var edges) = SolderDrawing(puzzle);
        var order = puzzle.order is [_, ..] given ? [.. given] : SolderGame.EulerPath(joints.Count, edges) ?? [];
        return new(joints, edges, order, new(puzzle.ox, puzzle.oy, puzzle.sp, puzzle.gcols, puzzle.grows));
    }

    internal static (List<Pt> Joints, List<(int a, int b)> Edges) SolderDrawing(Puzzle puzzle) => (
        [.. (puzzle.pts ?? []).Chunk(2).Where(pair => pair.Length == 2).Select(pair => new Pt(pair[0], pair[1]))],
        [.. (puzzle.edges ?? []).Chunk(2).Where(pair => pair.Length == 2).Select(pair => (pair[0], pair[1]))]);

    // Enum.Parse alone would also take numbers, and names joined by commas.
    static TapeGame.TapePiece TapePiece(TapePart part) => Enum.GetNames<TapeGame.Kind>().Contains(part.kind)
        ? new(Enum.Parse<TapeGame.Kind>(part.kind!), TapeGame.Pairs(part.cells ?? []), new Cell(part.atX, part.atY), part.trayRot)
        : throw new ArgumentException($"kind {part.kind}");
}
