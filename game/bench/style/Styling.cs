/*
 * Runs the step in which parts get the paint and stickers that the customer wishes for.
 * MarkStyleWishes and InitStyle turn the job's data into flags on the parts, and StyleStep opens
 * the phase on the first part with an unmet wish. The panel's callbacks then lead to PickColor,
 * FinishPaint or Sticking, and AfterStyleTask goes on to the next wish or ends the job. The shared
 * state is stylePart, styleTab, paintPick, coatFinishing and the painted and stuck flags, from
 * which the next wish is worked out anew after a task.
 */
using System.Diagnostics;

namespace Velmora.Bench;

using Ask = Economy.Ask;

/// <summary>Paint and stickers. This file holds the wishes and the step's road from part to part; docs/style.md has the map.</summary>
public sealed partial class Styling(Level level) : Topic(level)
{
    public Sticking Sticking { get; } = new(level);

    public const string PaintTab = "paint", StickerTab = "sticker";

    /// <summary>The one device that is always painted from the front.</summary>
    const string FrontPainted = "brickgame";

    /// <summary>Set by the flow.</summary>
    public static Action? OpenStickerShop, OpenPaintShop;

    /// <summary>
    /// Static fields outlive a Styling, so they go back to their defaults when the app stops;
    /// otherwise a bought palette or a shop callback of one run would reach into the next.
    /// </summary>
    static Styling() => App.Stopped += () =>
        (palette, paletteFrom, JobPaint, OpenStickerShop, OpenPaintShop, StyleDebug) = (BasePaints, 0, null, null, null, false);

    public static bool OldPaintFace => Switches.Has("-oldpaintface");
    public static bool OldStyleFrame => Switches.Has("-oldstyleframe");

    /// <summary>Places in the palette: the paint that the customer wants and the one that the player picked; -1 for none.</summary>
    public int paintWantIx { get; internal set; } = -1;
    /// <summary>
    /// An index into PAINTS. PickColor checks the range before it sets it, so other code has to
    /// test for -1 alone.
    /// </summary>
    public int paintPick { get; private set; } = -1;

    /// <summary>The wanted colour's name when the coat came out in another.</summary>
    public string wrongPaint { get; private set; } = "";
    public Ask paintAsk { get; private set; }
    public Ask stickerAsk { get; internal set; }

    /// <summary>
    /// Null until StyleStep finds a part with an unmet wish. After the last wish it keeps the last
    /// part, so InStep has to be asked as well.
    /// </summary>
    public Part? stylePart { get; private set; }

    /// <summary>"paint" or "sticker".</summary>
    public string styleTab { get; private set; } = PaintTab;
    /// <summary>
    /// True from FinishPaint until DryCoat has sealed the coat. Meanwhile PickColor and
    /// AutoTurnToDry do nothing.
    /// </summary>
    public bool coatFinishing { get; private set; }

    public bool StyleBusy =>
        coatFinishing || level.RepairBench.benchBusy || Sticking.StickerDragging || level.Lock.InputLocked || level.AnyBusy;

    public bool InStep => level.alive && level.phase == Phase.Style;
    public string JobName => $"job {level.index + 1} {level.data.key}";

    /// <summary>A part still awaits the player's brush.</summary>
    public bool PaintIsAsked => level.parts.Exists(NeedsPaint);

    List<Node> PartNodes => level.parts.ConvertAll(part => part.obj);

    /// <summary>
    /// Sets the flags that NeedsPaint and NeedsStickers read. A wish for a part that the level
    /// lacks is passed over.
    /// </summary>
    public void MarkStyleWishes()
    {
        foreach (var wish in level.data.game?.paint ?? [])
        {
            // The plan's part is written into the wish itself, so InitStyle, which looks the part
            // up by the same wish, finds the planned one if it runs afterwards.
            if (!string.IsNullOrEmpty(level.plan?.paintPart))
                wish.part = level.plan.paintPart;
            PartNamed(wish.part)?.style.paintWant = true;
        }
        foreach (var wish in level.data.game?.sticker ?? [])
            PartNamed(wish.part)?.style.stickerWant = true;
    }

    /// <summary>Reads what the customer asks for.</summary>
    public void InitStyle()
    {
        JobPaint = null;
        foreach (var wish in level.data.game?.paint ?? [])
        {
            if (PartNamed(wish.part) is not { } part)
                continue;
            // The plan's face goes first, then the front for the device painted from there, then
            // the wish's own, then "+y". ChoosePaintFace may replace it once there is a coat.
            part.style.paintFace = level.plan?.paintFace ?? (level.data.AssetKey == FrontPainted ? "-y" : wish.face ?? "+y");
            // There is one wanted colour for the job: with several paint wishes, the last whose
            // part is found decides.
            paintWantIx = WantedPaint(wish);
        }
        // Without StickerByPart, a wish for "+z" is turned into "-y"; other faces stay as asked,
        // and none means "+y".
        foreach (var wish in level.data.game?.sticker ?? [])
            PartNamed(wish.part)?.style.stickerFace = wish.face == "+z" && !Sticking.StickerByPart ? "-y" : wish.face ?? "+y";
        Sticking.stickerScale = Sticking.JobScale;
        numbered = PAINTS;
        // Dispose has to take this off again, or the event would hold on to Sticking after the
        // level.
        Cosmetics.Changed += Sticking.PacksChanged;
    }

    public void Dispose()
    {
        Cosmetics.Changed -= Sticking.PacksChanged;
        foreach (var part in level.parts)
            part.style.coat?.Dispose();
        Sticking.DisposeStickers();
    }

    /// <summary>
    /// The order matters: the coat is made, then the face is chosen from it, then the device turns
    /// to that face, and then the coat is refreshed in its new pose.
    /// </summary>
    public async TweenTask StyleStep()
    {
        level.phase = Phase.Style;
        level.Marks.Ghosts.RefreshGhosts();
        GameAudio.Play("sparkle", 1);
        stylePart = level.parts.Find(HasWish);
        var asks = level.parts.Where(part => part.style.paintWant || part.style.stickerWant)
            .Select(part =>
                $"{part.Id} paint {part.style.paintWant}/{part.style.painted} sticker {part.style.stickerWant}/{part.style.stuck}");
        Log.Info($"[style] {JobName}: style step on {stylePart?.Id ?? "none"}; asks: {string.Join(", ", asks)}");
        if (stylePart is not { } first)
        {
            // With no wish left there is nothing to show, and the job finishes at once.
            await level.Finish();
            return;
        }

        level.View.EndZoom();
        level.View.Layout();
        level.UpdateProgress();
        styleTab = TabOf(first);
        var watch = Stopwatch.StartNew();
        // Must come before ChoosePaintFace, which does nothing without a coat.
        if (NeedsPaint(first))
            MakeCoat(first);
        double made = watch.Elapsed.TotalMilliseconds;
        // In auto mode the device takes the clean view nearest to its recorded pose. That comes
        // before the face is chosen, as FacingSide depends on the pose.
        if (level is { autoMode: true, Moves.firstBackRot: { } back })
            level.device.LocalRotation = View.CleanViews.MinBy(view => Maths.Angle(view, back));
        ChoosePaintFace(first);
        StyleArt.PaintAhead(styleTab);
        // Not awaited: the sticker pictures are begun while the player may still be painting.
        if (level.parts.Find(NeedsStickers) is { } toStick)
            _ = StickerArt.BeginPainting(Sticking.StickerCard(toStick).Ids);
        // What stands well already isn't turned, and the coat and its card would fall into one frame.
        await tw.Wait(0.02f);
        await TurnToSide(WorkSide(first), 0.7f);

        watch.Restart();
        first.style.coat?.Refresh();
        double resampled = watch.Elapsed.TotalMilliseconds;
        ShowStylePanel();
        // The watch runs on since the restart, so the resampling is taken off to get the panel's
        // share: 12 ms in all with 5 ms of resampling leaves 7 ms.
        Log.Info($"[perf] job {level.index + 1} style step: coat made {made:0.0} ms ({PaintCoat.ProfText}), "
            + $"resample {resampled:0.0} ms, panel {watch.Elapsed.TotalMilliseconds - resampled:0.0} ms");
    }

    /// <summary>
    /// The panel is shown before the turn, so that it answers at once, and again after it, when the
    /// coat has been refreshed.
    /// </summary>
    public async TweenTask NextStylePart(Part p)
    {
        (stylePart, styleTab) = (p, TabOf(p));
        if (NeedsPaint(p))
        {
            MakeCoat(p);
            ResetBrushCounts();
            ChoosePaintFace(p);
        }
        ShowStylePanel();
        await TurnToSide(WorkSide(p), 0.6f);
        p.style.coat?.Refresh();
        // During the turn another part may have become the current one, whose panel must stay.
        if (stylePart == p)
            ShowStylePanel();
    }

    /// <summary>
    /// Called when a wish is met. It searches all parts from the start, so it needs no list of what
    /// is done.
    /// </summary>
    public void AfterStyleTask()
    {
        if (!InStep)
            return;
        if (level.parts.Find(HasWish) is not { } next)
        {
            Dock.ui?.HideAll();
            _ = EndJob();
        }
        else if (next == stylePart)
        {
            // A part with both wishes comes by here: once painted is true, NeedsPaint fails but
            // NeedsStickers holds, so the tab becomes "sticker" and the part turns to its sticker
            // side.
            styleTab = TabOf(next);
            if (!NeedsPaint(next))
                _ = TurnToSide(Sticking.StickerViewSide(next), 0.6f);
            ShowStylePanel();
        }
        else
        {
            Log.Info($"[style] {JobName}: {stylePart?.Id} done, on to {next.Id} ({TabOf(next)})");
            _ = NextStylePart(next);
        }
    }

    /// <summary>
    /// Builds the panel anew from the current state, so it can be called after any change. Outside
    /// the step, or with nothing left to style, it does nothing.
    /// </summary>
    public void ShowStylePanel()
    {
        if (stylePart is not { } p || !InStep || !level.StyleLeft || Dock.ui is not { } ui)
            return;
        styleTab = TabOf(p);
        var options = new StyleOptions
        {
            tab = styleTab,
            size = 2,
            paint = p.style.paintWant ? PaintCard(p) : null,
            sticker = p.style.stickerWant ? Sticking.StickerCard(p) : null,
        };
        // The scale comes in percent and is clamped: 300 would give 3 and is held at 2.5.
        ui.ShowStyle(options, new StyleCallbacks
        {
            PickColor = PickColor,
            PickSize = _ => GameAudio.Play("tap", 1),
            StickerScale = percent => Sticking.stickerScale = Math.Clamp(percent / 100, Sticking.SmallestScale, 2.5f),
            StickerStart = Sticking.StickerStart,
            StickerMove = Sticking.StickerMove,
            StickerEnd = Sticking.StickerEnd,
            PickPack = Sticking.PickPack,
            StickerDone = Sticking.StickerDone,
            PaintDone = PaintDone,
            BuyMore = BuyMore,
        });
        // The meter stands for a coat still being painted; for stickers or a finished coat it is
        // taken away.
        if (styleTab == PaintTab && p.style.coat is { done: false } coat)
            ui.SetMeter(PaintSign, PaintShown(coat));
        else
            ui.SetMeter(null, 0);
    }

    public void PickColor(int i)
    {
        if (stylePart is not { } p || !NeedsPaint(p) || coatFinishing || i < 0 || i >= PAINTS.Length || level.lost)
            return;
        // Has to be read before the pick is stored and the coat made, since both would make it
        // false.
        bool isFirst = paintPick < 0 || p.style.coat == null;
        (paintPick, Told) = (i, false);
        level.Memory.NoteChange();
        GameAudio.Play(PAINTS[i].fx.X > 0.5f ? "sparkle" : "tap", 1);
        // Does nothing if the part has its coat already, hence the LoadBrush below, which gives an
        // existing coat the new colour.
        MakeCoat(p);
        if (p.style.coat is { } coat)
        {
            LoadBrush(coat);
            if (isFirst && p.style.paintFace != null)
                Dock.ToastMsg(PaintBrushTip(p), 1800);
        }
        ShowStylePanel();
    }

    public void AutoPickColor(int index) => PickColor(index);

    /// <summary>A part that has nothing to paint stays without one.</summary>
    public void MakeCoat(Part p)
    {
        const int Tile = 256;
        // A part keeps its first coat, so calling this again changes nothing.
        if (p.style.coat != null || PaintRef(p) is not { Alive: true } reference)
            return;
        var (plan, face) = (level.plan, p.style.paintFace ?? "+y");
        var wishes = new PaintCoat.Wishes(
            Colour.TryParse(plan?.paintSameColor, out var own) ? own : null,
            plan?.paintMore?.Select(PartNamed).OfType<Part>().Where(more => more != p).Select(more => more.obj).ToList(),
            plan?.Lines.PaintSkip);
        bool widen = LevelPlan.Entry.PaintWiden(level.index, level.data.AssetKey, plan);
        p.style.coat = new PaintCoat(
            level.inner, reference, CoatHexes(), PartNodes, face, Tile, p.obj, widen, plan?.paintSameOnly == true, wishes);
        p.style.coat.NoDepth = plan?.paintNoDepth == true;
        p.style.coat.whole = level.data.paintWhole;
        if (plan?.paintOuterOnly == true)
        {
            // The constructor has sampled without this limit, so the coat is sampled again. A face
            // that is not among SIDES gives -1, which ChoosePaintFace takes as no limit.
            p.style.coat.sideOnly = Array.IndexOf(PaintCoat.SIDES, face);
            p.style.coat.Resample();
        }
        LoadBrush(p.style.coat);
    }

    /// <summary>The material whose colour the coat replaces.</summary>
    public Material? PaintRef(Part p)
    {
        var first = Dirt.MeshesOf(p.obj, p.def).FirstOrDefault()?.Material;
        var preferred = MaterialLike(HexOf(level.data.game?.paintMain)) ?? first;
        var main = PaintCoat.MainColour(level.inner, preferred, level.View.startQuat * level.inner.LocalRotation) ?? preferred;
        // The device's main colour serves only if this part shows it on something other than dirt.
        // If not, the part's first material is taken, and main only where there is none.
        bool partHasIt = main != null && p.obj.AllUnder<MeshRenderer>().Exists(shown =>
            !shown.Node.Name.Contains("(dirt)") && PaintCoat.IsDevice(shown.Material) && PaintCoat.SameColour(shown.Material!, main));
        return partHasIt ? main : first ?? main;
    }

    /// <param name="fill">Paints the rest of the part; otherwise it stays as it was brushed.</param>
    public void FinishPaint(Part p, bool fill)
    {
        if (p.style.coat is not { } coat)
        {
            // Without a coat there is nothing to dry, yet the wish must count as met, or the step
            // would come back to this part.
            PaintIsOver(p);
            return;
        }
        int laid = coat.AskedColour().index;
        // When the rest is filled and nothing has been laid, the pen's colour is what will cover
        // the part, so that one is judged.
        JudgeColour(p, fill && laid < 0 ? coat.pen : laid);
        bool show = fill || coat.anyPaint;
        // Set before the panel is shown and the drying starts; DryCoat clears it.
        coatFinishing = true;
        coat.shineFace = FacingSide();
        ShowStylePanel();
        if (show)
        {
            GameAudio.PlayCollection("sparkle", 1);
            WorldFx.Sparkle(level.device.Position, Colour.Hex(PAINTS[coat.pen].hex), 14, 0.8f * world.radius);
        }
        _ = DryCoat(p, coat, fill, show);
    }

    public void ShowStyleWish()
    {
        if (!PaintIsAsked)
        {
            hud.SetWant(level.parts.Exists(NeedsStickers), sticker: true, null);
            return;
        }
        // Before the style phase the wish shows without its colour.
        bool chosen = level.phase == Phase.Style && paintWantIx >= 0;
        hud.SetWant(true, sticker: false, chosen ? Colour.Hex(PAINTS[paintWantIx].hex) : null);
    }

    /// <summary>For the developers' shortcut: every wish counts as met, with nothing painted or stuck.</summary>
    public void GrantStyleWishes()
    {
        // Both asks must be settled before the loop, which sets the flags that they are read from.
        paintAsk = PaintIsAsked ? Ask.Right : paintAsk;
        stickerAsk = level.parts.Exists(NeedsStickers) ? Ask.Right : stickerAsk;
        foreach (var part in level.parts)
        {
            part.style.painted |= part.style.paintWant;
            part.style.stuck |= part.style.stickerWant;
        }
    }

    static bool NeedsPaint(Part part) => part.style.paintWant && !part.style.painted;

    public static bool NeedsStickers(Part part) => part.style.stickerWant && !part.style.stuck;

    static bool HasWish(Part part) => NeedsPaint(part) || NeedsStickers(part);

    /// <summary>
    /// Paint goes before stickers on the same part.
    /// </summary>
    static string TabOf(Part part) => NeedsPaint(part) ? PaintTab : StickerTab;

    Part? PartNamed(string? id) => level.byId.GetValueOrDefault(id ?? "");

    /// <summary>
    /// Null is allowed: TurnToSide then takes the first of SIDES.
    /// </summary>
    string? WorkSide(Part part) => NeedsPaint(part) ? part.style.paintFace : Sticking.StickerViewSide(part);

    void ChoosePaintFace(Part p)
    {
        // A coat limited to one side keeps its face, as does one without a part of its own.
        if (!NeedsPaint(p) || p.style.coat is not { part: not null, sideOnly: < 0 } coat)
            return;
        var (facing, fromFront) = (FacingSide(), level.data.AssetKey == FrontPainted);
        // The first that applies wins. With no face given, a broad enough side at 0.8 to the
        // camera is kept and saves a turn, while one at 0.6 is below FacesPlayer and gives way to
        // the biggest side.
        p.style.paintFace =
            level.plan?.paintFace is { Length: > 0 } planned ? planned
            : fromFront && !OldPaintFace ? "-y"
            : JobFace(p) is { Length: > 0 } asked ? asked
            : fromFront ? "-y"
            : SideToCam(facing) > FacesPlayer && coat.BroadEnough(facing) ? facing
            : coat.BiggestSide();
    }

    async TweenTask EndJob()
    {
        await tw.Wait(0.6f);
        // The level may have gone during the wait.
        if (level.alive)
            await level.Finish();
    }

    PaintOptions PaintCard(Part p) => new()
    {
        swatches = [.. PAINTS.Select((paint, i) => new Swatch(paint.css, paint.name)
        {
            fx = Maths.RoundEven(paint.fx.X),
            isAsked = paintWantIx >= 0 && MeetsWish(i),
        })],
        want = paintWantIx,
        wantName = WantColourName(),
        selected = paintPick,
        isOff = paintIsOff = IsOff(p.style.coat),
        done = p.style.painted,
        face = p.style.coat?.part != null ? PaintedName(p) : p.style.paintFace != null ? FaceWord(p.style.paintFace) : "",
        onePart = p.style.coat?.part != null,
        started = paintStrokes > 0,
        canDone = paintCanDone,
    };

    void BuyMore()
    {
        GameAudio.Play("tap", 1);
        if (styleTab == StickerTab)
            Sticking.packsSeen = OwnedPacks().Count;
        (styleTab == PaintTab ? OpenPaintShop : OpenStickerShop)?.Invoke();
    }

    void LoadBrush(PaintCoat coat)
    {
        // The colours go in before the pen, which is an index into them. With no pick, the pen is
        // left as it was.
        coat.SetColors(CoatHexes());
        coat.penFx = CoatFx();
        if (paintPick < 0)
            return;
        coat.SetPen(paintPick);
        coat.SetFx(PAINTS[paintPick].fx);
    }

    /// <summary>The device's material that comes nearest to a colour, if one comes near.</summary>
    Material? MaterialLike(int hex)
    {
        var materials = level.inner.AllUnder<MeshRenderer>().Select(PaintCoat.OneMat).OfType<Material>().Where(PaintCoat.IsDevice);
        return hex < 0 ? null : materials.Where(material => Gap(material) < 0.12f).MinBy(Gap);

        // The differences of the three channels are added up: 0.05, 0.04 and 0.02 make 0.11 and
        // come near enough, while three times 0.05 makes 0.15 and does not.
        float Gap(Material material) => Vector3.Sum(Vector3.Abs(material.GetColour(LookIds.BaseColor).Rgb - Colour.Hex(hex).Rgb));
    }

    /// <summary>A built-in colour is met by each of its variants, any other paint only by itself.</summary>
    public bool MeetsWish(int paint) =>
        paint < 0 || paintWantIx < 0 || paintWantIx == (paintWantIx < BasePaints.Length ? PAINTS[paint].baseIx : paint);

    /// <summary>
    /// No coat is not off, nor is an index below 0, since MeetsWish lets that pass.
    /// </summary>
    bool IsOff(PaintCoat? coat) => coat != null && !MeetsWish(coat.AskedColour().index);

    /// <param name="laid">The paint that the coat has most of; -1 for none, which is no wrong colour.</param>
    void JudgeColour(Part p, int laid)
    {
        bool right = MeetsWish(laid);
        // The index holds here: MeetsWish fails only when paintWantIx is 0 or more.
        wrongPaint = right ? "" : PAINTS[paintWantIx].name;
        // A skipped ask stays skipped. A wrong colour outweighs Little and Patchy, but a right one
        // doesn't lift them to Right.
        if (p.style.paintWant && paintAsk != Ask.Skipped)
            paintAsk = !right ? Ask.Bad : paintAsk is Ask.Little or Ask.Patchy ? paintAsk : Ask.Right;
        if (laid >= 0)
            p.style.coat!.SetFx(PAINTS[laid].fx);
    }

    async TweenTask DryCoat(Part p, PaintCoat coat, bool fill, bool show)
    {
        // Filling takes as long as the coat says, but at least half a second; without it the
        // drying is a short 0.35.
        float seconds = fill ? MathF.Max(coat.Finish(), 0.5f) : 0.35f;
        var faders = coat.Owners(PartNodes).ConvertAll(DeviceLook.WearFader);
        await tw.Run(seconds, k => faders.ForEach(fade => fade(k)), Ease.Linear);
        // The level may have ended during the fade, and then its coat and parts are left alone.
        if (!level.alive)
            return;

        coat.Seal(fill);
        LogBrushTimes(p);
        // The owners are asked for again after sealing, and their wear is set to 0 outright.
        coat.Owners(PartNodes).ForEach(fresh => DeviceLook.SetWear(fresh, 0));
        // Must be cleared before PaintIsOver, which may bring up the next panel, where picking a
        // colour has to work again.
        coatFinishing = false;
        if (show)
        {
            level.Cleaning.Shine.Restore(p, RestoreWhy.Paint, sweep: true, fx: true, 0.75f, null);
            level.Dock.ToastHigh(Sticking.FreshPaint, 1400);
            GameAudio.Play("complete", 1);
            HapticUtility.Play(HapticCode.H4);
        }
        PaintIsOver(p);
    }

    void PaintIsOver(Part p)
    {
        // Goes first, since AfterStyleTask would otherwise find the same paint wish still open.
        p.style.painted = true;
        level.UpdateProgress();
        AfterStyleTask();
    }
}
