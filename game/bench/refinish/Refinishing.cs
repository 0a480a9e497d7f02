namespace Velmora.Bench;

/// <summary>
/// Giving a worn part a new finish: sand it, spray it, rub the runs flat, let it dry. This file chooses the parts and leads through the
/// stages; docs/refinishing.md has the map.
/// </summary>
public sealed partial class Refinishing(Level level) : CleaningTopic(level)
{
    /// <summary>The shares of what is in view that complete sanding and spraying.</summary>
    public const float SAND_DONE = 0.8f, COAT_DONE = 0.85f;

    /// <summary>The levels from which a point counts as sanded, and as covered.</summary>
    public const float Sanded = 0.47f, Covered = 0.96f;

    const int REFINISH_AUTO_MAX = 1;
    const float MeasureEvery = 0.2f, FlushEvery = 0.05f;

    /// <summary>The parts that the plan wants refinished.</summary>
    public readonly HashSet<Part> refinishForced = [];

    readonly Dictionary<Part, RefinishCoat> refinishes = [];
    bool waitsForDirt;
    float refStageAt, refMeasure, refFlushAt, lookedBehindAt;

    /// <summary>What the coat is told to show of the rest: it gets there softly.</summary>
    float refHint;

    /// <summary>The stage's best coverage, and when it last grew.</summary>
    float refBest, refLastGain;

    /// <summary>Quarters of the stage's goal that the hand has been told of.</summary>
    int refQuarter;

    /// <summary>The largest suitable part of every job is refinished too.</summary>
    public static bool RefinishAuto => Switches.Has("-refinishauto");

    public Part? refPart { get; private set; }

    /// <summary>"sand", "sanded", "spray", "drip", "dry"; null before and after.</summary>
    public string? refStage { get; private set; }

    /// <summary>The part on the bench waits for the block or the can.</summary>
    public bool On => level.phase == Phase.Work && refStage is "sand" or "spray" or "drip" && refPart == level.RepairBench.benchPart
        && refPart is { HasRefinish: true, HasDirt: false, broken: false, busy: false };

    /// <summary>The part on the bench is sanded, and the can comes in a moment; or it dries.</summary>
    public bool GoesOnByItself => refStage is "sanded" or "dry" && refPart == level.RepairBench.benchPart;

    /// <summary>The level that the stage works towards.</summary>
    float Wanted => refStage == "sand" ? Sanded : Covered;

    float Goal => refStage == "sand" ? SAND_DONE : COAT_DONE;

    /// <summary>The share of what is in view that the stage has covered.</summary>
    public float StageDone => CoatOf(refPart)?.Coverage(world.cam, Wanted) ?? 0;

    /// <summary>Enough is done, and the stage ends as soon as the player gets no further.</summary>
    public bool EndsSoon => CoatOf(refPart) is { } coat
        && (StageComplete(refStage == "sand", StageDone, stalled: float.PositiveInfinity, age: float.PositiveInfinity) || RestIsHidden(coat));

    string Tag => $"[{level.data.key}] refinish:";

    public RefinishCoat? CoatOf(Part? part) => part == null ? null : refinishes.GetValueOrDefault(part);

    public void InitRefinish()
    {
        var suitable = level.parts.FindAll(Suitable);
        var extra = suitable.Except(refinishForced).OrderByDescending(part => part.box.Size.Length()).Take(REFINISH_AUTO_MAX);
        foreach (var (i, part) in suitable.Where(refinishForced.Contains).Concat(extra).Index())
            MakeCoat(part, seed: i + 131 * level.index);
        waitsForDirt = refinishes.Count > 0;
        AfterDirt();
    }

    bool Suitable(Part part)
    {
        bool forced = refinishForced.Contains(part);
        if (forced && part.broken)
            Log.Warn($"{Tag} {part.Id} is broken (it is replaced new), no refinish");
        if (part.screw || part.broken || !(forced || RefinishAuto))
            return false;
        List<Material> targets = [];
        bool worn = RefinishCoat.Suits(part.obj, part.def, out _, out _, out _, targets);
        if (forced && targets.Count == 0)
            Log.Warn($"{Tag} {part.Id} has no paint, plastic or wood to refinish");
        return targets.Count > 0 && (forced || worn);
    }

    void MakeCoat(Part part, int seed)
    {
        List<Material> targets = [];
        RefinishCoat.Suits(part.obj, part.def, out var kind, out bool sand, out var tint, targets);
        var coat = new RefinishCoat(part.obj, kind, sand, tint, targets, part.colliders, seed);
        if (coat.SampleCount == 0)
        {
            Log.Warn($"{Tag} {part.Id}: no surface a spray can reach");
            coat.Dispose();
            return;
        }
        coat.Bind();
        refinishes[part] = coat;
        (part.refinish, part.refinished) = (true, false);
        Log.Info($"{Tag} {part.Id} {kind}{(sand ? " (sand first)" : "")}, {coat.SampleCount} reachable points, {targets.Count} materials");
    }

    /// <summary>Wiping the dirt off a part must leave the wear that its refinish mends. The layers may be built over many frames.</summary>
    void AfterDirt()
    {
        if (!waitsForDirt || Cleaning.Preparation.Pending)
            return;
        waitsForDirt = false;
        foreach (var (part, coat) in refinishes.Where(entry => entry.Key.dirt != null))
        {
            coat.AdoptCopies();
            foreach (var material in LookUtil.MaterialsUnder(part.obj).Where(material => material.Shader == DeviceLook.Shader))
                DeviceLook.SetWearWipe(material, null);
        }
    }

    public void CountAsDone(Part part) => part.refinished |= part.refinish;

    public void DisposeRefinish()
    {
        foreach (var coat in refinishes.Values)
            coat.Dispose();
        refinishes.Clear();
        drips.ForEach(drip => drip.Destroy());
        drips.Clear();
        (refPart, refStage) = (null, null);
    }

    /// <summary>The part has come to the bench, and nothing else is wrong with it.</summary>
    public void ShowRefinish(Part part)
    {
        if (CoatOf(part) is not { } coat)
        {
            part.refinished = true;
            level.UpdateProgress();
            level.RepairBench.NextBenchTask(part);
            return;
        }
        if (refPart == part && refStage == "dry")
            return;
        refHint = refPart == part ? refHint : 0;
        (refPart, refShakes) = (part, 0);
        coat.Bind();
        Dock.ui?.ShowCleanTools(null, null, null);
        RefStage(coat.sand && coat.Coverage(world.cam, Sanded) < SAND_DONE ? "sand" : "spray", coat);
    }

    void RefStage(string stage, RefinishCoat coat)
    {
        (refStage, refBest, refQuarter, refLastGain, refStageAt) = (stage, 0, 0, Now, Now);
        refPath.Clear();
        Cleaning.Feel.Calm();
        Cleaning.Skins.SkinPick(null);
        Cleaning.HandOver(stage == "spray" ? "spraycan" : "sand");
        if (stage == "spray")
            PaintCan(coat);
        else
            Cleaning.Tools.DressSandBlock();
        // Up high, or it would hide the very tool that it speaks of.
        level.Dock.ToastHigh(Instruction(stage, coat.kind), 2800);
        RefMeter(coat);
    }

    static string Instruction(string stage, RefinishCoat.Kind kind) => stage switch
    {
        "sand" when kind == RefinishCoat.Kind.Varnish => Lang.T("Level.Refinish/SAND_Back_And_Forth_Over",
            "🧱 SAND back and forth over the flaking varnish (the pulsing area) till it is smooth"),
        "sand" => Lang.T("Level.Refinish/SAND_Back_And_Forth_Over_2",
            "🧱 SAND back and forth over the flaking paint (the pulsing area) till it is smooth and pale"),
        "spray" => Lang.T("Level.Refinish/Spray_Can_HOLD_And_Sweep",
            "Spray can, {[p0]}: HOLD and sweep, thin even coats (don't linger in one spot)", CoatWord(kind)),
        _ => Lang.T("Level.Refinish/The_Paint_Ran_RUB_The", "It ran! RUB the drips flat with the sanding block"),
    };

    static string CoatWord(RefinishCoat.Kind kind) => kind switch
    {
        RefinishCoat.Kind.Paint => Lang.Word("Level.Refinish/Paint_In_Its_Own_Colour", "paint in its own colour"),
        RefinishCoat.Kind.Varnish => Lang.Word("Level.Refinish/Varnish", "varnish"),
        _ => Lang.Word("Level.Refinish/Plastic_Paint_In_Its_Colour", "plastic paint in its colour"),
    };

    /// <summary>The meter is never full while there are runs.</summary>
    void RefMeter(RefinishCoat coat) =>
        Dock.ui?.SetMeter(ToolKind.Of(Tool).Icon, refStage == "drip" ? 0.99f : MathF.Min(1, coat.Coverage(world.cam, Wanted) / Goal));

    public void TickRefinish(float dt)
    {
        AfterDirt();
        TickDrips(dt);
        if (CoatOf(refPart) is not { Full: false } coat)
            return;
        // A shortcut has waived the work.
        if (refPart!.refinished)
        {
            coat.SetFull();
            return;
        }

        TickCan(coat, dt);
        float wanted = !On ? 0 : refStage switch
        {
            "sand" => (level.Hands.toolHeld ? 0.3f : 1) * (0.55f + 0.45f * MathF.Sin(4.5f * Now)),
            "spray" => level.Hands.toolHeld ? -0.6f : -1,
            _ => 0,
        };
        refHint = Maths.MoveTowards(refHint, wanted, 5 * dt);
        coat.SetHint(refHint);
        if (On && (refMeasure -= dt) <= 0)
        {
            refMeasure = MeasureEvery;
            RefProgress(refPart, coat);
        }
        if (Now - refFlushAt > FlushEvery)
        {
            refFlushAt = Now;
            coat.Flush();
        }
    }

    void RefProgress(Part part, RefinishCoat coat)
    {
        RefMeter(coat);
        if (refStage == "drip")
        {
            AwaitDrips(part, coat);
            return;
        }

        float done = coat.Coverage(world.cam, Wanted);
        if (done > refBest + 0.01f)
            (refBest, refLastGain) = (done, Now);
        if (Math.Min((int)(4 * done / Goal), 3) is var quarter && quarter > refQuarter)
        {
            refQuarter = quarter;
            HapticUtility.Play(HapticCode.H2);
        }
        if (!StageComplete(refStage == "sand", done, stalled: Now - refLastGain, age: Now - refStageAt) && !OnlyHiddenLeft(coat))
            return;

        EndWork(part);
        if (refStage == "sand")
        {
            _ = EvenOut(part, coat);
        }
        else if (LiveDrips > 0)
        {
            refLastRub = Now;
            RefStage("drip", coat);
        }
        else
        {
            StartDry(part, coat);
        }
    }

    /// <summary>Whoever still rubs hasn't seen yet that the stage is over.</summary>
    void EndWork(Part part)
    {
        if (level.Hands.toolHeld)
        {
            level.Hands.EndStroke(level.Hands.g.Last);
            level.Hands.g.taker = Taker.CleanPart;
        }
        Cleaning.NoteDone(part);
    }

    /// <summary>A stage ends at once when all is done, and with less once the player has got no further for some seconds.</summary>
    public static bool StageComplete(bool sanding, float done, float stalled, float age) =>
        done >= 0.985f || (done >= (sanding ? SAND_DONE : COAT_DONE) && stalled > 1.5f)
        || (sanding ? done >= 0.6f && stalled > 2.5f : done >= 0.72f && stalled > 6 && age > 8);

    /// <summary>What faces the player from behind a bracket can't be reached, and the part can't leave the bench undone.</summary>
    bool OnlyHiddenLeft(RefinishCoat coat)
    {
        if (Now - MathF.Max(refLastGain, lookedBehindAt) < 2)
            return false;
        lookedBehindAt = Now;
        return RestIsHidden(coat);
    }

    bool RestIsHidden(RefinishCoat coat) => refBest > 0 && coat.Coverage(world.cam, Wanted, inSight: true) >= Goal;

    async TweenTask EvenOut(Part part, RefinishCoat coat)
    {
        refStage = "sanded";
        GameAudio.Play("sparkle", 1);
        await Raise(coat, 0.5f, seconds: 0.4f);
        if (!level.alive || level.RepairBench.benchPart != part)
            return;
        Dock.ToastMsg(Lang.T("Level.Refinish/Smooth_Now_The_New_Coat", "Smooth! Now the new coat"), 1300);
        await tw.Wait(0.5f);
        if (level.alive && level.RepairBench.benchPart == part && refStage == "sanded")
            RefStage("spray", coat);
    }

    /// <summary>Fades the whole coat up to a level.</summary>
    TweenTask Raise(RefinishCoat coat, float to, float seconds)
    {
        float raisedAt = float.NegativeInfinity;
        return tw.Run(seconds, Step, Ease.Linear);

        void Step(float k)
        {
            if (k < 1 && Now - raisedAt < FlushEvery)
                return;
            raisedAt = Now;
            coat.RaiseAll(to, k);
            coat.Flush();
        }
    }

    /// <summary>The stage points of a grid of n × n over the bench part that are still to be worked; later, the drips.</summary>
    public List<Vector2> RefinishScreenPoints(int n)
    {
        if (CoatOf(level.RepairBench.benchPart) is not { } coat || Cleaning.Audit.BenchPartScreen() is not var (centre, radius))
            return [];
        if (refStage == "drip")
            return [.. drips.Where(IsLive).Select(drip => world.Project(drip.Position))];
        return
        [
            .. from i in Enumerable.Range(0, n * n)
               let at = centre + 1.2f * radius * (2 * new Vector2(i % n, i / n) / (n - 1) - Vector2.One)
               where SprayPoint(coat, at) is { } point && coat.LevelAt(point.wp, point.wn) < Wanted
               select at,
        ];
    }

    /// <summary>Lets the bench part dry at once, for automatic players and hints.</summary>
    public void AutoRefinish()
    {
        if (level.RepairBench.benchPart is not { HasRefinish: true } part || CoatOf(part) is not { } coat || refStage == "dry")
            return;
        foreach (var drip in drips.Where(drip => drip.part == part))
            drip.Vanish();
        refPart = part;
        StartDry(part, coat);
    }
}
