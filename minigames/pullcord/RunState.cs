namespace Velmora.MiniGames.PullCord;

/// <summary>Ready: the first touch lets the cord run.</summary>
public enum Phase { Ready, Run, Plug, Flow, Done, Fail }

public enum Why { None, Crash, Live, Wire, Miss }

/// <summary>
/// One attempt: from the start, through steering and plugging in, to the current's flow back to the device. A touched obstacle, an empty
/// cord or a missed port ends it.
/// </summary>
public sealed class RunState(Level lv, int fxSeed)
{
    /// <summary>The plug's radius, and how far its centre is ahead of the cord's head.</summary>
    public const double PR = 10, Nose = 4;

    /// <summary>The head moves aside at most this much faster than onwards.</summary>
    public const double Steepest = 1.6;

    public const double PlugsIn = 0.32;

    /// <summary>Where on the picture the head stays while the board scrolls by.</summary>
    public const double HEAD_Y = 0.68 * 640;

    const double CordStart = -50;

    public readonly Level Lv = lv;
    public readonly Effects Fx = new(fxSeed);

    /// <summary>The cord's path so far, in rising s.</summary>
    public readonly List<(double S, double X)> Hist = Laid();

    public Phase Phase;
    public Why Why;

    /// <summary>Seconds since it was made, and since the first touch; the obstacles move by the second.</summary>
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

    double plugX0;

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
        if (Phase != Phase.Ready)
            Rt += dt;
        Fx.Fade(dt);
        if (Phase == Phase.Run)
            StepRun(dt);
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
        double ds = Speed * dt, dx = Math.Clamp((TargetX - HeadX) * Follows(dt), -ds * Steepest, ds * Steepest);
        double step = Ob.Hypot(ds, dx) / Level.MM;
        bool runsOut = Used + step >= Lv.Wire;
        double share = runsOut ? Remaining / step : 1;
        (HeadS, HeadX, Used) = (HeadS + share * ds, HeadX + share * dx, runsOut ? Lv.Wire : Used + step);
        if (HeadS >= Hist[^1].S + 4)
            Hist.Add((HeadS, HeadX));

        if (runsOut)
            Fail(Why.Wire);
        else if (Lv.HitAt(HeadX, HeadS + Nose, Rt, PR) is { } hit)
            Fail(hit.K == Ob.Kind.Live ? Why.Live : Why.Crash);
        else if (HeadS >= Lv.Goal && Math.Abs(HeadX - Lv.PortX) > 14)
            Fail(Why.Miss);
        else if (HeadS >= Lv.Goal)
            (Phase, PhaseT, plugX0) = (Phase.Plug, 0, HeadX);
    }

    void Fail(Why why)
    {
        Enter(Phase.Fail);
        Why = why;
        Fx.Failed(why, new((float)HeadX, (float)HeadS));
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
