namespace Velmora.Bench;

// Whoever asks the magnifier while cleaning, refinishing or styling is shown what is left. The work itself is done for who then asks again.
public sealed partial class Hints
{
    /// <summary>Seconds until what was shown has been seen.</summary>
    public const float SeenAfter = 1.5f;

    /// <summary>Seconds for which the hand shows what to do.</summary>
    const float HandStays = 8;

    /// <summary>Seconds after which the player may have forgotten what was shown.</summary>
    const float Remembered = 60;

    /// <summary>Degrees by which the player has turned the part to look on.</summary>
    const float OtherView = 20;

    /// <summary>The work that was shown last, how the part stood, and the job's time then.</summary>
    (Work? work, Quaternion turn, float at) shown;

    /// <summary>The job's time and touches when the player last asked what to do.</summary>
    (float at, int touches)? asked;

    /// <summary>How far the player is: the percent that is done, and whether any of the rest is in view.</summary>
    readonly record struct Work(Part Part, string? Step, int Done, bool InView);

    /// <summary>
    /// A tap on the magnifier would only bring the next part to the bench, or show what is left there: also to who has got on since the last
    /// one, or has turned the part, or may have forgotten what it showed.
    /// </summary>
    public bool ShowsWork => HintMatPick() != null || (WorkNow() is { } work
        && (IsNew(work) || level.time - shown.at is < SeenAfter or > Remembered));

    bool IsNew(Work? work) => work != shown.work || Maths.Angle(shown.turn, level.View.OnStage.Rotation) > OtherView;

    /// <summary>The player has just asked, and done nothing since.</summary>
    public bool WorkAsked => asked is var (at, touches) && touches == level.Hands.LessonDowns && level.time - at < HandStays;

    /// <summary>Nothing has been cleaned yet, and there is dirt in view.</summary>
    bool ToolIsNext => level.Cleaning is { On: true, Verdict.Begun: false, InView.NothingHere: false };

    Work? WorkNow()
    {
        var (bench, cleaning, refinishing, styling) = (level.RepairBench.benchPart, level.Cleaning, level.Refinishing, level.Styling);
        if (!BenchHintCan())
            return null;
        if (cleaning.On)
            return new(bench!, "clean", Percent(1 - Cleaning.ShownLeft(cleaning.BenchDirt!)), !cleaning.InView.NothingHere);
        if (refinishing.On)
            return new(bench!, refinishing.refStage, Percent(refinishing.StageDone), true);
        if (!StyleWaits)
            return null;
        var part = styling.stylePart!;
        return WantsPaint(part)
            ? new(part, "paint", Percent(part.style.coat?.Coverage() ?? 0), styling.DryScreenPoints().Count > 0) : new(part, "stickers", 0, true);

        static int Percent(float share) => Maths.RoundEven(100 * share);
    }

    public void ShowWork()
    {
        if (HintMatPick() is { } part)
        {
            _ = HintFromMat(part);
            return;
        }
        // However fast the clicks follow one another, the first one counts.
        var work = WorkNow();
        shown = (work, level.View.OnStage.Rotation, IsNew(work) || level.time - shown.at > Remembered ? level.time : shown.at);
        if (shown.work != null)
            asked = (level.time, level.Hands.LessonDowns);
        // The lesson on flipping answers at once, too.
        tutRubAt = 0;
        if (level.Cleaning.On && !ToolIsNext)
        {
            _ = ShowDirt();
            return;
        }
        if (level.phase == Phase.Style)
            level.Styling.ShowBare();
        Twinkle();
    }

    /// <summary>The part may turn for that, and this turn isn't the player's.</summary>
    async TweenTask ShowDirt()
    {
        await level.Cleaning.Tips.ShowRest();
        if (!level.alive || !WorkAsked || !level.Cleaning.On)
            return;
        shown = (WorkNow(), level.View.OnStage.Rotation, shown.at);
        Twinkle();
    }

    /// <summary>Stars where the rest is.</summary>
    void Twinkle()
    {
        const int Fine = 21;
        if (shown.work is { Done: > 0 } && !level.Styling.paintCanDone)
            Glints.Twinkle(level.Cleaning.On ? level.Cleaning.Audit.DirtyScreenPoints(Fine)
                : level.Refinishing.On ? level.Refinishing.RefinishScreenPoints(Fine) : level.Styling.DryScreenPoints());
    }

    /// <summary>The gesture of the tool that the player has asked about. The style step has tips of its own for that.</summary>
    public TeachHint? WorkHint() =>
        WorkAsked && (ToolIsNext || level.Refinishing.On) ? ToolHint(ToolWords, brush: level.Cleaning.cleanTool == "brush") : null;
}
