using System.Diagnostics;

namespace Bench;

/// <summary>
/// The game as a process of its own, from its start until it has ended after one frame. In a window that frame is the day card or the
/// comic, and the job is built under it; without one, the job is built first. Without a display, run this under xvfb-run.
/// </summary>
sealed class LaunchBudget : Budget
{
    const int Launches = 4;

    public override IEnumerable<Row> Measure()
    {
        if (!OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("DISPLAY") is { Length: > 0 })
            yield return new Row("program start to first frame, drawn in a window", 2000, Least());
        else
            Console.WriteLine("There is no display: the first frame in a window is not measured.");
        yield return new Row("program start to the first job, built without a window", null, Least("-headless"));
    }

    static double Least(params string[] switches)
    {
        string folder = Directory.CreateTempSubdirectory("velmora-launch-").FullName;
        double least = Enumerable.Range(0, Launches).Min(_ => Launch([.. switches, "-data", folder, "-quitafter"]));
        Directory.Delete(folder, recursive: true);
        return least;
    }

    static double Launch(string[] switches)
    {
        var watch = Stopwatch.StartNew();
        string[] arguments = [typeof(Startup).Assembly.Location, .. switches];
        using var game = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        string said = game.StandardOutput.ReadToEnd();
        game.WaitForExit();
        return game.ExitCode == 0 ? watch.Elapsed.TotalMilliseconds : throw new InvalidOperationException($"The game failed:\n{said}");
    }
}
