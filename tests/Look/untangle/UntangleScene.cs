using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Untangle;

namespace Look;

/// <summary>The untangle puzzle at its start, with a plug held, with one on a screwed one, refusing and won; then its lessons, in both languages.</summary>
sealed class UntangleScene : PuzzleScene<UntangleGame>
{
    protected override void Show()
    {
        Open(161);
        AddToStrip();
        Open(67, "vi");
        Play(4);
        var finger = Hold(Game.NextStroke()!);
        AddToStrip();
        finger.Lift();
        Open(4);
        Drag(Game.Positions[1], Game.Positions[0].Moved(4, 4 + Input.Lift(22)));
        AddAfter(0.2);
        Open(220);
        View.Session.AutoSolve();
        Rig.Until(() => Game.Won);
        AddAfter(0.5);

        foreach (string language in Languages)
        {
            Open(0, language, job: Tiers.TEACH);
            AddToStrip();
            AddAfter(3.3);
            Open(119, language);
            Tap(Game.Positions[UntangleGame.BoardData(119).Pins[0]]);
            AddAfter(0.3);
            UntangleGame.ForgetSpots();
            Open(2, language);
            AddToStrip();
        }
    }
}
