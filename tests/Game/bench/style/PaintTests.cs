/*
 * Checks the painting step of a bench level by playing it: strokes, mouse drags and touches go in,
 * and coverage, the judged colour, the card's words, the hints and the device's rotation come out.
 * Each test body runs inside Rig.Run, which may get a window size or an option, and opens a level
 * there. It then brushes by Brush, or by Dip, Sweep and Release, and lets game time pass with
 * Rig.Seconds or Rig.Until before it asserts. The card and the toast are reached through the
 * static Dock, and owned paints through the static Save.Data, which most often has to be filled
 * before the level opens.
 */
using static GameTests.StyledBox;
using Ask = Velmora.Player.Economy.Ask;

namespace GameTests;

public class PaintTests
{
    /// <summary>
    /// An index into the pots, as Dip takes it. The test of the brush's width counts the dark
    /// pixels that this paint leaves.
    /// </summary>
    const int Black = 7;

    /// <summary>
    /// Finds the pot of a shop paint by its English name, since the pots are looked up by index and
    /// the shop by key. A name that no pot has gives -1, and a key without a paint throws.
    /// </summary>
    static int PlaceOf(string key) => Array.FindIndex(Styling.PAINTS, paint => paint.name == Cosmetics.PaintOf(key)!.en);

    /// <summary>
    /// The words are joined without a separator, so a test looks for how they start or for a piece
    /// that lies within one text.
    /// </summary>
    static string CardWords() => string.Concat(Screens.Words(Dock.ui!.Card.Node));

    [Theory]
    [InlineData(Blue, 0, Ask.Skipped)]
    [InlineData(Blue, 4, Ask.Patchy)]
    [InlineData(Red, 1, Ask.Bad)]
    public void SkipAndAnEarlyDoneLeaveTheCoatAsItIs(int paint, int rows, Ask judged) => Rig.Run(() =>
    {
        var level = Open();
        var lid = level.byId["lid"];
        // Rows are taken from the lower edge upward: 1 gives 0.95 alone, 4 gives 0.95 to -0.4 and
        // leaves the strip above that bare. So even the longest case stays short of a finished
        // coat, and 0 rows never touch the part.
        if (rows > 0)
            level.Brush(paint, [.. new[] { 0.95f, 0.5f, 0.05f, -0.4f }.Take(rows)]);
        Rig.Seconds(8);
        // Both figures are read after the wait and before Done, so that the exact comparisons
        // below show whether Done itself adds any paint.
        var (covered, shares) = (lid.style.coat!.Coverage(), lid.PaintPicture().TileShares());
        Assert.False(level.Styling.paintCanDone);
        // The same button ends the step either way, and its word tells whether there is any paint
        // to keep.
        Assert.Contains(rows > 0 ? "Done ✓" : "Skip", CardWords());

        level.TapDone();
        // The name of the asked colour is handed on only with a wrong colour. A patchy or skipped
        // coat leaves it empty.
        Assert.Equal((judged, judged == Ask.Bad ? "sky blue" : ""), (level.Styling.paintAsk, level.Styling.wrongPaint));
        // The part counts as painted even when it was skipped, or the step could not end. The
        // toast praises only a coat that has some paint.
        Assert.Equal((true, covered, rows > 0), (lid.style.painted, lid.style.coat.Coverage(), Dock.toast!.Words == "Fresh paint!"));
        Assert.Equal(shares, lid.PaintPicture().TileShares());
        Assert.False(Dock.ui!.DockShown);
        Rig.Until(() => level.phase == Phase.Done, seconds: 1);
    });

    [Fact]
    public void LessThanHalfOfThePaintIsLittle() => Rig.Run(() =>
    {
        var level = Open();
        // The row lies past the part's edge at 1, so the brush catches just a strip along it.
        level.Brush(Blue, 1.15f);
        level.TapDone();
        Assert.Equal(Ask.Little, level.Styling.paintAsk);
    });

    /// <summary>
    /// Rows run from -1 at the part's upper edge to 1 at its lower one. Four rows against two let
    /// the colour of LowerRows hold most of the part, and together the six are enough to fill the
    /// meter.
    /// </summary>
    static readonly float[] UpperRows = [-0.9f, -0.55f], LowerRows = [-0.1f, 0.25f, 0.6f, 0.95f];

    /// <summary>Any colour fills the meter. The customer judges the one that most of the part has, which the rest gets too.</summary>
    [Theory]
    [InlineData(Red, Red, Ask.Bad)]
    [InlineData(Red, Blue, Ask.Bad)]
    [InlineData(Blue, Red, Ask.Right)]
    public void TheColoursAreThePlayersAndTheCustomerJudgesThemAtTheEnd(int first, int last, Ask judged) => Rig.Run(() =>
    {
        // With this plan the coat has samples on one side alone, so brushing the front can finish
        // it without turning the device.
        var level = Open(plan: "paintOuterOnly: true");
        var (style, lid) = (level.Styling, level.byId["lid"]);
        level.Brush(first, LowerRows);
        Assert.InRange(Dock.ui!.ShownMeter, 0.3f, 0.95f);
        level.Brush(last, UpperRows);
        Assert.Equal((true, 1), (style.paintCanDone, Dock.ui.ShownMeter));
        // Either the pot or most of the coat has another colour.
        Assert.StartsWith("They asked for sky blue", CardWords());

        // Read before Done, which gives what is still bare to the prevailing colour.
        float lastShare = lid.ShareOf(last);
        level.TapDone();
        Assert.Equal((judged, judged == Ask.Bad ? "sky blue" : ""), (style.paintAsk, style.wrongPaint));
        // With two colours the last one holds the smaller part, so the fill must leave its share
        // alone. With a single colour the fill brings that share to 1.
        Assert.Equal(first == last ? 1 : lastShare, lid.ShareOf(last), 0.01f);
    });

    /// <summary>It begins so far right of the device, and goes so far to the right.</summary>
    [Theory]
    [InlineData(27, -120, true, false)]
    [InlineData(27, 60, false, false)]
    [InlineData(45, -120, false, true)]
    public void AStrokeThatBeginsAtTheRimOfTheDeviceDoesNotTurnIt(float beside, float right, bool paints, bool turns) => Rig.Run(() =>
    {
        var level = Open();
        // Dipping picks the colour, and the release puts the brush down, so the drag below has to
        // take it up by its own press.
        level.Dip(Blue).Release();
        Rig.Seconds(1);
        var (before, at) = (level.device.Rotation, level.OnStylePart(0, 0));
        // Steps right from the middle of the part until nothing is hit, which leaves the first
        // point beside the device, whatever its size on the stage.
        while (level.Picking.PickPart(at) != null)
            at.X++;
        // From 27 beside the rim, a drag of -120 leads back over the part and paints, while one of
        // 60 leads away and does nothing at all. From 45 the press is far enough off to turn the
        // device, though it leads over the part too.
        MouseTests.Drag(at + new Vector2(beside, 0), new Vector2(right, 0));
        Rig.Seconds(0.5);
        // A change of up to 5 degrees does not count as a turn, which leaves room for the device's
        // small movements.
        Assert.Equal((paints, turns), (level.byId["lid"].style.coat!.Coverage() > 0, Maths.Angle(before, level.device.Rotation) > 5));
    });

    [Fact]
    public void TheCardRepeatsTheAskedColourUntilMostOfThePartHasIt() => Rig.Run(() =>
    {
        var level = Open(plan: "paintOuterOnly: true");
        level.Brush(Red, [.. UpperRows, 0, .. LowerRows]);
        // Picking the right pot is not enough to change the card's words, since most of the part
        // is still red at this point.
        StyleBench.Click(Dock.ui!.SwatchCentre(Blue));
        Assert.StartsWith("They asked for sky blue", CardWords());
        level.Brush(Blue, [.. UpperRows, 0, .. LowerRows]);
        Assert.StartsWith("All painted!", CardWords());
    });

    /// <summary>The telephone is painted whole. Its handset is a part of its own, and its dial and its cord stay as they are.</summary>
    [Theory]
    [InlineData("handset")]
    [InlineData("shell")]
    [InlineData("dial")]
    [InlineData("cord")]
    public void APressAmidWhatIsToBePaintedBringsTheBrush(string id) => Rig.Run(540, 960, () =>
    {
        var level = StyleBench.Open(1);
        level.Dip().Release();
        Rig.Seconds(2);
        // The mouse is moved there first, because the button's press carries no position of its
        // own.
        MouseTests.Move(level.Picking.GrabPoint(level.byId[id]));
        MouseTests.Button(pressed: true);
        // Holds for the dial and the cord as well, though neither takes paint: a press in the
        // midst of paintable parts is meant for the brush.
        Assert.True(level.Hands.toolHeld);
        MouseTests.Button(pressed: false);
    });

    /// <summary>The base takes no paint, though some of the bare shell shows past its edge.</summary>
    [Fact]
    public void ADragOnTheTelephonesUndersideTurnsIt() => Rig.Run(540, 960, () =>
    {
        var level = StyleBench.Open(StyleBench.PaintJob);
        level.Dip().Release();
        // The turn is put in front of the present rotation, so it goes about the camera's right
        // axis and tips the underside into view however the device stood before.
        level.device.Rotation = Maths.AngleAxis(-155, level.world.cam.Node.Right) * level.device.Rotation;
        Rig.Seconds(2);
        var (at, view) = (level.StageRectOf(Level.WorldBounds(level.byId["base"])).Centre, level.device.Rotation);
        // Makes sure of the setting: paint is still wanted, and the base is what lies under the
        // pointer. Otherwise the turn below would prove nothing about a part that takes no paint.
        Assert.Equal((true, "base"), (level.Styling.WantsPaint, level.Picking.PickPart(at)!.Id));
        MouseTests.Drag(at, new Vector2(90, 0));
        Assert.InRange(Maths.Angle(view, level.device.Rotation), 10, 180);
    });

    /// <summary>In the asked colour or another. The device is turned from beside the part, or with the other button.</summary>
    [Theory]
    [InlineData(Red, Blue)]
    [InlineData(Blue, Red)]
    [InlineData(Blue, Blue)]
    public void ADragOnWhatIsAllPaintedPaintsOn(int first, int last) => Rig.Run(() =>
    {
        var level = Open(plan: "paintOuterOnly: true");
        var lid = level.byId["lid"];
        level.Brush(first, [.. UpperRows, 0, .. LowerRows]);
        // Fills the sides and gaps that the rows missed, so that nothing bare is left to explain
        // why the next drag paints.
        lid.style.coat!.FillRest();
        level.Brush(last, 0);
        Assert.True(level.Styling.paintCanDone);
        var (share, view, at) = (lid.ShareOf(last), level.device.Rotation, level.OnStylePart(-0.3f, 0.5f));
        Rig.Seconds(1);
        MouseTests.Drag(at, new Vector2(90, 0));
        // A second colour must gain more than 0.01 of the part. With the same colour twice there
        // is nothing to gain, so the share stays. In both cases the rotation is exactly what it
        // was, for the drag went to the brush.
        Assert.Equal((first != last, view), (lid.ShareOf(last) > share + 0.01f, level.device.Rotation));

        while (level.Picking.PickPart(at) != null)
            at.X--;
        Rig.Seconds(1);
        // Starts 45 beside the rim, the distance from which a drag turns the device instead of
        // painting.
        MouseTests.Drag(at - new Vector2(45, 0), new Vector2(0, 90));
        Assert.InRange(Maths.Angle(view, level.device.Rotation), 5, 180);
    });

    /// <summary>On the top of the dinosaur's head.</summary>
    [Fact]
    public void InAWideWindowAStrokeIsAsWideAsTheBrushsHair() => Rig.Run(1280, 800, () =>
    {
        var level = StyleBench.Open(16);
        // Shows the top first, since the stroke is placed by what faces the camera.
        level.Styling.TurnToSide("+y", 0.1f).Play();
        var (tool, middle) = (level.Cleaning.Tools.paintT!, level.OnStylePart(0, 0));
        var hand = level.Dip(Black);
        // The first sweep brings the brush to 30 above the middle, the second draws 60 straight
        // down. The row of pixels counted later crosses the stroke halfway, clear of both its
        // ends.
        hand.Sweep(middle - new Vector2(0, 30), 4);
        hand.Sweep(middle + new Vector2(0, 30), 12);
        Rig.Seconds(0.5);
        // Measured while the brush is still held on the part: the corners of the tip's meshes are
        // projected to the stage, and the farthest left and right give the width. After the
        // release the brush would be elsewhere.
        var hairs = tool.tip.SelectMany(shown => shown.Mesh!.Positions.ToArray().Select(at => level.world.Project(shown.Node.PointToWorld(at)).X)).ToList();
        float hair = hairs.Max() - hairs.Min();
        hand.Release();
        // The brush needs time to leave, or it would cover the stroke in the picture.
        Rig.Seconds(1.5);
        var picture = Rig.Picture();
        // Looks at 200 points, one stage unit apart, from 100 left of the middle to 99 right of
        // it. Each is converted to a pixel of its own, so the count is in the same unit as the
        // hair's width, whatever the window's scale.
        int painted = Enumerable.Range(-100, 200).Count(x => IsBlack(level.world.ToScreen(middle + new Vector2(x, 0))));
        Assert.InRange(painted / hair, 0.75f, 1.25f);

        // A pixel is black if even its brightest channel is below 0.3, which rules out dark but
        // coloured ones.
        bool IsBlack(Vector2 at) => picture.GetPixel((int)at.X, (int)at.Y) is var pixel && MathF.Max(pixel.R, MathF.Max(pixel.G, pixel.B)) < 0.3f;
    });

    /// <summary>Whether most of the part has it, or a line that was brushed over in part.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void TheHintPaintsOverAWrongColour(int rightRows) => Rig.Run(() =>
    {
        var level = Open();
        level.Brush(Red, 0);
        // Five rows go from 0.15 to 0.95 in steps of 0.2. The first lies close enough to the red
        // one at 0 to cover some of it, so blue prevails and a rest of red remains. With no rows,
        // red is the only colour there.
        if (rightRows > 0)
            level.Brush(Blue, [.. Enumerable.Range(0, rightRows).Select(row => 0.15f + 0.2f * row)]);
        Assert.True(level.Hints.BenchHintFinish());
        Rig.Until(() => !level.StyleLeft);
        // Not even a trace of red may stay: the hint has to brush over it, as filling the bare
        // rest would leave it there.
        Assert.Equal((Ask.Right, 0), (level.Styling.paintAsk, level.byId["lid"].ShareOf(Red)));
    });

    [Fact]
    public void TheHintGoesOnInThePlayersOwnVariantOfTheAskedColour() => Rig.Run(() =>
    {
        // The player must own the variant before the level opens, so that it has a pot to be
        // brushed from.
        Save.Data.paints.Add("glitter_blue");
        var level = Open();
        int glitter = PlaceOf("glitter_blue");
        level.Brush(glitter, UpperRows);
        Assert.True(level.Hints.BenchHintFinish());
        Rig.Until(() => !level.StyleLeft);
        // The hint keeps the pot that the player chose and finishes with it. Had it gone back to
        // the plain blue, the judgement would be the same, but the pick and the share would
        // differ.
        Assert.Equal((Ask.Right, glitter, 1), (level.Styling.paintAsk, level.Styling.paintPick, level.byId["lid"].ShareOf(glitter)));
    });

    /// <summary>The button waits for the player, whom the magnifier only points there.</summary>
    [Fact]
    public void TheMagnifierFirstPointsAtDone() => Rig.Run(() =>
    {
        var level = Open(plan: "paintOuterOnly: true");
        level.Brush(Blue, [.. UpperRows, 0, .. LowerRows]);
        Assert.True(level.Styling.paintCanDone && level.Hints.ShowsWork);
        level.Hints.ShowWork();
        // Both lessons are passed as taught, so neither of them can take the place of the tip
        // about the button.
        Assert.Equal("done", level.Hints.StyleTipDue(colourTaught: true, stickerTaught: true));
    });

    [Fact]
    public void ALineOfAnotherColourStaysWhenTheAskedOneIsPickedAgain() => Rig.Run(() =>
    {
        var level = Open();
        var lid = level.byId["lid"];
        level.Brush(Blue, [.. UpperRows, 0, .. LowerRows]);
        lid.style.coat!.FillRest();
        Rig.Seconds(0.5);
        var hand = level.Dip(Red);
        hand.Sweep(level.OnStylePart(0.2f, 0), 6);
        hand.Release();
        Rig.Seconds(1.5);
        float red = lid.ShareOf(Red);
        // Guards the comparison at the end, which would hold for any behaviour if the line had
        // left no red at all.
        Assert.True(red > 0.05f);
        StyleBench.Click(Dock.ui!.SwatchCentre(Blue));
        Rig.Seconds(2);
        // Compared exactly: picking the asked colour again must not repaint anything by itself,
        // and the coat still counts as finished with the red line in it.
        Assert.Equal((true, red), (level.Styling.paintCanDone, lid.ShareOf(Red)));
    });

    [Fact]
    public void NoLongDragPastItLaysTheDinosaurOnItsBack() => Rig.Run(1280, 800, () =>
    {
        const int Dinosaur = 16;
        var level = StyleBench.Open(Dinosaur);
        var view = level.View;
        // Each view turns the up axis to one of the device's own axes. The one chosen points most
        // nearly up on the screen in the starting pose, so its later direction tells how far the
        // device has been tipped.
        var foot = View.CleanViews.Select(turn => turn * Vector3.Up).MaxBy(axis => Vector3.Dot(view.startQuat * axis, level.world.cam.Node.Up));
        StyleBench.Click(Dock.ui!.SwatchCentre(Blue));
        var pose = level.device.Rotation;
        for (int drag = 0; drag < 3; drag++)
        {
            // The drag starts on the mat, clear of the dinosaur, so it turns the device and paints
            // nothing. Three drags of 300 are far more than one tip needs, so they press against
            // the limit.
            var hand = StyleBench.Grab(new Vector2(60, 600));
            hand.Sweep(new Vector2(60, 300), 20);
            hand.Release();
            Rig.Seconds(1);
        }
        Assert.NotEqual(pose, level.device.Rotation);
        // Between unit vectors 0.5 means 60 degrees and -0.8 about 143. The axis may come no
        // nearer to the camera than the first and turn no farther from it than the second, so the
        // dinosaur is neither flat on its back nor on its face.
        Assert.InRange(Vector3.Dot(level.device.Rotation * foot, level.ToCamera(level.device.Position)), -0.8f, 0.5f);
    });

    /// <summary>Whether they rest or brush on where all is painted.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoSeesNothingBareIsShownWhichWayToTurnTheDevice(bool brushesOn) => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.PaintJob);
        var (coat, pose) = (level.Styling.stylePart!.style.coat!, level.device.LocalRotation);
        // Twelve rows spread evenly over the front: row 0 gives -1 and row 11 gives 11 / 5.5 - 1 =
        // 1. All that can be seen from here is painted, and the other sides are not.
        level.Brush(Blue, [.. Enumerable.Range(0, 12).Select(row => row / 5.5f - 1)]);
        if (brushesOn)
        {
            var hand = level.Dip();
            // These strokes stay where the paint already is. The words have to appear while the
            // hand is still down, so the release comes after the check.
            for (int stroke = 0; stroke < 24; stroke++)
                hand.Sweep(level.OnStylePart(stroke % 2 == 0 ? -0.3f : 0.3f, 0.5f), 12);
            Assert.Equal("Another side still needs paint", level.hud.headline.Words);
            hand.Release();
        }
        Rig.Until(() => level.Hints.TurnToBareHint() != null, seconds: 4);
        Assert.Equal("Another side still needs paint", level.hud.headline.Words);
        float covered = coat.Coverage();
        Rig.Seconds(8);
        // After eight more seconds the device has not turned by itself, no paint has been added,
        // and Done is still not offered. The hint only advises.
        Assert.Equal((pose, covered, false), (level.device.LocalRotation, coat.Coverage(), level.Styling.paintCanDone));

        // The hand shows a way that leads there.
        for (int drags = 0; level.Hints.TurnToBareHint() is { } hint; drags++)
        {
            Assert.InRange(drags, 0, 2);
            Touches.Press(hint.at).To(hint.at + hint.dir).Rest(0.2).Up();
            Rig.Seconds(1.5);
        }
        // The hint could also have stopped for another reason, so bare spots must really be in
        // view now.
        Assert.NotEmpty(level.Styling.DryScreenPoints());
    });

    /// <summary>Tipped until its underside shows, the telephone goes no farther that way, and its back comes round across.</summary>
    [Fact]
    public void TheHandAsksForNoTurnThatTheDeviceRefuses() => Rig.Run(1280, 800, () =>
    {
        var onMat = new Vector2(250, 420);
        var level = StyleBench.Open(StyleBench.PaintJob);
        for (int drag = 0; drag < 2; drag++)
            Turn(new Vector2(0, -260));
        var tipped = level.device.Rotation;
        foreach (string side in PaintCoat.SIDES.Where(side => level.Styling.SideToCam(side) < -0.3f))
        {
            // The drag before has turned the device, so each side is tried from the same tipped
            // pose.
            level.device.Rotation = tipped;
            Turn(level.View.DragFor(level.Styling.SideInWorld(side)));
            // A drag that the device refuses would leave the angle near 0, so at least 20 degrees
            // are asked for.
            Assert.InRange(Maths.Angle(tipped, level.device.Rotation), 20, 180);
        }

        void Turn(Vector2 way)
        {
            // The drag is centred on the point on the mat: a way of (0, -260) goes from y 550 to y
            // 290. So long drags in any direction stay on the mat beside the device.
            MouseTests.Drag(onMat - way / 2, way, steps: 30);
            Rig.Seconds(1.2);
        }
    });

    /// <summary>A last patch of the whale is bare, and the player turns to and fro without finding it.</summary>
    [Fact]
    public void WhoSeesNothingBareOnSideAfterSideIsSentNoFarther() => Rig.Run(1280, 800, () =>
    {
        const int Whale = 7;
        var (level, onMat) = (StyleBench.Open(Whale), new Vector2(60, 600));
        level.BrushOver();
        // Brings the side with bare paint to the front, so that the second brushing leaves only a
        // patch that cannot be seen from there.
        level.Styling.AutoTurnToDry();
        Rig.Seconds(0.8);
        level.BrushOver();
        Rig.Until(() => level.Styling.Told, seconds: 5);
        // Goes 40 to the right, to the left and to the right again, with three seconds to look
        // each time. Done must stay closed up to the last of the three turns and open after it.
        for (int turn = 0; turn < 3; turn++)
        {
            Assert.False(level.Styling.paintCanDone);
            MouseTests.Drag(onMat, new Vector2(turn % 2 == 0 ? 40 : -40, 0));
            Rig.Seconds(3);
        }
        Assert.True(level.Styling.paintCanDone);
    });

    /// <summary>Until then he paints there.</summary>
    [Fact]
    public void WhoWasToldOfAnotherSideTurnsTheDeviceByIt() => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.PaintJob);
        level.Brush(Blue, [.. Enumerable.Range(0, 12).Select(row => row / 5.5f - 1)]);
        var before = level.device.Rotation;
        // The same drag is made twice, before and after the words about another side. Only what
        // the player has been told differs, so that alone decides between painting and turning.
        MouseTests.Drag(level.OnStylePart(0, 0.3f), new Vector2(0, -90));
        Assert.Equal(before, level.device.Rotation);
        Rig.Until(() => level.Styling.Told, seconds: 5);
        MouseTests.Drag(level.OnStylePart(0, 0.3f), new Vector2(0, -90));
        Rig.Seconds(0.5);
        Assert.InRange(Maths.Angle(before, level.device.Rotation), 20, 180);
    });

    /// <summary>The dinosaur's legs take no paint, and its body does.</summary>
    [Fact]
    public void AStrokeThatBeginsBesideAnotherPartPaintsIfItLeadsToBarePaint() => Rig.Run(1280, 800, () =>
    {
        const int Dinosaur = 16;
        var level = StyleBench.Open(Dinosaur);
        level.Styling.TurnToSide("+y", 0.1f).Play();
        level.Dip().Release();
        Rig.Seconds(1);
        var (shown, before) = (level.StageRectOf(WorldFx.BoundsOf(level.device)), level.device.Rotation);
        var middle = shown.Centre;
        // Tries 72 directions, 5 degrees apart, each from a point 20 outside the rim. It keeps
        // those with nothing paintable within 30 of the start, but with bare paint within 10 of
        // the way 80 inward. So the start looks like the leg's neighbourhood, and only the
        // stroke's direction tells that paint is meant.
        var begins = Enumerable.Range(0, 72).Select(i => Maths.Direction(i * MathF.Tau / 72)).Select(way => (way, at: Rim(way) + 20 * way))
            .Where(ray => !level.Picking.IsNear(level.Styling.TakesPaint, ray.at, 30)
                && level.Styling.BareWithin(ray.at, ray.at - 80 * ray.way, 10)).ToList();
        // An empty list would let the loop below pass without a single drag.
        Assert.NotEmpty(begins);
        foreach (var (way, at) in begins.Take(4))
        {
            MouseTests.Drag(at, -80 * way);
            Rig.Seconds(0.8);
            Assert.Equal(before, level.device.Rotation);
        }

        // Walks outward from the centre in steps of 6, up to 534, and takes the last hit rather
        // than the first miss. A gap, as between two legs, therefore does not pass for the rim.
        Vector2 Rim(Vector2 way) =>
            Enumerable.Range(0, 90).Select(step => middle + 6 * step * way).Last(at => level.Picking.PickPart(at) != null);
    });

    /// <summary>The dinosaur's leg: the first time also where nothing is left to paint, and later only while something is.</summary>
    [Fact]
    public void WhoBrushesWhatTakesNoPaintHearsWhatDoes() => Rig.Run(1280, 800, () =>
    {
        const int Dinosaur = 16;
        var level = StyleBench.Open(Dinosaur);
        level.BrushOver();
        Rig.Seconds(1);
        // Nothing is left to paint on this side, and the player has not been told of another. The
        // first stroke on the leg must explain itself even so.
        Assert.Equal((false, false), (level.Styling.WantsPaintHere, level.Styling.Told));
        Assert.True(BrushLeg());
        Assert.Equal("Paint goes only on the head", Dock.toast!.Words);
        // The first toast has to be gone, or the next check would see it and take it for a new
        // one.
        Rig.Seconds(9);
        Assert.False(BrushLeg());
        level.Styling.AutoTurnToDry();
        Rig.Seconds(1);
        Assert.True(level.Styling.WantsPaintHere);
        Assert.True(BrushLeg());

        // Drags a little on a leg and returns whether a toast is showing right after it.
        bool BrushLeg()
        {
            // Measured anew at each call, because the device is turned between the calls.
            var box = level.StageRectOf(WorldFx.BoundsOf(level.device));
            // Searches a grid of 40 by 40 points over the device for one on either leg with
            // nothing paintable within 30. Nearer to the body, the press would count as one for
            // the paint.
            var leg = (from x in Enumerable.Range(0, 40) from y in Enumerable.Range(0, 40) select box.Min + box.Size * new Vector2(x, y) / 40)
                .First(at => level.Picking.PickPart(at)?.Id is "legL" or "legR" && !level.Picking.IsNear(level.Styling.TakesPaint, at, 30));
            MouseTests.Drag(leg, new Vector2(12, 0));
            return Dock.toast!.Toasting;
        }
    });

    /// <summary>They slope away from the player, who sees them all the same.</summary>
    [Fact]
    public void NobodyIsSentToAnotherSideWhileTheWhalesFlanksLieBareInView() => Rig.Run(() =>
    {
        const int Whale = 7;
        var level = StyleBench.Open(Whale);
        var hand = level.Dip();
        // One stroke zigzags between -0.35 and 0.35 from the upper edge to the lower, so the
        // middle is covered and the flanks stay bare.
        for (int row = 0; row < 10; row++)
            hand.Sweep(level.OnStylePart(row % 2 == 0 ? -0.35f : 0.35f, row / 4.5f - 1), 12);
        hand.Release();
        // Longer than the four seconds within which the hint comes when nothing bare is in view.
        Rig.Seconds(5);
        Assert.Null(level.Hints.TurnToBareHint());
    });

    [Fact]
    public void UnderTheHandThatAsksForATurnAPressOnWhatIsBarePaints() => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.PaintJob);
        level.Brush(Blue, [.. Enumerable.Range(0, 12).Select(row => row / 5.5f - 1)]);
        Rig.Until(() => Pointer.TurnAsked != null, seconds: 10);
        // Turned directly and not by a drag, so no press comes before the one that is tested. The
        // 80 degrees bring a bare side into view.
        level.device.Rotation = Maths.AngleAxis(80, level.world.cam.Node.Right) * level.device.Rotation;
        var bare = level.Styling.DryScreenPoints();
        // The middle of the list is used, and an empty list would throw here, so the press surely
        // aims at a bare spot.
        StyleBench.Grab(bare[bare.Count / 2]);
        Assert.True(level.Hands.toolHeld);
    });

    /// <summary>The asked colour goes over the telephone's red front, at once or after a pause that ended in those words.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoPaintsOverAnotherColourIsNotSentToAnotherSide(bool pauses) => Rig.Run(() =>
    {
        const string Elsewhere = "Another side still needs paint";
        var level = StyleBench.Open(StyleBench.PaintJob);
        level.Brush(Red, [.. Enumerable.Range(0, 12).Select(row => row / 5.5f - 1)]);
        if (pauses)
            Rig.Until(() => level.hud.headline.Words == Elsewhere, seconds: 4);

        var hand = level.Dip(Blue);
        // Replaces the words that the pause may have left, so that the check in the loop catches
        // only a sentence shown anew.
        level.hud.Headline("Blue", 0.1f);
        for (int row = 0; row < 10; row++)
        {
            // Well inside the red, where nothing is bare.
            hand.Sweep(level.OnStylePart(row % 2 == 0 ? 0.4f : -0.4f, row / 10f - 0.3f), 30);
            Assert.NotEqual(Elsewhere, level.hud.headline.Words);
        }
        hand.Release();
        Rig.Seconds(1.5);
        Assert.Null(level.Hints.TurnToBareHint());
    });

    /// <summary>Who holds a brush expects to paint, also on a side that is finished, and while the brush is still flying home over it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APressOnAFinishedSideTakesTheBrush(bool all) => Rig.Run(() =>
    {
        var level = StyledBox.Open();
        var hand = level.Dip(Blue);
        foreach (int row in Enumerable.Range(0, 12))
        {
            // The hand is moved quickly to the start of the row and then slowly across.
            // Neighbouring rows run opposite ways, so the brush never has to leave the part.
            hand.Sweep(level.OnStylePart(row % 2 == 0 ? 1 : -1, row / 5.5f - 1), 2);
            hand.Sweep(level.OnStylePart(row % 2 == 0 ? -1 : 1, row / 5.5f - 1), 12);
        }
        var last = level.OnStylePart(0, 0);
        // Either all sides are finished or just the one in view. The press has to take the brush
        // in both cases.
        if (all)
            level.Styling.stylePart!.style.coat!.FillRest();
        hand.Sweep(last, 12);
        hand.Release();
        Assert.Equal(all, level.Styling.paintCanDone);
        // No time is allowed to pass after the release, so the brush is still on its way home when
        // the button goes down.
        MouseTests.Move(last);
        MouseTests.Button(pressed: true);
        MouseTests.Move(last + new Vector2(40, 0));
        Assert.True(level.Hands.toolHeld);
        MouseTests.Button(pressed: false);
    });

    /// <summary>The telephone, brushed from the front alone.</summary>
    [Fact]
    public void PaintRunsOverTheEdgeAndNoFarther() => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.PaintJob);
        var coat = level.Styling.stylePart!.style.coat!;
        level.Brush(Blue, [.. Enumerable.Range(0, 12).Select(row => row / 5.5f - 1)]);
        Rig.Seconds(3);
        // Of each neighbouring side 30 to 70 percent stays bare: a stroke wraps round the edge,
        // but it does not finish a side that the player has not turned to.
        Assert.All(["+x", "-x", "-z"], side => Assert.InRange(coat.DryShare(side), 0.3f, 0.7f));
    });

    /// <summary>The telephone's roof, which its handset hides from above.</summary>
    [Fact]
    public void WhatLiesUnderSomethingElseTakesPaintToo() => Rig.Run(() =>
    {
        var level = StyleBench.Open(StyleBench.PaintJob);
        level.device.Rotation = Maths.AngleAxis(35, level.world.cam.Node.Right) * level.device.Rotation;
        Rig.Seconds(1);
        var (up, hand) = (level.Styling.SideInWorld("+y"), level.Dip());
        var box = level.StageRectOf(WorldFx.BoundsOf(level.device));
        // Tries 60 columns, but only the uppermost 16 of 60 rows of the device's box, which is
        // where the roof is seen after the tilt.
        var roof = Enumerable.Range(0, 60 * 16).Select(i => box.Min + box.Size / 60 * new Vector2(i % 60, i / 60)).Where(IsRoof).ToList();
        var (left, right) = (roof.MinBy(at => at.X), roof.MaxBy(at => at.X));
        // Goes to and fro between the two ends of the visible roof, so the brush passes along
        // under the handset.
        for (int stroke = 0; stroke < 4; stroke++)
            hand.Sweep(stroke % 2 == 0 ? left : right, 12);
        hand.Release();
        Rig.Seconds(0.5);

        var picture = Rig.Picture();
        Assert.InRange(roof.Average(at => IsBlue(at) ? 1f : 0), 0.9f, 1);

        // A point belongs to the roof if the first thing hit there is the shell, its surface faces
        // up to within about 18 degrees, and the handset lies above it. The second ray starts 0.02
        // off the surface so that it does not hit the surface itself.
        bool IsRoof(Vector2 at) =>
            level.Picking.FirstHit(at.X, at.Y, _ => true) is { } hit && hit.Node.IsUnder(level.byId["shell"].obj) && Vector3.Dot(hit.Normal, up) > 0.95f
                && Rays.Nearest(new Ray(hit.Point + 0.02f * up, up), out var above, 10) && above.Node.IsUnder(level.byId["handset"].obj);

        bool IsBlue(Vector2 at) => picture.GetPixel((int)level.world.ToScreen(at).X, (int)level.world.ToScreen(at).Y) is var pixel && pixel.B > pixel.R;
    });

    [Theory]
    [InlineData("#2b2d33")]
    [InlineData("#f4f1ea")]
    public void WhatIsBareShowsBesideAPaintOfItsOwnColour(string colour) => Rig.Run(() =>
    {
        var level = Open(plan: $"paintColor: '{colour}', paintOuterOnly: true");
        // The bare part gets the very colour of the paint, so colour alone cannot tell the two
        // apart in the picture.
        level.byId["lid"].renderers.ForEach(shown => shown.Material!.Set(LookIds.BaseColor, Colour.Parse(colour)));
        level.Brush(level.Styling.paintWantIx, -0.5f);
        Rig.Seconds(0.5);
        var picture = Rig.Picture();
        // The row at 0.75 is bare and the one at -0.5 is painted. The bare surface has to be at
        // least three times as uneven as the painted one.
        Assert.InRange(Unrest(0.75f) / Unrest(-0.5f), 3, 1000);

        // From each pixel to one a little aside. The shine that crosses the paint is bright too, but soft.
        float Unrest(float y)
        {
            const int Aside = 5;
            var middle = level.world.ToScreen(level.OnStylePart(-0.5f, y));
            // Averages the change in brightness over a square of 30 by 30 pixels. The 0.01 keeps
            // the ratio of two such figures finite when a surface is perfectly even.
            return Enumerable.Range(0, 900).Average(i => MathF.Abs(Light(i % 30 - 15, i / 30 - 15) - Light(i % 30 - 15 + Aside, i / 30 - 15))) + 0.01f;

            float Light(int x, int y) => Vector3.Sum(picture.GetPixel((int)middle.X + x, (int)middle.Y + y).Rgb);
        }
    });

    [Theory]
    [InlineData("")]
    [InlineData("-roundpaint")]
    [InlineData("-paint2d")]
    [InlineData("-paintthrough")]
    public void AFingerReachesTheFullDoneWhichFloodsEverySide(string option) => Rig.Run(() =>
    {
        var level = Open();
        var lid = level.byId["lid"];
        var material = lid.style.coat!.meshes[0].Material!;
        // Only the option that paints through switches the depth test off. The other cases keep it
        // on and must reach the same result below.
        Assert.Equal(option == "-paintthrough" ? 0 : 1, material.GetFloat("_FloodDepthOn"));
        level.PlayUntil(() => lid.style.painted, mouse: false);
        Assert.Equal((Ask.Right, 0), (level.Styling.paintAsk, DeviceLook.WearLeft(lid.obj)));
        // Covers the sides too that no finger went over, since Done fills the whole picture.
        Assert.All(lid.PaintPicture().TileShares(), share => Assert.Equal(1, share));
    }, option);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AMouseTakesTheBrushByItsHandleToo(bool mouse) => Rig.Run(() =>
    {
        var level = Open();
        level.Dip().Release();
        Rig.Seconds(1.5);
        var hair = level.Cleaning.Pose.ToolScreen()!.Value;
        // Goes 70 from the hair towards the middle of the brush's body, which gives a point on the
        // handle however the brush lies.
        var handle = hair + 70 * (level.world.Project(level.Cleaning.Tools.paintT!.BodyCentre) - hair).Normalised;
        StyleBench.Grab(handle, mouse);
        // A finger that presses the handle does not take the brush, while a mouse does.
        Assert.Equal(mouse, level.Hands.toolHeld);
    });

    [Fact]
    public void TheLargestGapIsOnePatchAndIsFoundWithoutGarbage() => Rig.Run(() =>
    {
        var level = Open(plan: "paintOuterOnly: true");
        var coat = level.byId["lid"].style.coat!;
        // A bare coat is one gap of full size. This call also comes before the memory is counted,
        // so what is set up once is not held against the second call.
        Assert.Equal(1, coat.BiggestGap());
        level.Brush(Blue, 0);

        long before = GC.GetAllocatedBytesForCurrentThread();
        float gap = coat.BiggestGap();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        // The painted row cuts the bare part in two, so the larger piece must have at least half
        // of what is bare but clearly not all of it. Close to 1 would mean that gaps are added up
        // across the paint.
        Assert.InRange(gap / (1 - coat.Coverage()), 0.5f, 0.75f);
    }, "-paint2d");

    /// <summary>The brush's head lies level, so a level stroke is its narrowest.</summary>
    [Fact]
    public void WhatCountsAsPaintedShowsPaintAndTheFarSideHasNone() => Rig.Run(() =>
    {
        var level = Open();
        var lid = level.byId["lid"];
        level.Brush(Blue, 0);
        float[] shares = lid.PaintPicture().TileShares();
        Assert.InRange(shares[0], 0.12f, 0.4f);
        Assert.Equal(0, shares[1]);
    }, "-paint2d");

    /// <summary>
    /// A colour in the plan goes before the asked one: teal is right for '#14b8a6' although blue
    /// was asked for. A text that is no colour, such as 'greenish', makes no wish, so any paint is
    /// right, and this holds for the plan's colour as well.
    /// </summary>
    [Theory]
    [InlineData("#3b82f6", null, "glitter_blue", Ask.Right)]
    [InlineData("#3b82f6", null, "glitter_red", Ask.Bad)]
    [InlineData("#5ab9f6", null, "glitter_blue", Ask.Right)]
    [InlineData("#5ab9f6", null, "glitter_red", Ask.Bad)]
    [InlineData("#3b82f6", "paintColor: '#14b8a6'", "teal", Ask.Right)]
    [InlineData("#3b82f6", "paintColor: '#123456'", "teal", Ask.Bad)]
    [InlineData("greenish", null, "glitter_red", Ask.Right)]
    [InlineData("#3b82f6", "paintColor: 'no colour'", "glitter_red", Ask.Right)]
    public void AVariantMeetsItsBaseColourAndAnyPaintMeetsNoWish(string asked, string? plan, string used, Ask judged) => Rig.Run(() =>
    {
        Save.Data.paints.AddRange(["teal", "glitter_red", "glitter_blue"]);
        var level = Open(plan: plan, colour: asked);
        level.Styling.PickColor(PlaceOf(used));
        level.Styling.AutoFinishPaint();
        Assert.Equal(judged, level.Styling.paintAsk);
    });

    [Fact]
    public void EachPaintThatMeetsTheWishWearsTheStarAndIsAsGoodToBrushWith() => Rig.Run(() =>
    {
        Save.Data.paints.AddRange(["teal", "glitter_red", "glitter_blue"]);
        var level = Open();
        Assert.Equal([Blue, PlaceOf("glitter_blue")], Dock.ui!.Card.Node.AllUnder<Picture>().Where(piece => piece.Node.Name == "star").Select(PotOf));

        level.Styling.PickColor(PlaceOf("glitter_red"));
        Assert.StartsWith("They asked for sky blue", CardWords());
        level.Styling.PickColor(PlaceOf("glitter_blue"));
        Assert.StartsWith("Brush it", CardWords());

        // A star does not tell its pot, so the pot with the nearest centre is taken. This needs a
        // swatch for every entry of Styling.PAINTS, as a missing centre would throw.
        int PotOf(Picture star) => Enumerable.Range(0, Styling.PAINTS.Length)
            .MinBy(pot => Vector2.Distance(Dock.ui!.SwatchCentre(pot)!.Value, UiInput.Centre(Screens.Layer("Bench UI")!, star)));
    });

    [Theory]
    [InlineData(0, 1, 9)]
    [InlineData(1, 2, Blue)]
    public void SomeJobsAskForAPaintThatThePlayerOwns(int job, int owned, int wanted) => Rig.Run(() =>
    {
        Save.Data.paints.AddRange(Cosmetics.Paints.Take(owned).Select(paint => paint.key));
        Assert.Equal(wanted, TestBench.Open(job, record => Wish(record, "lid", null)).Styling.paintWantIx);
    });

    [Fact]
    public void APaintBoughtFromTheCardTakesNoOthersPlace() => Rig.Run(() =>
    {
        var level = Open(plan: "paintColor: '#123456', paintName: ['xanh', 'deep sea']");
        var style = level.Styling;
        // The plan's own colour has place 9 as long as no paint is bought, and a stroke of it is
        // already on the coat.
        level.Brush(9, 0);
        Assert.Null(Dock.ui!.MoreCentre);
        // The way to the shop is missing from the card until the job is high enough, and the card
        // has to be made anew to show it.
        Save.Data.job = 10;
        style.ShowStylePanel();
        // The shop is replaced by an immediate purchase, so the click returns with the paint
        // already owned.
        Styling.OpenPaintShop = () => Cosmetics.Grant(Cosmetics.PaintOf("glitter_red")!);
        StyleBench.Click(Dock.ui.MoreCentre);

        var coat = style.stylePart!.style.coat!;
        // The bought paint now has place 9 and the plan's colour has moved to 10. The wish, the
        // pick, the pen and the paint already on the coat must all move along, or the old stroke
        // would turn red.
        Assert.Equal((10, 10, 10, (10, 1f)), (style.paintWantIx, style.paintPick, coat.pen, coat.AskedColour()));
        Assert.Equal(("deep sea", 0xe5484f), (style.WantColourName(), Styling.CoatHexes()[9]));
        Assert.NotNull(Dock.ui.SwatchCentre(10));
    });

    [Fact]
    public void APartThatTakesNoCoatCanBeSkipped() => Rig.Run(() =>
    {
        var level = TestBench.Open(11, record => Wish(record, "lid", null));
        // The materials are removed before the step begins, so there is nothing on which a coat
        // could be made. Picking a colour and tapping Done must then work without one.
        foreach (var shown in level.parts.SelectMany(part => part.renderers))
            shown.Materials = [];
        level.ToStyleStep().Styling.PickColor(Blue);
        Assert.Null(level.byId["lid"].style.coat);
        level.TapDone();
        Rig.Until(() => level.phase == Phase.Done, seconds: 1);
        Assert.Equal(Ask.Skipped, level.Styling.paintAsk);
    });

    [Fact]
    public void TheStepGoesFromPartToPartAndPaintsBeforeItSticks() => Rig.Run(() =>
    {
        var level = Open(paint: "base,lid", stickers: "base");
        List<string> road = [];
        // The condition never holds, so the level is played to its end, and on the way it notes
        // which part and which tab were up.
        level.PlayUntil(() =>
        {
            road.Add($"{level.Styling.stylePart} {level.Styling.styleTab}");
            return false;
        });
        // Repeats are dropped, and what remains is in the order of first appearance: a part gets
        // its paint and its sticker before the next part has its turn.
        Assert.Equal(["base paint", "base sticker", "lid paint"], road.Distinct());
        Assert.Equal((Ask.Right, Ask.Right), (level.Styling.paintAsk, level.Styling.stickerAsk));
    });

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void TheStepSurvivesRandomTouches(int seed) => Rig.Run(() =>
    {
        var (level, dice) = (Open(stickers: "lid"), new Random(seed));
        var (card, fingers) = (Dock.ui!, new TouchScreen.Finger?[2]);
        for (int move = 0; move < 500 && level.phase == Phase.Style; move++)
        {
            // Gives 1 for a 4 and 0 for anything less, so the second finger makes one move in
            // five.
            int which = dice.Next(5) / 4;
            // Aims at a swatch, a sticker, the brush or any place on the stage. Done gets its
            // chance only after move 200, so that the step is not over at once. Whatever gives no
            // point falls back to a random place on the part.
            var aim = dice.Next(12) switch
            {
                0 or 1 => card.SwatchCentre(dice.Next(9)) ?? card.StickerCentre(dice.Next(10)),
                2 or 3 => level.Cleaning.Pose.ToolScreen() ?? card.StickerCentre(0),
                4 when move > 200 => card.DoneCentre,
                5 => new Vector2(level.world.w * dice.NextSingle(), level.world.h * dice.NextSingle()),
                _ => null,
            } ?? level.OnStylePart(2 * dice.NextSingle() - 1, 2 * dice.NextSingle() - 1);
            // A finger that is up presses. The second one is lifted at its next move, while the
            // first one is lifted or dragged on with equal chance.
            if (fingers[which] is not { Pressed: true } finger)
                fingers[which] = Touches.Press(aim);
            else if (which > 0 || dice.Next(2) == 0)
                finger.Up();
            else
                finger.To(aim, dice.Next(1, 8));
        }
        // A finger left down would go on holding a tool or a sticker while the rest is played.
        Array.ForEach(fingers, finger => finger?.Up());

        // After the random touches the level must still be playable to its end, without the
        // watchdog having to step in.
        level.PlayUntil(() => false, mouse: false);
        Assert.Equal((Phase.Done, false, 0),
            (level.phase, card.DockShown || level.Styling.Sticking.StickerDragging, Watchdog.WatchdogFires));
        Assert.All(level.parts, part => Assert.True(part.inDevice));
    });

    /// <summary>
    /// An early job paints the base along with the lid, unless the plan keeps to the lid. The plan
    /// can also add parts by id, and 'gone', which no part has, is passed over.
    /// </summary>
    [Theory]
    [InlineData(11, null, "lid")]
    [InlineData(2, null, "base,lid")]
    [InlineData(2, "paintSameOnly: true", "lid")]
    [InlineData(11, "paintMore: ['board', 'gone']", "board,lid")]
    public void EarlyJobsAndThePlanSpreadThePaint(int job, string? plan, string painted) => Rig.Run(() =>
    {
        var level = Open(plan: plan, job: job);
        var lid = level.byId["lid"];
        Assert.Equal(painted, level.parts.Where(part => part.renderers.Exists(lid.style.coat!.Mine)).Ids());

        // The list is made before the coat is disposed of, so the last check looks at the same
        // materials that carried the flood.
        var materials = level.parts.SelectMany(part => part.renderers).Select(shown => shown.Material!).ToList();
        Assert.Equal(painted.Split(',').Length, materials.Count(material => material.HasKeyword("_FLOOD")));
        lid.style.coat!.Dispose();
        Assert.DoesNotContain(materials, material => material.HasKeyword("_FLOOD"));
    });

    [Theory]
    [InlineData(null, "", "-y")]
    [InlineData("paintFace: '+x'", "", "+x")]
    [InlineData(null, "-oldpaintface", "+y")]
    public void TheBrickGameIsPaintedFromItsFrontUnlessItsPlanSaysOtherwise(string? plan, string option, string side) => Rig.Run(() =>
    {
        // Past the jobs with a show, which would look for the real device's parts.
        var level = TestBench.Open(DeviceShow.Jobs, record =>
        {
            Wish(record, "lid", stickers: null);
            record.baseKey = "brickgame";
        }, plan).ToStyleStep();

        Assert.Equal((side, side), (level.Styling.stylePart!.style.paintFace, level.Styling.FacingSide()));
    }, option);

    [Fact]
    public void ThePlanCanKeepThePaintToOneSideAndSpareAPlace() => Rig.Run(() =>
    {
        var level = Open(plan: "paintOuterOnly: true, paintNoDepth: true, paintSkip: ['4,1.4,3, 0.5', '1,2,3', '0,0,0,-1']");
        var lid = level.byId["lid"];
        var shown = lid.style.coat!.meshes[0];
        // The coat's samples all lie on the one side, and the plan's paintNoDepth switches the
        // depth test off.
        Assert.Equal((lid.style.coat.SampleCount, 0), (lid.style.coat.SamplesOn("+y"), shown.Material!.GetFloat("_FloodDepthOn")));
        Assert.Equal([0, 3], shown.Mesh!.Uvs<Vector2>(3).ToArray().Select(group => group.X).Distinct().Order());

        level.PlayUntil(() => lid.style.painted);
        // The picture has 18 tiles. Only the first may hold paint, even after the part is
        // finished.
        Assert.Equal([1, .. new float[17]], lid.PaintPicture().TileShares());
    });

    [Fact]
    public void TheOlderCoatIsBrushedOntoTheAskedSide() => Rig.Run(() =>
    {
        PaintCoat.Legacy = true;
        var level = Open(plan: "paintFace: '+y'");
        var coat = level.byId["lid"].style.coat!;
        // Brushing the side that was not asked for must leave no paint and name the right one. The
        // same level is then turned and finished, so the refused stroke must do no harm.
        level.Styling.TurnToSide("-y", 0.1f).Play();
        level.Brush(Blue, 0);
        Assert.Equal((null, 0, "They asked for the back"), (coat.part, coat.Coverage(), Dock.toast!.Words));
        level.Styling.TurnToSide("+y", 0.1f).Play();
        level.PlayUntil(() => !level.StyleLeft);
        Assert.Equal(Ask.Right, level.Styling.paintAsk);
    });

    /// <summary>A side of the record is the same side for the coat and for the turn: the record's +x is the scene's -x.</summary>
    [Fact]
    public void EachSideIsTurnedToAndPaintedUnderItsOwnName() => Rig.Run(() =>
    {
        var level = Open();
        var (style, coat) = (level.Styling, level.byId["lid"].style.coat!);
        style.PickColor(Blue);
        // Paired with PaintCoat.SIDES by position, so both must keep the same order.
        Vector3[] inScene = [Vector3.Up, Vector3.Down, Vector3.Left, Vector3.Right, Vector3.Forward, Vector3.Back];
        foreach (var (side, way) in PaintCoat.SIDES.Zip(inScene).Where(each => each.First != "-y"))
        {
            style.TurnToSide(side, 0.1f).Play();
            Assert.Equal(side, style.FacingSide());
            // Scales the direction by half the lid's size, which puts the point in the middle of
            // that side: for Left it lies 4 to the left of the lid's centre.
            var at = level.world.Project(level.inner.PointToWorld(level.byId["lid"].homePos + way * new Vector3(4, 0.3f, 3)));
            style.PaintAt(at.X, at.Y, streak: false, place: true);
            Assert.Equal(side, coat.StrokeSide);
            // A single dab must reach the named side, but it may not cover it.
            Assert.InRange(coat.DryShare(side), 0.3f, 0.99f);
        }
    });

    [Fact]
    public void TheDepthMapHoldsThePaintedFrontWhateverLiesOnIt() => Rig.Run(() =>
    {
        var level = Open(paint: "base");
        var depths = level.byId["base"].style.coat!.meshes[0].Material!.GetTexture("_FloodDepth")!;
        // The device reaches from -0.3 to 1.6, and the base to 0.3.
        int middle = depths.Width / 6;
        // A sixth of the width is the middle of the first of three columns. Depths count from the
        // device's centre, at (-0.3 + 1.6) / 2 = 0.65, so the base's front at 0.3 gives -0.35. If
        // the lid above it were drawn in as well, the figure would be 0.95.
        Assert.Equal(0.3f - 0.65f, depths.GetPixel(middle, middle).R, 0.01f);
        // Three times as far lies the middle of the next column, which is seen from the opposite
        // side: from 0.65 to -0.3 it is 0.95.
        Assert.Equal(0.95f, depths.GetPixel(3 * middle, middle).R, 0.01f);
        // Where no surface was drawn, the map holds a depth far beyond any part.
        Assert.Equal(-10000, depths.GetPixel(0, 0).R);
    });

    [Fact]
    public void TheMeterKeepsItsFigureWhenTheCardIsMadeAnew() => Rig.Run(() =>
    {
        var level = Open();
        level.Brush(Blue, 0);
        Rig.Frames(2);
        string[] shown = Screens.Words(Screens.Find("Bench UI", "meter"));
        // Makes sure that there is a figure to lose, since a meter still at 0% would pass the
        // comparison below anyway.
        Assert.DoesNotContain("0%", shown);
        level.Styling.PickColor(Blue);
        Assert.Equal(shown, Screens.Words(Screens.Find("Bench UI", "meter")));
    });

    [Fact]
    public void AResampleKeepsThePaintAndBareSpotsTwinkleInAPause() => Rig.Run(() =>
    {
        var level = Open();
        var coat = level.byId["lid"].style.coat!;
        level.Brush(Blue, 0);
        Rig.Seconds(1.7);
        float covered = coat.Coverage();
        coat.Resample();
        // Compared exactly, so the new samples must take over the paint of the old ones without
        // loss or gain.
        Assert.Equal(covered, coat.Coverage());
        // Removes the effects of the brushing, so that the seven counted next can only be new
        // ones.
        WorldFx.Clear();
        Rig.Until(() => WorldFx.Count == 7, seconds: 1);
    });

    [Fact]
    public void BareSpotsTwinkleAgainOnceTheDeviceIsTurned() => Rig.Run(() =>
    {
        var level = Open();
        level.Brush(Blue, 0);
        Rig.Seconds(6);
        // The drag starts on the mat, so it turns the device and adds no paint. After the long
        // wait, that turn is what has to set the twinkling off again.
        MouseTests.Drag(new Vector2(60, 600), new Vector2(30, 0));
        WorldFx.Clear();
        Rig.Until(() => WorldFx.Count == 7, seconds: 4);
    });
}
