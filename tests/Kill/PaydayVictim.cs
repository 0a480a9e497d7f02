using System.Diagnostics;

namespace Kill;

/// <summary>The whole game, which wins its job and kills itself after so many writes; with 0 it only says what it finds.</summary>
static class PaydayVictim
{
    public const string Switch = "-payday";
    public const string Found = "found";
    public const string Survived = "survived";

    public static int Run(string folder, int killAfter)
    {
        Log.Printed = LogLevel.Warning;
        Files.DataFolder = folder;
        App.Start(new NoWindow { Unseen = true }, Startup.Steps);
        var flow = GameFlow.Instance!;
        if (killAfter == 0)
        {
            Console.WriteLine($"{Found} {flow.JobIndex} {Economy.Cash}");
            return 0;
        }

        flow.Level!.Shortcuts.CheatWin();
        while (!flow.extras.DoneShown)
            App.Frame();
        int writes = 0, main = Environment.CurrentManagedThreadId;
        Files.Written += _ =>
        {
            if (Environment.CurrentManagedThreadId == main && ++writes == killAfter)
                Process.GetCurrentProcess().Kill();
        };
        // So that one kill comes before all that the pay writes.
        Save.SetTip("about to be paid");
        while (flow.JobIndex == 0)
        {
            flow.AutoAdvance();
            App.Frame();
        }
        Console.WriteLine($"{Survived} {writes} {flow.JobIndex} {Economy.Cash}");
        return 0;
    }
}
