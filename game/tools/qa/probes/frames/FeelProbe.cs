/*
 * Writes a row for each frame while somebody plays, and joins neighbouring frames with the same
 * state into runs. Walk loops until the probe is stopped and calls Frame at the end of each frame;
 * Frame writes the row, extends or opens a run, and decides when Audit and Picture are due.
 * Conclude prints the runs, the slow frames and the texts found. The words that State() builds
 * also steer what is filmed and listed as slow, so the names in Screen0 and Work must stay in step
 * with Hitched.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// How the game feels while somebody plays it: what the screen shows, how long its frames take, the buzzes, and texts that don't fit. It
/// drives nothing.
/// </summary>
public sealed class FeelProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    /// <summary>
    /// SlowFrame is in ms, the others in seconds. Conclude's headings spell out 34 ms and 0.5 s, so
    /// they have to change along with these.
    /// </summary>
    const float SlowFrame = 34, FirstMoment = 0.5f, BetweenPictures = 0.05f, AuditAfter = 0.6f, BenchFilmed = 1.5f;

    /// <summary>
    /// Looked for anywhere in the state; the leading blank ties each to the start of a word, so "03
    /// counter talk" matches and "03 bench" doesn't.
    /// </summary>
    static readonly string[] Hitched = [" card", " counter", " talk", " flow", " clean", " style"];

    readonly bool shots = Switches.Has("-feelshots");
    readonly List<Run> runs = [];
    readonly List<string> slowFrames = [], texts = [];
    readonly HashSet<string> textSeen = [];
    double t0;
    /// <summary>
    /// An auditAt below 0 means that no audit is pending.
    /// </summary>
    float shotNext, auditAt = -1;
    int shotN, buzzSeen;
    string lastLine = "", suffix = "";

    protected override string Tag => "feel";
    protected override string ReportName => $"feel-{Suffix}.txt";
    protected override bool Quits => false;

    /// <summary>
    /// Kept after its first use, because Walk writes the table's heading under this name and each
    /// frame adds its row to the same one.
    /// </summary>
    string Suffix => suffix.Length > 0
        ? suffix
        : suffix = $"{Quality.Tier}{(Quality.Phone ? "-phone" : "")}{(shots ? "-shots" : "")}";

    /// <summary>A stretch of frames in which the screen shows the same thing. Without a window the clock tells no frame times.</summary>
    sealed class Run(string state, float start)
    {
        public readonly string State = state;
        public readonly float Start = start;
        public readonly Samples Dt = new();
        /// <summary>
        /// End and WorstAt are seconds since the start, Worst and FirstWorst are ms. FirstWorst
        /// covers only the first half second, where a change of screen makes itself felt.
        /// </summary>
        public float End, Worst, WorstAt, FirstWorst;
        public int Frames;
    }

    protected override IEnumerator Walk()
    {
        t0 = Clock.Real;
        Write($"feel-frames-{Suffix}.tsv", "t\tdt\tcpu\tgpu\tstate");
        while (true)
        {
            yield return Engine.Wait.EndOfFrame;
            Frame((float)(Clock.Real - t0), Clock.UnscaledDelta * 1000, State());
        }
    }

    protected override void Conclude()
    {
        Log($"tier {Quality.Tier}, phone {Quality.Phone}, {Gpu.Api} {Gpu.Name}, screen {Screen.Width}x{Screen.Height}, lang {Lang.Id}, "
            + $"shots {shots}, build {Resources.Text("build_id")?.Trim()}");
        Log("start    secs  frames   med    p90  worst (at)        first-0.5s-worst  state");
        foreach (var run in runs)
        {
            string Ms(float value) => run.Dt.Text(value);
            Log($"{run.Start,7:0.00} {run.End - run.Start,5:0.00} {run.Frames,6} {Ms(run.Dt.At(0.5f)),6} {Ms(run.Dt.At(0.9f)),6} "
                + $"{Ms(run.Worst),6} ({run.WorstAt,7:0.00})  {Ms(run.FirstWorst),6}           {run.State}");
        }
        Log("frames over 34 ms in the intro / cleaning / style:");
        slowFrames.ForEach(line => Log("  " + line));
        Log("texts cut short or spilling out of their box:");
        texts.ForEach(Log);
    }

    void Frame(float t, float dt, string state)
    {
        bool timed = Clock.FixedStep == null;
        var (cpu, gpu) = Samples.LastFrame();
        // A changed count means a buzz since the last frame. If there were several, only the last
        // is named.
        string buzz = HapticUtility.PlayCount == buzzSeen ? "" : $"\tbuzz {HapticUtility.LastPlayed}";
        buzzSeen = HapticUtility.PlayCount;
        string line = $"{t:0.000}\t{(timed ? dt : -1):0.0}\t{cpu:0.0}\t{gpu:0.0}\t{state}{buzz}";
        WriteRow($"feel-frames-{Suffix}.tsv", line);
        if (timed && dt > SlowFrame && Matters(state))
            slowFrames.Add(line);

        if (runs.Count == 0 || runs[^1].State != state)
        {
            // The old run ends where the new one starts, so no time is lost between them. On the
            // first frame there is no run to close.
            runs.LastOrDefault()?.End = t;
            runs.Add(new Run(state, t));
        }
        var run = runs[^1];
        run.End = t;
        run.Frames++;
        if (timed)
            Time(run, t, dt);

        // Each new run or new line of talk puts the audit off again, so that texts are checked
        // once they have settled: changes at 10.0 and 10.4 s lead to one audit at 11.0 s.
        if (run.Frames == 1 || flow.talk.LineText != lastLine)
            (lastLine, auditAt) = (flow.talk.LineText, t + AuditAfter);
        if (auditAt > 0 && t >= auditAt)
        {
            auditAt = -1;
            Audit(state);
        }
        // States that matter are filmed throughout, the bench only in the first 1.5 s of its run.
        if (shots && t >= shotNext && (Matters(state) || (state.EndsWith(" bench", StringComparison.Ordinal) && t - run.Start < BenchFilmed)))
            Picture(t, state);
    }

    static void Time(Run run, float t, float dt)
    {
        run.Dt.Add(dt);
        if (dt > run.Worst)
            (run.Worst, run.WorstAt) = (dt, t);
        if (t - run.Start < FirstMoment)
            run.FirstWorst = MathF.Max(run.FirstWorst, dt);
    }

    void Picture(float t, string state)
    {
        // Set before asking the GPU, so a refusal also costs the full pause until the next try.
        shotNext = t + BetweenPictures;
        if (!Gpu.Start())
            return;
        var picture = Display.Capture();
        string folder = Directory.CreateDirectory(Path.Join(dir, "frames")).FullName;
        File.WriteAllBytes(Path.Join(folder, $"f{shotN++:00000}_{t:0000.00}_{state.Replace(' ', '-')}.jpg"), picture.EncodeJpeg(78));
        picture.Destroy();
    }

    /// <summary>A hitch there is felt: while something is told, or while the hand works.</summary>
    static bool Matters(string state) => Array.Exists(Hitched, state.Contains);

    /// <summary>
    /// Gives "03 counter talk" for index 2, or "-- flow" without a level.
    /// </summary>
    string State() => $"{(flow.Level is { } level ? $"{level.index + 1:00}" : "--")} {Screen0()}";

    string Screen0()
    {
        // The first match wins, so the order is a ranking: a bill shown over the counter reads
        // "bill".
        if (MiniGames.MiniGames.IsOpen)
            return "repair";
        if (flow.bill.Up)
            return "bill";
        if (flow.dayCard.Up)
            return "card";
        if (flow.counter.Playing)
            return "counter " + (flow.talk.Open ? "talk" : flow.counter.Beat);
        if (flow.talk.Open)
            return "talk";
        // Work needs both a level and a ready step; anything in between counts as "flow".
        return flow is { Level: { } level, StepReady: true } ? Work(level) : "flow";
    }

    static string Work(Level level)
    {
        string held = level.Hands.toolHeld ? " held" : "";
        // Asked before the phase, so that a running show isn't reported as "style" or "done".
        if (level.Finale.Timeline.finaleOn)
            return "finale";
        // A sticker being dragged takes precedence over a held tool; held brings its own leading
        // blank.
        if (level.phase == Phase.Style)
            return $"style {level.Styling.styleTab}{(level.Styling.Sticking.StickerDragging ? " drag" : held)}";
        if (level.phase == Phase.Done)
            return "done";
        return level.Cleaning.On ? $"clean {level.Cleaning.cleanTool}{held}" : "bench";
    }

    void Audit(string state)
    {
        foreach (var (canvas, text) in TextAudit.Shown())
        {
            string finding = TextAudit.Finding(text);
            // Add runs only when there is a finding, so a text that fits now can still be reported
            // later. The same text on the same canvas is listed once, under the state where it was
            // first caught.
            if (finding.Length > 0 && textSeen.Add($"{canvas.Node.Name}|{text.Text}"))
            {
                texts.Add($"  [{state}] {canvas.Node.Name}/{text.Node.Name} \"{text.Text.ReplaceLineEndings(" / ")}\" {text.Size}px "
                    + $"box {text.Rect.Size.X:0}x{text.Rect.Size.Y:0}: {finding}");
            }
        }
    }
}
