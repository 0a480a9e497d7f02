/*
 * Plays the painting and sticker steps of jobs and takes pictures on the way, one exhibit for each
 * situation. Most open a job through StyleBench, move a hand or click the dock as a player would,
 * let time pass with Rig and add to the strip. The sticker sheet and the lettered cube do without
 * a job and build their own scene. StickerSteps holds the two moves that the back view and the
 * toaster share.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>The card, two strokes, the far side meanwhile, and the fill that finishes the coat.</summary>
sealed class StylePaintScene : Exhibit
{
    protected override int StripColumns => 5;

    protected override void Show()
    {
        var level = StyleBench.Open(StyleBench.PaintJob);
        AddToStrip();
        var hand = level.Dip();
        AddToStrip();
        // The hand is not released between the sweeps, so they form one stroke that goes on after
        // the picture.
        hand.Sweep(level.OnStylePart(0.45f, 0.9f), 4);
        hand.Sweep(level.OnStylePart(0.7f, -0.3f), 7);
        AddToStrip();
        hand.Sweep(level.OnStylePart(-0.6f, -0.5f), 14);
        AddToStrip();
        hand.Release();
        Rig.Seconds(1);
        var pose = level.device.LocalRotation;
        // The left-hand product turns the device about the camera's axis, whatever its own pose
        // is. The old pose is kept, because the fill must be seen from the front again.
        level.device.Rotation = Maths.AngleAxis(150, level.world.cam.Node.Right) * level.device.Rotation;
        Rig.Frames();
        AddToStrip();
        level.device.LocalRotation = pose;

        level.Styling.AutoFinishPaint();
        // These are waits between pictures, so the pictures fall 10, 18, 26, 48 and 198 frames
        // after the fill starts.
        foreach (int frames in (int[])[10, 8, 8, 22, 150])
        {
            Rig.Frames(frames);
            AddToStrip();
        }
    }
}

/// <summary>The hand that shows how a sticker is put on, over one round of its way, and the light on the part that was asked for.</summary>
sealed class StyleStickerTipScene(int job) : Exhibit
{
    public StyleStickerTipScene() : this(StyleBench.StickerJob) { }

    /// <summary>
    /// The usual job keeps the plain name; job 10, for example, becomes "style-sticker-tip11".
    /// </summary>
    public override string Name => job == StyleBench.StickerJob ? "style-sticker-tip" : $"style-sticker-tip{job + 1}";
    public override IEnumerable<Exhibit> Variants =>
        new[] { StyleBench.StickerJob, 10, 14, 20 }.Select(each => new StyleStickerTipScene(each));
    protected override int StripColumns => 6;

    protected override void Show()
    {
        StyleBench.Open(job);
        // The hand does not show at once, so the pictures wait for it. Twelve at 0.2 seconds apart
        // then cover 2.4 seconds.
        Rig.Until(() => Pointer.Pointing);
        for (int picture = 0; picture < 12; picture++)
        {
            AddToStrip();
            Rig.Seconds(0.2);
        }
    }
}

/// <summary>A sticker carried, placed, refused on glass and on another, and peeled off; then some more, from the side.</summary>
sealed class StyleStickersScene : Exhibit
{
    protected override int StripColumns => 5;

    protected override void Show()
    {
        // The packs must be in the save before the job opens, as the dock is asked for them
        // further down.
        Velmora.Player.Save.Data.packs.AddRange(["gadgets", "animals", "comic"]);
        var level = StyleBench.Open(StyleBench.StickerJob);
        var hand = StyleBench.Carry(1, new Vector2(90, 520));
        AddToStrip();
        hand.Release();
        var flat = level.StickerSpot(level.OnStylePart(-0.4f, 0));
        // This spot is meant to refuse a sticker, so the search for it must not insist that one
        // holds.
        var glass = level.StickerSpot(level.OnStylePart(0, 0), holds: false);
        // The first lands, the second goes to the glass, and the third to the spot that the first
        // has taken.
        foreach (var (sticker, spot) in new[] { (1, flat), (3, glass), (5, flat) })
        {
            hand = StyleBench.Carry(sticker, spot);
            AddToStrip();
            hand.Release();
            Rig.Frames(18);
            AddToStrip();
        }
        Rig.Seconds(2);
        // A click on a sticker that is on peels it; 11 frames later it is caught on its way.
        StyleBench.Click(flat);
        Rig.Frames(11);
        AddToStrip();

        // The pack is opened and the size set before the carry, because index 0 means the first
        // sticker of the open pack.
        foreach (var (pack, x, percent) in new[] { ("animals", -0.45f, 130), ("comic", 0.1f, 100), ("gadgets", 0.55f, 80) })
        {
            StyleBench.Click(Dock.ui!.PackCentre(pack));
            StyleBench.Click(Dock.ui.SliderPoint(percent));
            StyleBench.Carry(0, level.StickerSpot(level.OnStylePart(x, 0))).Release();
        }
        Rig.Seconds(1.5);
        AddToStrip();
        level.device.Rotation = Maths.AngleAxis(68, level.world.cam.Node.Up) * level.device.Rotation;
        Rig.Frames();
        AddToStrip();
        StyleBench.Click(Dock.ui!.DoneCentre);
        bool won = false;
        level.onWin += () => won = true;
        Rig.Until(() => won, seconds: 60);
        Shoot("finished");
    }
}

/// <summary>Each job that has a wish: as its step begins, when Done is due, and at its end.</summary>
sealed class StyleJobScene(int job) : Exhibit
{
    public StyleJobScene() : this(StyleBench.PaintJob) { }

    public override string Name => $"style-job{job + 1}";
    public override IEnumerable<Exhibit> Variants => StyleBench.JobsWithWishes().Select(each => new StyleJobScene(each));

    protected override void Show()
    {
        var level = StyleBench.Open(job);
        var pose = level.device.LocalRotation;
        AddToStrip();
        // Either test may end this, so the same lines serve paint jobs and sticker jobs.
        level.PlayUntil(() => level.Styling.paintCanDone || level.Styling.Sticking.StickerCanFinish());
        // Playing may have turned the device; the old pose makes this picture comparable with the
        // first.
        level.device.LocalRotation = pose;
        Rig.Seconds(1.5);
        AddToStrip();
        // A condition that never holds lets the play run on to the end of the job.
        level.PlayUntil(() => false);
        AddToStrip();
    }
}

/// <summary>All stickers, a pack a row.</summary>
sealed class StickerSheetScene : Exhibit
{
    const int Cell = 176, Columns = 10;

    /// <summary>
    /// Ten columns by six rows, 1760 by 1056, have room for 60 stickers; more would fall below the
    /// picture.
    /// </summary>
    public override (int Width, int Height) Size => (Columns * Cell, 6 * Cell);

    protected override void Show()
    {
        var sheet = Canvas.Create("sheet");
        sheet.ScaleFactor = Scale;
        var ground = UiKit.Fill(CanvasRect.Create("ground", sheet.Node)).Node.Add(new Picture { Colour = Colour.Hex(0x4A7098) });
        // Fills row by row: sticker 23 goes to column 3 of row 2, at (528, 352).
        foreach (var (i, id) in StickerArt.Ids.Index())
            UiKit.Img(id, ground, StickerArt.Icon(id), i % Columns * Cell, i / Columns * Cell, Cell, Cell);
    }
}

/// <summary>The telephone in a plain paint and in each finish of the catalogue, with all paints on the card.</summary>
sealed class PaintFinishesScene : Exhibit
{
    protected override int StripColumns => 5;

    protected override void Show()
    {
        // Added before the job opens, so that the card offers all paints.
        Velmora.Player.Save.Data.paints.AddRange(Cosmetics.Paints.Select(paint => paint.key));
        var level = StyleBench.Open(StyleBench.PaintJob);
        level.device.Rotation = level.View.startQuat;
        var coat = level.Styling.stylePart!.style.coat!;
        string[] keys = ["glitter_red", "metal_red", "pearl_pink", "gold", "chrome", "holo", "holo_purple", "glow_mint", "pearl_white"];
        // The pens are places in Styling.PAINTS, found by way of the catalogue's English name.
        // FindIndex gives -1 for a name that is not there, so both lists must agree.
        var pens = keys.Select(key => Array.FindIndex(Styling.PAINTS, paint => paint.name == Cosmetics.PaintOf(key)!.en));
        // Pen 0 is the plain paint; with the nine finishes that makes two rows of five.
        foreach (int pen in pens.Prepend(0))
        {
            // The coat is taken off the part before it is disposed, so the part does not hold a
            // dead one. PickColor then leads to a new coat, which is read back and filled.
            level.Styling.stylePart.style.coat = null;
            coat.Dispose();
            level.Styling.PickColor(pen);
            (coat = level.Styling.stylePart.style.coat!).FillRest();
            Rig.Frames(30);
            AddToStrip(Middle());
        }
        Shoot("card");
    }

    /// <summary>
    /// Cuts a band of full width from the screen, 380 to 740 from the bottom before scaling. Whole
    /// rows lie one after the other with four values a pixel, so a single slice is enough.
    /// </summary>
    Texture Middle()
    {
        var screen = Rig.Picture();
        var (bottom, height) = ((int)(380 * Scale), (int)(360 * Scale));
        var middle = new Texture(screen.Width, height);
        middle.Write(screen.Pixels.Slice(4 * bottom * screen.Width, 4 * height * screen.Width));
        return middle;
    }
}

/// <summary>
/// The lettered cube from its six sides, as in "dirty-cube". Each stroke must begin at the F and pass above the name; red, blue and
/// yellow are +y, -y and +x, green, purple and orange -x, +z and -z. The sticker must point as the arrow under it does.
/// </summary>
sealed class PaintedCubeScene : Exhibit
{
    public override (int Width, int Height) Size => (400, 400);
    protected override int StripColumns => 3;

    protected override void Show()
    {
        var cube = DirtRig.LetteredCube();
        var stand = new Node("Stand");
        cube.SetParent(stand);
        var eye = new Node("Camera");
        eye.Add(new Camera { FieldOfView = 24, Background = Colour.Hex(0x2B547C) });
        // The sun hangs on the camera node and turns with it, so the six sides are lit alike.
        var sun = new Node("Sun", eye) { LocalRotation = Maths.Euler(32, 28, 0) };
        sun.Add(new Light { Kind = LightKind.Sun, Colour = Colour.Hex(0xFFE2B4), Intensity = 0.7f, SkyIntensity = 0.3f });

        foreach (string name in (string[])["+z", "+x", "+y", "-z", "-x", "-y"])
        {
            var outward = Maths.Mirror(PaintCoat.FaceDir(name));
            // Looks straight at the side. For top and bottom the world's up lies along the view
            // and cannot serve, so back or forward takes its place, depending on the sign of Y.
            var facing = Maths.LookRotation(-outward, outward.Y == 0 ? Vector3.Up : Vector3.Back * outward.Y);
            // The first hit gives both the material that the coat starts from and the point beside
            // which the sticker is set.
            Rays.Nearest(RayAt(0), out var first);
            var reference = first.Node.Get<MeshRenderer>()!.Material!;
            var coat = new PaintCoat(stand, reference, Styling.CoatHexes(), [cube], name, 256, cube, widen: false, sameOnly: false);
            // The pen is the side's place in SIDES, so each side gets its own colour.
            coat.SetPen(Array.IndexOf(PaintCoat.SIDES, name));
            for (int step = 0; step <= 10; step++)
            {
                Rays.Nearest(RayAt(step), out var hit);
                // Only step 0 starts a stroke, the others carry it on. The eleven points run from
                // -0.7 to 0.1 across the side, 0.52 above its middle.
                coat.Brush(RayAt(step), hit.Node.Get<MeshRenderer>(), hit.Point, outward, hasHit: true, cont: step > 0);
            }
            coat.Update(0);
            var sticker = new Node("Sticker") { LocalScale = new Vector3(0.6f) };
            sticker.Rotation = Maths.LookRotation(outward, facing * Vector3.Up);
            sticker.Position = first.Point + facing * new Vector3(1.1f, -1, -0.02f);
            // Draped needs the sticker's final scale, turn and place, so those are set first.
            var draped = StickerShapes.Draped(sticker, cube.AllUnder<MeshCollider>());
            sticker.Add(new MeshRenderer(draped, StickerShapes.Vinyl(StickerArt.DieCut("comic_zoom"))) { Shadows = ShadowCasting.Off });
            eye.Rotation = facing * Maths.Euler(14, -16, 0);
            // Backing off along its own view keeps the origin in the middle, though the camera
            // looks 14 and 16 degrees askew.
            eye.Position = eye.Forward * -8;
            AddToStrip();
            // Coat and sticker both go before the next side, which must start from a bare cube.
            coat.Dispose();
            sticker.DestroyNow();

            Ray RayAt(int step) => new(facing * new Vector3(-0.7f + 0.08f * step, 0.52f, -5), -outward);
        }
    }
}

/// <summary>A part painted as far as the eye takes it from the front: what is bare is hatched, and in a pause it twinkles.</summary>
sealed class StyleGapsScene(int job) : Exhibit
{
    public StyleGapsScene() : this(StyleBench.PaintJob) { }

    public override string Name => $"style-gaps{job + 1}";
    /// <summary>
    /// A number in this list counts only if that job has a wish; others drop out without notice.
    /// </summary>
    public override IEnumerable<Exhibit> Variants =>
        StyleBench.JobsWithWishes().Where(each => each is 1 or 7 or 16 or 22 or 28 or 34).Select(each => new StyleGapsScene(each));

    protected override int StripColumns => 5;

    protected override void Show()
    {
        var level = StyleBench.Open(job);
        var hand = level.Dip();
        AddToStrip();
        hand.Sweep(level.OnStylePart(0.45f, 0.6f), 4);
        hand.Sweep(level.OnStylePart(0.7f, -0.1f), 7);
        hand.Sweep(level.OnStylePart(-0.6f, -0.1f), 14);
        AddToStrip();
        hand.Release();
        Rig.Seconds(0.7);
        AddToStrip();
        hand = level.Dip();
        // Twelve rows go to and fro between -1 and 1 across, while row / 5.5 - 1 climbs from -1 to
        // 1.
        for (int row = 0; row < 12; row++)
            hand.Sweep(level.OnStylePart(row % 2 == 0 ? -1 : 1, row / 5.5f - 1), 14);
        hand.Release();
        Rig.Seconds(0.5);
        AddToStrip();
        // With the half second above, the brush has rested for 3.1 seconds here, long enough for
        // the hint to show.
        Rig.Seconds(2.6);
        AddToStrip();
    }
}

/// <summary>A sticker that is on: dragged elsewhere, refused on another, dragged off the device, and one that is peeled.</summary>
sealed class StyleMovesScene : Exhibit
{
    protected override int StripColumns => 5;

    protected override void Show()
    {
        var level = StyleBench.Open(StyleBench.StickerJob);
        var spot = level.StickerSpot(level.OnStylePart(-0.4f, 0));
        StyleBench.Carry(1, spot).Release();
        StyleBench.Carry(3, level.StickerSpot(level.OnStylePart(0.5f, 0))).Release();
        Rig.Seconds(2.5);
        AddToStrip();
        // Index 1 is the sticker that was carried second; the one at index 0 stays on spot.
        var hand = StyleBench.Grab(level.world.Project(level.Styling.Sticking.Stickers[1].decal.Position));
        hand.Sweep(level.OnStylePart(0.1f, 0.3f), 8);
        AddToStrip();
        // The first sticker already sits on spot, so letting go here shows the refusal.
        hand.Sweep(spot, 8);
        hand.Release();
        Rig.Seconds(0.5);
        AddToStrip();
        // The place is projected afresh, as the sticker need not be where the hand let it go.
        hand = StyleBench.Grab(level.world.Project(level.Styling.Sticking.Stickers[1].decal.Position));
        hand.Sweep(new Vector2(330, 520), 8);
        AddToStrip();
        hand.Release();
        StyleBench.Click(spot);
        Rig.Seconds(0.2);
        AddToStrip();
    }
}

/// <summary>Stickers on the side that the finale turns away: the end of the job, and the photo in the album.</summary>
sealed class StyleBackScene : Exhibit
{
    protected override int StripColumns => 4;

    protected override void Show()
    {
        var level = StyleBench.Open(StyleBench.StickerJob);
        // Must come before StickTwo, which looks for its spots on the side that faces the camera
        // at that moment.
        level.device.Rotation = Maths.AngleAxis(180, level.world.cam.Node.Up) * level.device.Rotation;
        Rig.Frames(2);
        level.StickTwo();
        AddToStrip();
        level.PressDone();
        AddToStrip();
        AddToStrip(PhotoShot.Take(BenchGame.Instance!, level)!);
        Rig.Seconds(1.2);
        AddToStrip();
    }
}

/// <summary>
/// Moves shared by scenes that put two stickers on and then finish; StickTwo works on the pose the
/// device has when called, and PressDone returns once the job is won.
/// </summary>
static class StickerSteps
{
    public static void StickTwo(this Level level)
    {
        StyleBench.Carry(1, level.StickerSpot(level.OnStylePart(0.6f, -0.3f))).Release();
        StyleBench.Carry(4, level.StickerSpot(level.OnStylePart(-0.6f, -0.3f))).Release();
        Rig.Seconds(1);
    }

    public static void PressDone(this Level level)
    {
        bool won = false;
        // The handler is added before the click, so that the win cannot slip by; the wait lasts at
        // most 60 seconds.
        level.onWin += () => won = true;
        StyleBench.Click(Dock.ui!.DoneCentre);
        Rig.Until(() => won, seconds: 60);
    }
}

/// <summary>As a software driver shows it: the toaster in its sticker step, its far side then, and the finished device from three sides.</summary>
sealed class StyleToasterScene : Exhibit
{
    protected override int StripColumns => 4;

    protected override void Show()
    {
        // Set before the job opens, so that its scene is already built as for a software driver.
        Quality.WithoutCard = true;
        var level = StyleBench.Open(StyleBench.StickerJob);
        AddStill();
        level.device.Rotation = Maths.AngleAxis(20, level.world.cam.Node.Up) * level.device.Rotation;
        level.StickTwo();
        AddStill();
        Turn(180);
        level.PressDone();
        Rig.Seconds(2);
        AddStill();
        // After the half turn above these add 60, 120, 150 and 180 degrees, which brings the
        // device round to where it was.
        foreach (float degrees in (float[])[60, 60, 30, 30])
            Turn(degrees);

        void Turn(float degrees)
        {
            // The right-hand product turns about the device's own up, unlike the turns about the
            // camera's axes elsewhere.
            level.device.Rotation *= Maths.AngleAxis(degrees, Vector3.Up);
            Rig.Frames(2);
            AddStill();
        }
    }

    /// <summary>
    /// Draws 40 times without letting game time pass between, so the picture shows a scene at rest.
    /// </summary>
    void AddStill()
    {
        for (int frame = 0; frame < 40; frame++)
            Display.Draw();
        AddToStrip();
    }
}

/// <summary>Edges on a software driver while a phone is painted: before a colour is chosen, while the brush moves, and once it rests.</summary>
sealed class StyleEdgesScene : Exhibit
{
    protected override int StripColumns => 5;

    protected override void Show()
    {
        Quality.WithoutCard = true;
        var level = StyleBench.Open(StyleBench.PaintJob);
        // Set after the job has opened and before the first draw, so all five pictures share half
        // the scale.
        RenderQuality.Scale = 0.5f;
        Draw(40);
        var hand = level.Dip();
        Draw(40);
        for (int stroke = 0; stroke < 6; stroke++)
        {
            for (int step = 0; step < 6; step++)
            {
                // MoveTo wants screen places, so the point on the part is converted first. Across
                // it runs from -0.5 to 0.5 in each stroke, and from stroke to stroke it shifts
                // from -0.4 to 0.1.
                hand.MoveTo(BenchGame.Instance!.World.ToScreen(level.OnStylePart(-0.5f + 0.2f * step, -0.4f + 0.1f * stroke)));
                Rig.Frames();
                Display.Draw();
            }
        }
        // The brush is still down here; the next two pictures come 2 and 42 frames after it is let
        // go.
        Draw(1);
        hand.Release();
        Draw(2);
        Draw(40);

        void Draw(int frames)
        {
            for (int frame = 0; frame < frames; frame++)
            {
                Rig.Frames();
                Display.Draw();
            }
            AddToStrip();
        }
    }
}
