namespace Velmora.MiniGames.Solder;

// The demo, and the moves of automatic players.
public sealed partial class SolderGame
{
    bool demoOn;
    List<Pt> demoPts = [];

    /// <summary>The way from the first point to each.</summary>
    List<float> demoLen = [];

    /// <summary>The point that the demo has passed last.</summary>
    int demoAt;

    public BotPlan Bot() => new(sol.ConvertAll(joint => pts[joint]), new Pt(REST.x + 90, REST.y), GripToTip);

    public override IReadOnlyList<Pt>? NextStroke() => Won || demoOn || stuck ? null : Bot().order;

    public override float DemoStart()
    {
        ClearStroke();
        resetT = gripEase = 0;
        demoOn = true;
        demoAt = 0;
        demoPts = Bot().order;
        demoLen = [0];
        for (int i = 1; i < demoPts.Count; i++)
            demoLen.Add(demoLen[^1] + Vector2.Distance(demoPts[i - 1], demoPts[i]));
        if (sol.Count > 0)
        {
            cur = sol[0];
            TouchJoint(cur);
            PickUp(pts[cur], Vector2.Zero);
        }
        return Math.Clamp(0.6f + 0.16f * Total, 2, 4);
    }

    public override void Demo(float k)
    {
        if (demoPts.Count < 2 || Won)
        {
            held = false;
            return;
        }
        // The tip visits every corner: after a slow frame or a tap, the straight way would run over other lines.
        float s = MathF.Min(k, 1) * demoLen[^1];
        while (demoAt + 2 < demoPts.Count && s > demoLen[demoAt + 1])
            Move(demoPts[++demoAt]);
        float share = (s - demoLen[demoAt]) / MathF.Max(demoLen[demoAt + 1] - demoLen[demoAt], 1);
        Move(Vector2.Lerp(demoPts[demoAt], demoPts[demoAt + 1], Math.Clamp(share, 0, 1)));
        if (k < 1)
            return;
        CommitRest();
        held = hasProg = hasLast = false;
    }

    void CommitRest()
    {
        for (int j = hist.Count; j + 1 < sol.Count && !Won && cur == sol[j]; j++)
        {
            int next = sol[j + 1];
            int line = lines.FindIndex(way => way.Leaves(cur) && way.Other(cur) == next);
            if (line < 0)
                return;
            Commit(line, next);
        }
    }
}
