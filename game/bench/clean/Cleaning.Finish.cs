namespace Velmora.Bench;

// The clean finish: the last specks go by themselves, and the part gleams.
public sealed partial class Cleaning
{
    /// <summary>The meter stops here while dirt is still measured.</summary>
    const float AlmostFull = 0.99f;

    const float FadeSeconds = 0.45f;

    /// <summary>Each step of the fade composes the whole layer anew, so it takes fewer steps than there are frames.</summary>
    const float FadeStep = 1 / 15f;

    static readonly Colour BurstColour = Colour.FromBytes(255, 246, 220), SparkColour = Colour.FromBytes(255, 246, 207);

    /// <summary>The layers whose finish has begun.</summary>
    readonly HashSet<Dirt> finishing = [];

    /// <summary>Milliseconds within which the next stroke follows while a hand rubs on.</summary>
    public const float RubsOnMs = 600;

    /// <summary>So long after the last dirt has come off, a hand that rubs on may be unaware of it. Who still drags then means something else.</summary>
    const float NoticesMs = 1200;

    double rubbedAt = float.NegativeInfinity, finishedAt = float.NegativeInfinity;

    /// <summary>Where on the stage the part lay that got clean last.</summary>
    Rect rubbedIn;

    public Action<Part>? onPartCleaned;

    /// <summary>The bench part has just got clean, and the hand hasn't noticed, be it that the device stands there again.</summary>
    public bool RubsOn => NothingToDo || (!level.Refinishing.On && Level.Now - rubbedAt < RubsOnMs);

    /// <summary>That hand has pressed there, be it that the part is gone by now.</summary>
    public bool RubsOnAt(Vector2 at, double t) => NothingToDo
        ? RimOf(level.RepairBench.benchPart!).Contains(at) : t - rubbedAt < RubsOnMs + BenchHands.StallMs && rubbedIn.Contains(at);

    /// <summary>The bench part is clean, sanded or sprayed, and what comes next is on its way.</summary>
    bool NothingToDo => Verdict.IsFull || level.Refinishing.GoesOnByItself;

    /// <summary>What was to be done to the bench part is done, and the hand may rub on.</summary>
    public void NoteDone(Part part)
    {
        rubbedIn = RimOf(part);
        rubbedAt = finishedAt = Level.Now;
    }

    /// <summary>A stroke on what is clean has ended. Who has paused since means what he presses.</summary>
    public void NoteRub()
    {
        // Until the device stands there, or the part's next tool waits, there is nothing else to be meant.
        if (!level.device.Active && !level.Refinishing.On)
            finishedAt = Level.Now;
        rubbedAt = StillUnaware(finishedAt);
    }

    /// <summary>That press came after the work had ended, and after the last stroke that the hand was still busy with.</summary>
    public bool IsAnew(double pressedAt) => pressedAt > finishedAt;

    /// <summary>The time to count as the last stroke's when a hand rubs on, though nothing has come off since.</summary>
    public static double StillUnaware(double since) => Math.Min(Level.Now, since + NoticesMs - RubsOnMs);

    /// <summary>Its last specks fade, and nothing is left to do.</summary>
    public bool Finishes(Part part) => DirtOf(part) is { } layer && finishing.Contains(layer);

    /// <summary>Where on the stage a hand that rubs the part may press.</summary>
    Rect RimOf(Part part)
    {
        const float Rim = 30;
        return level.StageRectOf(Level.WorldBounds(part)).Grown(Rim);
    }

    public void AutoCleanUp()
    {
        if (On)
            CleanUp(level.RepairBench.benchPart!);
    }

    public void CleanUp(Part part)
    {
        if (DirtOf(part) is not { } layer || !finishing.Add(layer))
            return;
        if (part == level.RepairBench.benchPart)
        {
            NoteDone(part);
            hud.MoveOn();
        }
        Shine.Sweep(part);
        ClearAway(part);
        // What is still to be refinished keeps its worn look until then.
        bool keepAge = part.HasRefinish;
        if (!keepAge)
            Shine.Restore(part, RestoreWhy.Clean, sweep: false, fx: true, 0.75f, null);
        Cheer(part);
        _ = FadeDirt(part, layer, keepAge);
    }

    /// <summary>The part was clean when the job was left.</summary>
    public void RecallClean(Part part)
    {
        WipeLayer(part);
        part.dirtClean = true;
    }

    /// <summary>Takes all dirt off at once, without a show.</summary>
    public void WipeLayer(Part part)
    {
        if (part.dirt == null)
            return;
        var layer = DirtOf(part);
        layer?.Finish(1);
        layer?.Update();
        ClearAway(part);
    }

    /// <summary>What goes with the dirt: the crumbs that are modelled, and the prints of other parts.</summary>
    void ClearAway(Part part)
    {
        if (DirtPlan.DirtPlanTask(level.plan, part)?.cleanHides is { } names)
        {
            foreach (var node in part.obj.Tree().Where(node => names.Contains(node.Name)))
                node.Active = false;
        }
        level.Marks.ClearMarks(part);
    }

    void Cheer(Part part)
    {
        bool onBench = part == level.RepairBench.benchPart;
        GameAudio.PlayCollection("sparkle", 1);
        if (onBench)
            HapticUtility.Play(HapticCode.H4);
        WorldFx.Burst(WorldFx.BoundsOf(part.obj).Centre, world.radius * (onBench ? 0.75f : 0.35f), BurstColour, big: false);
        WorldFx.Sparkle(part.obj.Position, SparkColour, onBench ? 16 : 6, world.radius * (onBench ? 0.8f : 0.2f));
    }

    async TweenTask FadeDirt(Part part, Dirt layer, bool keepAge)
    {
        var meter = part == level.RepairBench.benchPart ? Dock.ui : null;
        string label = MeterLabel;
        float shown = Verdict.ReadsFull(part, layer) ? 1 : MathF.Min(1 - ShownLeft(layer), AlmostFull);
        Verdict.Forget(part);
        var fadeWear = DeviceLook.WearFader(part.obj);
        var (left, fadedAt) = (1f, float.NegativeInfinity);
        await tw.Run(FadeSeconds, Fade, Ease.Linear);
        if (!level.alive)
            return;

        layer.Finish(1);
        layer.Update();
        if (!keepAge)
        {
            layer.DropHaze();
            DeviceLook.SetWear(part.obj, 0);
        }
        part.dirtClean = true;
        level.UpdateProgress();
        onPartCleaned?.Invoke(part);
        MoveOn(part, keepAge);

        void Fade(float k)
        {
            if (!level.alive)
                return;
            if (part == level.RepairBench.benchPart)
                meter?.SetMeter(label, Maths.Lerp(shown, 1, 1.4f * k));
            if (!keepAge)
                fadeWear(k);
            if (level.time - fadedAt < FadeStep)
                return;
            fadedAt = level.time;
            float remains = MathF.Exp(-6.75f * k * k);
            if (remains >= left)
                return;
            layer.Finish(1 - remains / left);
            left = remains;
        }
    }

    void MoveOn(Part part, bool keepAge)
    {
        if (part != level.RepairBench.benchPart)
        {
            level.UpdateProgress();
            level.Marks.Ghosts.RefreshGhosts();
            level.AfterChange();
            return;
        }
        hud.Headline(keepAge
            ? Lang.T("Clean/Clean_Now_For_A_New", "Clean! Now for a new finish") : Lang.T("Clean/Spotless", "Spotless! ✨"), 1.6f);
        Dock.ui?.ShowCleanTools(null, null, null);
        Dock.ui?.HideMeterIn(0.5f);
        level.RepairBench.NextBenchTask(part);
    }
}
