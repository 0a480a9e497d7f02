namespace Velmora.MiniGames.CurrentMaze;

/// <summary>Where a board's cells, tracks and pads lie, in the game's own units.</summary>
public sealed partial class Layout
{
    public readonly record struct P2(double x, double y)
    {
        public static implicit operator Pt(P2 p) => new((float)p.x, (float)p.y);
    }

    public static readonly Box FRAME = new(12, 64, 366, 532), PLATE = new(21, 73, 348, 514);
    public static readonly Box AREA = new(30, 122, 330, 424), STRIP = new(37, 553, 316, 26);

    public readonly Level B;

    /// <summary>A cell's size, and the grid's top left corner.</summary>
    public readonly double U, OX, OY;

    /// <summary>A track's width, and how far from a cell's centre a bend is cut.</summary>
    public readonly double TW, CH;

    /// <summary>The radii of a pad, of the start and of the capacitor.</summary>
    public readonly double PR, RS, RC;

    public readonly int CpuSide;
    public readonly List<Part> Parts;

    public Layout(Level b)
    {
        B = b;
        CpuSide = Maze.CpuSide(b);
        U = Math.Min(Math.Min((double)AREA.w / b.C, (double)AREA.h / b.R), 66);
        OX = (AREA.w - b.C * U) * 0.5 + AREA.x;
        OY = (AREA.h - b.R * U) * 0.5 + AREA.y;
        TW = Math.Clamp(U * 0.14, 4.2, 6.5);
        CH = U * 0.3;
        PR = Math.Clamp(U * 0.19, 5.5, 10);
        RS = Math.Clamp(U * 0.36, 10, 20);
        RC = Math.Clamp(U * 0.34, 9, 19);
        Parts = Decor();
    }

    /// <summary>Where the exit's track meets the CPU's package.</summary>
    public P2 Port => Off(EdgeMid(B.Exit, CpuSide), CpuSide, U * 0.14);

    public static P2 Off(P2 p, int d, double k) => new(p.x + Maze.DX[d] * k, p.y + Maze.DY[d] * k);

    public P2 Ctr(int v) => new(OX + U * (v % B.C + 0.5), OY + U * (v / B.C + 0.5));

    public P2 EdgeMid(int v, int d) => Off(Ctr(v), d, U * 0.5);

    /// <summary>A cell's open sides, and for the exit that of the CPU.</summary>
    public int DrawMask(int v) => B.O[v] | (v == B.Exit ? 1 << CpuSide : 0);

    public bool IsPad(int v) => v == B.Start || v == B.Exit || v == B.Cap || Maze.Ones(B.O[v]) != 2;

    /// <summary>A cell's track, as far as it leads to the sides in the mask.</summary>
    public List<P2[]> CellLines(int v, int mask)
    {
        var centre = Ctr(v);
        int[] sides = SidesIn(mask);
        if (mask == 0 || IsPad(v))
            return [.. sides.Select(d => new[] { centre, v == B.Exit && d == CpuSide ? Port : EdgeMid(v, d) })];

        int from = sides[0];
        int to = SidesIn(DrawMask(v)).First(d => d != from);
        bool whole = mask == DrawMask(v);
        if (to == (from ^ 2))
            return [[EdgeMid(v, from), whole ? EdgeMid(v, to) : centre]];
        (var f, var g) = (Off(centre, from, CH), Off(centre, to, CH));
        return [whole ? [EdgeMid(v, from), f, g, EdgeMid(v, to)] : [EdgeMid(v, from), f, new((f.x + g.x) / 2, (f.y + g.y) / 2)]];
    }

    static int[] SidesIn(int mask) => [.. Enumerable.Range(0, 4).Where(d => (mask >> d & 1) != 0)];
}
