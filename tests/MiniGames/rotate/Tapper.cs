/*
 * Plays a rotate game by direct calls: the constructor writes the static MiniGames settings before
 * Start, so that they hold for this game, and Tap, Wait and Solve then move it on.
 */
using Velmora.MiniGames.Rotate;

namespace MiniGameTests.Rotate;

/// <summary>A rotate game without a screen, played by taps.</summary>
sealed class Tapper
{
    public readonly RotateGame Game = new();
    public readonly List<string> Refusals = [];

    public Tapper(int board, string? lesson = null, int job = 7, int tier = -1, int variant = 0)
    {
        (MiniGames.Board, MiniGames.Tier, MiniGames.RuleLesson) = (board, tier, lesson);
        // Keeps refusals in order, marking soft ones so that tests can tell them apart.
        Game.Flash = (text, soft) => Refusals.Add(soft ? $"soft: {text}" : text);
        Game.Start(job, variant);
    }

    public void Wait(double seconds)
    {
        // Sixty ticks a second, rounded to whole frames, so 0.2 seconds are 12 ticks.
        for (int frame = 0; frame < Math.Round(seconds * 60); frame++)
            Game.Tick(1f / 60, 0);
    }

    public void Tap(int cell) => Tap(Game.Center(cell));

    public void Tap(Pt at)
    {
        Game.Down(at);
        Game.Up(at);
    }

    public void Solve()
    {
        // Ends when NextTouch has no tap left, or after 200 taps on a board that can't be solved.
        for (int taps = 0; taps < 200 && Game.NextTouch() is var (press, _); taps++)
            Tap(press);
    }
}
