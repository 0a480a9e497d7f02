using System.Diagnostics;
using System.Runtime;
using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

using Velmora.MiniGames;

/// <summary>
/// The repair bench: it owns the stage, the HUD, the screwdriver and the job that lies on it, and steps them each frame. Left alone it
/// starts itself, pays each job and begins the next; the game's flow takes over through the hooks.
/// </summary>
public sealed partial class BenchGame(Camera cam, BenchAssets assets) : Component, ILitBench
{
    /// <summary>Takes the job order from <see cref="BenchAssets.levels"/> even when there is a level list.</summary>
    public static bool LibraryOrder;

    public readonly Camera cam = cam;
    public readonly BenchAssets assets = assets;
    public Node? deskProps, screwDish, cuttingMat;

    /// <summary>Runs every sequence of the bench; cleared with each job.</summary>
    public readonly Tweens tw = new();
    public readonly HashSet<MeshCollider> propColliders = [];

    /// <summary>The number, from 1, of the job with which the bench starts itself.</summary>
    public int startJob = 1;

    /// <summary>The fixed stage of a landscape window, whatever the window's shape.</summary>
    public bool forcePc;

    /// <summary>Somebody else boots the bench and starts its jobs.</summary>
    public bool externalStart;

    /// <summary>The bench doesn't listen to the frame at all: somebody else steps it.</summary>
    public bool manual;

    /// <summary>Takes the place of <see cref="Won"/>.</summary>
    public Action<Level, int>? onWon;

    /// <summary>Asked for a device before the loader is.</summary>
    public Func<string, LoadedDevice?>? loadOverride;

    /// <summary>The device key of each job.</summary>
    public string[] order = [];

    LoadedDevice? dev;
    bool booted;
    int screenW, screenH;

    static BenchGame()
    {
        Cosmetics.Changed += () => stillStale = true;
        Cosmetics.Changed += () => Instance?.Level?.Cleaning.Tools.DressToolKit();
        LookPreset.Changed += () => stillStale = true;
        LookScene.Dressed += () => stillStale = true;
        App.Stopped += ForgetRun;
    }

    public static BenchGame? Instance { get; private set; }

    // These three are there from Boot on.
    public BenchWorld World { get; private set; } = null!;
    public Hud Hud { get; private set; } = null!;
    public DriverTool Driver { get; private set; } = null!;

    public Level? Level { get; private set; }

    public IFlow Flow { get; set; } = IFlow.None;
    public int JobIndex { get; private set; } = -1;
    public int JobTotal => order.Length;

    BenchWorld? ILitBench.Stage => World;
    Camera ILitBench.Camera => cam;
    bool ILitBench.Manual => manual;
    Node? ILitBench.Screwdriver => Driver?.root;
    Node? ILitBench.Device => Level?.device;
    IEnumerable<Node> ILitBench.Parts => Level?.parts.Select(part => part.obj) ?? [];

    public event Action<int>? JobStarted, JobWon;

    protected override void OnCreated() => Instance = this;

    protected override void OnStarted()
    {
        if (manual || externalStart)
            return;
        startJob = Switches.Int("-job", startJob);
        forcePc |= Switches.Has("-pc");
        Boot(Screen.Width, Screen.Height);
        StartJob(startJob - 1);
    }

    protected override void OnDestroyed()
    {
        ReleaseJob();
        stillRt?.Destroy();
        if (Instance == this)
            Instance = null;
    }

    static void ForgetRun()
    {
        (LibraryOrder, ProbeTouch, stillStale) = (false, false, false);
    }

    /// <summary>Sets the bench up for a screen of this many pixels. Only the first call counts.</summary>
    public void Boot(int w, int h)
    {
        if (booted)
            return;
        booted = true;
        App.FrameRateTarget = 60;
        order = assets.levels == null ? [] : JObject.Parse(assets.levels)["order"]?.ToObject<string[]>() ?? [];
        RefreshOrder();
        BootMarks.Mark("bench: order, settings");

        World = new BenchWorld(cam);
        Fit(w, h);
        UiKit.Init(World);
        dishHome = DishHomeIn(assets.bench);
        BootMarks.Mark("bench: world");

        PlaceDesk();
        BootMarks.Mark("bench: desk");

        Hud = new Hud(World, assets, Node);
        Hud.SetCash(ReadCash());
        BootMarks.Mark("bench: hud");

        Driver = new DriverTool(World, assets.screwdriver, Node);
        Driver.Dock();
        Hud.Layout();
        BootMarks.Mark("bench: driver, layout");

        MiniGames.GetCash = () => ReadCash();
        MiniGames.TrySpend = TrySpend;
        MiniGames.OnCash = Hud.SetCash;
        MiniGames.Panel = () => Quality.Panel;
    }

    public void RefreshOrder()
    {
        if (!LibraryOrder && GameLevels.Count > 0)
            order = [.. GameLevels.Keys];
    }

    /// <summary>An index outside the order wraps round. Null when there are no jobs.</summary>
    public string? KeyOf(int index) => JobTotal > 0 ? order[Wrapped(index)] : null;

    int Wrapped(int index) => (index % JobTotal + JobTotal) % JobTotal;

    /// <summary>Builds a job without being interrupted by the garbage collector. A fault reaches the caller.</summary>
    public void StartJob(int index)
    {
        var usual = GCSettings.LatencyMode;
        GCSettings.LatencyMode = GCLatencyMode.LowLatency;
        try
        {
            BuildJob(index);
        }
        finally
        {
            GCSettings.LatencyMode = usual;
        }
    }

    /// <summary>Replaces the job on the bench. When its device can't be loaded, the bench is left empty.</summary>
    public void BuildJob(int index)
    {
        if (KeyOf(index) is not { } key)
        {
            Log.Warn("[levels] there is no job to start");
            return;
        }
        var watch = Stopwatch.StartNew();
        bool replacing = Level != null;
        ReleaseJob();
        // Between two jobs is the one moment at which a pause isn't felt. Unseen, none is.
        if (replacing && !App.Unseen)
            GC.Collect();
        Heap.CountShadersAnew();
        long freed = watch.ElapsedMilliseconds;

        int job = JobIndex = Wrapped(index);
        var supplied = loadOverride?.Invoke(key);
        if ((dev = supplied ?? DeviceLoader.Load(key)) is not { } device)
            return;
        long loaded = watch.ElapsedMilliseconds;

        var data = device.data;
        Hud.SetJob(JobInfo.TicketWords(data.key)?.Text ?? Lang.Data(data.AssetKey, data.name, data.name));
        var level = Level = Construct(device, supplied == null ? device.ownMeshes : null);
        long built = watch.ElapsedMilliseconds;
        Log.Info($"[perf] job {job + 1} {key} start: free {freed} ms, device {loaded - freed} ms, level {built - loaded} ms, total {built} ms");
        device.ReleaseTemplate();

        level.onWin = () => (onWon ?? ((won, at) => _ = Won(won, at)))(level, job);
        Driver.Shown = true;
        Driver.Dock();
        // It lies in its slot before the first touch can look for it.
        Driver.Tick(0);
        Hud.stepReady = true;
        JobStarted?.Invoke(job);
    }

    Level Construct(LoadedDevice device, IReadOnlyCollection<Mesh>? ownMeshes)
    {
        DeviceLook.InPlace = ownMeshes;
        try
        {
            return new Level(World, Hud, tw, JobIndex, device, Node, Driver, propColliders);
        }
        finally
        {
            DeviceLook.InPlace = null;
        }
    }

    public void ReleaseJob() => TakeJobOff()();

    /// <summary>Leaves the bench empty. The job's nodes are out of sight, and stay whole until the answer is called.</summary>
    public Action TakeJobOff()
    {
        var (level, device) = (Level, dev);
        (Level, dev) = (null, null);
        if (level != null)
            ForgetFingers();
        tw.Clear();
        level?.root.Active = false;
        return () =>
        {
            level?.Dispose();
            device?.Unload();
        };
    }

    public void Resize(int w, int h)
    {
        Level?.Mat.BeginSlide();
        Fit(w, h);
        if (Input.ByMouse)
            Level?.Hands.StageSlid(World.ToStage(Input.MousePosition) - lastMouse);
        PlaceDesk();
        Level?.View.Layout(dragged: !manual);
        Driver.Dock();
        stillStale = true;
    }

    /// <summary>Lays out what has only slid along with the window's edge.</summary>
    void EndSlide(Level level)
    {
        level.View.Layout();
        stillStale = true;
    }

    void Fit(int w, int h)
    {
        (screenW, screenH, lastSafe) = (w, h, BenchWorld.SafeArea);
        World.Fit(w, h, forcePc);
    }

    void PlaceDesk()
    {
        cuttingMat?.Position = new Vector3(-World.matPos.X, 0.118f, World.matPos.Z);
        cuttingMat?.LocalScale = new Vector3(World.matW, 1, World.matD);

        foreach (var (name, position, rotation, scale) in World.props)
        {
            if (deskProps?.Find(name) is not { } prop)
                continue;
            (prop.Position, prop.Rotation, prop.LocalScale) = (position, rotation, new Vector3(scale));
            if (prop.GetUnder<MeshCollider>(inactiveToo: true) == null)
                AddColliders(prop);
            propColliders.UnionWith(prop.AllUnder<MeshCollider>(inactiveToo: true));
        }
        PlaceDish();
    }

    static void AddColliders(Node prop)
    {
        foreach (var renderer in prop.AllUnder<MeshRenderer>(inactiveToo: true).Where(renderer => renderer.Mesh != null && !LookUtil.AoPool(renderer)))
            renderer.Node.Add(new MeshCollider { Mesh = renderer.Mesh });
    }
}
