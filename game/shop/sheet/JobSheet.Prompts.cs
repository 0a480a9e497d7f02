/*
 * Decides when the closed sheet moves by itself, on the sheet's own clock. Peek and Misstep are
 * called from outside and start a peek or a nudge, while TickPrompts carries the running movement
 * on and starts a bob after a long standstill. A nudge is a peek with Nudging set as well, and
 * EndPeek clears both together with the squash. Nudge and bob write yNow themselves, in paper
 * heights; a peek moves through Slide.
 */
using Puzzles = Velmora.MiniGames.MiniGames;

namespace Velmora.Shop;

// When the closed sheet shows itself: a peek at a finished step, a nudge after wrong moves, a bob for a player who is stuck.
public sealed partial class JobSheet
{
    public const float NudgeS = 2.9f, StuckS = 22, StuckAgainS = 60;

    /// <summary>
    /// LongAgo lies so far back that the first nudge and the first bob pass their waiting times.
    /// </summary>
    const float PeekSeconds = 1.6f, BobSeconds = 0.9f, SlipMemory = 20, NudgeRest = 9, LongAgo = -1e9f;

    /// <summary>Wrong moves count before this job index; being stuck counts from it on.</summary>
    const int FirstSeasonedJob = 5;

    /// <summary>The paper drops in, bounces, holds and rises away. Each curve leads to the next key.</summary>
    static readonly (float At, float Y, Vector2 Squash, Func<float, float> Curve)[] NudgeKeys =
    [
        (0, Hidden, Vector2.One, t => UiKit.Bezier(0.22f, 0.8f, 0.32f, 1, t)),
        (0.19f, 0, new(1.02f, 0.95f), UiKit.EaseInOutCss),
        (0.25f, -0.07f, new(0.99f, 1.02f), UiKit.EaseInOutCss),
        (0.31f, 0, new(1.01f, 0.98f), UiKit.EaseOutCss),
        (0.35f, 0, Vector2.One, Ease.Linear),
        (0.81f, 0, Vector2.One, t => UiKit.Bezier(0.55f, 0, 0.75f, 0.45f, t)),
        (1, Hidden, Vector2.One, Ease.Linear),
    ];

    /// <summary>
    /// These keys run over the same 0 to 1 as NudgeKeys but stand at other moments, so TickNudge
    /// searches the two tables separately.
    /// </summary>
    static readonly (float At, float Alpha)[] GlowKeys =
        [(0, 0), (0.17f, 0), (0.32f, 1), (0.47f, 0.45f), (0.62f, 1), (0.81f, 0.45f), (1, 0)];

    bool peeking;
    int slips;
    float peekAt, slipAt = LongAgo, nudgedAt = LongAgo, bobbedAt = LongAgo, stuckSince;
    float? bobAt;
    Vector2 squash = Vector2.One;
    (int In, int Cleaned, int Mended, bool TornDown)? progress;

    public bool Nudging { get; private set; }

    /// <param name="step">The number of the HUD's check that has just been finished.</param>
    public void Peek(int step)
    {
        if (!Enabled || step < 0 || step >= StepKeys.Count || IsOpen || !Shown)
            return;
        // Ends a nudge that may be running, or its squash and its Nudging flag would carry over
        // into the peek.
        EndPeek();
        // Read leaves out steps with nothing to do, so the label may be missing and is then empty.
        rows.DrawPeek(StepKeys[step], Read(game.Level).tasks.Find(task => task.key == StepKeys[step])?.label ?? "");
        (peeking, peekAt, bobAt) = (true, clock, null);
        TuckAway();
        Slide(0);
    }

    /// <summary>Hears every move. The third wrong one in a row points the way, in the first jobs.</summary>
    /// <param name="can">The flow has room for a nudge just now.</param>
    public void Misstep(bool wrong, bool can)
    {
        // A right move, or more than 20 seconds since the last wrong one, starts the count again.
        if (!wrong || !Enabled || clock - slipAt > SlipMemory)
            slips = 0;
        if (!wrong || !Enabled || game.JobIndex >= FirstSeasonedJob)
            return;
        (slips, slipAt) = (slips + 1, clock);
        // The count is not reset by a nudge, so later slips can bring another after the rest.
        // Wrong moves at 0, 5 and 10 seconds nudge at 10; one at 15 is too soon, and one at 20
        // nudges again.
        if (slips < 3 || clock - nudgedAt < NudgeRest || !can || IsOpen || peeking || !Shown)
            return;
        nudgedAt = clock;
        Nudge();
    }

    void Nudge()
    {
        var sheet = Read(game.Level);
        // While fixing, no row is marked Next, so the first part with a fault or dirt is pointed
        // at instead.
        var part = sheet.parts.Find(row => row.state == PartState.Next)
            ?? (sheet.phase == "fix" ? sheet.parts.Find(row => row.issue != null) : null);
        var step = sheet.tasks.Find(task => task.on && !task.done);
        if (part == null && step == null)
            return;
        rows.DrawNudge(sheet, part, step);
        (peeking, Nudging, peekAt) = (true, true, clock);
    }

    void EndPeek() => (peeking, Nudging, squash) = (false, false, Vector2.One);

    void TickPrompts()
    {
        if (Nudging)
            TickNudge((clock - peekAt) / NudgeS);
        TickBob();
        TickStuck();
        if (!peeking || Nudging)
            return;
        // The pop begins 0.45 seconds into the peek and ends at 0.9, well before the paper leaves
        // at 1.6.
        rows.PopTick(UiKit.Bezier(0.3f, 1.6f, 0.5f, 1, (clock - peekAt - 0.45f) / 0.45f));
        if (clock - peekAt < PeekSeconds)
            return;
        EndPeek();
        Slide(Hidden);
    }

    void TickNudge(float at)
    {
        // Leaving here at 1 also keeps the searches below inside their tables, whose last keys
        // stand at 1.
        if (at >= 1)
        {
            EndPeek();
            TuckAway();
            return;
        }
        int next = 1;
        while (NudgeKeys[next].At < at)
            next++;
        var (from, to) = (NudgeKeys[next - 1], NudgeKeys[next]);
        // Progress between two keys is eased by the curve of the earlier one. At 0.5 the paper is
        // between 0.35 and 0.81, both at Y 0, and so holds still.
        float eased = from.Curve((at - from.At) / (to.At - from.At));
        (yNow, squash) = (float.Lerp(from.Y, to.Y, eased), Vector2.Lerp(from.Squash, to.Squash, eased));

        next = 1;
        while (GlowKeys[next].At < at)
            next++;
        var (dim, bright) = (GlowKeys[next - 1], GlowKeys[next]);
        rows.Glow(float.Lerp(dim.Alpha, bright.Alpha, UiKit.EaseInOutCss((at - dim.At) / (bright.At - dim.At))));
    }

    /// <summary>The paper's lowest 40 units dip into view.</summary>
    void TickBob()
    {
        if (bobAt is not { } start)
            return;
        float at = (clock - start) / BobSeconds, height = MathF.Max(paper.Size.Y, 60);
        // Whatever interrupts the bob moves the paper itself, so the bob stops without tucking it
        // away.
        if (IsOpen || Nudging || Dragged)
        {
            bobAt = null;
        }
        else if (at >= 1)
        {
            bobAt = null;
            TuckAway();
        }
        else
        {
            // The factor 1.15 brings the paper back after about 0.78 of the 0.9 seconds. At a
            // height of 400 the peak is 0.11 above Hidden.
            yNow = Hidden + MathF.Sin(MathF.PI * MathF.Min(1.15f * at, 1)) * (0.01f * height + 40) / height;
        }
    }

    /// <summary>
    /// The wait restarts when the counts change or when the player cannot be stuck just now. If
    /// nothing moves, the first bob comes after 22 seconds and the next 60 seconds after that one.
    /// </summary>
    void TickStuck()
    {
        var before = progress;
        progress = MayBeStuck() ? ProgressOf(game.Level!) : null;
        if (progress == null || progress != before)
            stuckSince = clock;
        else if (clock - stuckSince >= StuckS && clock - bobbedAt >= StuckAgainS && bobAt == null)
            bobAt = bobbedAt = stuckSince = clock;
    }

    /// <summary>
    /// The checks on the flow's state apply only once it has booted; before that the job and the
    /// sheet decide alone.
    /// </summary>
    bool MayBeStuck() =>
        game is { JobIndex: >= FirstSeasonedJob, Level: { phase: Phase.Work, lost: false } job }
        && job.RepairBench is { benchPart: null, taskOpen: false }
        && !Puzzles.IsOpen && Shown && !IsOpen && !peeking && !Dragged
        && (!game.Flow.Booted
            || (game.Flow is { StepReady: true, Cinematic: false, Paused: false, OverlayOpen: false } && !WhoPlays.AutoRun));

    /// <summary>
    /// The counts are compared for equality, so taking a part out is progress just as fitting one
    /// is.
    /// </summary>
    static (int, int, int, bool) ProgressOf(Level level)
    {
        int inside = 0, cleaned = 0, mended = 0;
        foreach (var part in level.parts)
        {
            inside += level.Order.CountsIn(part) ? 1 : 0;
            cleaned += part.dirt != null && part.dirtClean ? 1 : 0;
            mended += part.wasBroken && !part.broken ? 1 : 0;
        }
        return (inside, cleaned, mended, level.Order.tearDone);
    }
}
