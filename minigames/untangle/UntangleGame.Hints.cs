namespace Velmora.MiniGames.Untangle;

// The hints, the two cards, the teaching hand with its planner, and the automatic player's drags.
public sealed partial class UntangleGame
{
    /// <summary>One plug to one place, which leaves n crossings.</summary>
    readonly record struct Try(int i, int n, Pt to, double score);

    /// <param name="move">The drag's seconds.</param>
    readonly record struct HandMove(Pt from, Pt to, float move);

    /// <summary>A move that the hand shows keeps plugs and wires this far apart, so that it is plain to see.</summary>
    const float WireClearance = 28;

    /// <summary>The boards whose screwed plugs have been pointed out since the program started.</summary>
    static readonly HashSet<int> SpotSeen = [];

    /// <summary>The hand helps until no more crossings than this are left.</summary>
    int shown;

    readonly RuleCard card = new() { Holds = 0.4f, Pulses = true };
    bool introSpot;
    HandMove? hand;
    float handT;
    TouchPause pause;

    static UntangleGame() => App.Stopped += ForgetSpots;

    public override string Hint => L.T("Mini.Untangle/Hint_Plugs", "Drag the plugs until no wires cross.");

    public override string BoardHint => L.T("Mini.Untangle/Board_Hint", "[DRAG] the plugs, put out the sparks");

    public bool Teaching { get; private set; }

    public override RuleCard Card => card;

    public bool SpotUp => CardUp && introSpot;

    [field: Lasts(As.Cache)] static Pt[] GRID => field ??= MakeGrid(34, 24);

    [field: Lasts(As.Cache)] static Pt[] ParkingSpots => field ??= MakeGrid(40, 20);

    public static void ForgetSpots() => SpotSeen.Clear();

    public override void Tick(float dt, float t)
    {
        if (Over)
            return;
        if (Teaching && !CardUp && pause.BringsHand(dt, Headway) && hand == null)
            AimHand();
        if (CardUp)
            card.Tick(dt);
        else if (hand is { } move && (handT += dt) > HandMotion.Cycle(move.move))
            AimHand();
    }

    /// <summary>The drag that the lesson suggests: where to press, and where to let go.</summary>
    public (Pt From, Pt To)? TeachMove() =>
        Teaching && !Won && held < 0 && Crossings > shown && BestMove() is { } best ? DragOf(pos[best.i], best.to) : null;

    /// <summary>Drags that take every free plug to its place in the picture, parking those that are in the way.</summary>
    public List<(Pt From, Pt To)> Bot() => [.. Drags().Take(80)];

    public override (Pt Press, Pt Release)? NextTouch()
    {
        if (Over)
            return null;
        // Plugs that lie on one another are pulled apart, whichever comes first.
        int farthest = Free.MaxBy(plug => Dist(pos[plug], B.Sol[plug]));
        return Drags().FirstOrDefault(DragOf(pos[farthest], B.Sol[farthest]));
    }

    static (Pt From, Pt To) DragOf(Pt plug, Pt target) => (plug, target.Moved(0, Input.Lift(LIFT)));

    static Box Around(IEnumerable<Pt> points, float margin, float least)
    {
        Vector2 low = points.Aggregate((a, b) => Vector2.Min(a, b)), high = points.Aggregate((a, b) => Vector2.Max(a, b));
        Vector2 size = Vector2.Max(high - low + new Vector2(2 * margin), new(least)), corner = (low + high - size) / 2;
        return new(corner.X, corner.Y, size.X, size.Y);
    }

    void StartLessons(int job)
    {
        Teaching = job == Tiers.TEACH;
        shown = (Teaching ? BestMove()?.n : null) ?? Crossings;
        pause = default;
        introSpot = B.BringsScrews && B.Pins.Length > 0 && SpotSeen.Add(BoardNo);
        var pins = B.Pins.Select(pin => pos[pin]);
        card.Close();
        if (introSpot)
            card.Open(Around(pins, 28, 0), RuleCard.New, L.Tr("Đầu bắt vít: không kéo được", "Screwed plugs can't move"));
        else if (Teaching && Crossings > 0)
            card.Open(Around(sparks, 26, 80), RuleCard.Goal, L.Tr("Gỡ dây cho hết chỗ chập", "Untangle till no sparks"));
        AimHand();
    }

    void AimHand()
    {
        hand = TeachMove() is var (from, to) ? new(from, to, Math.Clamp(from.DistanceTo(to) / 240, 0.8f, 2.6f)) : null;
        handT = 0;
    }

    /// <summary>Fewest crossings first, then a plug's own place in the picture, then the shortest way.</summary>
    Try? BestMove()
    {
        Try? best = null;
        foreach (int plug in Free)
        {
            var home = pos[plug];
            foreach ((int place, var spot) in GRID.Prepend(B.Sol[plug]).Index())
            {
                if (!ClearOf(pos, spot, plug, 46) || Dist(home, spot) < 50)
                    continue;
                pos[plug] = spot;
                int left = CountSparks();
                double score = 0.5 * Dist(home, spot) + 1000 * left + (place == 0 ? 0 : 300);
                if (left < Crossings && !(score >= best?.score) && LiesClear(plug))
                    best = new(plug, left, spot, score);
                pos[plug] = home;
            }
        }
        return best;
    }

    /// <summary>The plug lies on no wire, and its own wires run over no plug.</summary>
    bool LiesClear(int plug) => B.Edges.All(wire => wire.a == plug || wire.b == plug
        ? pos.Where((_, other) => other != wire.a && other != wire.b).All(at => SegDist(at, pos[wire.a], pos[wire.b]) >= WireClearance)
        : SegDist(pos[plug], pos[wire.a], pos[wire.b]) >= WireClearance);

    IEnumerable<(Pt From, Pt To)> Drags()
    {
        Pt[] at = [.. pos];
        while (NextDrag(at) is var (plug, target))
        {
            yield return DragOf(at[plug], target);
            at[plug] = target;
        }
    }

    (int Plug, Pt Target)? NextDrag(Pt[] at)
    {
        int[] movers = [.. Free.Where(plug => Dist(at[plug], B.Sol[plug]) >= 2)];
        int[] pressable = [.. movers.Where(plug => ClearOf(at, at[plug], plug, 20))];
        if (pressable is [])
            return null;
        if (pressable.FirstOrDefault(plug => ClearOf(at, B.Sol[plug], plug, 40), -1) is >= 0 and var ready)
            return (ready, B.Sol[ready]);

        int parked = pressable.FirstOrDefault(plug => plug != movers[0] && Dist(at[plug], B.Sol[movers[0]]) < 40, pressable[0]);
        Pt[] taken = [.. at.Where((_, plug) => plug != parked), .. movers.Select(plug => B.Sol[plug])];
        return (parked, ParkingSpots.MaxBy(spot => taken.Min(other => Dist(spot, other))));
    }
}
