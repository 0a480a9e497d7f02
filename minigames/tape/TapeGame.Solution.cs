namespace Velmora.MiniGames.Tape;

// Three ways to play a board's own solution: gestures for the tutorial hand, the demo after a skip, and an automatic player's moves.
public sealed partial class TapeGame
{
    const int DragSteps = 12;

    /// <summary>A gesture no longer than this is shown as a tap.</summary>
    const float ShortestShownDrag = 14;

    /// <summary>Taps within this distance turn one piece, and are shown as one gesture.</summary>
    const float SameSlotReach = 60;

    const float HandSpeed = 240;

    /// <summary>The share of the demo over which the pieces set off; the rest is for the last one's flight.</summary>
    const float DemoLayingShare = 0.85f;

    bool demoOn;

    /// <summary>For each placement: it needs no more laying.</summary>
    bool[] demoDone = [];

    public override float DemoStart()
    {
        cur = -1;
        demoOn = true;
        card.Close();
        hand = null;
        foreach (var piece in pcs)
        {
            piece.drag = false;
            if (LiesWrong(piece))
                piece.at = null;
        }
        demoDone = [.. sol.Select(RightAt)];
        return Math.Clamp(0.45f * sol.Length + 0.5f, 2, 4);
    }

    public override void Demo(float k)
    {
        for (int i = 0; i < sol.Length; i++)
        {
            if (demoDone[i] || DemoLayingShare * i / sol.Length > k)
                continue;
            demoDone[i] = true;
            var piece = PieceFor(sol[i]);
            TurnInPlace(piece, TurnedTo(piece.shape, sol[i]), TurnsTo(piece.shape, sol[i]));
            Lay(piece, TopLeft(sol[i].cells));
        }
    }

    /// <summary>What each placement of the solution still needs, in its order. Ask again after every tap.</summary>
    public List<BotStep> Bot() => [.. sol.Select(BotStepFor)];

    public override (Pt Press, Pt Release)? NextTouch()
    {
        // The bot aims at resting places, so it waits until the pieces are there.
        if (Won || demoOn || !pcs.All(IsNearRest))
            return null;
        // A piece that lies wrong may be in the way of any other, so those go first.
        var next = sol.FirstOrDefault(x => LiesWrong(PieceFor(x))) ?? sol.FirstOrDefault(x => !RightAt(x));
        if (next == null)
            return null;
        var step = BotStepFor(next);
        return (step.press, step.taps > 0 ? step.press : step.drop);
    }

    /// <summary>The first gesture of a plan, as the hand plays it; none when the plan has no press.</summary>
    internal static HandMove? MoveOf(List<Step> steps)
    {
        var touches = TouchesOf(steps);
        if (touches.Count == 0)
            return null;
        Pt[] path = [.. touches[0].Select(step => step.Point)];
        float length = path.Zip(path.Skip(1), Dist).Sum();
        return length > ShortestShownDrag
            ? new HandMove(path, length, Math.Clamp(length / HandSpeed, 0.8f, 2.6f), drag: true)
            : new HandMove([path[0]], 0, 0.15f, drag: false, Math.Max(LeadingTaps(touches).Count(), 1));
    }

    internal SimPiece[] Sim() => [.. pcs.Select(piece => new SimPiece(piece))];

    /// <summary>The taps and the drag that lay a placement from the tray, holding the square that lands on focus (-1: the first).</summary>
    internal List<Step> StepsFor(SolDef x, SimPiece[] sim, int focus)
    {
        var piece = sim[PieceFor(x).slot];
        List<Step> steps = [];
        for (int turns = TurnsTo(piece.shape, x); turns > 0; turns--)
        {
            var tap = TapPoint(piece);
            steps.AddRange(new Step(Step.Press, tap), new Step(Step.Release, tap), new Step(Step.Wait, 0, 0, 0.15f));
            piece.shape = Rot(piece.shape);
        }

        var at = TopLeft(x.cells);
        var held = piece.shape.FirstOrDefault(q => CellUnder(q, at) == focus, piece.shape[0]);
        var from = TrayCentre(piece.shape, piece.slot, held);
        var to = DropPoint(held, at);
        steps.Add(new Step(Step.Press, from));
        for (int i = 1; i <= DragSteps; i++)
            steps.Add(new Step(Step.Move, Vector2.Lerp(from, to, (float)i / DragSteps)));
        steps.AddRange(new Step(Step.Release, to), new Step(Step.Wait, 0, 0, 0.1f));
        piece.at = at;
        return steps;
    }

    /// <summary>A plan cut into touches, each from its press to its release, without the waits.</summary>
    static List<List<Step>> TouchesOf(List<Step> steps)
    {
        List<List<Step>> touches = [];
        foreach (var step in steps.Where(step => step.t != Step.Wait))
        {
            if (step.t == Step.Press)
                touches.Add([step]);
            else if (touches is [.., [.., { t: not Step.Release }] open])
                open.Add(step);
        }
        return touches;
    }

    /// <summary>The taps on one spot with which the touches begin.</summary>
    static IEnumerable<List<Step>> LeadingTaps(List<List<Step>> touches) => touches.TakeWhile(touch =>
        touch is [var press, { t: Step.Release } release] &&
        Dist(press.Point, release.Point) <= 2 &&
        Dist(press.Point, touches[0][0].Point) <= SameSlotReach);

    BotStep BotStepFor(SolDef x)
    {
        var piece = PieceFor(x);
        var drop = DropPoint(SolShape(x)[0], TopLeft(x.cells));
        if (piece.at is { } at)
            return new BotStep(RightAt(x) ? 0 : 1, CentreOf(CellUnder(piece.shape[0], at)), drop, RightAt(x));
        return new BotStep(TurnsTo(piece.shape, x), TrayCentre(piece.shape, piece.slot, piece.shape[0]), drop, placed: false);
    }

    bool IsNearRest(Piece piece)
    {
        (float x, float y, float scale) = Rest(piece);
        return Dist(piece.pos, new Pt(x, y)) < 0.1f * scale && MathF.Abs(piece.k - scale) < 0.02f * scale;
    }

    /// <summary>The square nearest the middle of the slot, so that the hand hardly moves from one turn to the next.</summary>
    Pt TapPoint(SimPiece piece)
    {
        (int w, int h) = Size(piece.shape);
        return TrayCentre(piece.shape, piece.slot, piece.shape.MinBy(q => Math.Abs(2 * q.x + 1 - w) + Math.Abs(2 * q.y + 1 - h)));
    }

    Pt TrayCentre(Sq[] shape, int slot, Sq q)
    {
        (float x, float y, float k) = Rest(shape, null, slot);
        return new Pt(x + k * (q.x + 0.5f), y + k * (q.y + 0.5f));
    }

    /// <summary>Where to let go of a piece held by square q, for its corner to land on at.</summary>
    Pt DropPoint(Sq q, Cell at) => CentreOf(CellUnder(q, at)) + new Vector2(0, Lift);
}
