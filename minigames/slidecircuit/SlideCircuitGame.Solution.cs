using System.Runtime.InteropServices;

namespace Velmora.MiniGames.SlideCircuit;

// The solution from wherever the tiles stand, its demo, and the first board's lesson.
public sealed partial class SlideCircuitGame
{
    /// <summary>The most boards that a search may store while the player waits.</summary>
    public const int LIVE_CAP = 100000;

    const float PIECE_LIGHT = 0.15f, DEMO_FIRST = 0.8f, DEMO_EVERY = 0.64f;

    bool demoOn;
    int[] demoList = [];
    int demoI;
    float demoDur;

    /// <summary>Null when the search gives up.</summary>
    public int[]? SolutionFromHere() => fl.Win ? [] : cells.SequenceEqual(B.Start) ? B.Solution : Solve(B, cells, LIVE_CAP);

    /// <summary>Wins at once, for checks.</summary>
    public bool PlaySolution()
    {
        if (!Won && !SolutionOrRestart().All(DoMove))
            return false;
        for (int step = 0; step < 600 && !Won; step++)
            Step(1f / 60);
        return Won;
    }

    public override float DemoStart()
    {
        dragOn = blinkOn = false;
        (demoList, demoI) = (SolutionOrRestart(), 0);
        demoOn = demoList.Length > 0;
        var end = Circuit.FlowOf(B, Circuit.After(B, cells, demoList));
        int far = Enumerable.Range(0, B.Loads.Length).Max(load => end.Dist[LoadCell(load)] + 1);
        float sliding = demoOn ? DEMO_FIRST + (demoList.Length - 1) * DEMO_EVERY + SLIDE_TIME : 0;
        return demoDur = MathF.Max(far * PIECE_LIGHT + sliding + 0.1f, 0.5f);
    }

    public override void Demo(float k)
    {
        while (demoOn && (k >= 1 || k * demoDur >= DEMO_FIRST + demoI * DEMO_EVERY))
        {
            DoMove(demoList[demoI++]);
            demoOn = demoI < demoList.Length;
        }
    }

    /// <summary>Takes back what departs from the stored solution and then follows it, which needs no search.</summary>
    public override (Pt Press, Pt Release)? NextTouch()
    {
        if (!Loaded || winT >= 0 || demoOn || animOn)
            return null;
        List<int> trail = [Array.IndexOf(B.Start, -1)];
        foreach (int k in hist)
        {
            if (trail is [.., var before, _] && before == k)
                trail.RemoveAt(trail.Count - 1);
            else
                trail.Add(k);
        }
        int next = B.Solution.StartsWith(trail.AsSpan()[1..]) ? B.Solution[trail.Count - 1] : trail[^2];
        return (CellCenter(next), CellCenter(Gap));
    }

    int[] SolutionOrRestart()
    {
        if (SolutionFromHere() is { } moves)
            return moves;
        BackToStart();
        return B.Solution;
    }

    /// <summary>On the first board, a ghost of the solution's next tile slides towards the gap under the hand.</summary>
    void DrawTutorial()
    {
        if (BoardNo != 1 || dragOn || animOn || demoOn || winT >= 0 || !B.Solution.AsSpan().StartsWith(CollectionsMarshal.AsSpan(hist)))
            return;
        int k = B.Solution[MoveCount];
        float beat = time % 2 / 2;
        float press = beat <= 0.8f ? beat / 0.12f : 1 - (beat - 0.8f) / 0.08f;
        float alpha = beat > 0.9f ? (1 - beat) / 0.1f : MathF.Min(beat / 0.06f, 1);
        Pt ghost = Vector2.Lerp(CellXY(k), CellXY(Gap), 0.7f * Board.InOut(2 * (beat - 0.2f)));
        ctx.Save();
        ctx.GlobalAlpha = 0.4f * alpha;
        DrawTile(cells[k], ghost, CellPx, -1, 0);
        ctx.Restore();
        ShowHandOn(ghost, press, alpha);
    }

    void ShowHandOn(Pt tile, float press, float alpha) => ShowTutHand(tile.x + CellPx / 2 + 8, tile.y + CellPx / 2 + 10 + DY, press, alpha);
}
