namespace Velmora.MiniGames.Tape;

// Where a piece may lie and how much is covered. Drawing asks all this in every frame, so none of it allocates.
public sealed partial class TapeGame
{
    /// <summary>How far beside a tray piece a finger still takes it.</summary>
    const float TraySlack = 12;

    int[] layers = [];

    /// <summary>For each tray place that the solution names, the piece that stands for it: equal pieces may change roles.</summary>
    Piece[] roles = [];

    (int Covered, int Total, string Language, string Text) status;

    /// <summary>The number of pieces, and the board's size.</summary>
    public (int Pieces, int W, int H) Info => (pcs.Length, W, H);

    public override string? BoardStatus
    {
        get
        {
            if (board == null)
                return null;
            if (Won)
                return L.T("Mini.Tape/All_Covered", "all covered");
            (int covered, int total) = (Covered(), Total());
            if ((status.Covered, status.Total, status.Language) != (covered, total, L.Id))
                status = (covered, total, L.Id, L.T("Mini.Tape/Cells", "{[p0]}/{[p1]} cells", covered, total));
            return status.Text;
        }
    }

    public override float Progress() => board == null ? 0 : (float)Covered() / Total();

    /// <summary>For tools: why piece i, turned k more quarters, may not lie at (x, y); "off" beyond the board, none when it may.</summary>
    public string? WhyAt(int i, int k, int x, int y)
    {
        var shape = Turned(pcs[i].shape, k);
        return OnBoard(shape, C(x, y)) ? Why(pcs[i], shape, C(x, y)) : "off";
    }

    /// <summary>The layers that a cell needs.</summary>
    internal int Need(int c) => dbl.Contains(c) ? 2 : 1;

    /// <summary>The layers that the whole board needs.</summary>
    internal int Total()
    {
        int total = 0;
        foreach (int cell in patch)
            total += Need(cell);
        return total;
    }

    internal int Covered()
    {
        var counts = Counts(null);
        int covered = 0;
        foreach (int cell in patch)
            covered += Math.Min(counts[cell], Need(cell));
        return covered;
    }

    /// <summary>The layers on each cell of the board. Good until the next call.</summary>
    ReadOnlySpan<int> Counts(Piece? except)
    {
        Array.Clear(layers);
        foreach (var piece in pcs)
        {
            if (piece == except || piece.at is not { } at)
                continue;
            foreach (var q in piece.shape)
                layers[CellUnder(q, at)]++;
        }
        return layers;
    }

    int CellUnder(Sq q, Cell at) => (at.y + q.y) * W + at.x + q.x;

    /// <summary>The shape must lie <see cref="OnBoard"/>, or its squares wrap into the next row.</summary>
    IEnumerable<(int Cell, bool Punched)> CellsAt(Sq[] shape, Cell at) => shape.Select(q => (CellUnder(q, at), q.h));

    bool OnBoard(Sq[] shape, Cell at)
    {
        (int w, int h) = Size(shape);
        return at.x >= 0 && at.y >= 0 && at.x + w <= W && at.y + h <= H;
    }

    Piece PieceFor(SolDef x) => roles[x.i];

    /// <summary>The placement's piece lies in its place and turn.</summary>
    internal bool RightAt(SolDef x) => Fills(PieceFor(x), x);

    bool Fills(Piece piece, SolDef x) => piece.at == TopLeft(x.cells) && InTurn(piece.shape, x);

    /// <summary>A piece in the place of its twin is as right as the twin would be, which is then wanted in the other place.</summary>
    void TakeRoleOfPlace(Piece piece)
    {
        if (sol.FirstOrDefault(x => Fills(piece, x)) is not { } taken)
            return;
        roles[Array.IndexOf(roles, piece)] = PieceFor(taken);
        roles[taken.i] = piece;
    }

    /// <summary>The shape needs no more turning for this placement.</summary>
    bool InTurn(Sq[] shape, SolDef x)
    {
        var at = TopLeft(x.cells);
        foreach (var q in shape)
        {
            int cell = CellUnder(q, at);
            if (!x.cells.Contains(cell) || q.h != x.holes.Contains(cell))
                return false;
        }
        return shape.Length == x.cells.Length && OnBoard(shape, at);
    }

    /// <summary>It lies on the board, and not where the solution wants it.</summary>
    bool LiesWrong(Piece piece)
    {
        foreach (var x in sol)
        {
            if (PieceFor(x) == piece)
                return piece.at != null && !RightAt(x);
        }
        return piece.at != null;
    }

    /// <summary>Where the held piece would land. It goes by the finger, not by the drawn piece, which may still be on its way.</summary>
    internal Cell? Landing(Piece q)
    {
        var at = C(
            Maths.RoundHalfUp((finger.x - q.grab.x * s - ox) / s),
            Maths.RoundHalfUp((finger.y - q.grab.y * s - Lift - oy) / s));
        return OnBoard(q.shape, at) ? at : null;
    }

    /// <summary>What to tell the player when the piece may not lie there; none when it may.</summary>
    string? Why(Piece q, Cell at) => Why(q, q.shape, at);

    string? Why(Piece piece, Sq[] shape, Cell at)
    {
        foreach (var q in shape)
        {
            if (!patch.Contains(CellUnder(q, at)))
                return ShowsCord
                    ? L.Tr("Phải nằm trên lõi đồng hở", "Keep it on the bare copper")
                    : L.Tr("Phải nằm trên ô tối", "Keep it on the dark squares");
        }

        var counts = Counts(piece);
        foreach (var q in shape)
        {
            int cell = CellUnder(q, at);
            if (!q.h && posts.Contains(cell))
                return L.Tr("Cọc chỉ lọt qua miếng có lỗ", "Posts need pieces with holes");
            if (q.h && !posts.Contains(cell))
                return L.Tr("Lỗ phải nằm đúng cọc", "The hole goes on a post");
            if (counts[cell] >= Need(cell))
                return WhyFull(cell);
        }
        return null;
    }

    string WhyFull(int cell)
    {
        if (dbl.Contains(cell))
            return L.Tr("Ô này đủ 2 lớp rồi", "Already 2 layers here");
        if (dbl.Count > 0)
            return L.Tr("Chỉ chồng ở ô ×2", "Overlap only on ×2");
        return L.Tr("Đè lên miếng khác", "That overlaps a piece");
    }

    /// <summary>
    /// The piece under a point, or -1: the topmost laid one, else a loose one, else the one whose slot it is, since a piece turns out from
    /// under a finger that taps it again, else a loose one close by.
    /// </summary>
    internal int HitPiece(Pt p)
    {
        Piece? top = null;
        foreach (var piece in pcs)
        {
            if (piece.at is { } at && (top == null || piece.order > top.order) && Touches(piece.shape, CornerOf(at), s, 0, p))
                top = piece;
        }
        return (top ?? LoosePieceAt(p, 0) ?? PieceOfSlotAt(p) ?? LoosePieceAt(p, TraySlack))?.slot ?? -1;
    }

    Piece? PieceOfSlotAt(Pt p) => pcs.FirstOrDefault(piece => piece.at == null && SlotBox(piece.slot).Holds(p));

    Piece? LoosePieceAt(Pt p, float slack) =>
        pcs.LastOrDefault(piece => piece.at == null && Touches(piece.shape, piece.pos, piece.k, slack, p));

    static bool Touches(Sq[] shape, Pt corner, float side, float slack, Pt p) => shape.Any(q =>
        p.x >= corner.x + side * q.x - slack && p.x < corner.x + side * (q.x + 1) + slack &&
        p.y >= corner.y + side * q.y - slack && p.y < corner.y + side * (q.y + 1) + slack);

    Pt CornerOf(Cell cell) => new(ox + s * cell.x, oy + s * cell.y);

    Pt CornerOf(int cell) => CornerOf(C(cell % W, cell / W));

    internal Pt CentreOf(int cell) => new(ox + s * (cell % W + 0.5f), oy + s * (cell / W + 0.5f));
}
