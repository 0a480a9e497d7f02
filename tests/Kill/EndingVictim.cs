using Tarvik;
using Tarvik.Analytics;
using Tarvik.Core;
using Tarvik.Devkit;

namespace Kill;

/// <summary>The whole game at its first card, in real time, until it ends as it is told to.</summary>
static class EndingVictim
{
    public const string Switch = "-ending", Ready = "ready";

    public const string Quits = "quits", Throws = "throws", Killed = "killed", Stalls = "stalls";

    public static int Run(string folder, string settings, string end)
    {
        Log.Printed = null;
        Files.DataFolder = folder;
        Switches.Set(Settings.Switch, settings);
        App.Start(new NoWindow(), Startup.WithStory);
        Clock.FixedStep = null;
        var started = MySingletonService.Instance<AppIssueLogService>();
        Frames(() => InitService.InitState(started).IsDone());
        Frames(30);
        // On a busy machine the launch itself may have stood still for so long.
        started.OnFocusChanged(true);
        Frames(30);
        Console.WriteLine(Ready);
        if (end == Throws)
            new Thread(() => throw new InvalidDataException("on purpose")).Start();
        if (end == Stalls)
            Thread.Sleep(2100);
        if (end is Throws or Killed)
            Frames(() => false);
        Frames(3);
        App.Stop();
        return 0;
    }

    static void Frames(int count) => Frames(() => count-- == 0);

    static void Frames(Func<bool> done)
    {
        for (; !done(); Thread.Sleep(5))
            App.Frame();
    }
}
