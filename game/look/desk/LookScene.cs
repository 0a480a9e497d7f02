namespace Velmora.Look;

/// <summary>
/// The bench's surroundings: it lays the desk, dresses mat and props in the player's choices, lights them for the hour of the job, and
/// steps what moves by itself there. Whatever of the scene is missing is done without.
/// </summary>
public sealed partial class LookScene(DeskLighting? lighting = null) : Component
{
    public const string LampKey = "velmora.lampLevel";

    const float LongestStep = 0.05f, RelightEvery = 0.25f;

    /// <summary>As long as the bench's, or crumbs would still fly about when their part is back on the mat.</summary>
    const float LongestEffectStep = 0.1f;

    /// <summary>While the view goes to a counter with dusk in its window, the desk's light changes to match.</summary>
    const float DuskHour = 18.3f, DuskHoursASecond = 3;

    /// <summary>Without a card, the bench needn't be drawn while nothing changes, its light least of all.</summary>
    const float RelightWithoutCardEvery = 3;

    /// <summary>The launch runs under the day card: binding waits for <see cref="ReleaseBind"/>.</summary>
    public static bool HoldBind;

    /// <summary>Desk, mat and props are hidden.</summary>
    public static bool Bare;

    /// <summary>For measuring: the full materials even with flat shadows; no desk and mat at all.</summary>
    public static bool ProbeFullDesk, ProbeFullProps, ProbeNoDesk;

    static bool globalsSet;

    public ILitBench? game;

    /// <summary>Each child is one prop, and bears its name.</summary>
    public Node? deskProps;

    public Node? cuttingMat;

    /// <summary>The print that the mat keeps when no other can be had.</summary>
    public Texture? matPrint;

    public bool forcePc;

    bool bound, bindHeld;

    static LookScene() => App.Stopped += () =>
    {
        HoldBind = Bare = ProbeFullDesk = ProbeFullProps = ProbeNoDesk = globalsSet = false;
        WindowInShader = true;
    };

    /// <summary>After the mat or the props have changed their looks.</summary>
    public static event Action? Dressed;

    /// <summary>Null without a desk.</summary>
    public static LookScene? Instance { get; private set; }

    public Light? sun => lighting?.Sun;
    public Light? lamp => lighting?.Lamp;

    /// <summary>The player has not switched the desk's lamp off.</summary>
    public bool LampLit
    {
        get => lighting?.LampLit == true;
        set => lighting?.LampLit = value;
    }

    /// <summary>How far the room is dimmed for a lamp that is shown off.</summary>
    public float Evening
    {
        get => lighting?.Evening ?? 0;
        set => lighting?.Evening = value;
    }

    /// <summary>0 dim, 1 mid, 2 bright.</summary>
    public int lampLevel { get; private set; } = 1;

    public bool Pc => forcePc || game?.Stage?.pcStage == true || Screen.Width >= Screen.Height;

    /// <summary>After the bench, so that effects and lamp follow what it did in this frame.</summary>
    public override int Order => 1;

    /// <summary>Sets what every look material reads, and a light that will do until the first job.</summary>
    public static void EnsureGlobals()
    {
        var globals = Shader.Globals;
        if (globalsSet && globals.GetTexture("_LookEnvTex") is not null)
            return;
        globalsSet = true;
        globals.Set("_LookEnvTex", LookTextures.RoomEnv ?? Texture.Black);
        LookTextures.Bind();
        globals.Set("_LookWearAll", 1);
        globals.Set("_LookComicAmt", 0.5f);
        globals.Set("_LookShadowRadius", ShadowRadius);
        globals.Set("_LookSunEdgeAmt", 0);
        LookPreset.SetPartSat();
        if (globals.GetFloat("_LookEnvIntensity") == 0)
            ApplyLights(DaylightAt(8), FirstSun);
    }

    public static void ReleaseBind()
    {
        HoldBind = false;
        if (Instance is not { bindHeld: true, game: { } bench } scene)
            return;
        scene.bindHeld = false;
        BootMarks.Mark("(card up)");
        scene.Bind(bench);
        BootMarks.Mark("desk, mat, props (LookScene)");
    }

    public void Bind(ILitBench bench)
    {
        (game, Instance) = (bench, this);
        EnsureGlobals();
        if (!bound)
        {
            bench.JobStarted += OnJob;
            LookPreset.Changed += Refresh;
            Cosmetics.Changed += SetMatPrint;
            bound = true;
        }
        bench.Camera.Node.GetOrAdd<LookCamera>();
        WorldFx.Camera = bench.Camera;

        BuildDesk();
        DressMat();
        if (bench.JobIndex >= 0)
            OnJob(bench.JobIndex);
        else
            DressProps();
    }

    /// <param name="index">From 0.</param>
    public void OnJob(int index)
    {
        job = index + 1;
        (rain, dayHour, lightT) = (IsRainy(job), ShiftHours(job).start, 0);
        WorldFx.Clear();
        Outlines.SetHint(null);
        Outlines.SetIssue(null);
        DressProps();
        KeepShadowsClose();
        PlanarShadows.Refresh();
        (LookPost.AoOn, LookPost.AoBlend) = (Pc, LookPost.UsualAoBlend);
        SetDaylight(Today(dayHour), holdSun: false);
    }

    public void Tick(float dt)
    {
        WorldFx.Tick(MathF.Min(dt, LongestEffectStep));
        dt = MathF.Min(dt, LongestStep);
        var (start, end) = ShiftHours(job);
        if (!LookPreset.DuskAtCounter)
            dayHour = MathF.Min(end, dayHour + dt * (end - start) / ShiftSeconds);
        else if (dayHour < DuskHour)
            (dayHour, lightT) = (MathF.Min(DuskHour, dayHour + DuskHoursASecond * dt), 0);
        if (lampAnim >= 0)
        {
            lampAnim = lampAnim + dt > FlickerSeconds ? -1 : lampAnim + dt;
            ApplyLamp();
        }
        if ((lightT -= dt) <= 0)
        {
            lightT = Quality.WithoutCard ? RelightWithoutCardEvery : RelightEvery;
            SetDaylight(Today(dayHour), holdSun: true);
        }
        TickWobbles(dt);
        LookPost.Time = (LookPost.Time + dt) % 100;
    }

    /// <summary>Begins the job's hours anew under another preset or time of day; at night the lamp flickers on.</summary>
    public void Refresh()
    {
        dayHour = ShiftHours(job).start;
        nightNow = !LookPreset.IsNight(dayHour);
        SetDaylight(Today(dayHour), holdSun: true);
    }

    public void SetLampLevel(int level)
    {
        Preferences.Set(LampKey, lampLevel = Math.Clamp(level, 0, Lamp.Length - 1));
        ApplyLamp();
    }

    protected override void OnCreated() => (Instance, lampLevel) = (this, Math.Clamp(Preferences.GetInt(LampKey, 1), 0, Lamp.Length - 1));

    protected override void OnStarted()
    {
        if (game is not { Manual: false })
            return;
        if (HoldBind)
            bindHeld = true;
        else
            Bind(game);
    }

    protected override void OnTick()
    {
        SyncDesk();
        SyncProps();
        SyncWindow();
        if (bound && game is { Manual: false })
            Tick(Clock.UnscaledDelta);
    }

    protected override void OnLateTick()
    {
        if (game?.Stage is { } world)
            lighting?.Follow(world);
    }

    protected override void OnDestroyed()
    {
        Instance = Instance == this ? null : Instance;
        game?.JobStarted -= OnJob;
        LookPreset.Changed -= Refresh;
        Cosmetics.Changed -= SetMatPrint;
        edgedTop?.Destroy();
        endlessTop?.Destroy();
        windowBoard?.Mesh?.Destroy();
    }

    /// <summary>Tells the light what belongs together, so that what is held above the mat is lit as if it lay there.</summary>
    void KeepShadowsClose()
    {
        deskProps?.GetOrAdd<LitAsOne>().Stands = true;
        game?.Screwdriver?.GetOrAdd<LitAsOne>();
        game?.Device?.GetOrAdd<LitAsOne>();
        foreach (var part in game?.Parts ?? [])
            part.GetOrAdd<LitAsOne>();
    }
}
