namespace Velmora.MiniGames.Solder;

// A click on a line that leaves the waiting iron, or on the joint at its other end: the iron runs that line by itself.
public sealed partial class SolderGame
{
    const float ClickSlack = 12;
    const float RunSpeed = 420;

    static readonly (int Line, int From) NoClick = (-1, -1);

    /// <summary>What a press means if it is let go where it began.</summary>
    (int Line, int From) click = NoClick;
    Vector2 clickedAt;
    bool runs;

    Vector2 RunTip => Vector2.Lerp(pts[cur], pts[lines[progI].Other(cur)], progT);

    /// <summary>
    /// In mid-stroke also a diode that points the wrong way, which will say so. A joint is meant also where the waiting iron hangs over it.
    /// </summary>
    (int Line, int From) LineMeantBy(Vector2 p)
    {
        int from = WaitsAt, joint = NodeAt(p, PressReach);
        if (from < 0 || joint == from || (NodeAt(p, R_J) < 0 && OnIron(p, IronTip, ironA, HalfBroad)))
            return NoClick;
        var (meant, nearest) = (NoClick, NEAR);
        for (int i = 0; i < lines.Count; i++)
        {
            var line = lines[i];
            bool refuses = hist.Count > 0 && line.b == from && line.done < line.Need;
            if (!(line.Leaves(from) || refuses) || (joint >= 0 && line.Other(from) != joint))
                continue;
            (float along, float aside) = joint >= 0 ? (1, 0) : Foot(p, pts[from], pts[line.Other(from)]);
            if (along is >= 0 and <= 1 && aside < nearest)
                (meant, nearest) = ((i, from), aside);
        }
        return meant;
    }

    void RunOver(int line, int from)
    {
        click = NoClick;
        if (!lines[line].Leaves(from))
        {
            Refuse(line);
            return;
        }
        cur = from;
        runs = true;
        // The hand has brought the iron a part of the way.
        float along = Foot(IronTip, pts[from], pts[lines[line].Other(from)]).Along;
        Lay(line, MathF.Min(along, 0.5f));
    }

    void TickRun(float dt)
    {
        if (!runs)
            return;
        Lay(progI, progT + RunSpeed * dt / Vector2.Distance(pts[cur], pts[lines[progI].Other(cur)]));
        if (progT >= 1)
            FinishRun();
    }

    void FinishRun()
    {
        if (!runs)
            return;
        runs = false;
        Commit(progI, lines[progI].Other(cur));
        wayOn = null;
    }
}
