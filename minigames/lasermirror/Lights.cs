namespace Velmora.MiniGames.LaserMirror;

/// <summary>The beam as it is drawn. It leaves the laser red, and takes the colour of each lens that it passes.</summary>
public sealed class Lights
{
    public enum End : byte
    {
        Piece,
        Lens,
        Stop,
        Red,
        Edge,
        Loop,
    }

    /// <summary>A stretch of one colour, in cells from the board's top left corner.</summary>
    /// <param name="First">It leaves the laser.</param>
    public readonly record struct CSeg(Pt From, Pt To, int Col, End End, bool First);

    /// <summary>The trace that it was made for.</summary>
    public readonly Rays tr;

    public readonly List<CSeg> segs = [];

    /// <summary>The colours that reach each piece, by its cell.</summary>
    public readonly Dictionary<int, List<int>> pieceCols = [];

    /// <summary>The colours present, as they first appear.</summary>
    public readonly int[] colOrder;

    readonly Stack<(int X, int Y, int D, int Col)> waiting = [];
    readonly bool[] visited;

    /// <param name="lensCol">For each cell, the colour of the beam that leaves it as a laser or a lens.</param>
    public Lights(Rays tr, Level level, Piece[] pieces, int[] lensCol)
    {
        (this.tr, visited) = (tr, new bool[level.N * 4]);
        waiting.Push((level.SrcX, level.SrcY, level.SrcD, lensCol[level.SrcX + level.SrcY * level.W]));
        for (int taken = 0; taken < Laser.MaxRays && waiting.Count > 0; taken++)
            FollowNext(level, pieces, lensCol);
        colOrder = [.. segs.Select(seg => seg.Col).Distinct()];
    }

    void FollowNext(Level level, Piece[] pieces, int[] lensCol)
    {
        (int x, int y, int d, int col) = waiting.Pop();
        var from = new Pt(x + 0.5f, y + 0.5f);
        while (true)
        {
            (x, y) = (x + Laser.DX[d], y + Laser.DY[d]);
            int cell = x + y * level.W;
            End? last = !level.Holds(x, y) ? End.Edge
                : visited[cell * 4 + d] ? End.Loop
                : level.Cells[cell] switch { '#' or 'S' => End.Stop, 'X' => End.Red, _ => null };
            if (last != End.Edge)
                visited[cell * 4 + d] = true;
            if (last is { } end)
            {
                Push(end, back: end == End.Loop ? 0 : 0.5f);
                return;
            }

            if (level.Cells[cell] == 'L')
            {
                Push(End.Lens);
                col = lensCol[cell];
            }
            else if (Laser.PieceOn(level, pieces, cell) is { Any: true } piece)
            {
                Push(End.Piece);
                pieceCols[cell] = [.. pieceCols.GetValueOrDefault(cell, []).Union([col])];
                if (piece.K == 's')
                    waiting.Push((x, y, Laser.Turn(d, piece.O), col));
                else
                    d = Laser.Turn(d, piece.O);
            }
        }

        void Push(End end, float back = 0)
        {
            var to = new Pt(x + 0.5f - Laser.DX[d] * back, y + 0.5f - Laser.DY[d] * back);
            segs.Add(new(from, to, col, end, segs.Count == 0));
            from = to;
        }
    }
}
