using System.Diagnostics;
using System.Text;

namespace Kill;

/// <summary>
/// Lets the real game win a job and kills it after its first write from then on; then, on a new folder, after the second, and so on
/// into the next job. Each next start must find the job paid and passed, or neither.
/// </summary>
public static class PaydayKiller
{
    /// <summary>Gives the number of kills that left something else.</summary>
    public static int Run(Action<string> say)
    {
        var (whole, _) = Try(int.MaxValue);
        if (whole.Trim().Split(' ') is not [PaydayVictim.Survived, var count, var job, var cash] || job == "0" || cash == "0")
        {
            say("the job wasn't paid: " + whole);
            return 1;
        }

        int writes = int.Parse(count);
        string[] sound = [$"{PaydayVictim.Found} 0 0", $"{PaydayVictim.Found} {job} {cash}"];
        string[] found =
            [.. Enumerable.Range(1, writes).AsParallel().AsOrdered().WithDegreeOfParallelism(3).Select(n => Try(n).found.Trim())];
        foreach (var (i, state) in found.Index())
            say($"killed after write {i + 1} of {writes}: {state}");
        return found.Count(state => !sound.Contains(state)) + sound.Count(state => !found.Contains(state));
    }

    static (string played, string found) Try(int killAfter)
    {
        string folder = Directory.CreateTempSubdirectory("velmora-kill-").FullName;
        var said = (Start(PaydayVictim.Switch, folder, $"{killAfter}"), Start(PaydayVictim.Switch, folder, "0"));
        Directory.Delete(folder, recursive: true);
        return said;
    }

    internal static string Start(params string[] arguments) => Start(_ => false, arguments);

    /// <summary>Kills it as soon as it says a line that <paramref name="isLast"/> knows. Gives all that it said.</summary>
    internal static string Start(Predicate<string> isLast, params string[] arguments)
    {
        string host = Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet";
        using var victim = Process.Start(
            new ProcessStartInfo(host, [typeof(Killer).Assembly.Location, .. arguments]) { RedirectStandardOutput = true })!;
        using var guard = new HangGuard(victim);
        var said = new StringBuilder();
        while (victim.StandardOutput.ReadLine() is { } line)
        {
            said.AppendLine(line);
            if (isLast(line))
                victim.Kill();
        }
        victim.WaitForExit();
        return said.ToString();
    }
}
