namespace Velmora.Bench;

// A move out of order is refused: the part shakes, and the one that is in the way is shown.
public sealed partial class Level
{
    const float DriverTipSeconds = 3.5f;

    /// <summary>The least share of a part that shows when it counts as seen.</summary>
    const float SeenShare = 0.45f;

    public static readonly PropertyId EmissiveId = "emissiveFactor", EmissiveFactorId = EmissiveId;
    public static readonly Colour Gold = new(1, 209 / 255f, 0.4f);
    public static bool FreeGuides;

    /// <summary>Told of each move: true for a slip.</summary>
    public Action<bool>? onMove;

    /// <summary>True while the job sheet calls for attention; no other help shows meanwhile.</summary>
    public Func<bool>? sheetNudging;

    /// <summary>The part that was last pointed at, and the job's time until which it comes out whichever way it is pulled.</summary>
    public Part? pointedPart;
    public float pointedUntil;

    /// <summary>Slips since a part last went in, for the job sheet.</summary>
    public int misses;

    int wrongRun;
    Part? whyNotPart;
    int whyNotCount;
    readonly Dictionary<Part, (Vector3 rest, int generation)> shaking = [];

    public bool GuidesOn => index == 0 || FreeGuides;

    public void TryRemove(Part part)
    {
        if (part.busy || !part.inDevice)
            return;
        if (Rebuilding)
        {
            // It is where it belongs, so the answer is what comes next.
            Guide(null, null);
            return;
        }
        if (Blockers(part) is not [var blocker, ..])
        {
            wrongRun = 0;
            _ = Remove(part);
            return;
        }

        if (++wrongRun > 4 && index > 4)
        {
            wrongRun = 0;
            if (Hints.HintPart() is { } next && VisibleNow(next, 10) < SeenShare)
                _ = TurnToFace(next, 0.8f, 0);
        }
        Slip();
        Resist(part, blocker);
    }

    /// <summary>The part shakes, and what must come out first is shown.</summary>
    void Resist(Part part, Part blocker)
    {
        GameAudio.Play("SFX_Plastic_Shake");
        HapticUtility.Play(HapticCode.E1);
        Shake(part);
        Guide(FreeOnWay(part) is [_, ..] free ? free : [blocker], first => WhyNot(first, outWay: true));
    }

    /// <summary>Counts a wrong move. Always false, for those who answer whether a move was made.</summary>
    public bool Slip()
    {
        stats.mistakes++;
        onMove?.Invoke(true);
        MissStreak();
        return false;
    }

    /// <summary>After a moment, points at the easiest to see of these parts, or without any at the next part of the job.</summary>
    public void Guide(List<Part>? targets, Action<Part>? told) =>
        _ = GuideTo(targets is [_, ..] ? EasiestToSee(targets) : Hints.HintPart(), told);

    async TweenTask GuideTo(Part? chosen, Action<Part>? told)
    {
        await tw.Wait(0.2f);
        if (!alive || lost || benchPart != null || (chosen ?? Hints.HintPart()) is not { obj.Alive: true } part)
            return;
        // The player may have gone on meanwhile, and what the hand aims at must not turn away.
        if (!ShowsEnough(part) && index > 0 && !HoldingSomething && time - flipAt > 0.8f)
            await (part is { inDevice: true, screw: false }
                ? TurnOutToCam(FaceOrder(part).directions[0], 0.6f, enough: 0.98f)
                : AutoTurnToFace(part, 0.6f));
        if (!alive || benchPart != null)
            return;
        told?.Invoke(part);
        if (!GuidesOn)
        {
            Hints.onDriverTip?.Invoke(part, DriverTipSeconds);
            return;
        }
        Cleaning.Shine.Sweep(part);
        FlashGold(part);
        Hints.onDriverTip?.Invoke(part, DriverTipSeconds);
        if (part is { inDevice: true, screw: false })
            PointPart(part, 5);
    }

    /// <summary>
    /// Asked of the part's own shape: the corners round a thin cord see nothing of it. A lid that shows only its edge doesn't count as
    /// seen. For a part that is to go back, its seat counts.
    /// </summary>
    public bool ShowsEnough(Part part)
    {
        const float Enough = 0.25f;
        if (!part.inDevice)
            return !Assembling || FitFacing(part);
        if (part.screw)
            return InView(part);
        if (EdgeOn(part))
            return false;
        var points = FaceSamples(part);
        return points.Count(point => PickPart(world.Project(point)) == part) >= Enough * points.Count;
    }

    /// <summary>From here the part looks far smaller than from its best side.</summary>
    bool EdgeOn(Part part)
    {
        const float FarSmaller = 0.35f;
        var toCamera = inner.DirectionToLocal(ToCamera(part.obj.Position)).Normalised;
        return OutlineArea(part, toCamera) < FarSmaller * OutlineArea(part, FaceOrder(part).directions[0]);
    }

    /// <summary>Another part must go in before this one: says which.</summary>
    void RefuseFit(Part part)
    {
        GameAudio.Play("error");
        HapticUtility.Play(HapticCode.H1);
        Slip();
        ShowFirstToFit(part, inWords: part.screw);
    }

    /// <summary>Without being asked for a move: nothing is counted as a mistake.</summary>
    void ShowFirstToFit(Part part, bool inWords)
    {
        // Where the plan alone sets the order, nothing is missing below.
        if ((FirstToFit(part) ?? MissingBelow(part).FirstOrDefault() ?? Hints.HintPart()) is not { } first)
            return;
        Guide([first], null);
        // Screws look alike, so pointing alone wouldn't tell what is wrong with this hole.
        WhyNot(first, outWay: false, inWords);
    }

    /// <summary>Answers a tap on a loose part of the rebuild: it rises a little towards its seat, or what must go in first is shown.</summary>
    async TweenTask ShowWayIn(Part part)
    {
        if (!CanInstall(part))
        {
            ShowFirstToFit(part, inWords: true);
            return;
        }
        hud.Headline(Lang.T("Lesson/DRAG_It_Back", "DRAG it back"), 1.8f);
        FlashGold(part);
        await FaceForFit(part);
        if (!alive || part is not { busy: false, inDevice: false } || InHand(part))
            return;
        part.busy = true;
        var rest = part.obj.Position;
        var way = SeatCentre(part) - PartCentre(part);
        await tw.Run(0.9f, k => part.obj.Position = rest + way * 0.3f * MathF.Sin(MathF.PI * k), Ease.Linear);
        part.busy = false;
    }

    public void PointPart(Part part, float seconds) => (pointedPart, pointedUntil) = (part, time + seconds);

    /// <summary>Shows the part that must be moved first, and names it.</summary>
    public void WhyNot(Part? first, bool outWay, bool inWords = false)
    {
        if (first == null || sheetNudging?.Invoke() == true)
            return;
        whyNotCount = first == whyNotPart ? whyNotCount + 1 : 1;
        whyNotPart = first;
        bool named = whyNotCount >= 3;
        hud.Headline(FirstWords(first, outWay), 1.8f);
        if (named && !inWords)
            return;

        Flash(first, Gold, 1, 1, 0.14f);
        Cleaning.Shine.SweepOver(first.obj, 1.6f, 40);
    }

    string FirstWords(Part first, bool outWay)
    {
        if (outWay && first.screw)
            return Lang.T("Bench/Screws_First", "Screws first");
        string name = Lang.Part(data.AssetKey, first.def.nameVi, first.def.name, NameCase.FirstLower, NameCase.FirstLower);
        return Wording.Capital(outWay ? Lang.T("Bench/First", "{[p0]} first", name) : Lang.T("Bench/First_2", "{[p0]} first", name));
    }

    public void FlashGold(Part part) => Flash(part, Gold, 1, 1, 0.35f);

    /// <summary>Pulses the part's glow, and the ghost of its hole when that shows.</summary>
    public void Flash(Part part, Colour colour, float seconds, int pulses, float strength) =>
        tw.Run(seconds, k => FlashAt(part, colour, k, pulses, strength), Ease.Linear);

    /// <summary>One moment of a flash; at 1 it is over.</summary>
    public void FlashAt(Part part, Colour colour, float k, int pulses, float strength)
    {
        float pulse = k < 1 ? MathF.Pow(MathF.Sin(MathF.PI * pulses * k), 2) : 0;
        Glow(part, colour, strength * (1 - 0.4f * k) * pulse);
        if (ghosts.TryGetValue(part, out var ghost) && ghost.node.Alive && (k >= 1 || HoleShown(part)))
            ghost.node.LocalScale = new Vector3(GhostScale(part) * (1 + 0.6f * pulse));
    }

    /// <summary>
    /// Two and a half swings across the screen that fade. A new shake takes over from the same rest, so parts never drift.
    /// </summary>
    public void Shake(Part part)
    {
        if (part.obj.IfAlive()?.Parent is not { } parent)
            return;
        var (rest, generation) = shaking.GetValueOrDefault(part, (part.obj.LocalPosition, 0));
        var mine = shaking[part] = (rest, generation + 1);
        float amplitude = 0.032f * world.radius;

        tw.Run(0.42f, k =>
        {
            if (!shaking.TryGetValue(part, out var newest) || newest != mine)
                return;
            if (k >= 1)
                shaking.Remove(part);
            if (!part.obj.Alive || part.obj.Parent != parent || InHand(part))
                return;
            float swing = MathF.Sin(5 * MathF.PI * k) * MathF.Pow(1 - k, 1.5f) * Smooth(k, 0, 0.15f);
            part.obj.LocalPosition = rest + parent.VectorToLocal(world.cam.Node.Right * swing * amplitude);
        }, Ease.Linear);
    }

    /// <summary>A sequence, a finger or the screwdriver is moving it.</summary>
    bool InHand(Part part) => part.busy || part == dragging || part == hold?.p || part == drv.pry?.p;

    /// <summary>Makes all of a part shine in a colour, without touching its materials; a strength of 0 ends that.</summary>
    public static void Glow(Part part, Colour colour, float strength)
    {
        foreach (var renderer in part.renderers)
        {
            if (strength > 0)
                renderer.Overrides.Set(EmissiveId, colour.Linear.Rgb * strength);
            else
                renderer.Overrides.Remove(EmissiveId);
        }
    }
}
