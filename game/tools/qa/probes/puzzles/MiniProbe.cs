/*
 * Opens repair games one after another, for each chosen tier and game, and lets a script make the
 * moves on the board. Play is the path for one board: Open brings it up, the script plays, and the
 * board then has to close by itself with the result Fixed. Measure runs beside this as a routine
 * of its own and gathers figures only while a segment is open; Begin and End bracket a segment,
 * and End logs what was gathered. Prepare has to come before the first Play, because it replaces
 * the wallet and fixes the puzzles.
 */
using System.Collections;
using Velmora.MiniGames;
using Velmora.MiniGames.Traces;
using Puzzles = Velmora.MiniGames.MiniGames;
using StageFit = Velmora.MiniGames.StageFit;

namespace Velmora.Tools;

/// <summary>
/// Plays repair games by touching the screen: some wrong moves, which each game must answer, then its solution. Meanwhile it measures
/// the frames, by the wall clock.
/// </summary>
public sealed partial class MiniProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    const int FullWallet = 500;

    /// <summary>Seconds between two small pictures, and how many a segment has at most.</summary>
    const float BetweenPictures = 0.05f;
    const int MostPictures = 90;

    /// <summary>
    /// Milliseconds. The line that End logs spells out "over 25 ms", so a change here needs one
    /// there too.
    /// </summary>
    const float SlowFrame = 25;

    static readonly Box NoBox = new(-100, -100, 0, 0);

    readonly bool shots = Switches.Has("-minishots");
    readonly Film film = new();
    Samples frames = new(), cpu = new(), gpu = new();
    /// <summary>
    /// At most the first 12 frames of a segment; End logs them only for segments whose name ends in
    /// "open".
    /// </summary>
    List<float> firstFrames = [];
    TouchScreen.Finger? finger;
    /// <summary>
    /// Null means that no segment is open: Measure then skips the frame and End returns at once.
    /// </summary>
    string? segment;
    double segmentBegan, lastPicture, lastFrame;
    /// <summary>
    /// The last heap reading, and the sum of its rises only, so a collection in mid-segment doesn't
    /// hide what was allocated before it.
    /// </summary>
    long heap, heapGrowth;
    int wallet = FullWallet, answers;
    MiniGameResult? result;

    protected override string Tag => "miniprobe";
    /// <summary>
    /// Made at the first reading and then kept, so the report's name stays the same for the whole
    /// run.
    /// </summary>
    protected override string ReportName => field ??= $"minicheck-{Quality.Tier}-{Language}{(shots ? "-shots" : "")}.txt";

    static string Language => Lang.Vi ? "vi" : "en";
    static MiniSession? Session => MiniGameView.Current?.Session;

    protected override IEnumerator Walk()
    {
        string[] games = [.. (Switches.Value("-minigames") ?? "traces,tape,rotate,solder").Split(',').Select(key => key.Trim())];
        var tiers = new List<int>();
        foreach (string word in (Switches.Value("-minitiers") ?? "0").Split(','))
        {
            if (int.TryParse(word, out int tier))
            {
                tiers.Add(tier);
                continue;
            }
            GiveUp($"FAIL: -minitiers: {word} is no tier");
            yield return null;
        }

        yield return JobOnBench();
        yield return Frames(90);
        MeasureTime();
        // Started once and never ends; it idles until the first Begin.
        StartRoutine(Measure());
        Prepare();
        Log($"screen {Screen.Width}x{Screen.Height}, tier {Quality.Tier}, {Gpu.Api}, lang {Language} (Lang.Vi {Lang.Vi}), "
            + $"shots {shots}, job {Level.index + 1}");
        Log($"stage scale {StageFit.OfScreen.Scale:0.000} screen px per stage px");

        foreach (int tier in tiers)
        {
            foreach (string game in games)
                yield return Play(game, tier);
        }
        if (Switches.Has("-minibuy"))
            yield return Buy();
    }

    protected override void OnDestroyed()
    {
        finger?.Lift();
        base.OnDestroyed();
    }

    /// <summary>First lessons show again, boards follow from the tier, and the wallet is the probe's own.</summary>
    void Prepare()
    {
        Puzzles.ResetProgress();
        Puzzles.DeterministicPuzzles = true;
        Puzzles.GetCash = () => wallet;
        Puzzles.TrySpend = price =>
        {
            // A price above the wallet is refused and takes nothing: of 500, a price of 300 leaves
            // 200, and a second 300 is turned down with the 200 untouched.
            bool paid = wallet >= price;
            wallet -= paid ? price : 0;
            return paid;
        };
        MiniAudio.Played += (_, _, _, _) => answers++;
    }

    IEnumerator Play(string game, int tier)
    {
        string tag = $"{game}_t{tier}";
        Log($"{game}, tier {tier}:");
        // Looked up before the board opens, so a key without a script fails without leaving a
        // board behind.
        if (ScriptOf(game) is not { } script)
        {
            Fail($"  FAIL: there is no script for {game}");
            yield break;
        }
        yield return Open(game, tier, tag);
        // Kept in a local because Session turns null once the board has closed, while Won is still
        // read after that.
        if (Session is not { } session)
        {
            Fail("  FAIL: no mini game came up");
            yield break;
        }
        yield return Still(tag + "_board");
        LogLayout(session);

        double began = Clock.Real;
        yield return script(tag);
        double played = Clock.Real - began;

        Begin(tag + "_win");
        began = Clock.Real;
        // The wait is split, 0.3 s and then up to 5.7 s, so that a board still up after the first
        // part can be pictured before it goes.
        yield return Until(() => Session == null, 0.3f);
        if (Session != null)
            yield return Still(tag + "_shine");
        yield return Until(() => Session == null, 5.7f);
        double closed = Clock.Real - began;
        yield return Wait(0.4f);
        End();
        string end = $"result {ResultName} after {played:0.0} s of play; the board closed {closed:0.00} s after the last move; won {session.Won}";
        if (result == MiniGameResult.Fixed)
            Log("  " + end);
        else
            Fail("  FAIL: " + end);
        // A board that outlasted the wait is closed here, so that it isn't still up when the next
        // game opens.
        Puzzles.Close();
        yield return Wait(0.3f);
    }

    string ResultName => result?.ToString() ?? "none";

    void LogLayout(MiniSession session)
    {
        float scale = StageFit.OfScreen.Scale;
        if (session.Game is TracesGame traces)
        {
            // A phone 1080 wide has 2.5 times the pixels of a screen 432 wide, and 2.6 of them
            // make one dp: a cell of 60 stage px at scale 1 shows 60 * 2.5 / 2.6, about 58 dp.
            float cell = traces.CellSize;
            Log($"  cell {cell:0} stage px = {cell * scale:0} screen px (432 wide: x {scale:0.00}); "
                + $"a phone 1080 wide at dpr 2.6 shows about {cell * scale * 2.5f / 2.6f:0} dp");
        }
        var (cash, ad, again) = (session.CashBox, session.AdBox, session.RestartBox);
        Log($"  skip for cash {cash.w:0}x{cash.h:0} stage px at ({cash.x:0},{cash.y:0}); by ad {ad.w:0}x{ad.h:0} at ({ad.x:0},{ad.y:0}); "
            + $"restart {again.w:0}x{again.h:0}");
    }

    IEnumerator Open(string game, int tier, string tag)
    {
        // Cleared first, so that the result of the game before can't pass for this one's; Done
        // fills it when the game ends.
        result = null;
        Begin(tag + "_open");
        Puzzles.Open(new MiniGameRequest
        {
            Game = game,
            Tier = tier,
            Job = Level.index + 1,
            Title = Lang.Vi ? "bo mạch nguồn" : "power board",
            Done = end => result = end,
        });
        yield return Wait(0.5f);
        End();
    }

    /// <summary>
    /// Sets the clocks to now but the last picture to minus infinity, so the first frame of a
    /// segment is already due for a picture.
    /// </summary>
    void Begin(string name)
    {
        (segment, segmentBegan, lastFrame, lastPicture) = (name, Clock.Real, Clock.Real, double.NegativeInfinity);
        (frames, cpu, gpu, firstFrames) = (new(), new(), new(), []);
        (heap, heapGrowth) = (GC.GetTotalMemory(false), 0);
    }

    void End()
    {
        if (segment == null)
            return;
        string Of(Samples figures, float value) => figures.Text(value);
        // The frame count is taken as at least 1, so a segment without frames doesn't divide by
        // zero. A growth of 10240 bytes over 5 frames reads 2.0 KB/frame.
        Log($"  {segment,-24} {frames.Count,4} fr: frame {Of(frames, frames.At(0.5f))} / p90 {Of(frames, frames.At(0.9f))} / "
            + $"max {Of(frames, frames.Worst)} ms ({frames.Above(SlowFrame)} over 25 ms), cpu {Of(cpu, cpu.At(0.5f))} / max {Of(cpu, cpu.Worst)}, "
            + $"gpu {Of(gpu, gpu.At(0.5f))} / max {Of(gpu, gpu.Worst)}, GC {heapGrowth / Math.Max(1f, frames.Count) / 1024:0.0} KB/frame");
        if (segment.EndsWith("open", StringComparison.Ordinal) && frames.Count > 0)
            Log("    first frames ms: " + string.Join(' ', firstFrames.Select(ms => ms.ToString("0"))));
        if (film.Count > 0)
        {
            foreach (var (sheet, place, ms) in film.SaveSheets(sheet => Path.Join(dir, $"{segment}_{sheet:00}.png")))
                Write("sheets.txt", $"{segment} sheet {sheet} #{place}: t {ms:0} ms");
            film.Clear();
        }
        segment = null;
    }

    /// <summary>After each drawn frame, while a segment is open.</summary>
    IEnumerator Measure()
    {
        while (true)
        {
            yield return Engine.Wait.EndOfFrame;
            if (segment == null)
                continue;
            // From the segment's beginning or the last frame's end: what lay before doesn't count.
            float ms = (float)(Clock.Real - lastFrame) * 1000;
            lastFrame = Clock.Real;
            frames.Add(ms);
            if (firstFrames.Count < 12)
                firstFrames.Add(ms);
            var (processor, card) = Samples.LastFrame();
            cpu.AddKnown(processor);
            gpu.AddKnown(card);
            long now = GC.GetTotalMemory(false);
            // A fall in the heap counts as 0, not as negative growth.
            heapGrowth += Math.Max(0, now - heap);
            heap = now;
            if (!shots || film.Count >= MostPictures || Clock.Real - lastPicture < BetweenPictures)
                continue;
            lastPicture = Clock.Real;
            film.TakeSmall((float)(Clock.Real - segmentBegan) * 1000);
            // Set once more after the picture, so that the time it took isn't charged to the next
            // frame.
            lastFrame = Clock.Real;
        }
    }

    IEnumerator Still(string name)
    {
        if (!shots)
            yield break;
        // Waits for the end of the frame, so that the picture shows it fully drawn.
        yield return Engine.Wait.EndOfFrame;
        Shot(name);
        yield return null;
    }
}
