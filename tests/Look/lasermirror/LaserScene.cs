/*
 * Plays laser boards by touch and keeps one strip of pictures for each language. ShowPlay and then
 * ShowLessonAndRefusals add to the strip in the order they run, and SaveStrip ends it. Game and
 * View mean the puzzle opened last, so every board is used up before the next Open.
 */
using Velmora.MiniGames;
using Velmora.MiniGames.LaserMirror;

namespace Look;

/// <summary>The laser puzzle at its start, with a piece held, won and in its demo; then its lesson, a refusal and a burning chip.</summary>
sealed class LaserScene : PuzzleScene<LaserMirrorGame>
{
    protected override void Show()
    {
        foreach (string language in Languages)
        {
            ShowPlay(language);
            ShowLessonAndRefusals(language);
            SaveStrip(language);
        }
    }

    void ShowPlay(string language)
    {
        Open(5, language);
        AddToStrip();
        Open(8, language);
        Play(5);
        // Stops 14 short, on both axes, of the aim that the drags below use, so the piece is
        // pictured off the cell's centre.
        var finger = Hold(Game.SlotCenter('m'), Game.CellCenter(48).Moved(-14, Game.Lift - 14));
        AddAfter(2.5);
        finger.Lift();
        Open(10, language);
        // Leaves the last move of the shortest solution for the Play() below, so the picture falls
        // 1.1 seconds after the win.
        Play(Game.B.MinMoves - 1);
        Testing.Rig.Seconds(2.5);
        Play();
        AddAfter(1.1);
        Open(4, language);
        View.Session.AutoSolve();
        AddAfter(1.2);
    }

    void ShowLessonAndRefusals(string language)
    {
        Open(1, language);
        AddAfter(0.7);
        Play(1);
        AddAfter(0.3);
        Open(3, language);
        Drag(Game.SlotCenter('m'), Game.CellCenter(9).Moved(0, Game.Lift));
        AddAfter(0.05);
        Open(9, language);
        Drag(Game.SlotCenter('m'), Game.CellCenter(30).Moved(0, Game.Lift));
        var finger = Hold(Game.SlotCenter('s'), Game.CellCenter(16).Moved(8, Game.Lift + 8));
        AddAfter(2.6);
        finger.Lift();
    }
}
