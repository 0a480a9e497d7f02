using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>
/// Cleaning the part on the bench. This file holds what it is made of, how far the work has come, and the frame; docs/cleaning.md has
/// the map.
/// </summary>
public sealed partial class Cleaning : Topic
{
    /// <summary>The finished layers. A part whose dirt no tool can reach has none.</summary>
    public readonly Dictionary<Part, Dirt> dirts = [];

    /// <summary>Ids of the parts that the memory says are clean: their dirt need not be built.</summary>
    HashSet<string> cleanKept = [];

    /// <summary>The parts that were in the device when last looked at.</summary>
    readonly HashSet<Part> wasIn = [];

    public Cleaning(Level level) : base(level)
    {
        Preparation = new DirtPreparation(level);
        Verdict = new CleanVerdict(level);
        Turning = new DirtySides(level);
        InView = new DirtInView(level);
        Glow = new DirtGlow(level);
        Tips = new DirtTips(level);
        Bare = new BareSides(level);
        Tools = new ToolSet(level);
        Pose = new ToolPose(level);
        Feel = new ToolFeel(level);
        Stamps = new ToolStamps(level);
        Effects = new CleanEffects(level);
        Sounds = new RubSounds(level);
        Motors = new ToolMotors(level);
        Cup = new VacuumCup(level);
        Shine = new Shine(level);
        Skins = new SkinnedTools(level);
        Audit = new DirtAudit(level);
        Profile = new CleanProfile(level);
    }

    public static bool OldCleanFeel => Switches.Has("-oldclean");
    public static bool OldMeter => Switches.Has("-oldmeter");

    public DirtPreparation Preparation { get; }
    public CleanVerdict Verdict { get; }
    public DirtySides Turning { get; }
    public DirtInView InView { get; }
    public DirtGlow Glow { get; }
    public DirtTips Tips { get; }
    public BareSides Bare { get; }
    public ToolSet Tools { get; }
    public ToolPose Pose { get; }
    public ToolFeel Feel { get; }
    public ToolStamps Stamps { get; }
    public CleanEffects Effects { get; }
    public RubSounds Sounds { get; }
    public ToolMotors Motors { get; }
    public VacuumCup Cup { get; }
    public Shine Shine { get; }
    public SkinnedTools Skins { get; }
    public DirtAudit Audit { get; }
    public CleanProfile Profile { get; }

    /// <summary>The tool that the bench has handed the player.</summary>
    public string cleanTool { get; private set; } = "brush";

    /// <summary>The most sides of the bench part that have been clean at once.</summary>
    public int sidesDone { get; private set; }

    /// <summary>The part on the bench waits to be rubbed.</summary>
    public bool On => level.phase == Phase.Work && Workable != null;

    public Dirt? BenchDirt => DirtOf(level.RepairBench.benchPart);

    /// <summary>The share of its dirt that is left on the bench part's worst side.</summary>
    public float CleanLeft => BenchDirt?.WorstLeft() ?? 0;

    /// <summary>The model in the player's hand: the skin's, else the tool's own.</summary>
    public ToolRig? CleanRig => Skins.skinRig ?? Tools.RigOf(cleanTool);

    /// <summary>The bench part's layer while it takes stamps.</summary>
    Dirt? Workable =>
        BenchDirt is { clean: false } layer && !level.RepairBench.benchPart!.busy && !finishing.Contains(layer) ? layer : null;

    public void InitTools()
    {
        Tools.InitToolRigs();
        wasIn.UnionWith(level.parts.Where(part => part.inDevice));
        Preparation.InitDirt();
    }

    public void DisposeTools()
    {
        Preparation.DropDirtWork();
        foreach (var layer in dirts.Values)
            layer.Dispose();
        dirts.Clear();
        ImagePool.Empty();
        Skins.SkinDispose();
        Tools.Dispose();
    }

    /// <summary>The part has left the job.</summary>
    public void Forget(Part part)
    {
        if (dirts.Remove(part, out var layer))
            layer.Dispose();
    }

    /// <summary>The part's dirt layer; layers that are still being built are finished first.</summary>
    public Dirt? DirtOf(Part? part)
    {
        if (part == null)
            return null;
        if (part.dirt != null && Preparation.Pending)
            Preparation.FinishDirt();
        return dirts.GetValueOrDefault(part);
    }

    public void CountAsClean(Part part) => part.dirtClean = true;

    /// <summary>No tool reaches the part's dirt, so it has none.</summary>
    public void GiveUp(Part part) => part.dirt = null;

    public float DirtLeft(Part part) => DirtOf(part) is { clean: false } layer ? layer.WorstLeft() : 0;

    /// <summary>The cleaning tool for a part: the plan's choice, else the sponge for grime and the brush for the rest.</summary>
    public string ToolFor(Part? part)
    {
        if (part == null)
            return "brush";
        if (toolOf.TryGetValue(part, out string? planned))
            return planned;
        return (dirts.GetValueOrDefault(part)?.kind ?? part.dirt ?? part.def.dirtKind) == "grime" ? "sponge" : "brush";
    }

    /// <summary>Puts a tool into the player's hand.</summary>
    public void HandOver(string tool) => cleanTool = tool;

    public void ShowCleaning(Part part)
    {
        if (DirtOf(part) == null)
        {
            CountAsClean(part);
            level.RepairBench.NextBenchTask(part);
            return;
        }
        sidesDone = 0;
        HandOver(ToolFor(part));
        Skins.SkinPick(part);
        Motors.Rest();
        NewToolTip();
        Dock.ui?.ShowCleanTools(null, null, null);
        Verdict.TurnedByPlayer();
        Dock.ui?.SetMeter(null, 0);
        CleanMeter(part);
        Turning.FaceDirtySide(first: true);
    }

    void NewToolTip()
    {
        if (level.index == 0 && ToolWords.Tip(cleanTool) is { } tip)
            level.Dock.ToastHigh(tip, 2600);
    }

    public void TickClean(float dt)
    {
        Profile.TickCleanProf();
        Sounds.Tick(dt);
        Feel.TickFeel(dt);
        Motors.TickAir(dt);
        Skins.TickParticles(dt);
        foreach (var layer in dirts.Values)
            layer.Update();
        foreach (var part in level.parts)
        {
            if (!part.inDevice)
                wasIn.Remove(part);
            else if (!part.busy && wasIn.Add(part))
                dirts.GetValueOrDefault(part)?.DropHaze();
        }
        Bare.Tick();
        Verdict.Tick(dt, Workable);
        Glow.Tick();
        Tips.Tick();
    }

    /// <summary>
    /// What the meter shows as left: the dirt by how much of it one sees, and a little more for the corners that are still dirty. By those alone
    /// it would stand still while the others are cleaned.
    /// </summary>
    public static float ShownLeft(Dirt d) => OldMeter ? d.MeterLeft() : Maths.Lerp(d.Amount(), 1, 0.07f * d.ZonesLeft());

    public void CleanMeter(Part part)
    {
        if (DirtOf(part) is not { } layer || Dock.ui is not { } ui)
            return;
        ui.SetMeter(MeterLabel, layer.clean || Verdict.ReadsFull(part, layer) ? 1 : MathF.Min(1 - ShownLeft(layer), AlmostFull));
        // The last rests are often pale, or as brown as the part; so are those of a side, long before the other is done.
        layer.StandOut(MathF.Max(Maths.Clamp01((0.45f - layer.MeanLeft()) / 0.25f), InView.LastOfSide));
        sidesDone = Math.Max(sidesDone, layer.SideProgress().clean);
    }

    string MeterLabel => Skins.MeterLabel ?? ToolKind.Of(cleanTool).Icon;

    /// <summary>Notes the parts that were clean already, before the dirt is built, and counts them.</summary>
    public int SkipCleanDirt(JObject? kept)
    {
        var cleaned = (kept?["parts"] as JArray ?? []).OfType<JObject>().Where(part => LevelMemory.HasDone(part, "clean"));
        cleanKept = [.. cleaned.Select(part => (part["id"] as JValue)?.Value).OfType<string>()];
        return cleanKept.Count;
    }

    public bool WasCleanedBefore(Part part) => cleanKept.Contains(part.Id);
}
