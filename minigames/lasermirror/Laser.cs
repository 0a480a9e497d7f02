namespace Velmora.MiniGames.LaserMirror;

/// <summary>The rules of the beam. Directions are 0 right, 1 down, 2 left, 3 up; a layout is a list of spots.</summary>
public static partial class Laser
{
    /// <summary>Bounds the work of prisms that feed each other.</summary>
    public const int MaxRays = 200;

    public static readonly int[] DX = [1, 0, -1, 0], DY = [0, 1, 0, -1];

    public static readonly Spec[] TIERS =
    [
        new("Dễ", 6, 6, 2, 2, 0, 0, 0, 1, 1, 0, 4, 6, 2),
        new("Vừa", 6, 7, 3, 3, 0, 0, 0, 3, 3, 0, 5, 7, 2),
        new("Khó", 7, 7, 3, 3, 2, 2, 0, 3, 3, 0, 6, 8, 1),
        new("Rất khó", 7, 8, 3, 3, 1, 1, 1, 3, 4, 0, 6, 9, 1),
        new("Cực khó", 8, 8, 4, 4, 1, 1, 1, 4, 4, 2, 7, 10, 1),
    ];

    /// <summary>Where a piece of turn o sends a beam that travels in direction d. Both of its faces reflect.</summary>
    public static int Turn(int d, int o) => o != 0 ? d ^ 1 : 3 - d;

    public static int CountOf(char[] cells, char ch) => cells.AsSpan().Count(ch);

    public static Piece[] StartPieces(Level level) => Array.ConvertAll(level.Bolt, turn => turn >= 0 ? new Piece('b', turn) : default);

    /// <summary>The board's start with a layout put over it.</summary>
    public static Piece[] PiecesOf(Level level, List<Spot> layout)
    {
        var pieces = StartPieces(level);
        foreach (var spot in layout)
            pieces[level.CellOf(spot)] = spot.Piece;
        return pieces;
    }

    /// <summary>A bolted mirror reflects even when the pieces don't list it.</summary>
    public static Piece PieceOn(Level level, Piece[]? pieces, int cell) =>
        pieces?[cell] is { Any: true } piece ? piece : level.Cells[cell] == 'B' ? new('b', level.Bolt[cell]) : default;

    public static int TrayUsed(List<Spot> layout) => layout.Count(spot => spot.K != 'b');

    /// <summary>The same for the same pieces in any order.</summary>
    public static string KeyOf(List<Spot> layout, int W) =>
        string.Concat(layout.OrderBy(spot => spot.Y * W + spot.X).Select(spot => $"{spot};"));

    /// <summary>From the board's start. A piece leaves the tray at turn 0.</summary>
    public static int MovesFor(Level level, List<Spot> layout) =>
        layout.Sum(spot => spot.K != 'b' ? 1 + spot.O : level.Bolt[level.CellOf(spot)] != spot.O ? 1 : 0);

    /// <summary>A prism's straight beam is followed first. The generator's boards depend on that order.</summary>
    public static Rays Trace(Level level, Piece[]? pieces)
    {
        var rays = new Rays { NLens = CountOf(level.Cells, 'L') };
        bool[] seen = new bool[level.N * 4];
        var waiting = new Stack<(int X, int Y, int D, int Depth)>([(level.SrcX, level.SrcY, level.SrcD, 0)]);
        for (int taken = 0; taken < MaxRays && waiting.TryPop(out var ray); taken++)
            Follow(ray.X, ray.Y, ray.D, ray.Depth);
        return rays;

        void Follow(int x, int y, int d, int depth)
        {
            (int fromX, int fromY) = (x, y);
            while (true)
            {
                (x, y) = (x + DX[d], y + DY[d]);
                int cell = x + y * level.W;
                if (!level.Holds(x, y))
                {
                    Finish(back: 0.5);
                    return;
                }
                if (seen[cell * 4 + d])
                {
                    Finish();
                    return;
                }
                seen[cell * 4 + d] = true;
                char letter = level.Cells[cell];
                if (letter is '#' or 'S' or 'X')
                {
                    if (letter == 'X')
                        rays.Red.Add(cell);
                    Finish(back: 0.5);
                    return;
                }

                if (letter == 'L')
                {
                    rays.Lit.Add(cell);
                }
                else if (PieceOn(level, pieces, cell) is { Any: true } piece)
                {
                    rays.Hit.Add(cell);
                    Finish(onPiece: 1);
                    (fromX, fromY, depth) = (x, y, depth + 1);
                    if (piece.K == 's')
                        waiting.Push((x, y, Turn(d, piece.O), depth));
                    else
                        d = Turn(d, piece.O);
                }
                else
                {
                    rays.Visits.Add(new(cell, depth, rays.Segs.Count));
                }
            }

            void Finish(double back = 0, int onPiece = 0) =>
                rays.Segs.Add(new(fromX + 0.5, fromY + 0.5, x + 0.5 - DX[d] * back, y + 0.5 - DY[d] * back, depth, onPiece));
        }
    }
}
