using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Simon;

namespace Look;

/// <summary>The keypad memory puzzle showing, taking a press, after a slip and won; then its lesson, in both languages.</summary>
sealed class SimonScene : PuzzleScene<SimonGame>
{
    protected override void Show()
    {
        Open(0, job: 1);
        AddAfter(0.5);
        Open(201, "vi");
        Play(7);
        AddToStrip();
        Open(101);
        Rig.Seconds(1);
        Tap(Game.KeyCentre(0));
        AddToStrip();
        Open(1);
        Play();
        AddAfter(0.9);

        foreach (string language in Languages)
        {
            Open(0, language, job: Tiers.TEACH);
            AddToStrip();
            AddAfter(5.2);
        }
    }
}
