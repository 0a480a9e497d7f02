/*
 * Fills the bare places of a board with decorative parts. Decor shuffles the places that Spots
 * lists, asks Candidates for parts to try at each, and keeps the first that clears both the map
 * from Reserved and the parts already placed. One seeded generator feeds the shuffle and all later
 * draws, so a changed order or number of draws changes the look of boards. The constructor has to
 * call Decor last, because the cell size, track width and pad radii are read here.
 */
namespace Velmora.MiniGames.CurrentMaze;

// The components between the tracks: scattered by chance, but always the same for a board.
public sealed partial class Layout
{
    enum Spot { HOLE, WALLV, WALLH, CORNER, MARGIN }

    double Ring => Math.Clamp(U * 0.07, 2.2, 3.4);

    List<Part> Decor()
    {
        const double Gap = 3;
        // The seed comes from the board's own tier, seed and size, so the same board gets the same
        // parts each time it is laid out.
        var rnd = Maze.Rng(B.Tier * 977 + B.Seed * 31 + B.C * 100 + B.R + 5);
        var map = Reserved();
        List<Part> parts = [];
        foreach ((var kind, var at) in rnd.Shuffle([.. Spots()]))
        {
            if (rnd.Next() < (kind == Spot.MARGIN ? 0.55 : 0.2))
                continue;
            // Candidates makes its whole array, with its draws, before the first part is tested,
            // so the draws spent on a spot don't depend on what fits there.
            var centred = Candidates(kind, rnd).Select(part => part with { X = at.x - part.W * 0.5, Y = at.y - part.H * 0.5, Ring = Ring });
            if (centred.FirstOrDefault(Fits) is { } placed)
                parts.Add(placed);
        }
        return parts;

        bool Fits(Part a) =>
            a.W >= 3 && a.H >= 3 && map.IsFree(a.X, a.Y, a.X + a.W, a.Y + a.H)
            && !parts.Exists(p => a.X < p.X + p.W + Gap && a.X + a.W + Gap > p.X && a.Y < p.Y + p.H + Gap && a.Y + a.H + Gap > p.Y);
    }

    /// <summary>
    /// Marks what parts must keep off: the plate's rim, the tracks, the pads and the CPU, each with
    /// some room around it.
    /// </summary>
    Occupancy Reserved()
    {
        const double Clear = 3.5;
        var map = new Occupancy(PLATE);
        map.Mark(PLATE.x, PLATE.y, PLATE.Right, 123);
        map.Mark(PLATE.x, 547, PLATE.Right, PLATE.Bottom);
        map.Mark(PLATE.x, PLATE.y, PLATE.x + 8, PLATE.Bottom);
        map.Mark(PLATE.Right - 8, PLATE.y, PLATE.Right, PLATE.Bottom);
        for (int v = 0; v < B.O.Length; v++)
        {
            if (B.O[v] == 0)
                continue;
            foreach ((var p, var q) in CellLines(v, DrawMask(v)).SelectMany(line => line.Zip(line.Skip(1))))
            {
                (double dx, double dy) = (q.x - p.x, q.y - p.y);
                // Steps along the track are one unit long at most, so the marked squares overlap
                // without holes; at least one step keeps a line of no length from dividing by
                // zero.
                double n = Math.Max(1, Math.Ceiling(Math.Sqrt(dx * dx + dy * dy)));
                for (int k = 0; k <= n; k++)
                    MarkRound(new(p.x + dx * k / n, p.y + dy * k / n), TW * 0.5 + Clear);
            }
            if (IsPad(v))
                MarkRound(Ctr(v), (v == B.Start ? RS : v == B.Cap ? RC : PR) + Clear + 1);
        }
        (double x, double y) = (OX + U * B.CpuX, OY + U * B.CpuY);
        map.Mark(x - 3, y - 3, x + 2 * U + 3, y + 2 * U + 3);
        return map;

        void MarkRound(P2 at, double r) => map.Mark(at.x - r, at.y - r, at.x + r, at.y + r);
    }

    IEnumerable<(Spot, P2)> Spots()
    {
        for (int v = 0; v < B.O.Length; v++)
        {
            (int x, int y) = (v % B.C, v / B.C);
            if (B.O[v] == 0 && !Maze.InCpu(B, x, y))
                yield return (Spot.HOLE, Ctr(v));
            // Only the right and lower sides are looked at, so a wall between two cells is listed
            // once.
            if (x + 1 < B.C && !Maze.IsOpen(B, v, 0))
                yield return (Spot.WALLV, EdgeMid(v, 0));
            if (y + 1 < B.R && !Maze.IsOpen(B, v, 1))
                yield return (Spot.WALLH, EdgeMid(v, 1));
        }
        for (int y = 0; y <= B.R; y++)
        {
            for (int x = 0; x <= B.C; x++)
                yield return (Spot.CORNER, new(OX + U * x, OY + U * y));
        }
        for (int y = 85; y <= 571; y += 9)
        {
            for (int x = 33; x <= 348; x += 9)
            {
                // Loose spots start 6 units outside the grid; those too near the plate's rim are
                // turned down later by the map.
                if (x <= OX - 6 || x >= OX + U * B.C + 6 || y <= OY - 6 || y >= OY + U * B.R + 6)
                    yield return (Spot.MARGIN, new(x, y));
            }
        }
    }

    /// <summary>Largest first.</summary>
    Part[] Candidates(Spot kind, Mulberry rnd)
    {
        // A part in the wall between two cells side by side stands upright, along the wall;
        // between two cells one above the other it lies flat.
        bool upright = kind == Spot.WALLV;
        return kind switch
        {
            Spot.HOLE => [Qfp(0.86 * U), Qfp(0.72 * U), Soic(0.42 * U, 0.86 * U, Coin()), Qfp(0.56 * U)],
            Spot.CORNER => rnd.Next() switch
            {
                < 0.4 => [Qfp(0.56 * U), Qfp(0.46 * U), CornerSmd()],
                < 0.6 => [Soic(0.3 * U, 0.56 * U, Coin()), CornerSmd()],
                < 0.8 => [Row(2, Coin()), CornerSmd()],
                _ => [CornerSmd()],
            },
            Spot.MARGIN => rnd.Next() switch
            {
                < 0.25 => [Qfp(26), Qfp(20), Qfp(15)],
                < 0.5 => [Soic(11, 22, Coin()), Soic(9, 16, Coin())],
                < 0.75 => [Row(4, Coin()), Row(3, Coin()), Row(2, Coin())],
                _ => [Smd(5, 11, Coin())],
            },
            _ => rnd.Next() switch
            {
                < 0.4 => [Soic(0.36 * U, 0.78 * U, upright), Smd(0.17 * U, 0.4 * U, upright)],
                < 0.7 => [Row(3, upright), Row(2, upright), Smd(0.17 * U, 0.4 * U, upright)],
                _ => [Smd(0.17 * U, 0.4 * U, upright), Smd(0.14 * U, 0.32 * U, upright)],
            },
        };

        bool Coin() => rnd.Next() < 0.5;

        Part CornerSmd() => Smd(0.15 * U, 0.36 * U, Coin());
    }

    static Part Qfp(double side) => new(PartKind.Qfp, side, side, false);

    static Part Soic(double width, double length, bool vert) => Oblong(PartKind.Soic, width, length, vert);

    static Part Smd(double width, double length, bool vert) => Oblong(PartKind.Smd, width, length, vert);

    /// <summary>
    /// Each hole takes 2.9 ring radii: with cells of 41.25 units Ring is about 2.89, and a row of
    /// three is about 25.1 long and 8.4 wide.
    /// </summary>
    Part Row(int holes, bool vert) => Oblong(PartKind.Row, Ring * 2.9, Ring * 2.9 * holes, vert) with { K = holes };

    static Part Oblong(PartKind kind, double width, double length, bool vert) =>
        new(kind, vert ? width : length, vert ? length : width, vert);
}
