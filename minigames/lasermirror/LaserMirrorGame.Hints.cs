namespace Velmora.MiniGames.LaserMirror;

// The hint line, the way to a solution, and the demo.
public sealed partial class LaserMirrorGame
{
    /// <summary>A piece to put on a cell; without one, the cell's bolted mirror is turned.</summary>
    readonly record struct DemoItem(int Cell, Piece Piece);

    const float DemoItemLasts = 0.55f;
    const float HintRoom = 312;

    readonly KeptText<(int Lit, int Lenses)> status =
        new(now => L.Tr("thấu kính {[p0]}/{[p1]}", "lenses {[p0]}/{[p1]}", now.Lit, now.Lenses));
    readonly List<DemoItem> demoList = [];
    int hintPick;
    ((string Language, bool ByTouch) Wording, string Status) hintKey;
    (Level For, List<Spot>? Layout) solved;
    int demoDone;

    /// <summary>How far the demo's next piece has flown.</summary>
    float demoT;

    bool demoOn;

    public override string Hint => L.Tr(
        "Kéo gương vào ô, chạm để xoay: tia phải qua mọi thấu kính",
        "Drag mirrors onto cells, tap to turn: the beam must pass every lens");

    public override string BoardHint => HintWords(HintKind, hintPick);

    public override string BoardStatus => status.For((LitCount, LensCount));

    int HintKind => B.Cells.Contains('X') ? 2 : B.Cells.Contains('B') ? 1 : 0;

    /// <summary>The line for a plain board (0), one with a bolted mirror (1) or a red chip (2). Higher picks are shorter.</summary>
    public static string HintWords(int kind, int pick) => (kind * 3 + Math.Clamp(pick, 0, 2)) switch
    {
        0 => L.Tr("[KÉO] gương vào ô · [CHẠM] để xoay", "[DRAG] mirrors onto cells · [TAP] to turn"),
        1 => L.Tr("[KÉO] gương vào ô · [CHẠM] xoay", "[DRAG] mirrors onto cells · [TAP] turns"),
        2 or 5 => L.Tr("[KÉO] gương · [CHẠM] xoay", "[DRAG] mirrors · [TAP] turns"),
        3 => L.Tr("[KÉO] gương · [CHẠM] gương để xoay", "[DRAG] mirrors · [TAP] a mirror to turn it"),
        4 => L.Tr("[KÉO] gương · [CHẠM] để xoay", "[DRAG] mirrors · [TAP] to turn"),
        6 => L.Tr("[KÉO] gương · [CHẠM] xoay · tránh [CHIP ĐỎ]", "[DRAG] mirrors · [TAP] turns · avoid the [RED CHIP]"),
        7 => L.Tr("Tránh [CHIP ĐỎ] · [CHẠM] để xoay", "Avoid the [RED CHIP] · [TAP] to turn"),
        _ => L.Tr("[CHẠM] xoay · tránh [CHIP ĐỎ]", "[TAP] turns · avoid the [RED CHIP]"),
    };

    /// <summary>Takes the longest hint that fits beside the status.</summary>
    public void PickHint(VCanvas canvas)
    {
        if (hintKey == (L.Wording, BoardStatus))
            return;
        hintKey = (L.Wording, BoardStatus);
        var font = new FontSpec(FontFace.Hand, 400, 15);
        float room = HintRoom - canvas.Fonts.Measure($"  ·  {BoardStatus}", font);
        hintPick = 0;
        while (hintPick < 2 && canvas.Fonts.Measure(BoardHint.Replace("[", "").Replace("]", ""), font) > room)
            hintPick++;
    }

    /// <summary>The winning layout that takes the fewest moves from the board's start. A board is searched once.</summary>
    public List<Spot>? SolverLayout()
    {
        if (solved.For != B)
            solved = (B, Solve(B).Wins.MinBy(layout => Laser.MovesFor(B, layout)));
        return solved.Layout;
    }

    /// <summary>From the pieces as they stand: wrong ones go back, right ones are turned, missing ones are placed.</summary>
    public List<Step> SolutionMoves()
    {
        if (SolverLayout() is not { } layout)
            return [];
        var want = new Piece[B.N];
        foreach (var spot in layout)
            want[B.CellOf(spot)] = spot.Piece;

        var cells = Enumerable.Range(0, B.N);
        List<Step> steps =
        [
            .. cells.Where(cell => pieces[cell].Loose && pieces[cell].K != want[cell].K).Select(Step.Back),
            .. cells.Where(cell => pieces[cell].Any && pieces[cell].Turned == want[cell]).Select(Step.Turn),
        ];
        foreach (int cell in layout.Select(B.CellOf).Where(cell => want[cell].Loose && pieces[cell].K != want[cell].K))
        {
            steps.Add(Step.Place(want[cell].K, cell));
            if (want[cell].O == 1)
                steps.Add(Step.Turn(cell));
        }
        return steps;
    }

    public bool PlaySolution()
    {
        if (drag is { Moved: true })
            Home(drag);
        drag = null;
        return SolutionMoves().All(step => Won || DoMove(step)) && Won;
    }

    public override (Pt Press, Pt Release)? NextTouch()
    {
        if (Won || demoOn || drag != null || SolutionMoves() is not [var step, ..])
            return null;
        var cell = CellCenter(step.Cell);
        // Half a lift lower, the piece is over the right cell under a finger and at a cursor alike.
        return step.Kind switch
        {
            StepKind.Place => (SlotCenter(step.K), cell.Moved(0, Lift / 2)),
            StepKind.Back => (cell, SlotCenter(pieces[step.Cell].K)),
            _ => (cell, cell),
        };
    }

    public override float DemoStart()
    {
        ClearBoard();
        demoList.Clear();
        foreach (var spot in B.Solution.Where(spot => pieces[B.CellOf(spot)] != spot.Piece))
            demoList.Add(new(B.CellOf(spot), spot.Piece.Loose ? spot.Piece : default));
        (demoDone, demoT, demoOn) = (0, 0, true);
        return Math.Max(demoList.Count, 1) * DemoItemLasts;
    }

    public override void Demo(float k)
    {
        if (!demoOn)
            return;
        float reached = demoList.Count * MathF.Min(k, 1);
        for (; demoDone < (int)reached; demoDone++)
        {
            (int cell, var piece) = demoList[demoDone];
            if (piece.Any)
            {
                TrayAdd(piece.K, -1);
                Put(piece, cell, "place");
            }
            else
            {
                TurnPiece(cell);
            }
        }
        demoT = Maths.Clamp01(reached - demoDone);
        demoOn = demoDone < demoList.Count;
    }
}
