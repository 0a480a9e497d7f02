namespace Velmora.Bench;

// Where there is no part to point at, a hint does the work: it cleans, refinishes, paints or sticks.
public sealed partial class Hints
{
    const float ToastMs = 1600;

    /// <summary>A hint is placing stickers: a second one would be paid for nothing.</summary>
    bool sticking;

    bool AtWorkOnBench => level.Cleaning.On || level.Refinishing.On;

    bool StyleWaits => level is { phase: Phase.Style, RepairBench.benchBusy: false, Styling: { coatFinishing: false, stylePart: { } part } }
        && !sticking && (WantsPaint(part) || WantsStickers(part));

    static bool WantsPaint(Part part) => part is { style.paintWant: true, style.painted: false };

    static bool WantsStickers(Part part) => part is { style.stickerWant: true, style.stuck: false };

    public bool BenchHintCan() => level is { lost: false, alive: true } && (AtWorkOnBench || HintMatPick() != null || StyleWaits);

    /// <summary>Stickers that the player has placed are theirs: no hint adds to them, or ends their choice.</summary>
    public bool PlayerSticks => StyleWaits && !WantsPaint(level.Styling.stylePart!) && level.Styling.Sticking.StickerCanFinish();

    /// <summary>The part to carry to the bench: a dirty or worn one before a broken one, and the base when the mat has none.</summary>
    public Part? HintMatPick()
    {
        if (level is not { phase: Phase.Work, Order.tearDone: true, AnyBusy: false }
            || level.RepairBench is not { benchPart: null, benchBusy: false })
            return null;
        return level.parts.Find(static part => part is { inDevice: false, screw: false } && (part.HasDirt || part.HasRefinish))
            ?? level.parts.Find(static part => part is { inDevice: false, screw: false, broken: true })
            ?? level.RepairBench.LastWithIssue();
    }

    public bool BenchHintFinish()
    {
        if (!BenchHintCan())
            return false;
        if (FinishBenchWork())
            return true;
        if (HintMatPick() is not { } part)
            return FinishStyle();
        _ = HintFromMat(part);
        return true;
    }

    /// <summary>It only goes to the bench: the work there is the player's, until they ask again.</summary>
    public TweenTask HintFromMat(Part part) => part.inDevice ? level.Moves.Remove(part) : level.RepairBench.ToBench(part);

    bool FinishBenchWork()
    {
        if (level.Cleaning.On)
        {
            level.Cleaning.CleanUp(level.RepairBench.benchPart!);
            return Told(Lang.T("Level.Lessons/Hint_Cleaned_It_For_You", "✨ Hint: cleaned it for you!"));
        }
        if (!level.Refinishing.On)
            return false;
        level.Refinishing.AutoRefinish();
        return Told(Lang.T("Level.Lessons/Hint_Refinished_It_For_You", "✨ Hint: refinished it for you!"));
    }

    bool FinishStyle()
    {
        var (styling, part) = (level.Styling, level.Styling.stylePart!);
        if (!WantsPaint(part))
        {
            _ = HintStickers();
            return Told(Lang.T("Level.Lessons/Hint_Stickers_Done", "✨ Hint: stickers done!"));
        }
        // A paint that the customer would accept, too, is the player's choice.
        if (styling.paintWantIx >= 0 && (styling.paintPick < 0 || !styling.MeetsWish(styling.paintPick)))
            styling.PickColor(styling.paintWantIx);
        styling.MakeCoat(part);
        if (part.style.coat is not { } coat)
            return false;
        if (styling.paintWantIx >= 0)
            coat.Recolour(styling.MeetsWish);
        styling.FinishPaint(part, fill: true);
        return Told(Lang.T("Level.Lessons/Hint_Painted_It_In_The", "✨ Hint: painted it in the asked colour!"));
    }

    /// <summary>Up to three stickers, on the part that was asked for as long as they hold there.</summary>
    public async TweenTask HintStickers()
    {
        var styling = level.Styling;
        if (sticking || styling.stylePart is not { } part || !WantsStickers(part))
            return;
        sticking = true;
        try
        {
            await styling.TurnToSide(styling.Sticking.StickerViewSide(part), 0.5f);
            await tw.Wait(0.25f);
            var pack = StickerArt.PackIds(string.IsNullOrEmpty(styling.Sticking.stickerPack)
                ? Cosmetics.FreePack : styling.Sticking.stickerPack);
            var (ids, placed) = (pack.Count > 0 ? pack : [.. StickerArt.Ids], 0);
            foreach (var at in StickerPlaces(part).Concat(Grid(DeviceScreenCentre(), 50)))
            {
                if (!GoesOn() || placed == 3 || ids.Count == 0)
                    break;
                if (!StickerHolds(at) || styling.Sticking.DevicePick(at.X, at.Y) is not { } hit)
                    continue;
                styling.Sticking.PlaceSticker(part, hit, ids[(2 * placed++ + 1) % ids.Count]);
                await tw.Wait(0.22f);
            }
            if (GoesOn())
                styling.Sticking.AutoStickerDone();
        }
        finally
        {
            sticking = false;
        }

        bool GoesOn() => level.alive && styling.stylePart == part && WantsStickers(part);
    }

    bool StickerHolds(Vector2 at) => level.Styling.Sticking.StickerProbe(at.X, at.Y - Sticking.StickerOffset.Y).placeable;

    /// <summary>Stage points on the part that was asked for.</summary>
    IEnumerable<Vector2> StickerPlaces(Part asked)
    {
        var middle = world.Project(WorldFx.BoundsOf(asked.obj).Centre);
        return Grid(middle, 50).Concat(Grid(middle, 18)).Where(at => level.Styling.Sticking.ShowsAt(asked, at));
    }

    /// <summary>Stage points round a middle, nearest first.</summary>
    static IEnumerable<Vector2> Grid(Vector2 middle, float step) =>
        from row in Enumerable.Range(-4, 9)
        from column in Enumerable.Range(-3, 7)
        orderby Math.Abs(row) + Math.Abs(column)
        select Vector2.Round(middle + step * new Vector2(column, row));

    static bool Told(string words)
    {
        Dock.ToastMsg(words, ToastMs);
        return true;
    }
}
