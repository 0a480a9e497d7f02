/*
 * Plays the finale on one clock, explodeT, from which the pose of the device, the camera and each
 * part is worked out anew in every tick. Explode lays the parts out, by a baked plan or by a
 * search, and returns a task; TickExplode then moves the clock on, and Play fires ExplodeSnap at
 * exSnapAt and End at exLen. End puts the device back, and Close resets the camera, frees the
 * input after a replay and resolves the task. A skip only sets a flag that makes the clock jump.
 * When the window changes, Refit plans again under the running clock.
 */
using System.Diagnostics;
using static System.FormattableString;
using static Velmora.Bench.ExplodeCurves;

namespace Velmora.Bench;

/// <summary>The mended device rises and turns, its parts fly out, hang, and come back, and it snaps together in a burst of light.</summary>
public sealed class ExplodedView(Level level) : Topic(level)
{
    const float EX_HOLD = 1.1f, EX_YAW = 10, EX_LIFT = 0.6f, EX_SQUASH = 0.96f, EX_SQUASH_T = 0.09f;
    const float SquashAt = EX_POP_AT - EX_SQUASH_T, KickSeconds = 0.56f;

    /// <summary>A developer's choice, over the remote one.</summary>
    public static bool? ExplodeFinaleSet;
    public static bool UseBakedFinale = true;

    /// <summary>Stands in for the finale block of every job's plan, for tuning one.</summary>
    public static LevelPlan.Finale? FinaleTest;

    /// <summary>From 0 up, the view's clock stops at this time.</summary>
    public static float ExplodeHoldAt = -1;

    readonly List<ExPart> exParts = [];
    List<Part> exGlow = [];
    TweenTask explodeDone = TweenTask.Done();
    Vector3 exPos0, exScale0;
    Bounds exBox;
    Vector2 stage;
    float exTableDist, exLastTick, exLastOutTink, exKickT = -1;
    int exTicks, exOutTinks;
    /// <summary>
    /// exBaking is on only within BakeFinale; it makes Plan pass over ready plans, search for
    /// longer and keep the result in exBaked.
    /// </summary>
    bool explodeSnapped, exBaking;
    FinalePlans.Plan? exBaked;
    Voice? winSeqSrc;

    /// <summary>
    /// Static choices would otherwise outlive the run that they were made for.
    /// </summary>
    static ExplodedView() => App.Stopped += () => (ExplodeFinaleSet, UseBakedFinale, FinaleTest, ExplodeHoldAt) = (null, true, null, -1);

    public static bool ExplodeFinale => ExplodeFinaleSet ?? RemoteValues.ExplodeFinaleOn;

    public ExplodeCurves Curves { get; private set; } = new();
    public IReadOnlyList<ExPart> Flying => exParts;
    public bool explodeOn { get; private set; }
    public bool explodeSkipped { get; private set; }
    public bool explodeReplay { get; private set; }
    public float explodeT { get; private set; }
    public string? exPlanHash { get; private set; }

    /// <summary>The last plan in one line.</summary>
    public string ExplodeInfo { get; private set; } = "";

    /// <summary>For pictures: the height of the burst, the middle of the hold, just after the snap, and now.</summary>
    public Vector4 ExplodeMarks =>
        new(Curves.exDmax + 0.465f, (Curves.exDmax + 0.6f + Curves.exBackAt) / 2, Curves.exSnapAt + 0.3f, explodeT);

    Finale Finale => level.Finale;

    /// <summary>The single sounds are for when their mix can't be had.</summary>
    bool Plain => winSeqSrc == null && !explodeSkipped;

    bool MayStart => level.alive && !Finale.ShowingOff && level.device is { Alive: true, ActiveInScene: true };

    public void Prepare()
    {
        exPlanHash = FinalePlans.FinaleHash(level);
        FinalePlans.Warm();
    }

    /// <param name="replay">Not the job's end: the view locks the input and hides the interface itself.</param>
    public TweenTask Explode(bool replay)
    {
        // A finished task, so that whoever waits goes on though nothing is shown.
        if (!level.device.Alive || !world.cam.Alive)
            return TweenTask.Done();
        var (device, from) = (level.device, level.device.Rotation);
        (explodeReplay, explodeSnapped, explodeSkipped, explodeT) = (replay, false, false, 0);
        (exTicks, exOutTinks, exLastTick, exLastOutTink) = (0, 0, -1, -1);
        // A replay can start from any turn, but the plan takes the device's present rotation as
        // the one to come to rest in. So that one is set for LayOut, and the starting one is put
        // back afterwards.
        if (replay)
            device.LocalRotation = Finale.FinishRotation;
        LayOut(from);
        device.Rotation = from;
        explodeOn = true;
        if (replay)
        {
            level.Lock.LockInput(this);
            Finale.HideUi(true);
        }
        return explodeDone = new TweenTask();
    }

    /// <summary>Plans one that isn't shown: else the first would wait until its code is compiled.</summary>
    public void Rehearse()
    {
        if (FinalePlans.For(level.data.key, exPlanHash) is not { } baked)
            return;
        var block = level.plan?.finale ?? new();
        var state = new ExplodeState(level, CurvesFrom(level.device.Rotation, block), block);
        state.Follow(baked);
        state.KeepOnStage();
    }

    /// <summary>For the stage as it is now, with the device whole and at rest.</summary>
    void LayOut(Quaternion from)
    {
        // The box and the place are measured before anything moves: ExplodeRest returns the device
        // to its place, and the burst is set by the box.
        var (watch, device, block) = (Stopwatch.StartNew(), level.device, FinaleTest ?? level.plan?.finale ?? new());
        (exPos0, exScale0, exBox, stage) = (device.LocalPosition, device.LocalScale, WorldFx.BoundsOf(device), new(world.w, world.h));
        Curves = CurvesFrom(from, block);

        var state = new ExplodeState(level, Curves, block);
        Plan(state, watch);
        state.KeepOnStage();
        TakeOver(state);
    }

    /// <summary>The window has changed: the view goes on as if it had begun there.</summary>
    void Refit()
    {
        // TakeOver draws new axes at random, and hanging parts would jump to another tilt. The old
        // ones are saved first, as ExplodeRest empties the list.
        var wobbles = exParts.ToDictionary(e => e.p, e => e.axis);
        ExplodeRest();
        level.View.Layout();
        LayOut(Curves.exFromWorld);
        exParts.ForEach(e => e.axis = wobbles.GetValueOrDefault(e.p, e.axis));
    }

    ExplodeCurves CurvesFrom(Quaternion from, LevelPlan.Finale block)
    {
        var (device, eye) = (level.device, world.cam.Node);
        return new ExplodeCurves
        {
            exYaw = block.yaw ?? EX_YAW,
            exTurn = block.turn ?? 360,
            exHold = MathF.Max(0.2f, block.hold ?? EX_HOLD),
            exLift = Finale.DevR * (block.lift ?? EX_LIFT),
            exFromWorld = from,
            exRestWorld = device.Rotation,
            exPosW0 = device.Position,
            exFov0 = world.cam.FieldOfView,
            exCamRight = eye.Right,
            exCamUp = eye.Up,
            exToCam = -eye.Forward,
        };
    }

    void Plan(ExplodeState state, Stopwatch watch)
    {
        var (key, ending) = (level.data.key, explodeReplay ? " (replay)" : "");
        exPlanHash ??= FinalePlans.FinaleHash(level);
        // Ready plans are passed over for baking and for a test block, and then there is no
        // warning that one is missing.
        bool wanted = UseBakedFinale && !exBaking && FinaleTest == null;
        if (wanted && FinalePlans.For(key, exPlanHash) is { } baked)
        {
            state.Follow(baked);
            double ms = watch.Elapsed.TotalMilliseconds;
            ExplodeInfo = Invariant($"{state.list.Count} parts, baked plan, desk lift {baked.table:0.00} R, planned in {ms:0.00} ms");
            if (explodeReplay)
                Log.Info($"[explode] {key}: {ExplodeInfo}{ending}");
            return;
        }

        if (wanted && (TestPack.Active || !IFlow.Now.Booted || level.index < FinalePlans.Levels))
            Log.Warn($"[explode] {key}: no baked finale plan for this device and plan (workshop/make stale), planned at runtime");
        state.Solve(watch, exBaking);
        exBaked = exBaking ? state.ToPlan(exPlanHash) : null;
        ExplodeInfo = state.Summary(watch.Elapsed.TotalMilliseconds);
        Log.Info($"[explode] {key}: {ExplodeInfo}, {state.Details()}{ending}");
    }

    void TakeOver(ExplodeState state)
    {
        (exGlow, exTableDist) = ([.. state.Largest], state.Distance);
        exParts.Clear();
        exParts.AddRange(state.list);
        foreach (var (index, e) in exParts.Index())
        {
            // A random direction of length 1: at a height of 0.6 the circle round the axis has a
            // radius of 0.8.
            var (sin, cos) = MathF.SinCos(MathF.Tau * Chance.Value);
            float height = Chance.Between(-1, 1);
            e.axis = new Vector3(new Vector2(cos, sin) * MathF.Sqrt(1 - height * height), height);
            e.phase = index * 1.7f;
            // Measured from the part's own place, for PosePart turns the part about this point and
            // not about its origin.
            e.pivotRel = (e.Swings ? e.hingePivot : level.inner.PointToLocal(e.bounds.Centre)) - e.p.obj.LocalPosition;
        }
    }

    /// <summary>Plans the view with time to spare, for the workshop. Nothing is played.</summary>
    public FinalePlans.Plan? BakeFinale()
    {
        if (!MayStart)
            return null;
        (exBaked, exBaking) = (null, true);
        try
        {
            Explode(replay: true);
        }
        finally
        {
            // Also after a fault, or later views would be planned at the baking's length.
            exBaking = false;
        }
        // No tick has posed anything and Explode has put the rotation back, so emptying the list
        // does in place of ExplodeRest.
        exParts.Clear();
        Close();
        return exBaked;
    }

    /// <summary>Plays the view once more, for a developer; false while the job is in no state for that.</summary>
    public bool ReplayExplode()
    {
        if (!MayStart || level.phase == Phase.Style || level.Carrying.dragging != null || level.Unscrewing.hold != null
            || level.RepairBench.benchPart != null
            || level.AnyBusy)
            return false;
        Explode(replay: true);
        return true;
    }

    public void SkipExplode()
    {
        // Deaf for the first 0.15 s. From then on the flag is enough: the next Play sets the clock
        // to exLen at least and ends the view in that tick.
        if (!explodeOn || explodeSkipped || explodeT < 0.15f)
            return;
        explodeSkipped = true;
        StopWinSeq();
        Log.Info(Invariant($"[explode] {level.data.key}: skipped at {explodeT:0.00} s"));
    }

    public void TickExplode(float dt)
    {
        // The kick lasts 0.56 s from the snap and may go on after the view has closed.
        TickKick(dt);
        if (!explodeOn)
            return;
        // There is no device to put back, but the waiting task and the lock still have to be
        // released.
        if (!level.device.Alive)
        {
            Close();
            return;
        }

        try
        {
            Play(dt);
        }
        catch (Exception fault)
        {
            // The interface is hidden and the watchdog looks away, so nobody else would give the bench back.
            Log.Error($"[explode] {level.data.key}: the view ends early", fault);
            End();
        }
    }

    void Play(float dt)
    {
        if (stage != new Vector2(world.w, world.h))
            Refit();
        float before = explodeT;
        // A hold stops the clock but never turns it back: at 1.0 with a hold of 0.5 it stays at
        // 1.0.
        explodeT = ExplodeHoldAt >= 0 ? MathF.Max(before, MathF.Min(before + dt, ExplodeHoldAt)) : before + dt;
        if (explodeSkipped)
            explodeT = MathF.Max(explodeT, Curves.exLen);
        else
            Sound(before, explodeT);
        PoseDevice(explodeT);
        foreach (var e in exParts)
            PosePart(e, explodeT);

        // Ahead of the end, so that one long tick past both still gives the burst.
        if (!explodeSnapped && explodeT >= Curves.exSnapAt)
            ExplodeSnap();
        if (explodeT >= Curves.exLen)
            End();
    }

    void End()
    {
        try
        {
            ExplodeRest();
        }
        finally
        {
            Close();
        }
    }

    void TickKick(float dt)
    {
        if (exKickT < 0)
            return;
        exKickT += dt;
        // Up to 0.14 in 0.06 s, then down by a square: 0.035 at 0.31 s and 0 at 0.56 s, which is
        // KickSeconds.
        float fading = Maths.Clamp01(1 - (exKickT - 0.06f) * 2);
        LookPost.Kick = 0.14f * (exKickT < 0.06f ? exKickT / 0.06f : fading * fading);
        if (exKickT > KickSeconds)
            exKickT = -1;
    }

    void Sound(float before, float now)
    {
        // The mix is started first, because Plain depends on whether it could be had; the swell
        // stands in for it.
        if (before <= 0 && now > 0 && !StartWinSeq())
            GameAudio.Play("fin_swell", 1, 1);
        if (Plain && Crosses(SquashAt))
            GameAudio.Play("fin_tink", 1, 0.7f);
        if (Plain && Crosses(EX_POP_AT))
            GameAudio.Play("fin_burst", 1, 1);
        if (Crosses(EX_POP_AT))
            HapticUtility.Play(HapticCode.H2);
        if (Plain && Crosses(Curves.exBackAt))
            GameAudio.Play("fin_gather", 1, 1);

        // True in just one tick for each moment, however long the tick is, as now becomes the next
        // before.
        bool Crosses(float moment) => before < moment && now >= moment;
    }

    void PoseDevice(float t)
    {
        var (rotation, position, _) = Curves.ExPose(t);
        // From 0 to 1 in the 0.09 s up to the pop, and back to 0 in the 0.08 s after it. Halfway
        // in, the square makes it 0.25 and the scale 0.99.
        float squash = t < EX_POP_AT ? Maths.Clamp01((t - SquashAt) / EX_SQUASH_T) : 1 - Maths.Clamp01((t - EX_POP_AT) / 0.08f);
        (level.device.Rotation, level.device.Position) = (rotation, position + Curves.exToCam * Curves.Nearer(t));
        level.device.LocalScale = exScale0 * float.Lerp(1, EX_SQUASH, squash * squash);
        world.cam.FieldOfView = Curves.Lens(t, exTableDist);
    }

    void PosePart(ExPart e, float t)
    {
        float k = Curves.ExK(e.delay, e.clickAt, e.clickLen, t);
        // Fades the sway in over 0.3 s, from 0.6 s after the longest delay, and out over 0.15 s
        // from the start of the way back, so that parts come home straight.
        float hanging = Maths.Clamp01((t - 0.6f - Curves.exDmax) / 0.3f) * (1 - Maths.Clamp01((t - Curves.exBackAt) / 0.15f));
        // k can pass 1 when a flight overshoots, and the clamp keeps hinges and screws from
        // turning further. Other parts sway only if they have no click at the end.
        var turn = e.Swings ? Maths.AngleAxis(Maths.Clamp01(k) * e.hingeDeg, e.hingeAxis)
            : e.screw ? Maths.AngleAxis(-360 * Maths.Clamp01(k), e.p.outDir.LengthSquared() > 0.5f ? e.p.outDir : Vector3.Up)
            : e.clickAt < 0 ? Maths.AngleAxis(hanging * 3 * MathF.Sin(1.6f * (t - EX_POP_AT) + e.phase), e.axis)
            : Quaternion.Identity;
        // The two pivot terms hold the pivot still: if a quarter turn takes (1, 0) to (0, 1), the
        // shift is (1, -1) and the point is back at (1, 0).
        e.Displace(k * e.slot + e.pivotRel - turn * e.pivotRel, turn);

        if (t < Curves.exBackAt && k > 0.06f && !e.left)
            Left(e);
        else if (t >= Curves.exBackAt && k <= 0 && !e.home)
            CameHome(e);
    }

    void Left(ExPart e)
    {
        // Set ahead of the limits, so a part that stays silent doesn't ask again in the next tick.
        e.left = true;
        if (!Plain || exOutTinks >= 9 || explodeT - exLastOutTink < 0.045f)
            return;
        (exOutTinks, exLastOutTink) = (exOutTinks + 1, explodeT);
        GameAudio.Play("fin_tink", GameAudio.Between(0.16f, 0.22f) / 0.22f, GameAudio.Between(0.85f, 1.25f));
    }

    void CameHome(ExPart e)
    {
        e.home = true;
        // At most 14 ticks, 0.03 s apart, and none for screws that come home with the rest. The
        // number below climbs from 0.935 to 1.39.
        if (!Plain || exTicks >= 14 || explodeT - exLastTick < 0.03f || e is { screw: true, clickAt: < 0 })
            return;
        exLastTick = explodeT;
        GameAudio.Play("fin_tink", 1, 0.9f + 0.035f * ++exTicks);
    }

    void ExplodeSnap()
    {
        explodeSnapped = true;
        exParts.ForEach(e => e.PartHome());
        // Also heard after a skip, since StopWinSeq has cleared the source.
        if (winSeqSrc == null)
            GameAudio.Play("fin_lock", 1, 1);
        HapticUtility.Play(HapticCode.H3);
        if (Finale.brandNewHeld || explodeReplay)
            Finale.ReleaseBrandNew();
        Finale.SweepOver(level.device, 0.7f);

        // The burst breaks out from behind the device, and the halo is faint, or they would hide it in its finest moment.
        var (middle, radius) = (exBox.Centre, Finale.DevR);
        WorldFx.Burst(middle, MathF.Max(exBox.Size.X, exBox.Size.Z) * 0.55f + 0.15f * radius, new Colour(1, 0.95f, 0.82f), big: false, behind: true);
        WorldFx.Halo(middle, 2.2f * radius, new Colour(1, 0.97f, 0.9f), 0.45f, 0.3f, 0.04f);
        WorldFx.Sparkle(middle, new Colour(1, 0.93f, 0.7f), 14, 0.9f * radius);
        foreach (var part in exGlow.Where(part => part.obj.Alive))
            Finale.GlowPulse(part, Colour.White, 0.45f, 1, 0.05f);
        exKickT = 0;
    }

    void ExplodeRest()
    {
        exParts.ForEach(e => e.PartHome());
        exParts.Clear();
        if (level.device.Alive)
            (level.device.Rotation, level.device.LocalScale, level.device.LocalPosition) = (Curves.exRestWorld, exScale0, exPos0);
    }

    /// <summary>However the view ends, whoever waits for it goes on.</summary>
    void Close()
    {
        explodeOn = false;
        world.cam.FieldOfView = world.Lens;
        if (explodeReplay)
        {
            level.Lock.Unlock(this);
            Finale.HideUi(false);
        }
        // Last, so that whoever waits finds the view off and the input free.
        explodeDone.Resolve();
    }

    bool StartWinSeq()
    {
        // The mix is made from this run's times, so it needs the finished layout.
        winSeqSrc = GameAudio.PlayOwnClip(WinMix.MixWinSeq(Curves, exParts.Count, level.data.key), WinMix.Name);
        return winSeqSrc != null;
    }

    void StopWinSeq()
    {
        WinMix.Stop(winSeqSrc);
        winSeqSrc = null;
    }

    public void DisposeExplode()
    {
        (exKickT, LookPost.Kick) = (-1, 0);
        StopWinSeq();
        // End also resolves the task, so nobody goes on waiting for a view that is gone.
        if (explodeOn)
            End();
    }
}
