namespace Velmora.Bench;

// Where there is no part to point at, a hint does the work: it cleans, refinishes, paints or sticks.
public sealed partial class Hints
{
    const float ToastMs = 1600;

    bool AtWorkOnBench => level.Cleaning.On || level.Refinishing.On;

    bool StyleWaits => level is { phase: Phase.Style, benchBusy: false, Styling: { coatFinishing: false, stylePart: { } part } }
        && (WantsPaint(part) || WantsStickers(part));

    static bool WantsPaint(Part part) => part is { paintWant: true, painted: false };

    static bool WantsStickers(Part part) => part is { stickerWant: true, stuck: false };

    public bool BenchHintCan() => level is { lost: false, alive: true } && (AtWorkOnBench || HintMatPick() != null || StyleWaits);

    /// <summary>The part to carry to the bench: a dirty or worn one before a broken one, and the base when the mat has none.</summary>
    public Part? HintMatPick()
    {
        if (level is not { phase: Phase.Work, tearDone: true, benchPart: null, benchBusy: false, AnyBusy: false })
            return null;
        return level.parts.Find(static part => part is { inDevice: false, screw: false } && (part.HasDirt || part.HasRefinish))
            ?? level.parts.Find(static part => part is { inDevice: false, screw: false, broken: true })
            ?? level.LastWithIssue();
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

    /// <summary>A broken part stays on the bench for its puzzle.</summary>
    public async TweenTask HintFromMat(Part part)
    {
        await (part.inDevice ? level.Remove(part) : level.ToBench(part));
        if (level.alive)
            await tw.Wait(0.5f);
        if (level.alive)
            FinishBenchWork();
    }

    bool FinishBenchWork()
    {
        if (level.Cleaning.On)
        {
            level.Cleaning.CleanUp(level.benchPart!);
            return Told(Lang.T("Level.Lessons/Hint_Cleaned_It_For_You", "✨ Hint: cleaned it for you!"));
        }
        if (!level.Refinishing.On)
            return false;
        level.Refinishing.AutoRefinish();
        return Told(Lang.T("Level.Lessons/Hint_Refinished_It_For_You", "✨ Hint: refinished it for you!"));
    }

    bool FinishStyle()
    {
        if (!WantsPaint(level.Styling.stylePart!))
        {
            level.Styling.AutoStickerDone();
            return Told(Lang.T("Level.Lessons/Hint_Stickers_Done", "✨ Hint: stickers done!"));
        }
        level.Styling.AutoPickColor(level.Styling.paintWantIx);
        level.Styling.AutoFinishPaint();
        return Told(Lang.T("Level.Lessons/Hint_Painted_It_In_The", "✨ Hint: painted it in the asked colour!"));
    }

    static bool Told(string words)
    {
        Level.ToastMsg(words, ToastMs);
        return true;
    }
}
