/*
 * Times the puzzle in two ways: a new session with its first frame, and then frames of one session
 * that stays open. A frame here is an update by a sixtieth of a second, the drawing and the
 * building of the mesh. The costs leave the callback through locals, since a lambda can't yield
 * the rows.
 */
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
            using var ctx = new VCanvas(new MiniFonts());
            var mesh = new Mesh { Dynamic = true };
            // Each call opens a session of its own, while the canvas and the mesh are shared and
            // so stay out of the cost.
            opening = Time(() => Frame(Open()));
            MiniSession session = Open();
            frame = Time(() => Frame(session));

            static MiniSession Open() => new(new RadioGame(), 7, 7, 0, () => "Fix it");

            void Frame(MiniSession shown)
            {
                shown.Update(1f / 60, 1f / 60, 1);
                ctx.Reset();
                shown.Draw(ctx);
                ctx.Build(mesh);
            }
        });
        yield return new("opening the radio puzzle", 100, opening.Milliseconds);
        yield return new("a frame of the radio puzzle", 4, frame.Milliseconds, Bytes: frame.Bytes, MustNotAllocate: true);
    }
}
