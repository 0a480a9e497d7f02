namespace Velmora.Bench;

/// <summary>
/// One repair job on one device. The class is spread over many files, one a topic; a file owns the fields that it declares and the
/// others read them (see docs/bench.md). This one holds what all share, the order of construction and the order of the tick.
/// </summary>
public sealed partial class Level
{
    public readonly BenchWorld world;
    public readonly Hud hud;
    public readonly Tweens tw;
    public readonly DriverTool? driver;
    public readonly HashSet<MeshCollider> propColliders;
    public readonly DeviceData data;

    /// <summary>The job's number less one.</summary>
    public readonly int index;

    /// <summary>
    /// The job's tree. <see cref="device"/> is turned and scaled; <see cref="inner"/> under it centres the seated parts, which are its
    /// children; parts that are out hang under <see cref="loose"/>.
    /// </summary>
    public readonly Node root, device, inner, loose;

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

    /// <summary>The job's time until which touches are ignored.</summary>
    public float inputLockedUntil;

    public JobStats stats;
    public int mistakeLimit;

    /// <summary>The device's radius in its own units.</summary>
    public float radius = 1;
    public Quaternion startQuat = Quaternion.Identity;

    public Action onWin = () => { };

    public Level(
        BenchWorld world, Hud hud, Tweens tw, int index, LoadedDevice dev, Node? parent,
        DriverTool? driver, HashSet<MeshCollider> propColliders)
    {
        (this.world, this.hud, this.tw, this.index, this.driver, this.propColliders) = (world, hud, tw, index, driver, propColliders);
        data = dev.data;
        plan = LevelPlan.For(data.key);
        root = new Node($"Job {index + 1} {data.key}", parent);
        device = new Node("device", root);
        inner = new Node("inner", device);
        loose = new Node("loose parts", root);
        contact = new Node("contact shadow", root);
        contactMat = MakeContactShadow();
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

    void Build(Node template)
    {
        MakeParts(template);
        ApplyPlan();
        PrepareFinale();
        ApplyToolOverrides();
        DirtyLids();
        ApplyToolSkins();
        WarnOfUnknownWaits();
        MarkStyleWishes();
        SetLimits();
        LinkParts();
        CentreDevice();
        if (IsLab)
            LabFrame();

        ApplyLook();
        ApplyMatte();
        ApplySameMat();
        Show20Prep();
        BoardSoundIfUntasked();
        TintScrews();
        Strip20();
        Damage.Add(data.AssetKey, NodesById(part => part.broken), Damage.PicksOf(plan));
        powerShows = PowerShow.Build(data.AssetKey, NodesById(_ => true));
        LookStart();

        SetDefaultTravel();
        MakeHoleGhosts();
        device.LocalRotation = startQuat = DeviceViewer.StartRotation(data);
        Layout();
        InitTools();
        UpdateProgress();
    }

    /// <summary>The job's frame. Later topics see what earlier ones did, so the order matters.</summary>
    public void Tick(float dt)
    {
        time += dt;
        FxOverTool();
        TickFirstZoom();
        TickZoom(dt);
        TickLayout();
        TickMatHide();
        TickMountMarks();
        TickBubbleShow(dt);

        var busy = AnyBusy;
        TickTearDown(busy);
        TickReach(dt);
        TickDriver(dt);
        TickHold();
        TickBack();
        TickDrag(dt);
        TickSpin(dt);
        TickPlanRelink();
        TickContact();
        TickWrongTap();
        TickTools(dt);
        TickRebuildSweep();

        OutlineStep(PartToOutline());
        TickGhosts();
        IdleSway(dt);
        TickNudge(dt);
        PrepareLay(dt, busy);
        TickLook(dt);
        TickScript20(dt);
        TickTeach20(dt);
        DrawBadges();

        idle = phase != Phase.Work || busy || lost ? 0 : idle + dt;
        TickIdleHint(dt);
        TickMemory(dt);
        TickButtonHint();
    }

    /// <summary>Ends the job for good: its nodes and materials go, and none of its sounds keeps looping.</summary>
    public void Dispose()
    {
        alive = false;
        EndHurry();
        ClearShowFx();
        showcaseOn = bubbleShow = false;
        RestoreUi();
        CloseFoundCard();
        foundShown = null;
        DisposeExplode();
        DisposeFinale();
        WinTunes.Stop(0.8f);
        StopButtonHint();
        Outlines.SetHint(null);
        Outlines.HintGain = 1;
        Outlines.SetIssue(null);
        DisposeTools();
        StopLongSounds();
        ReleaseScene();
    }

    public void StopLongSounds()
    {
        turning.Clear();
        GameAudio.Stop(Ratchet);
        SprayHiss(false);
    }
}
