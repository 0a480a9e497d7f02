using Newtonsoft.Json.Linq;
using Server;

namespace Kill;

/// <summary>Ends the game in every way, one after the other, and looks at what it and each next start say of it.</summary>
public static class EndingKiller
{
    static readonly string[] ends = [EndingVictim.Quits, EndingVictim.Stalls, EndingVictim.Killed, EndingVictim.Throws, EndingVictim.Quits];

    static readonly string[] due = ["freeze", "prev_exit abnormal", "prev_exit abnormal InvalidDataException Kill.EndingVictim"];

    /// <summary>Gives the number of things that were wrongly said, or not said.</summary>
    public static int Run(Action<string> say)
    {
        string folder = Directory.CreateTempSubdirectory("velmora-kill-").FullName;
        using var server = TestServer.Start(Path.Join(folder, "server"));
        foreach (string end in ends)
        {
            PaydayKiller.Start(
                line => line == EndingVictim.Ready && end == EndingVictim.Killed,
                EndingVictim.Switch, Path.Join(folder, "player"), server.SettingsFile, end);
        }
        // A busy machine may hold up any of the runs, which is then rightly told.
        string[] told = [.. server.Host<EventLogRoutes>().Of("app_issue").Select(Line).Distinct()];
        Directory.Delete(folder, recursive: true);
        say($"{string.Join(", ", ends)}: {string.Join(" | ", told)}");
        return due.Zip(told).Count(pair => !pair.Second.StartsWith(pair.First)) + Math.Abs(due.Length - told.Length);
    }

    static string Line(JObject issue) => string.Join(' ', new[]
    {
        issue["kind"], issue["prevEndType"], issue["prevFatalExceptionType"], issue["prevFatalExceptionTopFrame"],
    }.Where(part => part != null));
}
