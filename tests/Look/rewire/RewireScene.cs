using Velmora.MiniGames;
using Velmora.MiniGames.Rewire;

namespace Look;

/// <summary>The rewire puzzle at its start, with a plug lifted, with one selected, and won; then its lessons, in both languages.</summary>
sealed class RewireScene : PuzzleScene<RewireGame>
{
    protected override void Show()
    {
        Open(0, job: 1);
        AddToStrip();
        Open(201, "vi");
        Play(2);
        var finger = Hold(Game.Post(6), Game.Post(3).Moved(-20, 50));
        AddAfter(0.4);
        finger.Lift();
        Open(101);
        Tap(Game.Post(9));
        AddToStrip();
        Open(51);
        Play();
        AddAfter(0.9);
        SaveStrip("play");

        foreach (string language in Languages)
        {
            Open(0, language, job: Tiers.TEACH);
            AddToStrip();
            AddAfter(3.6);
            Open(51, language, "rows,twin");
            AddToStrip();
            AddAfter(4);
        }
        SaveStrip("lessons");
    }
}
