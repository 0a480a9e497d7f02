using System.Collections;
using System.Text;

namespace Velmora.Tools;

using Velmora.MiniGames;
/// <summary>
/// The automatic player. It reads a job through the level's queries and acts through its pointer handlers. A move that doesn't take is
/// a miss: it is counted, explained in the log, and made good by a shortcut, so that one run finds every fault. It never starts itself.
/// </summary>
public sealed partial class Autoplay(BenchGame game) : Component
{
    /// <summary>Ends the name of every picture.</summary>
    public const string EngineWord = "engine";

    /// <summary>No wait takes more steps, should the job's clock stand still.</summary>
    const int MostSteps = 100_000;

    public readonly StringBuilder log = new();
    public BenchGame game = game;

    /// <summary>Job numbers, from 1; both are played.</summary>
    public int fromJob = 1, toJob = 10;

    /// <summary>The folder for pictures and the log's file, and a text for their names.</summary>
    public string? shotsDir;
    public string tag2 = "";

    public int misses;

    /// <summary>Somebody watches: lines are stamped with the time, puzzles are played, and no pictures are taken.</summary>
    public bool live;
    public float liveT0;

    /// <summary>The id of the part that it works on, or "style".</summary>
    public string acting = "";

    /// <summary>Told of each miss: <see cref="acting"/> and the line.</summary>
    public Action<string, string>? onMiss;

    public bool quickStart, repairShot, stallClean;

    LogFile? logFile;

    static Autoplay() => App.Stopped += () => (MiniFull, HoldClean, prng) = (true, false, new Random(Seed));

    /// <summary>Each line as it is given to <see cref="Log"/>.</summary>
    public event Action<string>? Logged;

    /// <summary>The job's clock.</summary>
    public float Seconds => game.Level?.time ?? 0;

    public static double Now => Level.Now;

    /// <summary>The one player of a bench.</summary>
    public static Autoplay At(BenchGame game)
    {
        var bot = game.Node.Get<Autoplay>() ?? game.Node.Add(new Autoplay(game));
        bot.game = game;
        return bot;
    }

    public static string? ArgAfter(string flag) => Switches.Value(flag);

    /// <summary>Without a window the clock races, but workers don't: the frame waits for them, so that no time limit runs out.</summary>
    protected override void OnTick()
    {
        if (Clock.FixedStep != null)
            game.Level?.Cleaning.Preparation.AwaitWorker();
    }

    /// <summary>Takes its settings and begins the log's file. False, after a FAIL line, when "-jobs" makes no sense.</summary>
    public bool ReadSwitches()
    {
        shotsDir = Last("-shots") ?? shotsDir;
        tag2 = Last("-tag") ?? tag2;
        repairShot |= Switches.Has("-repairshot");
        stallClean |= Switches.Has("-stallclean");
        logFile = LogFile.In(shotsDir, $"autoplay-log-player{tag2}.txt");
        if (Last("-jobs") is not { } range)
            return true;

        string[] ends = range.Split('-');
        if (ends.Length <= 2 && int.TryParse(ends[0], out int first) && int.TryParse(ends[^1], out int last) && first >= 1)
        {
            (fromJob, toJob) = (first, last);
            return true;
        }
        Fail($"FAIL: -jobs {range} is neither a job's number nor a range such as 1-5");
        return false;

        static string? Last(string flag) => Switches.Each(flag).LastOrDefault(values => values.Length > 0)?[0];
    }

    /// <summary>A whole run: plays, sums up, and ends the program if nobody is there to look, with 1 after any miss.</summary>
    public IEnumerator RunLive(IEnumerator play)
    {
        bool ended = false;
        try
        {
            yield return null;
            yield return Flatten(play);
            ended = true;
        }
        finally
        {
            if (!ended)
                Fail("FAIL: the run was broken off");
            Log($"autoplay done, {misses} misses");
            if (App.Headless || Switches.Has("-quitafter") || App.QuitRequested)
                App.Quit(misses == 0 ? 0 : 1);
        }
    }

    public void BeginLive()
    {
        (live, liveT0, acting, misses) = (true, (float)Clock.Real, "", 0);
        log.Clear();
    }

    public void Log(string s)
    {
        string line = live ? $"[{Math.Max(0, Clock.Real - liveT0):0.0}] {s}" : s;
        log.AppendLine(line);
        logFile?.Add(line);
        Engine.Log.Info("[autoplay] " + s);
        Logged?.Invoke(s);
        if (s.TrimStart().StartsWith("miss:", StringComparison.Ordinal))
            onMiss?.Invoke(acting, s.Trim());
    }

    /// <summary>Counts a miss that has a line of its own kind.</summary>
    public void Fail(string line)
    {
        misses++;
        Log(line);
    }

    void Miss(string what) => Fail("  miss: " + what);

    public static string Point(Vector2? at) => at is { } point ? $"({point.X:0.00}, {point.Y:0.00})" : "none";

    public static string ShotName(int job, string? key, string moment) => $"job{job:00}_{key}_{moment}_{EngineWord}.png";

    public void Shot(int job, Level lv, string moment)
    {
        if (live || string.IsNullOrEmpty(shotsDir))
            return;
        string name = ShotName(job, lv.data.key, moment + tag2);
        if (Display.SaveScreenshot(Path.Join(shotsDir, name), Pictures.FineScale))
            Log("shot " + name);
    }

    /// <summary>One step a frame. Entering a nested routine costs no frame; anything else that is yielded costs exactly one.</summary>
    public static IEnumerator Flatten(IEnumerator root)
    {
        var open = new Stack<IEnumerator>([root]);
        try
        {
            while (open.TryPeek(out var top))
            {
                if (!top.MoveNext())
                    open.Pop();
                else if (top.Current is IEnumerator nested)
                    open.Push(nested);
                else
                    yield return null;
            }
        }
        finally
        {
            while (open.TryPop(out var unfinished))
                (unfinished as IDisposable)?.Dispose();
        }
    }

    public IEnumerator Wait(float sec) => Until(() => false, sec);

    public IEnumerator Until(Func<bool> ok, float max)
    {
        foreach (float _ in Span(max))
        {
            if (ok())
                yield break;
            yield return null;
        }
    }

    /// <summary>
    /// The share of a stretch of the job's time that has passed, for a loop that takes a frame each time round. It is cut short where
    /// that clock means nothing any more: the job has gone, or a puzzle has opened, under which the bench stands still.
    /// </summary>
    IEnumerable<float> Span(float seconds)
    {
        var (level, start) = (game.Level, Seconds);
        for (int step = 0; step < MostSteps && Seconds - start < seconds && game.Level == level && !MiniGames.IsOpen; step++)
            yield return (Seconds - start) / seconds;
    }
}
