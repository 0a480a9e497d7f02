namespace Velmora.MiniGames.Rotate;

// The demo and the automatic player's moves. Both take the tiles as the power reaches them.
public sealed partial class RotateGame
{
    /// <summary>A tile's centre on the stage, and the taps that bring it to its solution.</summary>
    public readonly record struct BotTile(float x, float y, int taps);

    int[] demoTurns = [];
    List<int> demoList = [];
    int demoDone;

    public override float DemoStart()
    {
        SkipIntro();
        handOn = false;
        demoTurns = [.. Enumerable.Range(0, cells.Length).Select(TapsFor)];
        demoList = PowerOrder().FindAll(i => demoTurns[i] > 0);
        demoDone = 0;
        return Math.Clamp(0.12f * demoList.Count, 2, 4);
    }

    public override void Demo(float k)
    {
        // A little ahead of k, so that the last lamp is seen to light.
        int target = Math.Min(demoList.Count, (int)MathF.Ceiling(demoList.Count * k * 1.1f));
        while (demoDone < target)
        {
            int i = demoList[demoDone++];
            tiles[i] = cells[i]!.sol;
            ang[i] -= demoTurns[i] * QuarterTurn;
            MiniAudio.Play("tap");
        }
        Flow();
    }

    public List<BotTile> Bot() => [.. PowerOrder().Where(Turnable).Select(i => new BotTile(Center(i).x, Center(i).y, TapsFor(i)))];

    public override (Pt Press, Pt Release)? NextTouch()
    {
        if (Won || Bot() is not [_, ..] plan)
            return null;
        // Only a turn wins, so a custom puzzle that starts solved has a tile turned all the way round.
        var tile = plan.FirstOrDefault(step => step.taps > 0, plan[0]);
        var at = new Pt(tile.x, tile.y);
        return (at, at);
    }

    int TapsFor(int i) => Turnable(i) ? TurnsTo(tiles[i], cells[i]!.sol) : 0;

    /// <summary>Every cell that isn't empty: the solved circuit breadth first from its sources, then the rest.</summary>
    internal List<int> PowerOrder()
    {
        var order = Sources();
        for (int k = 0; k < order.Count; k++)
        {
            int i = order[k];
            foreach ((int bit, int dx, int dy, int back) in DIRS)
            {
                int n = Nbr(i, dx, dy);
                if (n >= 0 && (cells[i]!.sol & bit) != 0 && (cells[n]!.sol & back) != 0 && !order.Contains(n))
                    order.Add(n);
            }
        }
        return [.. order.Union(Enumerable.Range(0, cells.Length).Where(i => cells[i] != null))];
    }
}
