/*
 * Puts large stickers on awkward places of a part, one at a time, and takes close-ups of how they
 * bend. For each sticker Show sets the size, carries it to its spot, turns the device for six
 * pictures and then clicks the sticker to take it off. Around cuts a square out of the screen
 * about the sticker, and one sticker fills one row.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>Large stickers let go near a part's rounded edges and corners: as they land, and close up from five sides.</summary>
sealed class StyleBentScene(int job, int percent) : Exhibit
{
    const int Side = 150;

    public StyleBentScene() : this(StyleBench.StickerJob, 160) { }

    public override string Name => $"style-bent{job + 1}";
    /// <summary>
    /// Each pair is a job and the percentage to which the size slider is set.
    /// </summary>
    public override IEnumerable<Exhibit> Variants =>
        new[] { (4, 160), (10, 160), (14, 80), (20, 160) }.Select(static each => new StyleBentScene(each.Item1, each.Item2));

    protected override int StripColumns => 6;

    protected override void Show()
    {
        var level = StyleBench.Open(job);
        var (sticking, pose) = (level.Styling.Sticking, level.device.LocalRotation);
        foreach (var (sticker, x, y) in new[] { (2, -1, -1), (1, 1, 1), (6, 1, -1), (3, -1, 1), (0, 0, 0.7f), (7, 0, -1) })
        {
            StyleBench.Click(Dock.ui!.SliderPoint(percent));
            StyleBench.Carry(sticker, level.StickerSpot(level.OnStylePart(x, y))).Release();
            // Index 0 is the sticker just placed only as long as the one before was taken off at
            // the end of its round.
            var decal = sticking.Stickers[0].decal;
            StyleBench.Click(new Vector2(5, 500));
            Rig.Seconds(0.8);
            foreach (var (right, up) in new[] { (0f, 0f), (-65, 0), (65, 0), (0, -60), (0, 60), (40, 40) })
            {
                var eye = level.world.cam.Node;
                // Read from right to left: the sticker is first turned to face the camera, then
                // tilted up or down, then sideways. The pose is put back after each picture, so
                // the angles do not add up.
                level.device.Rotation = Maths.AngleAxis(right, eye.Up) * Maths.AngleAxis(up, eye.Right)
                    * Maths.FromTo(decal.Forward, level.ToCamera(decal.Position)) * level.device.Rotation;
                Rig.Frames(2);
                AddToStrip(Around(level.world.Project(decal.Position)));
                level.device.LocalRotation = pose;
            }
            // A frame passes with the old pose before the click, which aims at where the sticker
            // is now.
            Rig.Frames();
            StyleBench.Click(level.world.Project(decal.Position));
            Rig.Seconds(0.6);
        }
    }

    Texture Around(Vector2 place)
    {
        var screen = Rig.Picture();
        var (half, close) = ((int)(Side * Scale / 2), new Texture((int)(Side * Scale), (int)(Side * Scale)));
        // Screen places count from the top and texture rows from the bottom, so y is flipped. With
        // Scale 2 the square is 300 pixels wide and half is 150.
        var (left, bottom) = ((int)(place.X * Scale) - half, screen.Height - (int)(place.Y * Scale) - half);
        for (int i = 0; i < close.Width * close.Height; i++)
        {
            var (x, y) = (i % close.Width, i / close.Width);
            // Near the border of the screen the outermost pixels are repeated, so the square keeps
            // its size.
            close.SetPixel(x, y, screen.GetPixel(Math.Clamp(left + x, 0, screen.Width - 1), Math.Clamp(bottom + y, 0, screen.Height - 1)));
        }
        return close;
    }
}
