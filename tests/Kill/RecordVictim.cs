using Tarvik;
using Tarvik.Analytics;

namespace Kill;

/// <summary>
/// Makes analytics records without end, minimised and not, and names those that are on the disk. With a number it sends for so many
/// seconds what is left.
/// </summary>
static class RecordVictim
{
    public const string Switch = "-records", Kept = "kept";

    public static int Run(string folder, string settings, int seconds)
    {
        Log.Printed = null;
        Files.DataFolder = folder;
        Switches.Set(Settings.Switch, settings);
        App.Start(new NoWindow(), [.. ServiceLayer.Earliest, .. ServiceLayer.BeforeScene, .. ServiceLayer.AfterScene]);
        for (double end = Clock.SinceProcessStart + seconds; seconds > 0 && Clock.SinceProcessStart < end; Thread.Sleep(50))
        {
            App.Frame();
            LogScheduleService.Instance.TryFlush();
        }
        if (seconds > 0)
        {
            App.Stop();
            return 0;
        }

        // The end of the killer is the end of its victims.
        new Thread(() => Environment.Exit(Console.In.Read())) { IsBackground = true }.Start();
        while (true)
        {
            App.Frame();
            App.SetPaused(true);
            for (int i = Random.Shared.Next(8); i >= 0; i--)
            {
                string name = $"{Guid.NewGuid()}";
                new ZPropertyLog(name, "", 0, null).Send();
                Console.WriteLine($"{Kept} {name}");
            }
            App.SetPaused(false);
            for (int i = Random.Shared.Next(200); i >= 0; i--)
                new ZPropertyLog("only in memory", "", 0, null).Send();
            // Each pause may leave a file, and beyond 500 the store gives up the oldest.
            Thread.Sleep(100);
        }
    }
}
