using System.Diagnostics;

namespace Bench;

/// <summary>The game as a process of its own, from its start until it has ended after one frame, without a picture.</summary>
sealed class LaunchBudget : Budget
{
    const int Launches = 4;

    public override IEnumerable<Row> Measure()
    {
        string folder = Directory.CreateTempSubdirectory("velmora-launch-").FullName;
        double least = Enumerable.Range(0, Launches).Min(_ => Launch(folder));
        Directory.Delete(folder, recursive: true);
        return [new Row("program start to first frame", 2000, least)];
    }

    static double Launch(string data)
    {
        var watch = Stopwatch.StartNew();
        string[] arguments = [typeof(Startup).Assembly.Location, "-headless", "-data", data, "-quitafter"];
        using Process game = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        string said = game.StandardOutput.ReadToEnd();
        game.WaitForExit();
        return game.ExitCode == 0 ? watch.Elapsed.TotalMilliseconds : throw new InvalidOperationException($"The game failed:\n{said}");
    }
}
