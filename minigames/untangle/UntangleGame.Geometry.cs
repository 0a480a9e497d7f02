namespace Velmora.MiniGames.Untangle;

// Which wires cross, and how near things lie.
public sealed partial class UntangleGame
{
    /// <summary>Its sign tells on which side of the line from o to p the point q lies.</summary>
    public static double Ori(Pt o, Pt p, Pt q) => ((double)p.x - o.x) * ((double)q.y - o.y) - ((double)p.y - o.y) * ((double)q.x - o.x);

    /// <summary>Segments that only touch, or lie along each other, don't cross.</summary>
    public static bool Cross(Pt a, Pt b, Pt c, Pt d) => Ori(c, d, a) * Ori(c, d, b) < 0 && Ori(a, b, c) * Ori(a, b, d) < 0;

    /// <summary>Where the two lines meet; the middle of the first when they are parallel.</summary>
    public static Pt Meet(Pt a, Pt b, Pt c, Pt d)
    {
        float den = (b.x - a.x) * (d.y - c.y) - (b.y - a.y) * (d.x - c.x);
        return Vector2.Lerp(a, b, MathF.Abs(den) < 0.00001f ? 0.5f : ((c.x - a.x) * (d.y - c.y) - (c.y - a.y) * (d.x - c.x)) / den);
    }

    public static double Dist(Pt a, Pt b) => Length((double)a.x - b.x, (double)a.y - b.y);

    public static double SegDist(Pt p, Pt a, Pt b)
    {
        double dx = (double)b.x - a.x, dy = (double)b.y - a.y, px = (double)p.x - a.x, py = (double)p.y - a.y, square = dx * dx + dy * dy;
        double t = square < 0.000001 ? 0 : Math.Clamp((px * dx + py * dy) / square, 0, 1);
        return Length(px - t * dx, py - t * dy);
    }

    /// <summary>Whether all the points but one lie r or more from q.</summary>
    public static bool ClearOf(ReadOnlySpan<Pt> P, Pt q, int skip, double r)
    {
        for (int i = 0; i < P.Length; i++)
        {
            if (i != skip && Dist(P[i], q) < r)
                return false;
        }
        return true;
    }

    /// <summary>The pairs of wires that share no plug and cross.</summary>
    /// <param name="places">When given, gets the place of each crossing.</param>
    public static int CountX(ReadOnlySpan<Pt> P, ReadOnlySpan<(int a, int b)> E, List<Pt>? places = null)
    {
        int count = 0;
        for (int i = 0; i < E.Length; i++)
        {
            (int a, int b) = E[i];
            foreach ((int c, int d) in E[(i + 1)..])
            {
                if (a == c || a == d || b == c || b == d || !Cross(P[a], P[b], P[c], P[d]))
                    continue;
                count++;
                places?.Add(Meet(P[a], P[b], P[c], P[d]));
            }
        }
        return count;
    }

    /// <summary>
    /// Plugs that lie on one another spark like crossed wires, or the whole tangle could be heaped up in a corner. The held one only passes.
    /// </summary>
    /// <param name="places">When given, gets the place of each spark.</param>
    int CountSparks(List<Pt>? places = null)
    {
        int count = CountX(pos, B.Edges, places);
        for (int plug = 1; plug < pos.Length; plug++)
        {
            if (plug == held || ClearOf(pos.AsSpan(0, plug), pos[plug], skip: held, R))
                continue;
            count++;
            places?.Add(pos[plug]);
        }
        return count;
    }

    static double Length(double dx, double dy) => Math.Sqrt(dx * dx + dy * dy);

    /// <summary>Row by row, this far inside the area.</summary>
    static Pt[] MakeGrid(float margin, float step) =>
    [
        .. from row in Enumerable.Range(0, (int)((AREA.h - 2 * margin) / step) + 1)
           from column in Enumerable.Range(0, (int)((AREA.w - 2 * margin) / step) + 1)
           select new Pt(AREA.x + margin + step * column, AREA.y + margin + step * row),
    ];
}
