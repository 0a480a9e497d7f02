/*
 * Starts the bench with the saved job at 3, then poses the pointer by hand and adds one picture to
 * the strip for each pose. Only the pointer ticks on the bench's frames, so no lesson moves a pose
 * away. The table gives eight pictures, and the pinch hint and the signs one each: ten, in two
 * rows of five.
 */
using Testing;

namespace Look;

/// <summary>Each gesture of the lessons' hand with its own box of words, the hand at the stage's edges, and the signs.</summary>
sealed class GuideHandScene : Exhibit
{
    protected override int StripColumns => 5;

    protected override void Show()
    {
        Velmora.Player.Save.Data.job = 3;
        App.RunSteps(Startup.Steps);
        // The lessons would take the words to the top of the stage.
        BenchGame.Instance!.onFrame = Pointer.Tick;
        Pointer.TopWords = null;
        (string gesture, string words, Vector2 at, Vector2? way)[] poses =
        [
            ("tap", "TAP the icon to clean", new(237, 380), null),
            ("hold", "HOLD to unscrew", new(120, 330), null),
            ("doubletap", "DOUBLE-TAP to flip", new(237, 600), null),
            ("drag", "SWIPE down-left to take the cover off", new(280, 360), new(-90, 85)),
            ("rotate", "DRAG to turn", new(237, 420), null),
            ("drag", "DRAG the sponge, RUB back and forth", new(330, 790), new(-60, -300)),
            ("tap", "TAP the button to switch the lamp OFF before the bulb comes out", new(450, 300), null),
            ("hold", "HOLD the screwdriver", new(445, 815), null),
        ];
        foreach (var (gesture, words, at, way) in poses)
        {
            Pointer.Hide();
            Pointer.PointAt(at.X, at.Y, words, gesture, way, full: true);
            // Each gesture has its own moment: 0.42 seconds after the start for a double tap, 0.6
            // for a drag and 1.1 for the others.
            Rig.Seconds(gesture == "doubletap" ? 0.42 : gesture == "drag" ? 0.6 : 1.1);
            AddToStrip();
        }

        Pointer.Reset();
        Pointer.PinchHint(new Vector2(237, 400));
        Rig.Seconds(0.6);
        AddToStrip();
        Pointer.Reset();
        Pointer.ScrewRingColour = Colour.White;
        Pointer.ScrewRing(new Vector2(237, 380));
        Pointer.TurnArrow(new Vector2(237, 520), 0.5f);
        TouchDots.On = true;
        // A finger's path has to begin with Down; the thirteen Moves after it take x from 60 to
        // 268. It isn't lifted, so the picture is taken with the finger still on.
        for (int i = 0; i < 14; i++)
        {
            (i == 0 ? TouchDots.Down : (Action<int, float, float>)TouchDots.Move)(0, 60 + 16 * i, 680 - 20 * MathF.Sin(i / 3f));
            Rig.Frames();
        }
        AddToStrip();
    }
}
