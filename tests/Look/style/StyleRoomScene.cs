/*
 * Fills the wished part with stickers and follows the job to its end. Show scans the part's
 * rectangle on the screen in steps of 5 and places a sticker wherever the probe allows it, so
 * earlier ones limit later ones. It then takes four views, clicks Done, takes six pictures of the
 * finale, waits for the win and adds the album photo and a last view.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>
/// The part that was asked for, as full of large stickers as it holds: from the front and three sides, then while the finale takes the
/// device apart, on the photo and at the end.
/// </summary>
sealed class StyleRoomScene(int job) : Exhibit
{
    public StyleRoomScene() : this(StyleBench.StickerJob) { }

    public override string Name => $"style-room{job + 1}";
    public override IEnumerable<Exhibit> Variants => new[] { 4, 10, 14, 20, 26, 29 }.Select(static each => new StyleRoomScene(each));
    protected override int StripColumns => 6;

    protected override void Show()
    {
        const int Step = 5;
        var level = StyleBench.Open(job);
        var (sticking, part, pose) = (level.Styling.Sticking, level.Styling.stylePart!, level.device.LocalRotation);
        var ids = StickerArt.PackIds("chat");
        // The size is set before the scan, since it decides how many stickers find room.
        StyleBench.Click(Dock.ui!.SliderPoint((int)(130 * sticking.JobScale)));
        var box = level.StageRectOf(Level.WorldBounds(part));
        for (float y = box.Y; y < box.YMax; y += Step)
        {
            for (float x = box.X; x < box.XMax; x += Step)
            {
                // ShowsAt comes first, so the probe runs only where the part is seen. The probe
                // takes the place of the finger, not of the sticker, hence the offset in y. The
                // count of placed stickers picks the next picture and starts over at the end of
                // the pack.
                if (sticking.ShowsAt(part, new Vector2(x, y)) && sticking.StickerProbe(x, y - Sticking.StickerOffset.Y).placeable)
                    sticking.PlaceSticker(part, sticking.DevicePick(x, y)!.Value, ids[sticking.PlacedStickers % ids.Count]);
            }
        }
        Rig.Seconds(2.5);
        foreach (var (right, up) in new[] { (0f, 0f), (-50, 0), (50, 0), (0, -50) })
        {
            var eye = level.world.cam.Node;
            level.device.Rotation = Maths.AngleAxis(right, eye.Up) * Maths.AngleAxis(up, eye.Right) * level.device.Rotation;
            Rig.Frames(2);
            AddToStrip();
            level.device.LocalRotation = pose;
        }
        Rig.Frames();

        bool won = false;
        // Listens before Done is clicked, so a win during the six pictures is kept and the wait
        // below ends at once.
        level.onWin += () => won = true;
        StyleBench.Click(Dock.ui!.DoneCentre);
        for (int picture = 0; picture < 6; picture++)
        {
            Rig.Seconds(1.2);
            AddToStrip();
        }
        Rig.Until(() => won, seconds: 60);
        AddToStrip(PhotoShot.Take(BenchGame.Instance!, level)!);
        Rig.Seconds(1.2);
        AddToStrip();
    }
}
