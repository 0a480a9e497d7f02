using System.Collections;

namespace Mouse;

/// <summary>
/// Plays a job, from the comic or its card to the bill, in the real window with the real cursor; it ends with 0 when every aim was exact
/// and the job is paid. The display must be as large as the window ("-size W H").
/// With "-realtime" it runs and draws as for a player.
/// </summary>
static class Program
{
    static int Main()
    {
        var window = new Window("Velmora");
        StartStep play = new("mouse player", () => Routines.Start(Play()));
        return App.Run(Switches.Has("-realtime") ? window : new HurriedWindow(window), [.. Startup.WithStory, play]);
    }

    static IEnumerator Play()
    {
        bool passed = false;
        try
        {
            if (App.Headless)
                yield break;
            var cursor = new RealCursor();
            var mouse = new Fingertip(mouse: true) { Mouse = cursor };
            var keeper = new ScriptedShopkeeper(GameFlow.Instance!, mouse);
            yield return keeper.ToTheBench();
            var level = GameFlow.Instance!.Level!;
            var player = new ScriptedPlayer(level, mouse);
            var aim = new AimWatch(level, player);
            yield return player.Play();
            if (player.Finished)
                yield return keeper.ThroughTheBill();

            int screws = level.parts.Count(part => part.screw);
            Console.WriteLine($"{cursor.Events} events; {aim.ScrewsOut} of {screws} screws out and {aim.ScrewsIn} in, "
                + $"{aim.PartsIn} parts in, {level.stats.mistakes} mistakes; {player.Failure ?? keeper.Failure ?? "finished"}");
            aim.Misses.ForEach(Console.WriteLine);
            passed = player.Finished && keeper.Failure == null && Economy.Cash > 0 && aim.Misses.Count == 0 && level.stats.mistakes == 0
                && aim.ScrewsOut == screws && aim.ScrewsIn == screws && aim.PartsIn + screws == level.Order.TearCount;
        }
        finally
        {
            App.Quit(passed ? 0 : 1);
        }
    }
}
