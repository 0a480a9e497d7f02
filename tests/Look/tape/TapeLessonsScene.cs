using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Tape;

namespace Look;

/// <summary>The first job's hand, turning and dragging; then the card and the hand of each rule, in both languages.</summary>
sealed class TapeLessonsScene : TapeExhibit
{
    protected override int StripColumns => 4;

    protected override void Show()
    {
        Open(0, job: Tiers.TEACH);
        AddToStrip();
        Turn(0);
        Rig.Seconds(3.1);
        AddToStrip();

        Lesson(2, "post", "en");
        Lesson(8, "double", "en");
        Lesson(114, "post", "vi");
    }

    void Lesson(int board, string rule, string language)
    {
        Open(board, language, rule);
        AddToStrip();
        Turn(Array.FindIndex(TapeGame.BOARDS[board - 1].sol, x => rule != "post" || x.holes.Length > 0));
        for (int looks = 0; looks < 40 && !HandIsOverTheBoard(); looks++)
            Rig.Seconds(0.2);
        AddToStrip();
    }

    static bool HandIsOverTheBoard()
    {
        // The session learns where the hand is only in a frame that is drawn.
        Rig.Picture().Destroy();
        return View.Session.HandStage is { } hand && TapeGame.B.Holds(hand.Point with { x = TapeGame.B.Centre.x });
    }
}
