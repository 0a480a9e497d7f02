using Testing;

namespace Velmora.MiniGames.Pictures;

/// <summary>One piece, every third frame: it turns, lifts, leans into its travel, swings out, snaps home and settles.</summary>
sealed class TapeWeightScene : TapeExhibit
{
    const int FramesAPicture = 3;
    const int TravelPictures = 7;

    public override (int Width, int Height) Size => (300, 650);

    protected override int StripColumns => 7;

    protected override void Show()
    {
        Open(2);
        Lay(3);
        while (Game.Bot()[0].taps != 1)
        {
            TouchScreen.Tap(View.ScreenPointOfGame(Game.Bot()[0].press));
            Rig.Seconds(0.4);
        }
        TouchScreen.Tap(View.ScreenPointOfGame(Game.Bot()[0].press));
        Film(3);
        Rig.Seconds(0.4);

        TapeGame.BotStep step = Game.Bot()[0];
        TouchScreen.Finger finger = TouchScreen.Press(View.ScreenPointOfGame(step.press));
        Rig.Frames();
        for (int frame = 1; frame <= TravelPictures * FramesAPicture; frame++)
        {
            float k = Maths.Smooth((float)frame / (TravelPictures * FramesAPicture));
            finger.MoveTo(View.ScreenPointOfGame(Vector2.Lerp(step.press, step.drop + new Vector2(-16, -14), k)));
            Rig.Frames();
            if (frame % FramesAPicture == 0)
                AddToStrip();
        }
        Film(4);
        finger.Lift();
        Film(7);
    }

    void Film(int pictures)
    {
        for (int i = 0; i < pictures; i++)
        {
            Rig.Frames(FramesAPicture);
            AddToStrip();
        }
    }
}
