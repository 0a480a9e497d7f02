using Testing;

namespace Velmora.MiniGames.Pictures;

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
        Rig.Until(() =>
        {
            Rig.Picture().Destroy();
            Rig.Seconds(0.2);
            return View.Session.HandStage is { Point.y: < 490 };
        }, seconds: 0.6);
        AddToStrip();
    }
}
