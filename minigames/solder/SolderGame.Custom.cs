namespace Velmora.MiniGames.Solder;

public sealed partial class SolderGame
{
    // Far more than the board has room for. The search goes one call deeper for each line.
    const int MostCustomLines = 200;

    /// <summary>Anybody can write a puzzle file, and a puzzle that can't be won would hold up the repair for good.</summary>
    bool TryLoad(Puzzle cp)
    {
        if (FaultOf(cp) is { } fault)
            return Skip(fault);
        var level = Puzzles.Solder(cp);
        var plain = level.edges.ConvertAll(edge => new Line(edge.a, edge.b, Kind.Once));
        var stroke = SolutionStart(plain, level.pts.Count);
        if (stroke is [])
            return Skip("no single stroke runs all its lines");
        (board, tierP, pts, lines, sol, grid) = (0, 1, level.pts, plain, stroke, level.grid);
        return true;

        bool Skip(string why)
        {
            Log.Warn($"[MiniGames] solder puzzle {cp.number} is skipped: {why}");
            return false;
        }
    }

    static string? FaultOf(Puzzle cp)
    {
        (var joints, var edges) = Puzzles.SolderDrawing(cp);
        if (edges.Count is < 1 or > MostCustomLines)
            return $"it must have 1 to {MostCustomLines} lines";
        if (edges.Exists(edge => Math.Min(edge.a, edge.b) < 0 || Math.Max(edge.a, edge.b) >= joints.Count))
            return "a line names a joint that isn't there";
        if (!joints.TrueForAll(new Box(0, 0, MiniSession.GameW, MiniSession.STAGE_H).Holds))
            return "a joint lies off the stage";
        if (edges.Exists(edge => joints[edge.a] == joints[edge.b]))
            return "a line has no length";
        return float.IsFinite(cp.ox + cp.oy + cp.sp) ? null : "its grid is not made of numbers";
    }
}
