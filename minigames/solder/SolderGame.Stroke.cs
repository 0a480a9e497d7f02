namespace Velmora.MiniGames.Solder;

// The rules of the stroke: which line the tip is on, and when a pass counts.
public sealed partial class SolderGame
{
    const float R_J = 17;
    const float NEAR = 30;
    const float NEAR_HELD = 44;
    const float SWITCH = 14;
    const float FREE_R = 24;
    const float TURN_R = 48;
    const float ArriveReach = 28;

    static readonly float[] OneLane = [0];
    static readonly float[] TwoLanes = [-6.5f, 6.5f];

    readonly List<Step> hist = [];
    int cur = -1;
    bool stuck;
    bool hasProg;
    int progI;
    float progT;
    int blockedE = -1;
    float blockedT;
    float warnT;
    float resetT;

    /// <summary>The joint at which the stroke stands; -1 before it has begun.</summary>
    public int Lit => cur;

    public bool Stuck => stuck;

    /// <summary>How far aside of the line each of its passes lies.</summary>
    public static ReadOnlySpan<float> Lanes(Line line) => line.k == Kind.Twice ? TwoLanes : OneLane;

    /// <summary>The same, as seen by a pass that starts at a joint.</summary>
    static float LaneFrom(Line line, int lane, int from) => from == line.a ? Lanes(line)[lane] : -Lanes(line)[lane];

    /// <summary>How far along the way from a to b the foot of q lies (0 to 1 between them), and how far q is from its foot.</summary>
    static (float Along, float Aside) Foot(Vector2 q, Vector2 a, Vector2 b) =>
        (Vector2.Dot(q - a, b - a) / Vector2.DistanceSquared(a, b), MathF.Abs(Maths.Side(a, b, q)) / Vector2.Distance(a, b));

    void Probe(Vector2 q, Vector2 heading)
    {
        if (cur < 0 || stuck || Won)
            return;
        float dist = Vector2.Distance(q, pts[cur]);
        (int best, float bestAlong, float bestAside) = NearestLine(q);
        (float along, float aside) = hasProg && dist >= FREE_R ? Foot(q, pts[cur], pts[lines[progI].Other(cur)]) : (0, float.MaxValue);

        if (along is >= -0.05f and <= 1.2f && aside < NEAR_HELD && (best < 0 || aside < bestAside + SWITCH))
        {
            Lay(progI, along);
        }
        else if (best < 0)
        {
            // A tip that has strayed keeps what it has laid.
            hasProg &= dist >= R_J;
            Melt(q);
        }
        else if (lines[best].Leaves(cur))
        {
            Lay(best, bestAlong);
        }
        else
        {
            hasProg = false;
            // A pass counts before the tip is at its joint, and the rest of the way in may lie beside a diode.
            if (bestAlong > 0.22f && Vector2.Dot(heading, q - (Vector2)pts[cur]) > 0)
                Refuse(best);
        }

        if (hasProg && Arrived(q))
            Commit(progI, lines[progI].Other(cur));
    }

    /// <summary>Among the unfinished lines at the lit joint, diodes that point at it included; -1 when none is near.</summary>
    (int Line, float Along, float Aside) NearestLine(Vector2 q)
    {
        (int Line, float Along, float Aside) best = (-1, 0, NEAR);
        for (int i = 0; i < lines.Count; i++)
        {
            var line = lines[i];
            if (line.done >= line.Need || (line.a != cur && line.b != cur))
                continue;
            (float along, float aside) = Foot(q, pts[cur], pts[line.Other(cur)]);
            if (along is >= -0.05f and <= 1.05f && aside < best.Aside)
                best = (i, along, aside);
        }
        return best;
    }

    void Lay(int line, float along)
    {
        along = Math.Clamp(along, 0, 1);
        if (!hasProg || line != progI || along > progT + 0.002f)
            layT = 0.12f;
        (hasProg, progI, progT) = (true, line, along);
    }

    /// <summary>Tin that is laid shines up again under the iron, which shows that this line is done.</summary>
    void Melt(Vector2 q)
    {
        float nearest = FREE_R;
        foreach (var step in hist)
        {
            (Vector2 a, Vector2 b) = (pts[step.from], pts[step.to]);
            (float along, float aside) = Foot(q, a, b);
            if (along is < 0 or > 1 || aside >= nearest)
                continue;
            nearest = aside;
            melt = Vector2.Lerp(a, b, along) + Normal(a, b) * LaneFrom(lines[step.i], step.lane, step.from);
            (meltWay, meltT, layT) = (Vector2.Normalize(b - a), 1, 0.12f);
        }
    }

    void Refuse(int diode)
    {
        if (diode == blockedE && blockedT > 0)
            return;
        blockedE = diode;
        blockedT = 0.9f;
        if (warnT > 0)
            return;
        Flash(L.Tr("Đi-ốt chỉ cho đi 1 chiều", "Diodes run one way only"), false);
        warnT = 1.6f;
    }

    bool Arrived(Vector2 q)
    {
        if (progT < 0.45f)
            return false;
        int to = lines[progI].Other(cur);
        if (progT >= 0.97f || NodeAt(q, ArriveReach) == to)
            return true;
        return Vector2.Distance(pts[cur], pts[to]) * (1 - progT) < TURN_R && NodeAt(q, TURN_R) == to && OnLineFrom(to, progI, q);
    }

    /// <summary>Whether the tip has cut the corner at v, into a line that follows.</summary>
    bool OnLineFrom(int v, int skip, Vector2 q)
    {
        for (int i = 0; i < lines.Count; i++)
        {
            if (i != skip && lines[i].Leaves(v) && Foot(q, pts[v], pts[lines[i].Other(v)]) is ( >= 0.05f and <= 0.7f, < 24))
                return true;
        }
        return false;
    }

    void Commit(int i, int to)
    {
        hist.Add(new Step(i, cur, to, lines[i].done));
        cur = to;
        lines[i].done++;
        lines[i].heat = 1;
        hasProg = false;
        TouchJoint(to);
        MiniAudio.Play("snap");
        MiniHaptics.Vibrate(10);
        if (Left == 0)
        {
            held = false;
            Won = true;
            SetSolderTaught(true);
        }
        else if (Avail(lines, cur) is [])
        {
            stuck = true;
            Flash(L.T("Mini.Solder/Dead_End_Start_Again_From", "Dead end! Start again from scratch"), true);
            resetT = 0.7f;
        }
    }

    /// <summary>
    /// The iron stays in the hand: after a dead end, the next joint that it comes to begins a new stroke. The one under it doesn't.
    /// </summary>
    void ResetStroke()
    {
        foreach (var step in hist)
            ghosts.Add(new Ghost(pts[step.from], pts[step.to], LaneFrom(lines[step.i], step.lane, step.from)));
        ClearStroke();
        pickSkip = NodeAt(tip, LandReach);
    }

    void ClearStroke()
    {
        foreach (var line in lines)
            (line.done, line.heat) = (0, 0);
        hist.Clear();
        cur = blockedE = -1;
        stuck = hasProg = false;
    }

    bool Visited(int i)
    {
        foreach (var step in hist)
        {
            if (step.from == i)
                return true;
        }
        return i == cur;
    }

    void TickStroke(float dt)
    {
        foreach (var line in lines)
            line.heat = Fall(line.heat, 2.4f * dt);
        blockedT = Fall(blockedT, dt);
        warnT = Fall(warnT, dt);
        if (resetT <= 0)
            return;
        resetT = Fall(resetT, dt);
        if (resetT <= 0)
            ResetStroke();
    }
}
