/*
 * Puts the traces puzzle into chosen states on fixed boards and adds a picture of each to the
 * strip. The first part covers play itself; the second opens the teaching job and then boards with
 * a named rule lesson, with a later picture of each once its hand has had time to come.
 */
using Velmora.MiniGames;
using Velmora.MiniGames.Traces;

namespace Look;

/// <summary>The traces puzzle at its start, in mid-stroke, past its pad, refusing and won; then its lessons, in both languages.</summary>
sealed class TracesScene : PuzzleScene<TracesGame>
{
    protected override void Show()
    {
        Open(161);
        AddToStrip();
        Open(67, "vi");
        Play(3);
        // Leaving out the last point keeps the stroke unfinished while the finger is held.
        var finger = Hold([.. Game.NextStroke()!.SkipLast(1)]);
        AddAfter(0.3);
        finger.Lift();
        Open(119);
        Play();
        AddAfter(1.1);
        Open(341);
        Drag(Game.MidI(5), Game.MidI(17));
        AddAfter(0.3);

        Open(0, job: Tiers.TEACH);
        AddAfter(3.5);
        foreach (string language in Languages)
        {
            Open(3, language);
            Drag(Game.MidI(1), Game.MidI(0));
            AddAfter(0.3);
        }
        Open(0, "vi", job: Tiers.TEACH);
        AddToStrip();
        foreach ((int board, string language, string rule) in new[] { (2, "en", "obst"), (4, "vi", "jump"), (6, "en", "pad"), (12, "en", "pad") })
        {
            Open(board, language, rule);
            AddToStrip();
            AddAfter(3.3);
        }
    }
}
