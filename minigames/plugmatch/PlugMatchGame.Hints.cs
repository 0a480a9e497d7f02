/*
 * Shows the way on the current board through hint texts, a demo that plays real moves, and single
 * drags for the automatic player. WayOn supplies the route for both demo and drags, from the
 * deck's stored solution at the start position and from a search elsewhere. DemoStart fixes the
 * route, then Demo plays each move that is due through DoMove, so demo moves count like the
 * player's. The tutorial ghost is only drawn and moves nothing.
 */
namespace Velmora.MiniGames.PlugMatch;

// Showing the way: the hints, the demo, the ghost plug on the first board, and the automatic player's drags.
public sealed partial class PlugMatchGame
{
    const float DEMO_MOVE = 0.6f, DEMO_PAUSE = 0.35f, DemoLeadIn = 0.18f;

    /// <summary>The next move for each arrangement of the solutions found so far, so that a touch needs no search of its own.</summary>
    readonly Dictionary<long, (int From, int To)> way = [];

    List<(int From, int To)> demoList = [];
    int demoI;

    /// <summary>How far the demo's next move has come: below 0 it waits.</summary>
    float demoT;

    public override string Hint => L.Tr("Kéo phích vào lỗ cùng màu", "Drag each plug to the hole of its colour");

    /// <summary>
    /// B is null until a board starts, which gives no hint. The test for board 1 must stand before
    /// the tiers, or its tier's text would win.
    /// </summary>
    public override string? BoardHint => B?.Tier switch
    {
        null => null,
        _ when BoardNo == 1 => L.Tr(
            "[KÉO] phích vào lỗ [CÙNG MÀU] · dây chỉ dài [MỘT Ô]",
            "[DRAG] each plug to the hole of [ITS COLOUR] · a cable reaches [ONE HOLE]"),
        0 => L.Tr("[KÉO] phích vào lỗ [CÙNG MÀU]", "[DRAG] each plug to the hole of [ITS COLOUR]"),
        1 => L.Tr("Phích giữa bị [HAI DÂY] giữ", "The middle plug is held by [TWO CABLES]"),
        2 => L.Tr("Dây [KHÉP VÒNG] · phích nào cũng bị hai dây giữ", "The cables [CLOSE A RING] · every plug is held by two"),
        3 => L.Tr("Hai chuỗi [CHẮN ĐƯỜNG] nhau · ít lỗ trống", "Two chains [BLOCK] each other · few free holes"),
        _ => L.Tr("Vòng và chuỗi [ĐAN NHAU] · tính trước từng bước", "A ring and a chain [INTERLOCK] · plan every move"),
    };

    public bool DemoPlaying => demoI < demoList.Count;

    float DemoDur => demoList.Count > 0 ? MoveEnd(demoList.Count - 1) : 0.3f;

    public override (Pt Press, Pt Release)? NextTouch()
    {
        // One search fills in every arrangement along its route, so another is needed only after a
        // move that leaves it. Apply copies, so replaying the route here leaves the real
        // arrangement alone.
        if (!way.ContainsKey(Rules.Key(at)))
        {
            int[] then = at;
            foreach ((int from, int to) in WayOn())
            {
                way[Rules.Key(then)] = (from, to);
                then = Rules.Apply(then, Array.IndexOf(then, from), to);
            }
        }
        if (!way.TryGetValue(Rules.Key(at), out var move))
            return null;
        // Move takes the lift off the pointer's height, so the release is put that much lower to
        // land on the socket.
        return (SocketPoint(move.From), SocketPoint(move.To).Moved(0, Input.Lift(TouchLift)));
    }

    public override float DemoStart()
    {
        (drag, touched, demoList, demoI, demoT) = (null, true, WayOn(), 0, -1);
        return DemoDur;
    }

    public override void Demo(float k)
    {
        float now = Maths.Clamp01(k) * DemoDur;
        // The small tolerance keeps rounding from leaving the last move unplayed at k = 1.
        for (; DemoPlaying && now >= MoveEnd(demoI) - 0.0001f; demoI++)
            DoMove(demoList[demoI].From, demoList[demoI].To);
        // With two moves, the first ends at 0.78 s and the second at 1.73 s. At 0 s this gives 1 -
        // 0.78 / 0.6 = -0.3, so the plug still waits.
        demoT = 1 + (now - MoveEnd(demoI)) / DEMO_MOVE;
    }

    /// <summary>Plays the rest of the solution at once.</summary>
    public bool PlaySolution()
    {
        DemoStart();
        Demo(1);
        return Won;
    }

    static float MoveEnd(int j) => DemoLeadIn + DEMO_MOVE + j * (DEMO_MOVE + DEMO_PAUSE);

    List<(int From, int To)> WayOn() => at.SequenceEqual(B.Start) ? [.. B.Solution] : Solve(B, at) ?? [];

    Pose DemoPose(Light led)
    {
        (int from, int to) = demoList[demoI];
        float e = Board.InOut(demoT);
        // Ends at the Landing height, where RestPose begins, so the plug does not jump when the
        // move is played.
        return new(Vector2.Lerp(SockPx(from), SockPx(to), e), float.Lerp(Pose.RAISED, Pose.Landing, e) + 8 * MathF.Sin(MathF.PI * e), led);
    }

    void DrawTutorial(VCanvas ctx)
    {
        // With no move made the plug is still at the solution's first cell, so PlugAt below finds
        // it.
        if (BoardNo != 1 || touched || MovesMade > 0 || Won)
            return;
        (int from, int to) = B.Solution[0];
        float phase = clock % 2.4f / 2.4f;
        float press = MathF.Min(phase / 0.12f, 1 - (phase - 0.8f) / 0.08f);
        float fade = Maths.Clamp01(MathF.Min(phase / 0.06f, (1 - phase) / 0.1f));
        var ghost = new Pose(Vector2.Lerp(SockPx(from), SockPx(to), Board.InOut((phase - 0.18f) / 0.54f)), 8);
        if (phase is > 0.1f and < 0.85f)
        {
            Heads.DrawHead(ctx, ghost, RampOf(PlugAt(from)), 0.5f * fade);
            Heads.DrawLip(ctx, ghost, 0.5f * fade);
        }
        // The ghost is in plate coordinates and the hand in stage coordinates, hence DY.
        ShowTutHand(ghost.at.x + 12, ghost.at.y + 16 + DY, press, fade);
    }
}
