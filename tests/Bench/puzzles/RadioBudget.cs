using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Radio;

namespace Bench;

/// <summary>The radio puzzle with its shell, as a tuner with an antenna and a lesson's card: opening it, and a frame.</summary>
sealed class RadioBudget : Bench.Budget
{
    public override IEnumerable<Bench.Row> Measure()
    {
        Cost opening = default;
        Cost frame = default;
        Rig.Run(() =>
        {
            (MiniGames.DeviceKey, MiniGames.Board, MiniGames.RuleLesson) = ("boombox", 5, "two");
            using var frames = new PuzzleFrame();
            opening = Time(() => frames.Draw(Open()));
            var session = Open();
            frame = Time(() => frames.Draw(session));

            static MiniSession Open() => new(new RadioGame(), 7, 7, 0, () => "Fix it");
        });
        yield return new("opening the radio puzzle", 100, opening.Milliseconds);
        yield return new("a frame of the radio puzzle", 4, frame.Milliseconds, Bytes: frame.Bytes, MustNotAllocate: true);
    }
}
