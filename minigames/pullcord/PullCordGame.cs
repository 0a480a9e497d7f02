namespace Velmora.MiniGames.PullCord;

/// <summary>
/// The pull cord: a plug runs up a long board by itself, and is steered past what stands and moves there to the free port before its cord
/// ends. A mistake ends the attempt. This file takes the touches, steps the run and plays the solution.
/// </summary>
public sealed partial class PullCordGame : TieredGame
{
    const float STEPF = 1f / 60;
    const float LongestMotion = 0.034f;

    /// <summary>The board's scale on the stage, and how much further the target moves than the finger.</summary>
    const float K = 0.935f;
    const double Gearing = 1.35;

    /// <summary>Seconds for which a failed run is seen before the next one waits for a touch.</summary>
    const double FailShows = 0.85;

    static readonly Pt FingerRest = new(195, 640);

    readonly KeptText<int> status =
        new(mm => mm < 1 ? L.Tr("đã tới cổng", "at the port") : L.Tr("tới cổng {[p0]} mm", "{[p0]} mm to the port", mm));
    int runs;
    bool dragging;
    float lastPX;

    /// <summary>The finger came down while a failed run was still seen. If it stays, it starts the next one.</summary>
    bool pressedEarly;

    /// <summary>Where the plug was steered by the end of the last frame.</summary>
    double steeredTo;

    /// <summary>An automatic player has been told to hold its finger down.</summary>
    bool pressAsked;

    /// <summary>The plan that the demo follows, and its next step.</summary>
    Plan? demo;
    int demoAt;

    /// <summary>The plan that an automatic player follows: for which run, from when, and in steps of what length.</summary>
    (RunState Run, Plan? Plan, double From, double Step)? course;

    public int BoardNo { get; set; }

    /// <summary>Shows the lesson until the first touch of each try.</summary>
    public bool Teaching { get; set; }

    public RunState State { get; private set; } = null!;

    public Level Lvl => State.Lv;

    /// <summary>The plug going in, the current's flow and a moment of the working device, less the usual pause.</summary>
    public override float WinExtra => MathF.Max(0, (float)(RunState.PlugsIn + Lvl.FlowTime + 1.4 - 1.6));

    public override string Key => "pullcord";

    public override string Title => L.Tr("Kéo dây", "Pull the cord");

    public override string? BoardStatus => lesson != null ? null : status.For(Won ? 0 : (int)Math.Ceiling(State.DistLeft));

    public override Box WinPanel => new(OX, OY, W * K, H * K);

    public override float Progress() => Won ? 1 : (float)Math.Clamp(State.HeadS / Lvl.Goal, 0, 1);

    public override void Start(int job, int variant)
    {
        BoardNo = BoardFor(job, variant);
        Teaching = BoardNo == 1;
        Begin(BoardLevel(BoardNo));
    }

    public void StartLevel(Level level)
    {
        (BoardNo, Teaching) = (built.FirstOrDefault(board => board.Key <= BoardCount && board.Value == level).Key, false);
        Begin(level);
    }

    public override void Tick(float dt, float t)
    {
        if (demo != null)
        {
            steeredTo = State.TargetX;
            return;
        }
        StepLesson(dt);
        // In a slow frame the hand has moved all the while, and not only at its end.
        var (run, from, to, steps) = (State, steeredTo, State.TargetX, StepsIn(dt));
        for (int step = 1; step <= steps && State == run; step++)
        {
            run.TargetX = double.Lerp(from, to, (double)step / steps);
            Step((double)dt / steps);
        }
        steeredTo = State.TargetX;
    }

    public override void Down(Pt p)
    {
        if (lesson != null)
            Dissolve();
        lesson = null;
        State.StartRun();
        (dragging, pressedEarly, lastPX) = (State.Phase == Phase.Run, State.Phase == Phase.Fail, p.x);
    }

    public override void Move(Pt p)
    {
        if (dragging)
            State.TargetX += ((double)p.x - lastPX) / K * Gearing;
        lastPX = p.x;
    }

    public override void Up(Pt p) => dragging = pressedEarly = false;

    /// <summary>Null when there is no way, or the run is over.</summary>
    public Plan? Solve(double dt = STEPF) => State.Phase is Phase.Ready or Phase.Run ? Plan.SolveFrom(State, dt) : null;

    public override float DemoStart()
    {
        demo = Solve();
        if (demo == null && !Won)
        {
            NewRun(Lvl);
            demo = Solve();
        }
        if (demo == null)
            return 0.5f;
        (lesson, dragging, demoAt) = (null, false, 0);
        State.StartRun();
        float seconds = demo.Steps * STEPF;
        return Math.Clamp(seconds / 5, MathF.Min(seconds, 1), 4);
    }

    public override void Demo(float k)
    {
        while (demo != null && demoAt < MathF.Min(demo.Steps, MathF.Ceiling(demo.Steps * k)))
        {
            State.TargetX = TargetFor(demo.Xs[demoAt++], RunState.Follows(STEPF));
            Step(STEPF);
            demo = State.Phase == Phase.Run ? demo : null;
        }
    }

    /// <summary>Where there is no way it lets the plug run on, to fail and start over.</summary>
    public override (Pt At, bool Down)? NextPointer(float dt)
    {
        if (State.Phase is not (Phase.Ready or Phase.Run) || dt <= 0)
            return (FingerRest, false);
        // The last try's finger must lift before it can start the next.
        if (!dragging && pressAsked)
            return (FingerRest, pressAsked = false);
        pressAsked = true;
        if (!dragging)
        {
            course = null;
            return (FingerRest, true);
        }

        int steps = StepsIn(dt);
        double step = (double)dt / steps;
        int done = course is { } known ? (int)Math.Round((State.Rt - known.From) / step) : 0;
        if (course is not { } held || held.Run != State || Math.Abs(held.Step - step) > 1e-4
            || (held.Plan != null && done > 0 && Math.Abs(held.Plan.Xs[Math.Min(done, held.Plan.Steps) - 1] - State.HeadX) > 1.5))
        {
            (course, done) = ((State, Solve(step), State.Rt, step), 0);
        }
        double target = course.Value.Plan is { } plan
            ? TargetFor(plan.Xs[Math.Min(done + steps, plan.Steps) - 1], steps, RunState.Follows(step))
            : State.TargetX;
        return FingerFor(target);
    }

    /// <summary>For tools: plays on by a pretend finger, for at most so many frames.</summary>
    public bool PlaySolution(int maxSteps = 40_000)
    {
        for (int frame = 0; frame < maxSteps && !Won; frame++)
        {
            (var at, bool down) = NextPointer(STEPF)!.Value;
            if (down && !dragging)
                Down(at);
            Move(at);
            Tick(STEPF, 0);
        }
        Up(FingerRest);
        return Won;
    }

    static int StepsIn(float dt) => Math.Max(1, (int)MathF.Ceiling(dt / LongestMotion - 0.0001f));

    /// <summary>Where the finger that steers must be for the plug to have this target.</summary>
    (Pt At, bool Down) FingerFor(double target) =>
        (FingerRest with { x = (float)(lastPX + (Math.Clamp(target, Level.Leftmost, Level.Rightmost) - State.TargetX) * K / Gearing) }, true);

    double TargetFor(double x, double follows) => State.HeadX + (x - State.HeadX) / follows;

    /// <summary>Where the hand must be at the end of so many steps for the plug to be there, too.</summary>
    double TargetFor(double x, int steps, double follows)
    {
        double withoutHand = PlugAfter(0);
        return (x - withoutHand) / (PlugAfter(1) - withoutHand);

        double PlugAfter(double target)
        {
            double plug = State.HeadX;
            for (int step = 1; step <= steps; step++)
                plug += follows * (double.Lerp(steeredTo, target, (double)step / steps) - plug);
            return plug;
        }
    }

    void Begin(Level level)
    {
        (Won, demo) = (false, null);
        NewRun(level);
    }

    void NewRun(Level level)
    {
        (State, dragging) = (new(level, 7919 * ++runs), false);
        steeredTo = State.TargetX;
        lesson = Teaching ? NewLesson() : null;
    }

    void Step(double h)
    {
        var before = State.Phase;
        State.Update(h);
        Won |= State.Phase == Phase.Plug;
        if (State.Phase != before && State.Phase is Phase.Flow or Phase.Fail)
        {
            (string sound, int ms) = State.Why switch { Why.None => ("snap", 20), Why.Live => ("sizzle", 80), _ => ("error", 50) };
            MiniAudio.Play(sound);
            MiniHaptics.Vibrate(ms);
        }
        if (State is { Phase: Phase.Fail, PhaseT: >= FailShows })
        {
            string why = RunState.FailTitle(State.Why);
            Dissolve();
            NewRun(Lvl);
            if (pressedEarly)
                Down(new(lastPX, 0));
            Flash(why, true);
        }
    }
}
