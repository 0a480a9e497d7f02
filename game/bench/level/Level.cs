namespace Velmora.Bench;

using Velmora.MiniGames;

/// <summary>
/// One repair job on one device: its parts, and how far it has come. Everything else is a topic, a class that it owns (see
/// docs/bench.md). This file holds what all share, the order of construction and the order of the tick.
/// </summary>
public sealed partial class Level
{
    /// <summary>Milliseconds by which holds and touches are timed; probes may put their own in its place.</summary>
    public static Func<double> Clock = RealClock;

    public readonly BenchWorld world;
    public readonly Hud hud;
    public readonly Tweens tw;
    public readonly DriverTool? driver;
    public readonly HashSet<MeshCollider> propColliders;
    public readonly DeviceData data;

    /// <summary>The job's number less one.</summary>
    public readonly int index;

    /// <summary>
    /// The job's tree. <see cref="device"/> is turned and scaled; <see cref="leaning"/> under it gives a little to a hand that pulls in vain;
    /// <see cref="inner"/> under that centres the seated parts, which are its children; parts that are out hang under <see cref="loose"/>.
    /// </summary>
    public readonly Node root, device, leaning, inner, loose;

    /// <summary>In the order of the device's record; wherever the bench takes the "first" part, it means this order.</summary>
    public readonly List<Part> parts = [];
    public readonly Dictionary<string, Part> byId = [];
    public readonly Dictionary<MeshCollider, Part> colliderPart = [];

    /// <summary>False once released. A sequence asks after each wait.</summary>
    public bool alive = true;
    public bool lost;

    /// <summary>An old job, played again from the album.</summary>
    public bool replay;

    /// <summary>An automatic player opens the repair puzzles itself.</summary>
    public bool autoMode;

    /// <summary>Seconds of this job, and of those the last ones in which no part moved.</summary>
    public float time, idle;

    /// <summary>Nobody has touched anything for a while, and the seconds of this job that went by so: they don't count as work.</summary>
    public bool away;
    public float awayFor;

    public JobStats stats;

    /// <summary>The device's radius in its own units.</summary>
    public float radius = 1;

    public Action onWin = () => { };

    static Level() => App.Stopped += () => Clock = RealClock;

    public Level(
        BenchWorld world, Hud hud, Tweens tw, int index, LoadedDevice dev, Node? parent,
        DriverTool? driver, HashSet<MeshCollider> propColliders)
    {
        (this.world, this.hud, this.tw, this.index, this.driver, this.propColliders) = (world, hud, tw, index, driver, propColliders);
        data = dev.data;
        plan = LevelPlan.For(data.key);
        root = new Node($"Job {index + 1} {data.key}", parent);
        device = new Node("device", root);
        leaning = new Node("leaning", device);
        inner = new Node("inner", leaning);
        loose = new Node("loose parts", root);

        Lock = new InputLock(this);
        Dock = new Dock(this);
        View = new View(this);
        WorkLight = new WorkLight(this);
        Sight = new Sight(this);
        Order = new Order(this);
        Hands = new BenchHands(this);
        Taps = new Taps(this);
        Errands = new Errands(this);
        Leaning = new Leaning(this);
        Picking = new Picking(this);
        Carrying = new Carrying(this);
        Unscrewing = new Unscrewing(this);
        Screwdriver = new Screwdriver(this);
        Moves = new Moves(this);
        Refusals = new Refusals(this);
        Cues = new Cues(this);
        RepairBench = new RepairBench(this);
        Mat = new Mat(this);
        Cleaning = new Cleaning(this);
        Refinishing = new Refinishing(this);
        Styling = new Styling(this);
        Hints = new Hints(this);
        Marks = new Marks(this);
        Finale = new Finale(this);
        FoundItems = new FoundItems(this);
        Badges = new Badges(this);
        Watchdog = new Watchdog(this);
        Memory = new LevelMemory(this);
        Shortcuts = new Shortcuts(this);
        Queries = new Queries(this);
        Script = DeviceScript.For(this);
        try
        {
            Build(dev.template ?? throw new ArgumentException($"The device {data.key} has no model.", nameof(dev)));
        }
        catch
        {
            alive = false;
            ReleaseScene();
            throw;
        }
    }

    public static double Now => Clock();

    public InputLock Lock { get; }
    public Dock Dock { get; }
    public View View { get; }
    public WorkLight WorkLight { get; }
    public Sight Sight { get; }
    public Order Order { get; }
    public BenchHands Hands { get; }
    public Taps Taps { get; }
    public Errands Errands { get; }
    public Leaning Leaning { get; }
    public Picking Picking { get; }
    public Carrying Carrying { get; }
    public Unscrewing Unscrewing { get; }
    public Screwdriver Screwdriver { get; }
    public Moves Moves { get; }
    public Refusals Refusals { get; }
    public Cues Cues { get; }
    public RepairBench RepairBench { get; }
    public Mat Mat { get; }
    public Cleaning Cleaning { get; }
    public Refinishing Refinishing { get; }
    public Styling Styling { get; }
    public Hints Hints { get; }
    public Marks Marks { get; }
    public Finale Finale { get; }
    public FoundItems FoundItems { get; }
    public Badges Badges { get; }
    public Watchdog Watchdog { get; }
    public LevelMemory Memory { get; }
    public Shortcuts Shortcuts { get; }
    public Queries Queries { get; }
    public DeviceScript Script { get; }

    void Build(Node template)
    {
        MakeParts(template);
        ApplyPlan();
        Finale.PrepareFinale();
        Cleaning.ApplyToolOverrides();
        Cleaning.DirtyLids();
        Cleaning.Skins.ApplyToolSkins();
        WarnOfUnknownWaits();
        Styling.MarkStyleWishes();
        SetLimits();
        Order.LinkParts();
        CentreDevice();
        if (IsLab)
            LabFrame();

        ApplyLook();
        Cleaning.ApplyMatte();
        ApplySameMat();
        Finale.Show20Prep();
        Script.Prepare();
        ScrewLooks.Tint(this);
        Damage.Add(data.AssetKey, NodesById(part => part.broken), Damage.PicksOf(plan));
        Finale.Power.BuildPowerShows();
        Finale.LookStart();

        SetDefaultTravel();
        Marks.Ghosts.MakeHoleGhosts();
        device.LocalRotation = View.startQuat = DevicePose.StartRotation(data);
        View.Layout();
        Dock.InitDock();
        Cleaning.InitTools();
        Refinishing.InitRefinish();
        Styling.InitStyle();
        UpdateProgress();
    }

    /// <summary>The job's frame. Later topics see what earlier ones did, so the order matters.</summary>
    public void Tick(float dt)
    {
        time += dt;
        if (away)
            awayFor += dt;
        Cleaning.Tools.FxOverTool();
        View.TickZoom(dt);
        View.TickLayout();
        RepairBench.TickMatHide();
        Marks.TickMountMarks();

        bool busy = AnyBusy;
        Order.TickTearDown(busy);
        View.TickReach(dt);
        Errands.Tick();
        Hands.TickPress();
        Leaning.Tick(dt);
        Screwdriver.TickDriver(dt);
        Unscrewing.TickHold();
        Hands.TickBack();
        Carrying.TickDrag(dt);
        View.TickSpin(dt);
        Order.TickPlanRelink();
        View.TickContact();
        Taps.TickWrongTap();
        Dock.LayOutDock();
        Cleaning.TickClean(dt);
        Styling.TickPaint(dt);
        WorkLight.Tick(dt);
        Cleaning.Pose.TickBrush(dt);
        Refinishing.TickRefinish(dt);
        Dock.TickDock(dt);
        Cleaning.Shine.TickRebuildSweep();

        Hints.OutlineStep(Hints.PartToOutline(), dt);
        Marks.Ghosts.TickGhosts();
        View.IdleSway(dt);
        Hints.TickNudge(dt);
        Mat.RestPoses.PrepareLay(dt, busy);
        FoundItems.TickFound(dt);
        Finale.TickLook(dt);
        Script.Tick(dt);
        Hints.TickTeach20(dt);
        Badges.DrawBadges();

        idle = phase != Phase.Work || busy || lost ? 0 : idle + dt;
        Hints.TickIdleHint(dt);
        Memory.TickMemory(dt);
        Hints.TickButtonHint();
    }

    /// <summary>Ends the job for good: its nodes and materials go, and none of its sounds keeps looping.</summary>
    public void Dispose()
    {
        alive = false;
        Shortcuts.EndHurry();
        Finale.Dispose();
        FoundItems.Dispose();
        Hints.Dispose();
        Styling.Dispose();
        Refinishing.DisposeRefinish();
        Cleaning.DisposeTools();
        Dock.HideDock();
        StopLongSounds();
        ReleaseScene();
    }

    public void StopLongSounds()
    {
        Unscrewing.turning.Clear();
        GameAudio.Stop(Unscrewing.Ratchet);
        GameAudio.StopBeds();
        Cleaning.Motors.SprayHiss(false);
        Cleaning.Sounds.Silence();
    }

    static double RealClock() => Speed.Ms;

    public static float ArgF(string name, float or) => Switches.Float(name, or);
}
