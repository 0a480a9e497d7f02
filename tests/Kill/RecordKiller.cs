using System.Collections.Concurrent;
using System.Diagnostics;
using Server;

namespace Kill;

/// <summary>
/// Kills a game at random moments while it makes records for a platform that often fails and always refuses one kind, and looks whether
/// each record that had reached the disk arrives in the end.
/// </summary>
public static class RecordKiller
{
    const int LongestWriting = 800;

    static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    static readonly Fault?[] weather = [null, null, Fault.Error, Fault.Cut, Fault.Rubbish, Fault.Silence];

    /// <summary>Gives the number of records that were lost, or came as two.</summary>
    public static int Run(int kills, Action<string> say)
    {
        string folder = Directory.CreateTempSubdirectory("velmora-kill-").FullName;
        var kept = new ConcurrentDictionary<string, bool>();
        using var server = TestServer.Start(Path.Join(folder, "server"));
        var platform = server.Host<EventLogRoutes>();
        platform.Refuse = envelopes => envelopes.Any(envelope => ((string)envelope["data"]!).Contains("ftue_load_step")) ? (400, "") : null;
        for (int kill = 0; kill < kills; kill++)
        {
            server.Faults.Clear();
            if (weather[Random.Shared.Next(weather.Length)] is { } fault)
                Array.ForEach(["/event-log", "/batch"], path => server.Faults.Set(path, fault));
            using var began = new ManualResetEventSlim();
            using var victim = Start(0, name =>
            {
                kept[name] = true;
                began.Set();
            });
            // Now and then one dies while it starts.
            if (Random.Shared.Next(6) > 0)
                began.Wait(Patience);
            Thread.Sleep(Random.Shared.Next(LongestWriting));
            victim.Kill();
            victim.WaitForExit();
        }
        server.Faults.Clear();
        // A busy machine may need more than one run to send what is left.
        var arrived = SendTheRest();
        for (int again = 0; again < 4 && Lost() > 0; again++)
            arrived = SendTheRest();

        int lost = Lost();
        int doubled = kept.Keys.Count(name => arrived[name].Distinct().Count() > 1);
        say($"records on the disk: {kept.Count}, lost: {lost}, with two ids: {doubled}, "
                + $"arrived again after a kill: {kept.Keys.Count(name => arrived[name].Count() > 1)}");
        if (kept.IsEmpty)
            say("no victim came to making records");
        else
            Directory.Delete(folder, recursive: true);
        return lost + doubled + (kept.IsEmpty ? 1 : 0);

        int Lost() => kept.Keys.Count(name => !arrived.Contains(name));

        ILookup<string?, string?> SendTheRest()
        {
            using (var last = Start(12, _ => { }))
                last.WaitForExit();
            return platform.Of("property_data").ToLookup(record => (string?)record["pName"], record => (string?)record["uuid"]);
        }

        Process Start(int seconds, Action<string> hear)
        {
            string host = Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet";
            string[] arguments = [typeof(RecordKiller).Assembly.Location, RecordVictim.Switch, Path.Join(folder, "player"),
                server.SettingsFile, $"{seconds}"];
            var victim = Process.Start(
                new ProcessStartInfo(host, arguments) { RedirectStandardInput = true, RedirectStandardOutput = true })!;
            victim.OutputDataReceived += (_, line) =>
            {
                if (line.Data?.Split(' ') is [RecordVictim.Kept, var name])
                    hear(name);
            };
            victim.BeginOutputReadLine();
            return victim;
        }
    }
}
