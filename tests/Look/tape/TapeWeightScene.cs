/*
 * Films a single piece of board 2 as a strip of small pictures, three frames apart, from its last
 * turn to its rest. Show first brings the piece to one tap short of its final turn, then taps,
 * presses, drags and lifts while pictures are taken. Film records while nothing is steered; the
 * drag loop records for itself, because the finger must move on every frame.
 */
using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Tape;

namespace Look;

/// <summary>One piece, every third frame: it turns, lifts, leans into its travel, swings out, snaps home and settles.</summary>
sealed class TapeWeightScene : TapeExhibit
{
    const int FramesAPicture = 3;
    const int TravelPictures = 7;

    /// <summary>The part of the stage in which the piece moves.</summary>
    static readonly Box Shown = new(60, 205, 330, 490);

    public override (int Width, int Height) Size => (390, 844);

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

        var step = Game.Bot()[0];
        var finger = TouchScreen.Press(View.ScreenPointOfGame(step.press));
        Rig.Frames();
        for (int frame = 1; frame <= TravelPictures * FramesAPicture; frame++)
        {
            float k = Maths.Smooth((float)frame / (TravelPictures * FramesAPicture));
            // The path is eased and ends 16 and 14 units off the drop point, so that the lift
            // still has a distance to close on film.
            finger.MoveTo(View.ScreenPointOfGame(Vector2.Lerp(step.press, step.drop + new Vector2(-16, -14), k)));
            Rig.Frames();
            if (frame % FramesAPicture == 0)
                AddToStrip(Cropped(Rig.Picture()));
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
            AddToStrip(Cropped(Rig.Picture()));
        }
    }

    Texture Cropped(Texture screen)
    {
        var part = new Texture((int)(Shown.w * Scale), (int)(Shown.h * Scale));
        (int left, int foot) = ((int)(Shown.x * Scale), screen.Height - (int)(Shown.Bottom * Scale));
        for (int row = 0; row < part.Height; row++)
            part.Write(0, row, part.Width, 1, screen.Pixels.Slice(4 * ((foot + row) * screen.Width + left), 4 * part.Width));
        return part;
    }
}
