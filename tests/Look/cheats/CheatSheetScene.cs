/*
 * Pictures the closed cheat button first, then opens its sheet and drags through it by finger,
 * with a picture before each of seven drags. The language and the pin are set ahead of the startup
 * steps.
 */
using Testing;

namespace Look;

/// <summary>The cheat button, its pin bar, and the whole sheet, scrolled through in both of its languages.</summary>
sealed class CheatSheetScene(string language) : Exhibit
{
    public CheatSheetScene() : this("en") { }

    public override string Name => "cheat-sheet-" + language;

    public override IEnumerable<Exhibit> Variants => [new CheatSheetScene("en"), new CheatSheetScene("vi")];

    public override (int Width, int Height) Size => (547, 972);

    public override string[] Arguments => ["-cheat"];

    protected override void Show()
    {
        Lang.Set(language);
        Preferences.Set("velmora.cheat.pinned", 1);
        App.RunSteps(Startup.Steps);
        Rig.Seconds(2);
        AddToStrip();

        CheatFab.Instance!.Show();
        for (int page = 0; page < 7; page++)
        {
            Rig.Frames(2);
            AddToStrip();
            // A drag of 0.55 of the height, about 535 of 972, keeps neighbouring pictures
            // overlapping.
            Scroll(by: 0.55f * Size.Height);
        }
    }

    void Scroll(float by)
    {
        var from = new Vector2(20, 60);
        var finger = TouchScreen.Press(from);
        for (int step = 1; step <= 10; step++)
        {
            Rig.Frames();
            finger.MoveTo(from + new Vector2(0, by * step / 10));
        }
        // The finger rests before it lifts, so that the drag ends without speed.
        Rig.Seconds(0.5);
        finger.Lift();
    }
}
