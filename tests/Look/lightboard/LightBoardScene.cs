using Velmora.MiniGames;
using Velmora.MiniGames.LightBoard;

namespace Look;

/// <summary>The light board at its start, with a switch held, won and in its demo; then its lessons and refusals.</summary>
sealed class LightBoardScene : PuzzleScene<LightBoardGame>
{
    public override string Name => "lightboard";

    protected override void Show()
    {
        Open(3);
        AddToStrip();
        Open(10, "vi");
        Play(2);
        var finger = Hold(Game.SwitchAt(13));
        AddAfter(0.4);
        finger.Lift();
        Open(8);
        Play();
        AddAfter(0.3);
        Open(7);
        View.Session.AutoSolve();
        AddAfter(1.4);

        foreach (string language in Languages)
        {
            Open(language == "en" ? 1 : 6, language);
            AddAfter(0.7);
            Open(9, language);
            Tap(Game.SwitchAt(language == "en" ? 0 : 18));
            AddAfter(0.3);
        }
    }
}
