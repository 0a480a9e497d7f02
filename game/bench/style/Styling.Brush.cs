using System.Diagnostics;

namespace Velmora.Bench;

using Ask = Economy.Ask;

// From the brush's way over the stage to stamps on the coat, and when the paint may be called done.
public sealed partial class Styling
{
    const float PAINT_DONE_AT = 0.97f, PAINT_MIN_TRAVEL = 1000;
    const float LongAgo = -99;

    const string PaintSign = "🎨";

    static readonly List<RayHit> NoHits = [];

    /// <summary>Seconds for which the brush has moved; the best coverage so far, and after how many of them it was reached.</summary>
    float paintSeconds, paintBest, paintBestAt;

    /// <summary>The card says that most of the paint has another colour than the one asked for; the stamp after which that was found.</summary>
    bool paintIsOff;
    int paintJudgedAt;

    /// <summary>Quarters of the coat that the hand has been told of.</summary>
    int paintQuarter;
    bool paintSpotsShown, paintNoSamplesTold;
    float paintSwishAt = LongAgo, paintSideTipAt = LongAgo, paintMeasureT;

    /// <summary>Stage units since the speed was last measured. A quick mouse makes several moves in a frame.</summary>
    float paintSwishWay;
    Vector2 paintLastXY, paintP0, paintP1;

    /// <summary>Where the stroke last covered anything, what of the stage the brush has crossed since it last rested, and how far away that is.</summary>
    Vector2? paintedAt;
    Rect? brushedArea;
    float? brushDistance;

    /// <summary>Stage units that the stroke has gone over what takes no paint, as long as it hasn't met anything that does.</summary>
    float astray;

    /// <summary>Whoever brushed elsewhere has heard what takes the paint.</summary>
    bool saidWhere;
    long paintCpuBrush, paintCpuUpdate;
    int paintCpuFrames;

    /// <summary>The moves of the brush on this part.</summary>
    public int paintStrokes { get; private set; }

    /// <summary>Stage units brushed.</summary>
    public float paintTravel { get; private set; }
    public float paintLastStrokeAt { get; private set; } = LongAgo;

    /// <summary>Enough is painted, in whatever colour, for the rest to be filled.</summary>
    public bool paintCanDone { get; private set; }
    public bool paintHasP { get; private set; }

    /// <summary>Stage units a second of the paint brush.</summary>
    public float paintSwishSpeed { get; private set; }

    /// <summary>The style part's coat while it takes paint.</summary>
    internal PaintCoat? WetCoat => level.phase == Phase.Style && !coatFinishing && stylePart?.style.coat is { done: false } coat ? coat : null;

    Colour PickedColour => Colour.Hex(PAINTS[Math.Max(paintPick, 0)].hex);

    /// <summary>The brush is out, with paint on it.</summary>
    public bool PaintLoaded() => styleTab == PaintTab && paintPick >= 0 && WetCoat != null;

    public string PaintBrushTip(Part p) => p.style.coat?.part != null
        ? Lang.T("Paint/Brush_It_All_Over_The", "Brush it all over the {[p0]}", PaintedName(p))
        : Lang.T("Paint/Brush_It_Onto_The", "Brush it onto the {[p0]}", FaceWord(p.style.paintFace));

    /// <summary>The coat may go over several parts.</summary>
    public bool TakesPaint(Part part) => WetCoat is { } coat && part.renderers.Exists(coat.Mine);

    /// <summary>On or just beside what takes paint, or on a screw, a dial or a cord that has it round much of itself.</summary>
    public bool LiesAmidWork(Vector2 at)
    {
        const int Ways = 16, Much = 5;
        const float Near = 45, Far = 95;
        return level.Picking.OnOrNear(TakesPaint, at) || (level.Picking.PickPart(at) != null
            && Enumerable.Range(0, Ways).Select(i => level.View.zoom * Maths.Direction(i * MathF.Tau / Ways)).Count(way => Takes(Near * way) || Takes(Far * way)) >= Much);

        bool Takes(Vector2 aside) => level.Picking.PickPart(at + aside) is { } part && TakesPaint(part);
    }

    public void BeginStroke()
    {
        stylePart?.style.coat?.Lift();
        (paintHasP, paintedAt, brushDistance, astray) = (false, null, null, 0);
    }

    /// <summary>The brush's tip has moved here. The stamps follow a curve from the middle of one move to the middle of the next.</summary>
    public void PaintPath(float x, float y)
    {
        var next = new Vector2(x, y);
        if (!paintHasP)
        {
            (paintP0, paintP1, paintHasP) = (next, next, true);
            level.Cleaning.ScrubAt(x, y, place: true, streak: false);
            return;
        }
        if (Vector2.DistanceSquared(next, paintP1) < 1)
            return;
        StampAlong((paintP0 + paintP1) / 2, paintP1, (paintP1 + next) / 2, most: 10);
        (paintP0, paintP1) = (paintP1, next);
    }

    /// <summary>Paints the last half move.</summary>
    public void PaintFlush()
    {
        var from = (paintP0 + paintP1) / 2;
        if (paintHasP && Vector2.DistanceSquared(from, paintP1) >= 1)
            StampAlong(from, (from + paintP1) / 2, paintP1, most: 6);
        paintHasP = false;
    }

    /// <param name="streak">False for a touch's first stamp.</param>
    /// <param name="place">It is the last stamp of a move.</param>
    public void PaintAt(float x, float y, bool streak, bool place)
    {
        // The brush's tip is held a little above the paint, in radii of the device.
        const float Hover = 0.035f;
        if (!PaintLoaded() || stylePart is not { style.coat: { } coat } p)
            return;
        var at = new Vector2(x, y);
        var hit = SurfaceAt(at);
        if (!streak && coat.part != null && PaintCoat.Paint3D && !coat.Mine(RendererOf(hit)))
            SnapOnto(coat, ref at, ref hit);
        var normal = hit is { } met ? level.NormalToCamera(met) : Vector3.Up;
        if (hit != null)
            level.Cleaning.Pose.ToolAt(at, hit.Value.Point + normal * Hover * world.radius);
        else
            level.Cleaning.Pose.ToolOn(at.X, at.Y, level.inner, NoHits);
        float moved = place ? NoteMove(at) : 0;

        long began = Stopwatch.GetTimestamp();
        PaintCoat.HeadAcrossWorld = level.Cleaning.Tools.paintT is { } rig ? (rig.tuft.IfAlive() ?? rig.inner).Right : null;
        PaintCoat.HeadHalfWorld = world.Wide ? level.Cleaning.Pose.PaintHeadHalf : 0;
        string word = coat.Brush(world.RayAt(at.X, at.Y), RendererOf(hit), hit?.Point ?? default, normal, hit != null, streak);
        if (PaintCoat.Paint3D)
            word = Covers(coat, at, hit) && word != "new" ? "paint" : word;
        paintCpuBrush += Stopwatch.GetTimestamp() - began;
        astray = word != "no" ? float.NegativeInfinity : hit != null ? astray + moved : astray;
        if (word == "no" || hit == null)
            return;

        paintTravel += moved;
        PaintSwish(at);
        if (Chance.Value < (word == "new" ? 0.2f : 0.04f))
            WorldFx.Sparkle(hit.Value.Point, PickedColour, 1, 0.1f * world.radius);
        if (coat.part != null || p.style.paintFace == null || coat.StrokeSide == p.style.paintFace || level.time - paintSideTipAt <= 5)
            return;
        paintSideTipAt = level.time;
        Refuse(Lang.T("Paint/They_Asked_For_The", "They asked for the {[p0]}", FaceWord(p.style.paintFace)), 1800);
    }

    /// <summary>
    /// Whoever brushes what takes no paint hears what does: the first time in any case, and then while there is work on this side. Otherwise it is a turn.
    /// </summary>
    public void BrushedAstray()
    {
        const float Again = 8;
        if (!PaintLoaded() || Told || stylePart is not { } p || level.time - paintSideTipAt < Again || (saidWhere && !WantsPaintHere))
            return;
        (paintSideTipAt, saidWhere) = (level.time, true);
        Refuse(p.style.coat?.part == null || SharesPaint(p).Count > 1 ? PaintBrushTip(p)
            : Lang.T("Paint/Goes_Only_On_The", "Paint goes only on the {[p0]}", PaintedName(p)), 2800);
    }

    /// <summary>The brush has come on by so much that it covers something new.</summary>
    bool Covers(PaintCoat coat, Vector2 at, RayHit? hit)
    {
        const float Apart = 12;
        if (paintedAt is { } last && Vector2.Distance(last, at) < Apart)
            return false;
        (paintedAt, brushedArea) = (at, brushedArea is { } so ? so.With(new Rect(at, Vector2.Zero)) : new Rect(at, Vector2.Zero));
        var (ray, eye) = (world.RayAt(at.X, at.Y), world.cam.Node);
        brushDistance = hit?.Distance ?? brushDistance ?? Vector3.Distance(ray.Origin, level.device.Position);
        return coat.Cover(ray, brushDistance.Value, eye.Right, eye.Up);
    }

    public void TickPaint(float dt)
    {
        // Bare places are marked less plainly while the brush is at work.
        const float MarksWhileBrushing = 0.6f, MeasureEvery = 0.2f;
        long began = Stopwatch.GetTimestamp();
        WetCoat?.BareMarks = paintPick < 0 || paintCanDone ? 0 : level.Hands.toolHeld ? MarksWhileBrushing : 1;
        foreach (var part in level.parts)
            part.style.coat?.Update(dt);
        if (level.phase != Phase.Style)
            return;
        Sticking.TickLight();
        if (stylePart is { style.coat: not null, style.painted: false })
        {
            paintCpuUpdate += Stopwatch.GetTimestamp() - began;
            paintCpuFrames += paintStrokes > 0 ? 1 : 0;
        }
        TickRest();
        paintMeasureT -= dt;
        if (paintMeasureT > 0)
            return;
        paintMeasureT = MeasureEvery;
        PaintTick();
    }

    /// <summary>Specks are forgiven when the brush is lifted.</summary>
    public void PaintLiftFinish()
    {
        const float WellAstray = 40;
        if (astray > WellAstray)
            BrushedAstray();
        // It is asked again whenever the hand has rested.
        astray = 0;
        if (!PaintLoaded() || paintStrokes == 0 || WetCoat is not { SampleCount: > 0 } coat)
            return;
        if (PaintCoat.Paint3D)
        {
            coat.AutoFill();
            CloseFlecks(coat);
        }
        if (coat.Filled || !OnlySpecksLeft(coat))
            return;
        FillSpecks(coat);
        PaintTick();
    }

    void FillSpecks(PaintCoat coat)
    {
        PickLeading(coat);
        coat.FillRest();
        coat.SetPen(paintPick);
    }

    /// <summary>What is filled by itself, and has no paint near it, gets the colour that most of the part has, and not that of a last line.</summary>
    static void PickLeading(PaintCoat coat)
    {
        if (coat.AskedColour().index is >= 0 and var leading)
            coat.SetPen(leading);
    }

    /// <summary>The card's button. Pressed before enough is painted, it leaves the coat as it is, and the customer has a word to say.</summary>
    public void PaintDone()
    {
        if (stylePart is not { style.painted: false } p || coatFinishing || !InStep)
            return;
        if (paintCanDone && p.style.coat is { } coat)
            PickLeading(coat);
        else if (p.style.paintWant)
            paintAsk = paintStrokes == 0 || p.style.coat == null ? Ask.Skipped : p.style.coat.Coverage() < 0.5f ? Ask.Little : Ask.Patchy;
        FinishPaint(p, fill: paintCanDone);
    }

    /// <summary>Shows what is bare, as to a player who has paused.</summary>
    public void ShowBare() => (paintSpotsShown, paintLastStrokeAt) = (false, 0);

    public void AutoFinishPaint()
    {
        if (stylePart is { style.coat: null, style.painted: false })
            PaintDone();
        else if (stylePart is { style.painted: false } p && !coatFinishing)
            FinishPaint(p, fill: true);
    }

    public static MeshRenderer? RendererOf(RayHit? hit) => hit?.Node.Get<MeshRenderer>();

    /// <summary>The card hides ordinary toasts, whose words it has itself; it can't say why something didn't work.</summary>
    public static void Refuse(string why, float ms) => Dock.toast?.Show(why, ms, overCard: true);

    void ResetBrushCounts()
    {
        (paintCanDone, paintQuarter, paintSpotsShown, saidWhere, brushedArea) = (false, 0, false, false, null);
        (paintSeconds, paintBest, paintBestAt, paintStrokes, paintTravel, soughtInVain, Told) = (0, 0, 0, 0, 0, 0, false);
    }

    void StampAlong(Vector2 from, Vector2 bend, Vector2 to, int most)
    {
        const float StampStep = 8;
        float steps = (Vector2.Distance(from, bend) + Vector2.Distance(bend, to)) / StampStep;
        int stamps = float.IsFinite(steps) ? (int)Maths.Clamp(MathF.Ceiling(steps), 1, most) : 1;
        for (int i = 1; i <= stamps; i++)
        {
            float t = i / (float)stamps;
            var at = Vector2.Lerp(Vector2.Lerp(from, bend, t), Vector2.Lerp(bend, to, t), t);
            level.Cleaning.ScrubAt(at.X, at.Y, place: i == stamps, streak: true);
        }
    }

    /// <summary>The brush passes through glass.</summary>
    RayHit? SurfaceAt(Vector2 at)
    {
        world.PickShared(at.X, at.Y, out var hits);
        return hits.First(level.inner, static (hit, inner) =>
            hit.Node.IsUnder(inner) && RendererOf(hit) is { Enabled: true } renderer && !PaintCoat.Clear(renderer.Material));
    }

    /// <summary>A touch that begins just beside the part lands on it.</summary>
    void SnapOnto(PaintCoat coat, ref Vector2 at, ref RayHit? hit)
    {
        for (int i = 0; i < 16; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8);
            var probe = at + (i < 8 ? 14 : 28) * new Vector2(cos, sin);
            if (SurfaceAt(probe) is not { } found || !coat.Mine(RendererOf(found)))
                continue;
            (at, hit) = (probe, found);
            return;
        }
    }

    /// <returns>The way since the last move, if that was only just made.</returns>
    float NoteMove(Vector2 at)
    {
        float seconds = level.time - paintLastStrokeAt;
        bool goesOn = seconds < 0.25f;
        float way = goesOn ? Vector2.Distance(at, paintLastXY) : 0;
        paintSeconds += goesOn ? seconds : 0;
        if (paintStrokes++ == 0)
            ShowStylePanel();
        (paintLastXY, paintLastStrokeAt, paintSpotsShown) = (at, level.time, false);
        paintSwishWay += way;
        if (seconds > 0)
            (paintSwishSpeed, paintSwishWay) = (float.Lerp(paintSwishSpeed, paintSwishWay / seconds, View.Closing(26, seconds)), 0);
        return way;
    }

    void PaintSwish(Vector2 tip)
    {
        const string Bed = "paint_bed";
        var (sounds, pace) = (level.Cleaning.Sounds, Maths.Clamp01(paintSwishSpeed / 900));
        float loudness = Maths.Lerp(0.3f, 0.7f, pace) / 0.7f;
        if (GameAudio.Has(Bed) && !Cleaning.OldCleanFeel && Strokes.Of("paint")?.Mode == StrokeKnobs.Kind.Flow)
        {
            sounds.Flow.StrokeFlow("paint", Bed, loudness, View.Smooth(paintSwishSpeed, 90, 950), tip);
        }
        else if (GameAudio.Has(Bed))
        {
            sounds.ToolBed(Bed, loudness);
        }
        else if (level.time - paintSwishAt >= Maths.Lerp(0.2f, 0.11f, pace))
        {
            paintSwishAt = level.time;
            GameAudio.Play("paint", Maths.Lerp(0.18f, 0.55f, pace) / 0.55f, Maths.Lerp(0.9f, 1.12f, pace) + Chance.Between(-0.03f, 0.03f));
        }
    }

    void PaintTick()
    {
        if (WetCoat is not { } coat)
            return;
        if (coat.SampleCount == 0 && !paintNoSamplesTold)
        {
            paintNoSamplesTold = true;
            Log.Warn($"[paint] {JobName}: the coat on {stylePart!.Id} has no sample points");
        }
        if (paintStrokes < LeastStrokes(coat))
        {
            ShowMeter(PaintShown(coat));
            return;
        }

        if (PaintCoat.Paint3D)
            coat.AutoFill();
        float covered = coat.Coverage();
        ShowMeter(PaintShown(coat));
        if (Math.Min((int)(covered / PAINT_DONE_AT * 4), 3) is var quarter && quarter > paintQuarter)
        {
            paintQuarter = quarter;
            HapticUtility.Play(HapticCode.H2);
        }
        coat.LastOfAll = Maths.InverseLerp(0.82f, 0.88f, covered);
        if (covered > paintBest + 0.01f)
            (paintBest, paintBestAt) = (covered, paintSeconds);
        AllowDone(Enough(coat));
        WatchBare(coat);
        if (paintStrokes == paintJudgedAt)
            return;
        paintJudgedAt = paintStrokes;
        if (IsOff(coat) != paintIsOff)
            ShowStylePanel();
    }

    static int LeastStrokes(PaintCoat coat) => coat.SampleCount == 0 ? 40 : 1;

    /// <summary>The meter's figure, however often its card is made anew: 100 % only when nothing is bare.</summary>
    static float PaintShown(PaintCoat coat)
    {
        float covered = coat.SampleCount == 0 ? 0 : coat.Coverage();
        return covered >= 0.995f ? 1 : MathF.Min(covered, 0.99f);
    }

    void ShowMeter(float share)
    {
        if (styleTab == PaintTab && Dock.ui is { StyleStepShown: true } ui)
            ui.SetMeter(PaintSign, share);
    }

    bool Enough(PaintCoat coat)
    {
        float covered = coat.Coverage();
        // On small keys everything is covered before the brush has gone far.
        float leastTravel = covered >= 1 || coat.Filled || !PaintCoat.Paint3D ? 0 : covered >= 0.99f ? 400 : PAINT_MIN_TRAVEL;
        return paintStrokes >= LeastStrokes(coat) && paintTravel >= leastTravel && OnlySpecksLeft(coat);
    }

    /// <summary>
    /// What one sees is the player's to paint. Larger gaps are forgiven only to who brushes on and on in vain, or looks for them on side after side.
    /// </summary>
    bool OnlySpecksLeft(PaintCoat coat)
    {
        const float InVain = 2.5f, LongInVain = 7.5f;
        // With more, whoever finds nothing bare on any side is sent on to the next more often.
        const int SidesInVain = 3;
        float covered = coat.Coverage();
        if (covered >= 1 || coat.part == null)
            return covered >= PAINT_DONE_AT;
        float fruitless = paintSeconds - paintBestAt;
        var (least, largest) = fruitless > LongInVain ? (0.7f, 1)
            : fruitless > InVain || soughtInVain >= SidesInVain ? (0.94f, 0.03f) : (PAINT_DONE_AT, 0.016f);
        return covered >= least && coat.BiggestGap() <= largest;
    }

    void AllowDone(bool allowed)
    {
        if (allowed == paintCanDone)
            return;
        paintCanDone = allowed;
        if (allowed)
        {
            Told = false;
            // When the words come, nothing bare is in view.
            if (WetCoat is { Filled: false } coat)
                FillSpecks(coat);
            GameAudio.Play("sparkle", 1);
            HapticUtility.Play(HapticCode.H3);
            WorldFx.Sparkle(WorldFx.BoundsOf(stylePart!.obj).Centre, PickedColour, 6, 0.5f * world.radius);
            if (stylePart.style.coat?.part != null)
                Dock.ToastMsg(Lang.T("Bench/All_Painted", "All painted! Tap Done to let it dry"), 2200);
            else if (stylePart.style.paintFace != null)
                Dock.ToastMsg(Lang.T("Paint/Looking_Good_Paint_More_If", "Looking good! Paint more if you like, then tap Done"), 2200);
        }
        ShowStylePanel();
    }

    void LogBrushTimes(Part p)
    {
        double toMsAFrame = 1000.0 / Stopwatch.Frequency / Math.Max(paintCpuFrames, 1);
        Log.Info($"[paint] job {level.index + 1} {p.Id}: {paintCpuFrames} frames painting; "
            + $"brush {paintCpuBrush * toMsAFrame:0.00} ms/frame, "
            + $"coat update + upload {paintCpuUpdate * toMsAFrame:0.00} ms/frame (3D {PaintCoat.Paint3D})");
    }
}
