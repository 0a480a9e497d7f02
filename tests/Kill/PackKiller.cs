using System.Diagnostics;

namespace Kill;

/// <summary>Kills a game at random moments while it installs packs over one another, and looks whether the next start finds each of them whole.</summary>
public static class PackKiller
{
    const int LongestInstalling = 120;

    static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    /// <summary>Gives the number of starts that found something missing or mixed, or that never came to installing.</summary>
    public static int Run(int kills, Action<string> say)
    {
        string folder = Directory.CreateTempSubdirectory("velmora-kill-").FullName;
        int lost = 0;
        for (int kill = 0; kill <= kills; kill++)
        {
            string host = Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet";
            using var victim = Process.Start(new ProcessStartInfo(host, [typeof(PackKiller).Assembly.Location, PackVictim.Switch, folder])
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
            })!;
            var line = victim.StandardOutput.ReadLineAsync();
            if (!line.Wait(Patience) || line.Result != PackVictim.Whole)
            {
                lost++;
                say("lost: " + (line.IsCompleted ? line.Result : "a victim that hangs"));
            }
            Thread.Sleep(Random.Shared.Next(LongestInstalling));
            victim.Kill();
            victim.WaitForExit();
        }
        say($"{kills} kills while packs were installed, {lost} lost");
        if (lost == 0)
            Directory.Delete(folder, recursive: true);
        return lost;
    }
}
