namespace Velmora.MiniGames.PullCord;

/// <summary>Ready: a touch lets the cord run, at the start and wherever a bump has drawn it back to.</summary>
public enum Phase { Ready, Run, Plug, Flow, Done, Fail, Back }

public enum Why { None, Crash, Live, Wire, Miss }

/// <summary>
/// One cord: from the start, through steering and plugging in, to the current's flow back to the device. What stands in its way holds it
/// until it is steered off, and what moves or is live makes it recoil. A cord used up is drawn back to where the rest would have reached.
/// </summary>
public sealed class RunState(Level lv, int fxSeed)
{
    /// <summary>The plug's radius, and how far its centre is ahead of the cord's head.</summary>
    public const double PR = 10, Nose = 4;

    /// <summary>The head moves aside at most this much faster than onwards.</summary>
    public const double Steepest = 1.6;

    public const double PlugsIn = 0.32;

    /// <summary>The run's own seconds in a real one. The boards are made for a run that is too fast for a late hand or few pictures.</summary>
    public const double Pace = 0.6;

    /// <summary>How far the cord recoils, and the seconds that it lies there before and takes for it.</summary>
    const double Recoil = 110, Stunned = 0.45, BackFor = 0.4;

    /// <summary>
    /// After running out, the cord is to reach the port by so much more than the level's own way; and each time again it starts this much
    /// earlier.
    /// </summary>
    const double Spare = 1.1, Earlier = 250;

    /// <summary>Who steers against something for so long, and can't slide along it, is in a corner and is drawn back as well.</summary>
    const double CorneredFor = 0.6;

    /// <summary>The share of the top speed at which a plug that is held slides aside.</summary>
    const double HeldSpeed = 0.5;

    /// <summary>Where on the picture the head stays while the board scrolls by.</summary>
    public const double HEAD_Y = 0.68 * 640;

    const double CordStart = -50;

    public readonly Level Lv = lv;
    public readonly Effects Fx = new(fxSeed);

    /// <summary>The cord's path so far, in rising s.</summary>
    public readonly List<(double S, double X)> Hist = Laid();

    public Phase Phase;
    public Why Why;

    /// <summary>What holds the plug: a part, the frame beside the port, or nothing. And for how many seconds.</summary>
    public Why Against;
    public double HeldFor;

    /// <summary>Seconds since it was made, and the run's own since the first touch; the obstacles move by the second.</summary>
    public double T, Rt;

    public double HeadS, HeadX = Level.TCX, TargetX = Level.TCX, Speed;

    /// <summary>Millimetres of cord.</summary>
    public double Used;

    /// <summary>The s that is drawn where the head runs.</summary>
    public double CamS;

    /// <summary>Seconds in the present phase.</summary>
    public double PhaseT;

    /// <summary>The s of the current's front.</summary>
    public double PulseS;

    double plugX0, restS, backSpeed, cornered;
    int ranOut;

    public double Remaining => Math.Max(0, Lv.Wire - Used);

    /// <summary>Millimetres to the ports.</summary>
    public double DistLeft => Math.Max(0, (Lv.Goal - HeadS) / Level.MM);

    /// <summary>How well the device works, 0 to 1.</summary>
    public double Lit => Phase == Phase.Done ? Math.Min(1, 3 * PhaseT) : 0;

    /// <summary>The share of its way to the target that the head goes in one step.</summary>
    public static double Follows(double dt) => Math.Min(1, 18 * dt);

    public static string FailTitle(Why why) => why switch
    {
        Why.Live => L.Tr("Chập mạch", "Short circuit"),
        Why.Wire => L.Tr("Hết dây", "Out of cord"),
        Why.Miss => L.Tr("Cắm trượt cổng", "Missed the port"),
        _ => L.Tr("Vướng linh kiện", "Hit a part"),
    };

    public void StartRun()
    {
        if (Phase == Phase.Ready)
            Enter(Phase.Run);
    }

    /// <summary>The last point of the path at or below s.</summary>
    public int HistIndex(double s) => Math.Max(0, ~Hist.BinarySearch((s, double.PositiveInfinity)) - 1);

    public double XAt(double s)
    {
        int i = HistIndex(s);
        (double fromS, double fromX) = Hist[i];
        (double toS, double toX) = i + 1 < Hist.Count ? Hist[i + 1] : (HeadS, HeadX);
        return s >= HeadS ? HeadX : s <= fromS ? fromX : double.Lerp(fromX, toX, (s - fromS) / (toS - fromS));
    }

    public void Update(double dt)
    {
        (T, PhaseT) = (T + dt, PhaseT + dt);
        // Whoever waits for a spark to pass sees it move.
        if (Phase != Phase.Ready || HeadS > 0)
            Rt += Pace * dt;
        Fx.Fade(dt);
        if (Phase == Phase.Run)
            StepRun(Pace * dt);
        else if (Phase == Phase.Fail && PhaseT >= Stunned)
            StartBack(Why == Why.Wire ? LastWithEnoughCord() - Earlier * ranOut++ : HeadS - Recoil);
        else if (Phase == Phase.Back)
            StepBack(dt);
        else if (Phase == Phase.Plug)
            StepPlug();
        else if (Phase == Phase.Flow)
            StepFlow(dt);
        else if (Phase == Phase.Done && Lv.Part == Level.Device.Speaker)
            Fx.Play(dt);
        CamS = Phase switch
        {
            Phase.Done => double.Lerp(CamS, Level.DEV_S - HEAD_Y + 512, Math.Min(1, 6 * dt)),
            Phase.Flow => double.Lerp(CamS, PulseS - HEAD_Y + 320, Math.Min(1, 12 * dt)),
            _ => HeadS,
        };
        Fx.Move((float)dt);
    }

    // Room for the whole of the longest board, so that a run allocates nothing.
    static List<(double, double)> Laid()
    {
        var path = new List<(double, double)>(1300);
        path.AddRange(Enumerable.Range(0, 9).Select(k => (CordStart + 6 * k, Level.TCX)));
        return path;
    }

    void Enter(Phase phase) => (Phase, PhaseT) = (phase, 0);

    void StepRun(double dt)
    {
        Speed = Math.Min(Lv.TopSpeed, Speed + Level.Acceleration * dt);
        TargetX = Math.Clamp(TargetX, Level.Leftmost, Level.Rightmost);
        double ds = Speed * dt, dx = Math.Clamp((TargetX - HeadX) * Follows(dt), -ds * Steepest, ds * Steepest), step =
            Ob.Hypot(ds, dx) / Level.MM;
        bool runsOut = Used + step >= Lv.Wire;
        double share = runsOut ? Remaining / step : 1;
        var held = Against;
        (double s, double x) = Slide(HeadS + share * ds, HeadX + share * dx);
        HeldFor = Against == Why.None || held == Why.None ? 0 : HeldFor + dt / Pace;
        cornered = Against == Why.Crash && x == HeadX && Math.Abs(TargetX - x) > 4 ? cornered + dt / Pace : 0;
        Used = runsOut ? Lv.Wire : Used + Ob.Hypot(s - HeadS, x - HeadX) / Level.MM;
        (HeadS, HeadX) = (s, x);
        if (HeadS >= Hist[^1].S + 4)
            Hist.Add((HeadS, HeadX));

        if (runsOut)
            Fail(Why.Wire);
        else if (Lv.HitAt(HeadX, HeadS + Nose, Rt, PR) is { } hit)
            Fail(hit.K == Ob.Kind.Live ? Why.Live : Why.Crash);
        else if (HeadS >= Lv.Goal && Against == Why.None)
            (Phase, PhaseT, plugX0) = (Phase.Plug, 0, HeadX);
        else if (cornered > CorneredFor)
            StartBack(HeadS - Recoil);
    }

    /// <summary>Where a step to there ends: what stands in the way lets the plug only slide along it.</summary>
    (double S, double X) Slide(double s, double x)
    {
        Against = Why.None;
        if (Stands(x, s))
        {
            if (!Stands(HeadX, s))
                return (s, HeadX);
            (s, Against) = (HeadS, Why.Crash);
            x = Stands(x, s) ? HeadX : x;
        }
        else if (s >= Lv.Goal && Math.Abs(x - Lv.PortX) > 14)
        {
            (s, Against) = (Lv.Goal, Why.Miss);
        }
        if (Against != Why.None)
            Speed = Math.Min(Speed, HeldSpeed * Lv.TopSpeed);
        return (s, x);
    }

    bool Stands(double x, double s) => Lv.HitAt(x, s + Nose, Rt, PR) is { K: Ob.Kind.Part or Ob.Kind.Round };

    void Fail(Why why)
    {
        Enter(Phase.Fail);
        Why = why;
        Fx.Failed(why, new((float)HeadX, (float)HeadS));
    }

    double LastWithEnoughCord()
    {
        (double used, double s, double x) = (Used, HeadS, HeadX);
        for (int i = Hist.Count - 1; s > 0 && used + Spare * Lv.MmFrom(s, x) > Lv.Wire; i--)
        {
            used -= Ob.Hypot(s - Hist[i].S, x - Hist[i].X) / Level.MM;
            (s, x) = Hist[i];
        }
        return s;
    }

    /// <summary>Back to there, or further, to where it can wait: nothing that moves comes by, and no part is in touch.</summary>
    void StartBack(double s)
    {
        restS = Math.Max(0, s);
        while (restS > 0 && Lv.NearAt(restS + Nose, PR + 10).Any(o => o.Moves || o.Hits(XAt(restS), restS + Nose, Rt, PR + 1)))
            restS = Math.Max(0, restS - 10);
        backSpeed = (HeadS - restS) / BackFor;
        Enter(Phase.Back);
    }

    void StepBack(double dt)
    {
        double s = Math.Max(restS, HeadS - backSpeed * dt), x = XAt(s);
        Used -= Ob.Hypot(HeadS - s, HeadX - x) / Level.MM;
        (HeadS, HeadX) = (s, x);
        Hist.RemoveRange(HistIndex(s) + 1, Hist.Count - HistIndex(s) - 1);
        if (s > restS)
            return;
        (Why, Against, Speed, TargetX, cornered) = (Why.None, Why.None, 0, x, 0);
        Enter(Phase.Ready);
        // The way from the start is only sure to be free at the run's own times.
        if (s == 0)
            (Rt, Used) = (0, 0);
    }

    void StepPlug()
    {
        double slid = Math.Min(1, 2 * PhaseT / PlugsIn);
        (HeadX, HeadS) = (double.Lerp(plugX0, Lv.PortX, slid), Lv.Goal + 8 * slid);
        if (PhaseT < PlugsIn)
            return;
        Enter(Phase.Flow);
        PulseS = HeadS;
        Fx.Clicked(new((float)Lv.PortX, (float)Lv.Len));
    }

    void StepFlow(double dt)
    {
        PulseS = Math.Max(CordStart, PulseS - Lv.FlowSpeed * dt);
        Fx.Flows(new((float)XAt(PulseS), (float)PulseS), dt);
        if (PulseS > CordStart)
            return;
        Enter(Phase.Done);
        Fx.Arrived();
    }
}
