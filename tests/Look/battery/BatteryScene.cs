using Velmora.MiniGames;
using Velmora.MiniGames.Battery;

namespace Look;

/// <summary>The battery puzzle at its start, with a battery held, won and in its demo; then its lesson and refusals.</summary>
sealed class BatteryScene : PuzzleScene<BatteryGame>
{
    protected override void Show()
    {
        Open(3);
        AddToStrip();
        Open(9, "vi");
        Play(12);
        while (Game.NextStroke() is [_])
            Play(1);
        var finger = Hold(Game.NextStroke()!);
        AddAfter(0.4);
        finger.Lift();
        Open(7);
        Play();
        AddAfter(0.3);
        Open(5);
        View.Session.AutoSolve();
        AddAfter(6.7);

        foreach (string language in Languages)
        {
            Open(0, language, job: Tiers.TEACH);
            AddAfter(0.7);
            Play(1);
            Drag(Game.SlotStage(0, 0), Game.SlotStage(1, 1).Moved(0, 30));
            AddAfter(0.4);
        }
    }
}
