/*
 * Keeps the runs that form when the can lingers, and takes a covered part through drying to
 * finished. While spraying, MakeDrip adds runs to the shared list, which TickDrips advances in
 * each tick. In the "drip" stage the block's contacts go to RubDrips, while AwaitDrips polls until
 * no run is live or the player has stopped rubbing. Either way StartDry sets the stage to "dry"
 * and launches Dry, which fills the coat, steams it, swaps the grid for the full finish and moves
 * the bench on.
 */
namespace Velmora.Bench;

// Runs of paint, and how a coat dries.
public sealed partial class Refinishing
{
    public const int MAX_DRIPS = 4;

    /// <summary>Stage units from the block to a run that it still rubs.</summary>
    const float RubReach = 56;

    /// <summary>In radii of the device: wide enough to be found on a coat of its own colour.</summary>
    const float RunWidth = 0.05f;

    static readonly Colour Vapour = new(1, 0.97f, 0.9f);

    /// <summary>
    /// Holds runs of different parts, dried ones too, so users filter by part. An entry leaves when
    /// its Tick returns false, or when the whole job is disposed of.
    /// </summary>
    readonly List<Drip> drips = [];

    bool refDripTold;
    float refLastRub = -99;

    /// <summary>The runs on the part in hand that have not been rubbed away.</summary>
    public int LiveDrips
    {
        get
        {
            int live = 0;
            foreach (var drip in drips)
                live += IsLive(drip) ? 1 : 0;
            return live;
        }
    }

    bool IsLive(Drip drip) => drip.Live && drip.part == refPart;

    void MakeDrip(RefPt at, RefinishCoat coat)
    {
        // The part can't be null here: spraying is ticked only while refPart has a coat.
        drips.Add(new Drip(refPart!, at, coat, RunWidth * R, Eye.Up));
        GameAudio.Play("tick", 1, 0.8f);
        if (!refDripTold)
            Dock.ToastMsg(Lang.T("Level.Refinish/Oops_The_Paint_Ran_Keep", "Oops, it ran! Keep the can moving"), 2200);
        refDripTold = true;
    }

    void TickDrips(float dt)
    {
        // Goes backwards, so that a removal shifts only runs that have already been ticked.
        for (int i = drips.Count - 1; i >= 0; i--)
        {
            if (!drips[i].Tick(dt))
                drips.RemoveAt(i);
        }
    }

    bool ReachesRun(Vector2 tip) => drips.Exists(drip => IsReached(drip, tip));

    bool IsReached(Drip drip, Vector2 tip) => IsLive(drip) && Vector2.Distance(world.Project(drip.Bead), tip) <= RubReach;

    void RubDrips(RefinishCoat coat, Vector2 tip, float amount)
    {
        foreach (var drip in drips)
        {
            if (!IsReached(drip, tip))
                continue;
            refLastRub = Now;
            drip.Rub(5 * amount);
            if (drip.Live)
                continue;
            // Full strength and a cap of 1 bring the middle of the rubbed spot back to a full
            // coat, so flattening a run leaves no bare patch.
            coat.Stamp(drip.at.wp, drip.at.wn, drip.at.perWorld * R * SPRAY_R * 0.6f, amount: 1, cap: 1);
            WorldFx.SandDust(drip.Position, Eye.Right, 0.14f * R, coat.tint, 1);
            GameAudio.Play("tick", 1, 1.2f);
            if (LiveDrips == 0)
                Dock.ToastMsg(Lang.T("Level.Refinish/Smooth", "Smooth!"), 1000);
        }
    }

    /// <summary>Runs that nobody rubs dry in, stay for good, and count as a mistake.</summary>
    void AwaitDrips(Part part, RefinishCoat coat)
    {
        // With live runs it waits until both 7 seconds of the stage and 4 seconds since the last
        // rub have passed: a stage begun at 100 and last rubbed at 105 dries just after 109.
        bool spoilt = LiveDrips > 0;
        if (spoilt && (Now - refStageAt <= 7 || Now - refLastRub <= 4))
            return;
        EndWork(part);
        StartDry(part, coat);
        if (!spoilt)
            return;
        level.stats.mistakes++;
        Dock.ToastMsg(Lang.T("Level.Refinish/The_Runs_Dried_In_Keep", "The runs dried in: keep the can moving next time"), 2000);
    }

    void StartDry(Part part, RefinishCoat coat)
    {
        // This turns On false, which stops tools and measuring, and keeps ShowRefinish and
        // AutoRefinish from starting the part again.
        refStage = "dry";
        refPath.Clear();
        Dock.ui?.SetMeter(null, 0);
        GameAudio.Play("sparkle", 1);
        HapticUtility.Play(HapticCode.H4);
        Dock.ToastMsg(Lang.T("Level.Refinish/All_Covered_Let_It_Dry", "All covered! Let it dry..."), 1800);
        _ = Dry(part, coat);
    }

    async TweenTask Dry(Part part, RefinishCoat coat)
    {
        await Raise(coat, 1, seconds: 0.5f);
        // The level can end during any wait, so it is checked again before the part is touched.
        if (!level.alive)
            return;
        await tw.Run(1.6f, k => Steam(part, coat, k), Ease.InOutCubic);
        if (!level.alive)
            return;

        coat.SetFull();
        Cleaning.Shine.Restore(part, RestoreWhy.Repair, sweep: true, fx: true, 0.75f, () => DeviceLook.SetWear(part.obj, 0));
        (part.refinished, refStage) = (true, null);
        level.UpdateProgress();
        // A run that has dried in is there for all to see.
        if (!drips.Exists(drip => drip.part == part && drip.Live))
        {
            hud.Headline(coat.kind == RefinishCoat.Kind.Varnish
                ? Lang.T("Level.Refinish/The_Wood_Glows_Like_New", "The wood glows like new! ✨")
                : Lang.T("Level.Refinish/A_Brand_New_Finish", "A brand-new finish! ✨"), 1.6f);
        }
        HapticUtility.Play(HapticCode.H4);

        await tw.Wait(0.9f);
        if (!level.alive)
            return;
        // The player may have changed parts during the wait; then the bench must not be moved on.
        if (level.RepairBench.benchPart == part)
        {
            level.RepairBench.NextBenchTask(part);
            return;
        }
        level.Marks.Ghosts.RefreshGhosts();
        level.AfterChange();
    }

    /// <summary>The part had its new finish when the job was left.</summary>
    public void RecallRefinish(Part part)
    {
        CoatOf(part)?.SetFull();
        part.refinished = true;
    }

    void Steam(Part part, RefinishCoat coat, float dried)
    {
        coat.SetWet(1 - dried);
        foreach (var drip in drips)
        {
            if (drip.part == part)
                drip.Dry(dried);
        }
        if (!part.obj.ActiveInScene || Chance.Value >= 0.18f)
            return;
        var box = WorldFx.BoundsOf(part.obj);
        // The uneven vertical range favours the upper part: with centre 1 and extent 0.5, wisps
        // start between 0.9 and 1.4.
        var at = box.Centre + box.Extents * new Vector3(Chance.Between(-1, 1), Chance.Between(-0.2f, 0.8f), Chance.Between(-1, 1));
        WorldFx.Wisp(at, 0.12f * R, 2.2f, Vapour, 1.1f, 0.18f, 0.25f * R * Vector3.Up, 0.1f * R, 0.03f * R, 1.2f);
    }
}
