using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>
/// Cleaning in its plainest form: whatever the tool and the dirt, the part on the bench is clean after a second of rubbing.
/// </summary>
public sealed partial class Cleaning(Level level) : Topic(level)
{
    const float RubSeconds = 1;

    /// <summary>A stroke keeps counting for this long: a mouse may report less often than frames are drawn.</summary>
    const float StrokeSeconds = 0.12f;

    public readonly Dictionary<Part, DirtFilm> dirts = [];

    /// <summary>The building of the dirt layers while it runs in slices; null once they are all there.</summary>
    public IEnumerator<int>? dirtWork { get; private set; }

    public Action<Part>? onPartCleaned;

    float strokeAt = -99;

    /// <summary>The stage point of the bristles' tips.</summary>
    Vector2 brushAt;

    /// <summary>Ids of the parts that the memory says are clean: their dirt need not be built.</summary>
    HashSet<string> cleanKept = [];
    bool rebuildSwept;

    /// <summary>The part on the bench waits to be rubbed.</summary>
    public bool On => level.phase == Phase.Work && level.benchPart is { busy: false, HasDirt: true } && dirts.ContainsKey(level.benchPart);

    public void InitTools()
    {
        brushT = new ToolRig(new Node("brush", level.root));
        Props.Load("brush", brushT.outer);
        foreach (var part in level.parts.Where(part => part.HasDirt))
            dirts[part] = new DirtFilm(part);
    }

    public void DisposeTools() => dirts.Clear();

    /// <summary>The part has left the job.</summary>
    public void Forget(Part part) => dirts.Remove(part);

    public void FinishDirt() { }

    /// <summary>One sample of a stroke; <paramref name="streak"/> is false for the touch that picks the tool up.</summary>
    public void ScrubAt(float x, float y, bool place, bool streak)
    {
        if (streak)
            strokeAt = level.time;
    }

    public void TickClean(float dt)
    {
        if (!On || level.time - strokeAt > StrokeSeconds)
            return;
        var part = level.benchPart!;
        var layer = dirts[part];
        layer.Wipe(dt / RubSeconds);
        CleanMeter(part);
        if (layer.clean)
            CleanUp(part);
    }

    void CleanMeter(Part part) => Level.ui?.SetMeter(cleanTool == "sponge" ? "🧽" : "🧹", 1 - dirts[part].Left);

    void CleanUp(Part part)
    {
        part.dirtClean = true;
        GameAudio.PlayCollection("sparkle");
        HapticUtility.Play(HapticCode.H4);
        level.UpdateProgress();
        onPartCleaned?.Invoke(part);
        Level.ToastMsg(Lang.T("Clean/Spotless", "Spotless! ✨"), 1400);
        Level.ui?.HideMeterIn(0.5f);
        level.NextBenchTask(part);
    }

    /// <summary>The brush waits at the part's edge, follows the finger while it is held, and leans into its strokes.</summary>
    public void TickBrush(float dt)
    {
        if (brushT is not { outer: var brush })
            return;
        var appears = On && !brushT.visible;
        brushT.Show(On);
        if (!On)
            return;
        if (!level.toolHeld)
            brushAt = world.Project(world.anchor) + new Vector2(45, 55 + 3 * MathF.Sin(3 * level.time));

        // On the line of sight, just in front of the part: it looks as if it touched it, and never sinks in.
        var eye = world.cam.Node.Position;
        var clearance = Level.Thin(level.benchPart!) * level.Bench().LocalScale.X / 2 + 0.15f * world.radius;
        var goal = eye + world.RayAt(brushAt.X, brushAt.Y).Direction * (Vector3.Distance(eye, world.anchor) - clearance);
        var lag = appears ? Vector3.Zero : goal - brush.Position;
        brush.Position = goal - lag * MathF.Exp(-(level.toolHeld ? 35 : 10) * dt);
        brush.Rotation = Maths.Euler(level.toolHeld ? -6 : -14, -26 + Maths.Clamp(40 * lag.X, -22, 22), 0);
        brush.LocalScale = new Vector3(Maths.MoveTowards(appears ? 0 : brush.LocalScale.X, world.radius, 8 * world.radius * dt));
    }

    public void ToolFollow(float x, float y) => brushAt = new Vector2(x, y);

    public ToolRig? RigOf(string tool) => brushT;

    /// <summary>The stage rectangle in which a finger takes the tool: here, all of it and of the part that it cleans.</summary>
    public Rect ToolDrawn(ToolRig rig)
    {
        if (level.benchPart == null)
            return default;
        var box = Level.WorldBounds(level.benchPart).With(WorldFx.BoundsOf(rig.outer));
        var drawn = new Rect(world.Project(rig.outer.Position), Vector2.Zero);
        for (var corner = 0; corner < 8; corner++)
            drawn = drawn.With(new Rect(world.Project(box.Corner(corner)), Vector2.Zero));
        return drawn;
    }

    /// <summary>The cleaning tool for a part: the plan's choice, else the sponge for grime and the brush for the rest.</summary>
    public string ToolFor(Part? part)
    {
        if (part == null)
            return "brush";
        if (toolOf.TryGetValue(part, out var planned))
            return planned;
        return (dirts.GetValueOrDefault(part)?.kind ?? part.dirt ?? part.def.dirtKind) == "grime" ? "sponge" : "brush";
    }

    public void RecallClean(Part part)
    {
        WipeLayer(part);
        part.dirtClean = true;
        ClearMarks(part);
    }

    /// <summary>Notes the parts that were clean already, before the dirt is built, and counts them.</summary>
    public int SkipCleanDirt(JObject? kept)
    {
        var cleaned = (kept?["parts"] as JArray ?? []).OfType<JObject>().Where(part => LevelMemory.HasDone(part, "clean"));
        cleanKept = [.. cleaned.Select(part => (part["id"] as JValue)?.Value).OfType<string>()];
        return cleanKept.Count;
    }

    /// <summary>Scrubs along a move in even steps, so that a quick stroke leaves no gaps.</summary>
    public void Stroke(Vector2 from, Vector2 to)
    {
        var length = Vector2.Distance(from, to);
        var samples = level.phase == Phase.Style ? 1 : StrokeSamples(length / ScrubStepPx());
        stampShare = OldCleanFeel ? 1 : MathF.Min(MoveTouches(length), 8) / samples;
        NoteRub(to.X, to.Y, fresh: false);
        for (var i = 1; i <= samples; i++)
        {
            var at = Vector2.Lerp(from, to, i / (float)samples);
            ScrubAt(at.X, at.Y, place: i == samples, streak: true);
        }
    }

    static int StrokeSamples(float steps) => float.IsFinite(steps) ? (int)Maths.Clamp(MathF.Ceiling(steps), 1, OldCleanFeel ? 8 : 28) : 1;

    /// <summary>The part's dirt layer; layers that are still being built are finished first.</summary>
    public DirtFilm? DirtOf(Part? part)
    {
        if (part == null)
            return null;
        if (part.dirt != null && dirtWork != null)
            FinishDirt();
        return dirts.GetValueOrDefault(part);
    }

    public void ShowCleaning(Part part)
    {
        if (DirtOf(part) == null)
        {
            part.dirtClean = true;
            level.NextBenchTask(part);
            return;
        }
        sidesDone = 0;
        cleanTool = ToolFor(part);
        SkinPick(part);
        airBuild = 0;
        NewToolTip();
        Level.ui?.ShowCleanTools(null, null, null);
        turnAsk = false;
        CleanMeter(part);
        FaceDirtySide(part, byPlayer: false, first: true);
    }

    /// <summary>Every tool model of the job; entries may be null.</summary>
    public IEnumerable<ToolRig?> AllRigs() =>
        new[] { brushT, spongeT, level.Styling.paintT, airT, wireT, vacT, scraperT, sprayT, canT, sandT }.Concat(SkinRigs());

    public void WipeLayer(Part part)
    {
        var layer = DirtOf(part);
        layer?.Finish(1);
        layer?.Update();
    }

    public void TickRebuildSweep()
    {
        if (rebuildSwept || level.phase != Phase.Work || !level.tearDone || level.lost || !level.Assembling
            || !level.parts.Exists(part => !part.screw && !part.inDevice))
            return;
        rebuildSwept = true;
        RebuildSweep();
    }
}
