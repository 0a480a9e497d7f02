namespace Velmora.Bench;

// Cleaning in its plainest form: whatever the tool and the dirt, the part on the bench is clean after a second of rubbing.
public sealed partial class Level
{
    const float RubSeconds = 1;

    /// <summary>A stroke keeps counting for this long: a mouse may report less often than frames are drawn.</summary>
    const float StrokeSeconds = 0.12f;

    public readonly Dictionary<Part, Dirt> dirts = [];

    /// <summary>The building of the dirt layers while it runs in slices; null once they are all there.</summary>
    public IEnumerator<int>? dirtWork;

    public Action<Part>? onPartCleaned;

    float strokeAt = -99;

    /// <summary>The stage point of the bristles' tips.</summary>
    Vector2 brushAt;

    /// <summary>The part on the bench waits to be rubbed.</summary>
    public bool Cleaning => phase == Phase.Work && benchPart is { busy: false, HasDirt: true } && dirts.ContainsKey(benchPart);

    void InitTools()
    {
        ui ??= new BenchUi(root.Parent);
        toast ??= new BenchToast(root.Parent);
        brushT = new ToolRig(new Node("brush", root));
        Props.Load("brush", brushT.outer);
        foreach (var part in parts.Where(part => part.HasDirt))
            dirts[part] = new Dirt(part);
    }

    void DisposeTools()
    {
        ui?.HideAll();
        toast?.Hide();
        dirts.Clear();
    }

    public void FinishDirt() { }

    /// <summary>One sample of a stroke; <paramref name="streak"/> is false for the touch that picks the tool up.</summary>
    public void ScrubAt(float x, float y, bool place, bool streak)
    {
        if (streak)
            strokeAt = time;
    }

    void TickClean(float dt)
    {
        if (!Cleaning || time - strokeAt > StrokeSeconds)
            return;
        var part = benchPart!;
        var layer = dirts[part];
        layer.Wipe(dt / RubSeconds);
        CleanMeter(part);
        if (layer.clean)
            CleanUp(part);
    }

    void CleanMeter(Part part) => ui?.SetMeter(cleanTool, 1 - dirts[part].Left);

    void CleanUp(Part part)
    {
        part.dirtClean = true;
        GameAudio.PlayCollection("sparkle");
        HapticUtility.Play(HapticCode.H4);
        UpdateProgress();
        onPartCleaned?.Invoke(part);
        ToastMsg(Lang.T("Clean/Spotless", "Spotless! ✨"), 1400);
        ui?.HideMeterIn(0.5f);
        NextBenchTask(part);
    }

    public static void ToastMsg(string text, float ms) => toast?.Show(text, ms, null);

    /// <summary>The brush waits at the part's edge, follows the finger while it is held, and leans into its strokes.</summary>
    void TickBrush(float dt)
    {
        if (brushT is not { outer: var brush })
            return;
        var appears = Cleaning && !brushT.visible;
        brushT.Show(Cleaning);
        if (!Cleaning)
            return;
        if (!toolHeld)
            brushAt = world.Project(world.anchor) + new Vector2(45, 55 + 3 * MathF.Sin(3 * time));

        // On the line of sight, just in front of the part: it looks as if it touched it, and never sinks in.
        var eye = world.cam.Node.Position;
        var clearance = Thin(benchPart!) * Bench().LocalScale.X / 2 + 0.15f * world.radius;
        var goal = eye + world.RayAt(brushAt.X, brushAt.Y).Direction * (Vector3.Distance(eye, world.anchor) - clearance);
        var lag = appears ? Vector3.Zero : goal - brush.Position;
        brush.Position = goal - lag * MathF.Exp(-(toolHeld ? 35 : 10) * dt);
        brush.Rotation = Maths.Euler(toolHeld ? -6 : -14, -26 + Maths.Clamp(40 * lag.X, -22, 22), 0);
        brush.LocalScale = new Vector3(Maths.MoveTowards(appears ? 0 : brush.LocalScale.X, world.radius, 8 * world.radius * dt));
    }

    public void ToolFollow(float x, float y) => brushAt = new Vector2(x, y);

    public ToolRig? RigOf(string tool) => brushT;

    /// <summary>The stage rectangle in which a finger takes the tool: here, all of it and of the part that it cleans.</summary>
    public Rect ToolDrawn(ToolRig rig)
    {
        if (benchPart == null)
            return default;
        var box = WorldBounds(benchPart).With(WorldFx.BoundsOf(rig.outer));
        var drawn = new Rect(world.Project(rig.outer.Position), Vector2.Zero);
        for (var corner = 0; corner < 8; corner++)
            drawn = drawn.With(new Rect(world.Project(box.Corner(corner)), Vector2.Zero));
        return drawn;
    }
}
