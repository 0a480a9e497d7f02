/*
 * Turns a job and a seed into a playable level: joints on the stage, lines, and one stroke that
 * runs them all. SolderLevel picks the seed and the figure, then hands over to LatticeLevel for
 * square grids, upright or turned, or to ShapeLevel for the rest. Both let ChooseLines draw sets
 * of lines from the candidates until EulerPath finds a stroke, then scale the points to the stage.
 * The attempts share one Seeded, so a failed one shifts the draws of the next.
 */
namespace Velmora.MiniGames.Solder;

// Seeded levels, from which designers start their own puzzles. The order of the draws and every rounding decide what a seed gives.
public sealed partial class SolderGame
{
    const int DiamondVariant = 5;
    const int LatticeAttempts = 20_000;
    const int ShapeAttempts = 3000;

    public static int SolderLines(int job)
    {
        // Whole steps: jobs up to 26 give 0, 27 to 38 give 1, and 39 or later give 2.
        int more = Math.Clamp((job - 15) / 12, 0, 2);
        return Tiers.TierOf(job) switch
        {
            _ when job is 2 or 3 => 4,
            0 => job > 24 ? 11 : 10,
            1 => 13 + more,
            2 => 16 + more,
            _ => job switch { 10 => 19, 20 => 20, _ => 21 },
        };
    }

    /// <summary>Halves round up.</summary>
    public static int JsRound(double v) => (int)Math.Floor(v + 0.5);

    /// <summary>A negative seed gives the job's own level.</summary>
    /// <exception cref="InvalidOperationException">No level turned up.</exception>
    public static Level SolderLevel(int job, long seed)
    {
        bool copy = seed < 0;
        if (copy && job == Tiers.TEACH)
            return LatticeLevel(job: 4, want: 4, diamond: false, new Seeded(24031));

        var r = new Seeded(copy ? unchecked(job * 6007 + 3) : seed);
        // A seed from the caller gets -1, which fits neither test below and so gives an upright
        // lattice.
        int v = copy ? Tiers.Variant("solder", job) : -1;
        return v is > 0 and not DiamondVariant
            ? ShapeLevel(v, Math.Min(Tiers.TierOf(job) + 2, 3), SolderLines(job), r)
            : LatticeLevel(job, SolderLines(job), v == DiamondVariant, r);
    }

    /// <summary>About that many lines on shape v at size step t.</summary>
    public static Level ShapeLevel(int v, int t, int want, Seeded r)
    {
        (var points, var candidates) = Shapes(v, t);
        int n = points.Count;
        // A stroke allows two odd joints, and taking out one line mends at most two. With six odd
        // joints, (6 - 1) / 2 = 2 lines must go. The outer Max is there because Clamp throws when
        // its bounds are reversed.
        int most = Math.Max(n - 1, candidates.Count - Math.Max(0, (OddJoints(candidates) - 1) / 2));
        int target = Math.Clamp(want, n - 1, most);
        // Nearest counts first: a target of 10 tries 10, 11, 9, 12, 8, 13, 7, 6.
        foreach (int count in ((int[])[0, 1, -1, 2, -2, 3, -3, -4]).Select(offset => target + offset))
        {
            for (int attempt = 0; attempt < ShapeAttempts && count >= n - 1 && count <= candidates.Count; attempt++)
            {
                if (ChooseLines(points, candidates, count, r) is { } chosen && EulerPath(n, chosen) is { } order)
                    return Fit(points, chosen, order);
            }
        }
        throw new InvalidOperationException($"solder shape {v} tier {t}");
    }

    /// <summary>Puts points in drawing units on the stage.</summary>
    public static Level Fit(IReadOnlyList<Vector2> P, List<(int a, int b)> edges, List<int> order)
    {
        var least = P.Aggregate(Vector2.Min);
        var size = P.Aggregate(Vector2.Max) - least;
        // A unit is as long as fits 300 by 400, at most 170; a figure 2 by 2 gets 150. The floor
        // of 0.5 keeps a flat figure from dividing by zero.
        float sp = MathF.Min(MathF.Min(300 / MathF.Max(size.X, 0.5f), 400 / MathF.Max(size.Y, 0.5f)), 170);
        float ox = 195 - size.X * sp * 0.5f;
        float oy = 392 - size.Y * sp * 0.5f;
        List<Pt> joints = [.. P.Select(p => new Pt(JsRound(ox + (p.X - least.X) * sp), JsRound(oy + (p.Y - least.Y) * sp)))];
        return new Level(joints, edges, order, new SolderGrid(ox, oy, sp, (int)MathF.Round(size.X) + 1, (int)MathF.Round(size.Y) + 1));
    }

    /// <summary>Lines that share a joint, only touch or lie on one straight line don't cross.</summary>
    public static bool Cross(IReadOnlyList<Vector2> P, (int a, int b) e, (int a, int b) f)
    {
        // Parts only asks whether two ends lie on opposite sides of an endless line, so it must
        // hold both ways before the segments themselves cross.
        return e.a != f.a && e.a != f.b && e.b != f.a && e.b != f.b && Parts(e, f) && Parts(f, e);

        bool Parts((int a, int b) line, (int a, int b) ends) =>
            Maths.Side(P[line.a], P[line.b], P[ends.a]) * Maths.Side(P[line.a], P[line.b], P[ends.b]) < -0.000001f;
    }

    static Level LatticeLevel(int job, int want, bool diamond, Seeded r)
    {
        (int cols, int rows) = want switch { <= 5 => (2, 2), <= 7 => (3, 2), <= 13 => (3, 3), <= 21 => (3, 4), _ => (4, 4) };
        if (diamond && cols * rows > 9)
            (cols, rows, want) = (3, 3, Math.Min(want, 14));
        double sp = Math.Min(180, Math.Min(300.0 / (cols - 1), 400.0 / (rows - 1)));
        double ox = 195 - sp * (cols - 1) / 2;
        double oy = 392 - sp * (rows - 1) / 2;

        var points = GridPoints(cols, rows);
        var candidates = Near(points, 1.5f);
        // With no odd joint the stroke is a closed loop, so these two jobs can be solved from
        // whichever joint the player starts at.
        int mostOdd = job is 2 or 3 ? 0 : 2;
        for (int attempt = 0; attempt < LatticeAttempts; attempt++)
        {
            if (ChooseLines(points, candidates, want, r) is not { } chosen || OddJoints(chosen) > mostOdd)
                continue;
            if (EulerPath(points.Count, chosen) is not { } order)
                continue;
            // Turning by 45 degrees keeps neighbours one unit apart: (1, 0) becomes about (0.71,
            // 0.71).
            if (diamond)
                return Fit([.. points.Select(p => new Vector2(p.X - p.Y, p.X + p.Y) * 0.7071f)], chosen, order);
            List<Pt> joints = [.. points.Select(p => new Pt(JsRound(ox + sp * p.X), JsRound(oy + sp * p.Y)))];
            return new Level(joints, chosen, order, new SolderGrid((float)ox, (float)oy, (float)sp, cols, rows));
        }
        throw new InvalidOperationException($"solder level {job}");
    }

    /// <summary>A random spanning tree, filled up to exactly that many lines of which no two cross; null when that fails.</summary>
    static List<(int a, int b)>? ChooseLines(List<Vector2> points, List<(int a, int b)> candidates, int count, Seeded r)
    {
        List<(int a, int b)> chosen = [];
        HashSet<int> tree = [(int)(r.Next() * points.Count)];
        while (tree.Count < points.Count)
        {
            // A line must bring in one new point, which keeps the tree free of loops. Earlier
            // choices can block what is left, and then the attempt is given up.
            var eligible = candidates.FindAll(line => tree.Contains(line.a) != tree.Contains(line.b) && IsFree(line));
            if (eligible is [])
                return null;
            chosen.Add(eligible[(int)(r.Next() * eligible.Count)]);
            tree.UnionWith([chosen[^1].a, chosen[^1].b]);
        }
        if (chosen.Count > count)
            return null;

        var rest = candidates.FindAll(line => !chosen.Contains(line));
        // The comparer is a random draw, so the result and the number of draws both hang on the
        // order in which the sort compares. Another sort algorithm would change what a seed gives.
        V8Sort.Sort(rest, (_, _) => r.Next() - 0.5);
        for (int i = rest.Count - 1; i >= 0 && chosen.Count < count; i--)
        {
            if (IsFree(rest[i]))
                chosen.Add(rest[i]);
        }
        return chosen.Count == count ? chosen : null;

        bool IsFree((int a, int b) line) => !chosen.Exists(other => Cross(points, line, other));
    }

    static int OddJoints(List<(int a, int b)> edges) =>
        edges.SelectMany(edge => (int[])[edge.a, edge.b]).CountBy(joint => joint).Count(joint => joint.Value % 2 == 1);
}
