using System.Diagnostics;

namespace Kill;

/// <summary>Kills victims on one data folder at random moments, and compares what the next finds with what was saved.</summary>
public sealed class Killer
{
    const double ShareDuringStartUp = 0.15;
    const int LongestWritingMilliseconds = 60;
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    readonly Action<string> say;
    readonly string folder = Directory.CreateTempSubdirectory("velmora-kill-").FullName;
    readonly Dictionary<string, int> saved = Counter.All.ToDictionary(counter => counter.Name, _ => 0);
    readonly Lock gate = new();
    int startUpMilliseconds = 300;
    int lost;

    Killer(Action<string> say) => this.say = say;

    /// <summary>Gives the number of losses: something missing, torn or unreadable, or a victim that couldn't get to writing.</summary>
    public static int Run(int kills, Action<string> say)
    {
        var killer = new Killer(say);
        for (int kill = 0; kill < kills; kill++)
            killer.KillOne(duringStartUp: Random.Shared.NextDouble() < ShareDuringStartUp);

        // One more start, to see what the last kill left.
        killer.KillOne(duringStartUp: false);
        say("saves reported: " + string.Join(", ", killer.saved.Select(pair => $"{pair.Key} {pair.Value}")));
        if (killer.lost == 0)
            Directory.Delete(killer.folder, recursive: true);
        else
            say($"the data is kept in {killer.folder}");
        return killer.lost;
    }

    void KillOne(bool duringStartUp)
    {
        var yetToSave = saved.Keys.ToHashSet();
        var allAreSaving = new TaskCompletionSource();
        var watch = Stopwatch.StartNew();
        using var victim = Start(line =>
        {
            if (Judge(line) is { } name && yetToSave.Remove(name) && yetToSave.Count == 0)
                allAreSaving.SetResult();
        });

        if (duringStartUp)
        {
            Thread.Sleep(Random.Shared.Next(startUpMilliseconds));
        }
        else if (Task.WaitAny([allAreSaving.Task, victim.WaitForExitAsync()], Patience) == 0)
        {
            startUpMilliseconds = (int)watch.ElapsedMilliseconds;
            Thread.Sleep(Random.Shared.Next(LongestWritingMilliseconds));
        }
        else
        {
            Lose("a victim never got to saving");
        }

        victim.Kill();
        // This also waits for the last lines that it wrote.
        victim.WaitForExit();
    }

    Process Start(Action<string> hear)
    {
        string host = Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet";
        var victim = Process.Start(new ProcessStartInfo(host, [typeof(Killer).Assembly.Location, Victim.Switch, folder])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        })!;
        victim.OutputDataReceived += Hear;
        victim.ErrorDataReceived += Hear;
        victim.BeginOutputReadLine();
        victim.BeginErrorReadLine();
        return victim;

        void Hear(object sender, DataReceivedEventArgs line)
        {
            if (line.Data is null)
                return;
            lock (gate)
                hear(line.Data);
        }
    }

    /// <summary>Gives the counter's name when the line reports a save.</summary>
    string? Judge(string line)
    {
        if (line.Split(' ') is not [var verb and (Victim.Found or Victim.Saved), var name, var number])
        {
            Lose(line);
            return null;
        }

        // One more than reported is a save that the kill cut off from its report.
        int count = int.Parse(number);
        if (verb == Victim.Found && count - saved[name] is not (0 or 1))
            Lose($"{name}: {saved[name]} was saved, {count} is found");
        saved[name] = count;
        return verb == Victim.Saved ? name : null;
    }

    void Lose(string what)
    {
        Interlocked.Increment(ref lost);
        say("lost: " + what);
    }
}
