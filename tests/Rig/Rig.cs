using System.Collections.Concurrent;

namespace Testing;

/// <summary>
/// Runs a test on the engine's own thread, in a fresh run with an empty data folder and a clock that steps 1/60 s a frame.
/// The engine logs faults instead of throwing them, so an error in the log fails the test unless the test expects it.
/// </summary>
public static partial class Rig
{
    static readonly BlockingCollection<Task> jobs = [];
    static readonly List<LogLine> lines = [];
    static readonly List<string> expected = [];

    static Rig()
    {
        Log.Printed = null;
        Log.Written += line =>
        {
            lock (lines)
                lines.Add(line);
        };
        new Thread(Work) { IsBackground = true, Name = "Engine" }.Start();
    }

    /// <summary>The screen's pixels where a run names none.</summary>
    public static (int Width, int Height) Size { get; set; } = (Screen.DefaultWidth, Screen.DefaultHeight);

    /// <summary>What has been logged in this test.</summary>
    public static LogLine[] Lines
    {
        get
        {
            lock (lines)
                return [.. lines];
        }
    }

    /// <summary>Without any graphics.</summary>
    public static void Run(Action test, params string[] switches) => Run(new NoWindow(Size.Width, Size.Height) { Unseen = true }, test, switches);

    public static void Run(IHost host, Action test, params string[] switches)
    {
        var job = new Task(() => RunHere(host, test, switches));
        jobs.Add(job);
        // Waiting on the handle keeps the task from being run on this thread.
        ((IAsyncResult)job).AsyncWaitHandle.WaitOne();
        job.GetAwaiter().GetResult();
    }

    public static void Frames(int count = 1)
    {
        for (int i = 0; i < count; i++)
            App.Frame();
    }

    public static void Seconds(double seconds) => Frames(FramesIn(seconds));

    /// <summary>Runs frames until the condition holds; throws when it doesn't within that much of the game's time.</summary>
    public static void Until(Func<bool> condition, double seconds = 30)
    {
        for (int left = FramesIn(seconds); !condition(); left--)
        {
            if (left <= 0)
                throw new TimeoutException($"Still waiting after {seconds} s. The log ends:\n{string.Join('\n', Lines.TakeLast(8))}");
            App.Frame();
        }
    }

    /// <summary>Like <see cref="Until"/> for what a worker thread does, which the game's clock can't hurry: by the wall clock. Only a hang
    /// meets the limit.</summary>
    public static void UntilWorkersDo(Func<bool> condition, double seconds = 240)
    {
        long end = Environment.TickCount64 + (long)(seconds * 1000);
        while (!condition())
        {
            if (Environment.TickCount64 > end)
                throw new TimeoutException($"Still waiting after {seconds} s.");
            App.Frame();
            Thread.Sleep(1);
        }
    }

    /// <summary>Quits and starts again on the same data folder.</summary>
    public static void Restart()
    {
        App.Stop();
        App.Start(App.Host);
    }

    /// <summary>By its end, the test must have logged a line that holds this text; errors that hold it are forgiven.</summary>
    public static void ExpectLog(string text) => expected.Add(text);

    public static int CountLogged(string text) => Lines.Count(line => line.ToString().Contains(text));

    static int FramesIn(double seconds) => (int)Math.Ceiling(seconds / (Clock.FixedStep ?? 1f / 60) - 1e-3);

    static void Work()
    {
        foreach (var job in jobs.GetConsumingEnumerable())
            job.RunSynchronously(TaskScheduler.Default);
    }

    static void RunHere(IHost host, Action test, string[] switches)
    {
        lock (lines)
            lines.Clear();
        expected.Clear();
        string folder = Directory.CreateTempSubdirectory("velmora-test-").FullName;
        Files.DataFolder = folder;
        Switches.Set(switches);
        Chance.Seed(1);
        try
        {
            App.Start(host);
            test();
            if (Gpu.TakeError() is { } error)
                throw new InvalidOperationException($"The graphics driver refused a call: {error}");
        }
        catch (Exception fault) when (UnexpectedErrors() is [var first, ..])
        {
            throw new InvalidOperationException($"The test failed after an error was logged: {first}", fault);
        }
        finally
        {
            App.Stop();
            Switches.Set();
            DeleteQuietly(folder);
        }

        if (UnexpectedErrors() is [_, ..] errors)
            throw new InvalidOperationException($"Errors were logged:\n{string.Join('\n', errors.Take(5))}");
        if (expected.Find(text => CountLogged(text) == 0) is { } missing)
            throw new InvalidOperationException($"'{missing}' was never logged. The log:\n{string.Join('\n', Lines)}");
    }

    static LogLine[] UnexpectedErrors() => [.. Lines.Where(line => IsFault(line) && !expected.Any(line.ToString().Contains))];

    /// <summary>A player is spared a sound whose name is mistyped, with a mere warning; a test is not.</summary>
    static bool IsFault(LogLine line) => line.Level == LogLevel.Error || line.Text.StartsWith("[audio] no ", StringComparison.Ordinal);

    static void DeleteQuietly(string folder)
    {
        try
        {
            Directory.Delete(folder, recursive: true);
        }
        catch (IOException)
        {
            // A worker of the ended run may still be writing there.
        }
    }
}
