/*
 * Turns one slide into a line of points and tells how far along it the spark has come. The
 * constructor fixes points, length and duration once; Along then derives the position from T, so
 * moving T is all that advances the spark.
 */
namespace Velmora.MiniGames.CurrentMaze;

/// <summary>The spark on its way through one swipe.</summary>
sealed class Run
{
    public readonly Maze.SlideRun R;
    public readonly float Dur;
    public float T;

    readonly List<Pt> pts;
    readonly float length;

    public Run(Maze.SlideRun slide, Layout lay)
    {
        R = slide;
        Dur = SecondsFor(slide);
        pts = MovePoints(slide.Path, lay);
        length = pts.Zip(pts.Skip(1), (a, b) => a.DistanceTo(b)).Sum();
    }

    /// <summary>
    /// A slide of 3 steps lasts 3 * 0.05 + 0.12 = 0.27; from 18 steps on, the cap of 1 holds.
    /// </summary>
    public static float SecondsFor(Maze.SlideRun slide) => MathF.Min(1, (slide.Path.Count - 1) * 0.05f + 0.12f);

    /// <summary>Where it is now.</summary>
    /// <param name="into">Gets the way up to there, as a line in its path.</param>
    public Pt Along(VCanvas? into = null)
    {
        float left = Board.InOut(T / Dur) * length;
        var at = pts[0];
        into?.MoveTo(at.x, at.y);
        for (int k = 1; k < pts.Count && left > 0; k++)
        {
            float stretch = at.DistanceTo(pts[k]);
            // Min keeps the lerp from passing the next point while more than this stretch is left.
            at = Vector2.Lerp(at, pts[k], MathF.Min(1, left / stretch));
            left -= stretch;
            into?.LineTo(at.x, at.y);
        }
        return at;
    }

    /// <summary>Bends are cut as the tracks' are.</summary>
    static List<Pt> MovePoints(List<int> path, Layout lay)
    {
        List<Pt> points = [lay.Ctr(path[0])];
        for (int i = 1; i + 1 < path.Count; i++)
        {
            int arriving = Maze.DirOf(lay.B, path[i - 1], path[i]);
            int leaving = Maze.DirOf(lay.B, path[i], path[i + 1]);
            if (arriving == leaving)
                continue;
            // A bend gets a point towards the side it was entered by and one towards its way out,
            // never its centre.
            points.Add(Layout.Off(lay.Ctr(path[i]), arriving ^ 2, lay.CH));
            points.Add(Layout.Off(lay.Ctr(path[i]), leaving, lay.CH));
        }
        points.Add(lay.Ctr(path[^1]));
        return points;
    }
}
