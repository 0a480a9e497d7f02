/*
 * Keeps a row for each frame with its times and a text for the screen on show, checks the buttons
 * and texts of a screen, and sums the frames up at the end. Watch runs as a routine beside the
 * walk, which must set t0 first because Now counts from it. Begin and End enclose the filmed
 * stretch of one job and leave marks, and Watch adds a mark whenever State() gives a new text.
 * Report then joins rows and marks by their times. Audit is called by the walk once a screen is
 * up, and sends what it flags to Fail.
 */
using System.Collections;

namespace Velmora.Tools;

// What it sees: each frame with the screen that it shows, and each screen's buttons and texts.
public sealed partial class EndingProbe
{
    /// <summary>Seconds after a change of screen in which a slow frame belongs to it.</summary>
    const float ChangeLasts = 1.5f;

    const float BetweenShots = 0.05f;
    /// <summary>
    /// Stage units: EdgeRoom is kept free at the left, right and bottom, TopRoom below the safe
    /// top.
    /// </summary>
    const float EdgeRoom = 8, TopRoom = 4;

    readonly List<FrameSample> rows = [];
    readonly List<(float t, string name)> marks = [];
    readonly HashSet<string> audited = [];
    double t0;
    bool recording;
    /// <summary>
    /// State() gives at least "none", so the empty lastState makes the first frame leave a mark.
    /// </summary>
    string lastState = "", shotDir = "", suffix = "";
    int shotN;
    float shotNext;

    /// <summary>Times in ms; below 0 what nobody tells.</summary>
    readonly record struct FrameSample(float T, float Dt, float Cpu, float Gpu, int Target, string State);

    /// <summary>
    /// The subtraction is done in double and only the small difference becomes a float, so a large
    /// clock value costs no precision.
    /// </summary>
    float Now => (float)(Clock.Real - t0);

    /// <summary>
    /// Built on first use and then kept, so the frame table keeps one name even if the tier or the
    /// language changes during the run.
    /// </summary>
    string Suffix => suffix.Length > 0
        ? suffix
        : suffix = $"{Quality.Tier}{(Quality.Phone ? "-phone" : "")}-{Lang.Id}{(shots ? "-shots" : "")}";

    protected override string Stamped(string line) => $"[{Now,7:0.00}] {line}";

    /// <summary>
    /// Pictures are numbered from 0 again for each name, and shotNext = 0 makes the first one due
    /// at once.
    /// </summary>
    void Begin(string name)
    {
        (recording, shotDir, shotN, shotNext) = (true, Path.Join(dir, name), 0, 0);
        if (shots)
            Directory.CreateDirectory(shotDir);
        marks.Add((Now, "BEGIN " + name));
    }

    /// <summary>
    /// Stops only the pictures; Watch goes on adding rows, marked "-" instead of "rec".
    /// </summary>
    void End()
    {
        recording = false;
        marks.Add((Now, "END"));
    }

    /// <summary>What a player sees now, in words.</summary>
    string State()
    {
        // The index counts from 0, so index 2 reads "job3". Names of open screens are added in a
        // fixed order, as in "job3 Done finale bill", because Watch compares whole texts to notice
        // a change.
        string state = flow.Level is { } level ? $"job{level.index + 1} {level.phase}{(level.Finale.Timeline.finaleOn ? " finale" : "")}" : "none";
        (bool on, string name)[] screens =
        [
            (flow.extras.DoneShown, "done-btn"), (flow.counter.Playing, "counter"), (flow.talk.Open, "talk"), (flow.bill.Up, "bill"),
            (flow.dayCard.Up, "card"), (flow.Cinematic, "cine"), (flow.album.Viewing, "album-view"),
            (flow.album is { IsOpen: true, Viewing: false }, "album"), (flow.shop.IsOpen, "shop-" + flow.shop.View),
            (flow.settings.IsOpen, "settings"), (flow.sheet.IsOpen, "sheet"), (flow.StepReady, "ready"),
        ];
        return state + string.Concat(screens.Where(screen => screen.on).Select(screen => " " + screen.name));
    }

    /// <summary>After each frame. A clock that runs in steps tells no frame times.</summary>
    IEnumerator Watch()
    {
        string table = $"frames-{Suffix}.tsv";
        Write(table, "t\tdt_ms\tcpu_ms\tgpu_ms\ttarget\trec\tstate");
        while (true)
        {
            // Waiting for the end of the frame makes the state and the picture belong to the frame
            // just drawn.
            yield return Engine.Wait.EndOfFrame;
            string state = State();
            if (state != lastState)
                marks.Add((Now, lastState = state));
            var (cpu, gpu) = Samples.LastFrame();
            float dt = Clock.FixedStep == null ? Clock.UnscaledDelta * 1000 : -1;
            rows.Add(new(Now, dt, cpu, gpu, App.FrameRateTarget, state));
            WriteRow(table, $"{Now:0.000}\t{dt:0.0}\t{cpu:0.0}\t{gpu:0.0}\t{App.FrameRateTarget}\t{(recording ? "rec" : "-")}\t{state}");
            // Gpu.Start() comes last, so it is asked only when a picture is due. If it refuses,
            // shotNext stays as it was and the next frame tries again.
            if (!shots || !recording || Now < shotNext || !Gpu.Start())
                continue;
            shotNext = Now + BetweenShots;
            var picture = Display.Capture();
            File.WriteAllBytes(Path.Join(shotDir, $"f{shotN++:0000}_{Now:000.00}.jpg"), picture.EncodeJpeg(80));
            picture.Destroy();
        }
    }

    static List<UiInput.Target> Targets() => UiInput.targets.FindAll(UiInput.Live);

    /// <summary>
    /// Has to build the same key as Audit does; ToBench asks it so as to stop at the day card only
    /// once.
    /// </summary>
    bool Audited(string screen) => audited.Contains(screen + Lang.Id);

    /// <summary>Each screen once in each language. What is flagged makes the run fail.</summary>
    void Audit(string screen)
    {
        // Add returns false for a key it already holds, so this one call both tests and remembers
        // the screen.
        if (!audited.Add(screen + Lang.Id))
            return;
        var world = flow.World;
        Log($"AUDIT {screen} ({Lang.Id}), stage {world.w:0}x{BenchWorld.StageH:0}, safe top {world.safeTop:0}, safe bottom {world.safeBottom:0}:");
        foreach (var target in Targets())
        {
            if (target.everywhere)
                continue;
            var box = UiInput.StageRect(target.layer, target.rect);
            string flags = FlagsOf(target, box);
            Note(flags, $"  target {target.layer.root.Name}/{PathOf(target.rect.Node)} {box.X:0},{box.Y:0} {box.Width:0}x{box.Height:0} {flags}");
        }
        foreach (var (canvas, text) in TextAudit.Shown())
        {
            string flags = TextAudit.Finding(text);
            if (flags.Length > 0)
                Note(flags, $"  text {canvas.Node.Name}/{PathOf(text.Node)} \"{Short(text.Text)}\" {text.Size}px {text.Weight}: {flags}");
        }
    }

    void Note(string flags, string line)
    {
        if (flags.Length > 0)
            Fail(line);
        else
            Log(line);
    }

    string FlagsOf(UiInput.Target target, Rect box)
    {
        // Half a unit is rounding: some buttons lie on a tilted sheet.
        const float Slack = 0.5f;
        // Leaves half a unit of grace on each side: a box at X 7.6 counts as 8.1 and passes the 8
        // of EdgeRoom.
        Rect seen = new(box.X + Slack, box.Y + Slack, box.Width - 2 * Slack, box.Height - 2 * Slack);
        // An empty result means that nothing was found, and Note relies on that to choose between
        // Log and Fail.
        var flags = new List<string>();
        // A list's bar is for the mouse; a finger draws the list itself.
        if (MathF.Min(box.Width, box.Height) < UiInput.LeastSize - Slack && target.rect.Node.Name != "bar" && !IsTakenAllRound(target, box.Centre))
            flags.Add($"SMALL {box.Width:0}x{box.Height:0}");
        if (seen.X < EdgeRoom || seen.XMax > StageW - EdgeRoom)
            flags.Add("EDGE-X");
        // Starts at the parent, so a clip on the target itself doesn't count. Being in a list
        // excuses only top and bottom; the side edges are checked regardless.
        bool scrolls = InList(target.rect.Node.Parent);
        // Y grows downwards. With a safe bottom of 34, a button has to end at least 42 above the
        // stage's lower edge.
        if (!scrolls && seen.YMax > BenchWorld.StageH - EdgeRoom - flow.World.safeBottom)
            flags.Add("EDGE-BOTTOM");
        if (!scrolls && seen.Y < flow.World.safeTop + TopRoom)
            flags.Add("EDGE-TOP");
        return string.Join(' ', flags);
    }

    /// <summary>What scrolls may well reach past its list's window for now.</summary>
    static bool InList(Node? node)
    {
        // Climbs until a node clips its content or the root is passed; null at the end means no
        // list.
        while (node != null && node.Get<RectClip>() == null)
            node = node.Parent;
        return node != null;
    }

    /// <summary>A small button answers to taps beside it too, unless something else lies there.</summary>
    static bool IsTakenAllRound(UiInput.Target target, Vector2 centre)
    {
        // The four points lie just inside a square of LeastSize round the centre: a size of 44
        // would put them 21 away. All four must hit this same target.
        const float Reach = UiInput.LeastSize / 2 - 1;
        Vector2[] ways = [new(Reach, 0), new(-Reach, 0), new(0, Reach), new(0, -Reach)];
        return Array.TrueForAll(ways, way => UiInput.Hit(centre + way) == target);
    }

    /// <summary>Up to four names, below the canvas.</summary>
    static string PathOf(Node? node)
    {
        var names = new List<string>();
        // Climbs from the node and puts each parent in front, so the names nearest the node
        // survive: a/b/c/d/e gives b/c/d/e.
        for (; node != null && names.Count < 4 && node.Get<Canvas>() == null; node = node.Parent)
            names.Insert(0, node.Name);
        return string.Join('/', names);
    }

    /// <summary>
    /// Cuts first, then turns line breaks into blanks, so that a text takes one line in the report.
    /// </summary>
    static string Short(string text) => (text.Length <= 40 ? text : text[..40] + "…").ReplaceLineEndings(" ");

    /// <summary>The worst frame after each change of screen, and the worst of all.</summary>
    void Report()
    {
        Log($"{rows.Count} frames");
        // Watch stored -1 for each dt under a fixed step, so there is nothing to rank.
        if (Clock.FixedStep != null)
        {
            Log("no frame times: without a window the clock runs in steps");
            return;
        }
        Log("each change of screen: the worst frame in the next 1.5 s (dt / cpu main / gpu, the pacing's target fps):");
        foreach (var (t, name) in marks)
        {
            // A mark at 10.00 takes rows from 9.98 to 11.50; the small lead lets in a frame logged
            // just before the mark. Windows of close marks overlap, so one slow frame can show up
            // under several.
            var window = rows.FindAll(row => row.T >= t - 0.02f && row.T <= t + ChangeLasts);
            // MaxBy throws on an empty list of structs, so a mark without rows is logged bare.
            if (window.Count == 0)
            {
                Log($"  {t,7:0.00} {name}");
                continue;
            }
            var (longest, busiest) = (window.MaxBy(row => row.Dt), window.MaxBy(row => row.Cpu));
            Log($"  {t,7:0.00} {name,-48} worst dt {longest.Dt,5:0} ms (+{longest.T - t:0.00}, target {longest.Target}), "
                + $"worst cpu {busiest.Cpu,5:0.0} ms (+{busiest.T - t:0.00}), frames over 50 ms: {window.Count(row => row.Dt > 50)}");
        }
        Log("the 25 worst frames by CPU main thread:");
        // The first 30 frames of the run are left out. Unknown CPU times are below 0 and sort
        // last.
        foreach (var row in rows.Skip(30).OrderByDescending(row => row.Cpu).Take(25))
            Log($"  cpu {row.Cpu,5:0.0} ms, dt {row.Dt,5:0}, gpu {row.Gpu,5:0.0} at {row.T,7:0.00} ({row.State})");
    }
}
