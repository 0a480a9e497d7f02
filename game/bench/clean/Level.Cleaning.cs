using Velmora.Flow;
using Velmora.UI.Style;

namespace Velmora.Gameplay;

// Cleaning in its plainest form: whatever the tool and the dirt, the part on the bench is clean after a second of rubbing.
public sealed partial class Level
{
    const float RubSeconds = 1;

    /// <summary>A stroke keeps counting for this long, so that a mouse that reports less often than frames are drawn loses nothing.</summary>
    const float StrokeSeconds = 0.12f;

    public readonly Dictionary<Part, Dirt> dirts = [];

    /// <summary>The building of the dirt layers while it runs in slices; null once they are all there.</summary>
    public IEnumerator<int>? dirtWork;

    public Action<Part>? onPartCleaned;

    float strokeAt = -99;

    /// <summary>The part on the bench waits to be rubbed.</summary>
    public bool Cleaning => phase == Phase.Work && benchPart is { busy: false, HasDirt: true } && dirts.ContainsKey(benchPart);

    void InitTools()
    {
        ui ??= new BenchUi(root.Parent);
        toast ??= new BenchToast(root.Parent);
        brushT = new ToolRig(new Node("brush", root));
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

    /// <summary>The tool waits beside the part, and follows the finger while it is held.</summary>
    void TickBrush(float dt)
    {
        brushT?.Show(Cleaning);
        if (Cleaning && !toolHeld)
            ToolFollow(world.Project(world.anchor).X + 40, world.Project(world.anchor).Y + 90);
    }

    public void ToolFollow(float x, float y) => brushT?.outer.Position = world.GroundAt(x, y, world.anchor.Y + world.radius / 2);

    public ToolRig? RigOf(string tool) => brushT;

    /// <summary>The stage rectangle in which a finger takes the tool: here, all of the part that it cleans.</summary>
    public Rect ToolDrawn(ToolRig rig)
    {
        if (benchPart == null)
            return default;
        var box = WorldBounds(benchPart);
        var drawn = new Rect(world.Project(rig.outer.Position), Vector2.Zero);
        for (var corner = 0; corner < 8; corner++)
            drawn = drawn.With(new Rect(world.Project(box.Corner(corner)), Vector2.Zero));
        return drawn;
    }
}
