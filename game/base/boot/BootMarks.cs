using System.Diagnostics;
using System.Text;

namespace Velmora.Base;

/// <summary>
/// Measures the launch from inside: each step names itself when it is over, the first frames are cut into their stages, and the
/// whole list goes to the log once the first screen stands.
/// </summary>
public static partial class BootMarks
{
    const int LongestLine = 700;

    static readonly Stopwatch sw = new();
    static readonly List<(string Name, double Ms)> marks = [];
    static readonly Dictionary<string, double> spent = [];
    static double sceneAt = -1;

    /// <summary>Adds the time until it is disposed to the sum kept for its name.</summary>
    public readonly struct SpanTimer(string? name) : IDisposable
    {
        readonly long t0 = Stopwatch.GetTimestamp();

        public void Dispose()
        {
            if (name != null && !Done)
                spent[name] = spent.GetValueOrDefault(name) + Stopwatch.GetElapsedTime(t0).TotalMilliseconds;
        }
    }

    /// <summary>No launch is being measured: the report has been written, or this program never began one.</summary>
    public static bool Done { get; private set; } = true;

    public static void BeforeScene()
    {
        Clear();
        Done = false;
        sw.Restart();
        Mark($"(since the process began, before the scene) {Clock.SinceProcessStart * 1000:0}");
    }

    public static void AfterScene()
    {
        sceneAt = Clock.SinceProcessStart;
        Mark("scene load");
        WatchFrames();
    }

    /// <summary>Notes the time since the last mark under this name.</summary>
    public static void Mark(string name)
    {
        if (Done)
            return;
        marks.Add((name, sw.Elapsed.TotalMilliseconds));
        sw.Restart();
    }

    public static SpanTimer Span(string name) => new(Done ? null : name);

    /// <summary>Writes the report and ends all marking.</summary>
    public static void Dump(string end)
    {
        if (Done)
            return;
        Mark(end);
        Done = true;
        LeaveFrames();

        LogMarks();
        var steps = spent.Where(step => step.Value >= 1).OrderByDescending(step => step.Value);
        string sums = string.Concat(steps.Select(step => $" {step.Key} {step.Value:0}"));
        Log.Info("[boot] the scripts' steps in the launch's frames (ms):" + sums);
    }

    static void Clear()
    {
        marks.Clear();
        spent.Clear();
        (Done, sceneAt) = (true, -1);
        (Frames, lateDone, counted, framesOver) = (0, false, false, false);
    }

    static void LogMarks()
    {
        double now = Clock.SinceProcessStart;
        double sinceScene = sceneAt < 0 ? 0 : now - sceneAt;
        var line = new StringBuilder($"[boot] at {now:0.00} s since the process began ({sinceScene:0.00} s since the scene): ");
        string between = "";
        foreach (var (name, ms) in marks)
        {
            if (line.Length > LongestLine)
            {
                Log.Info(line.ToString());
                line.Clear().Append("[boot] …");
            }
            line.Append($"{between}{name} {ms:0}");
            between = " · ";
        }
        Log.Info(line.ToString());
    }
}
