/*
 * Builds a button and a plate on one layer, presses the button through UiInput, and films the
 * press and the release. The pictures make two rows of five: one at rest, three while held, six
 * after.
 */
using Testing;

namespace Look;

/// <summary>A thick button, frame by frame: at rest, pressed, let go, too high, settled. Below it, a lettered plate.</summary>
sealed class ButtonPressScene : Exhibit
{
    public override (int Width, int Height) Size => (200, 200);

    protected override int StripColumns => 5;

    protected override void Show()
    {
        var layer = new UiLayer("Buttons", 10);
        layer.canvas.ScaleFactor = Scale;
        layer.stage.Position = new Vector2(0, Size.Height);
        UiKit.Rect("paper", layer.stage, UiKit.Hex("#F1E4C8"), 0, 0, Size.Width, Size.Height);
        var button = ThickButton.Make(
            "done", layer, layer.stage, ButtonShape.Large, ButtonTones.Go, 20, 20, 160, null, "Done", Icons.Tick);
        var plate = WordArt.Draw("next", layer.stage, "Buttons/blue", "Next ▶", "Next ▶", -7, 88, 102);
        UiKit.TextShadow(plate.Node.GetUnder<Label>()!, UiKit.Hex(ButtonTones.Choose.Shade), 0, 3);

        var middle = UiInput.Centre(layer, button.Rect);
        AddToStrip();
        UiInput.Down(middle);
        // The gaps add up: pictures 1, 2 and 6 frames after the press, then 1, 2, 3, 5, 10 and 18
        // after the release.
        Film(1, 1, 4);
        UiInput.Up(middle);
        Film(1, 1, 1, 2, 5, 8);
    }

    void Film(params int[] framesBetweenPictures)
    {
        foreach (int frames in framesBetweenPictures)
        {
            Rig.Frames(frames);
            AddToStrip();
        }
    }
}
