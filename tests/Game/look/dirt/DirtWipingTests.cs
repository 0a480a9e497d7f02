/*
 * Wipes dirt off simple parts and holds what is left against the layer's measures, its wear map,
 * its picture and what reaches the card. On lays a layer on a part, fields such as faceCell are
 * set next, and Built comes after them. From there a ray gives a touch, the touch gives a uv, and
 * Scrub, Brush or Stroke takes dirt away at that place. DirtAt and Amount are read straight after
 * a stamp, the picture after Update. Counters such as Dirt.UploadBytes are static, so tests read
 * them before and after a step and compare.
 */
using static GameTests.DirtRig;

namespace GameTests.DirtLayers;

public class DirtWipingTests
{
    /// <summary>
    /// The plate is 4 by 4 and centred on the origin, so at the usual thickness its top lies at y =
    /// 0.05 and x and z run from -2 to 2. The inside setting is text because it has more values
    /// than two, such as "both".
    /// </summary>
    static Dirt DustyPlate(float thickness = 0.1f, string inside = "false") =>
        Built(On(Part(Primitives.Cube, new Vector3(4, thickness, 4)), inside: inside));

    /// <summary>
    /// Drops a ray from y = 50. The result is unwrapped without a check, so x and z must lie over
    /// the part, or the test ends with an exception.
    /// </summary>
    static RayHit Above(Dirt dirt, float x = 0, float z = 0) => Touch(dirt, new Ray(new Vector3(x, 50, z), Vector3.Down))!.Value;

    static float WearAt(Dirt dirt, Vector2 uv) => dirt.Wear!.Texture.Sample(uv).R;

    /// <summary>Turned and scaled: a stamp beside the F of each face wipes just there, and the measures know which face it is.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("-oldwipe")]
    public void OnTheLetteredCubeDirtWipingWearAndPickingAgreeOnAllSixSides(string switches) => Rig.Run(() =>
    {
        // Index() pairs each direction with its place in the list, and that place is the cell
        // number of the face.
        foreach (var (cell, way) in DirtCells.CellWay3.Index())
        {
            var cube = LetteredCube();
            (cube.Rotation, cube.LocalScale, cube.Position) = (Maths.Euler(20, 50, 70), new Vector3(1.5f), new Vector3(3, 2, 1));
            // The layer gets its dirt on one face, as faceCell is set before Built. The other
            // faces are clean from the start, which the wear of the face behind shows below.
            var dirt = On(cube, strength: 2, forceSides: true);
            dirt.faceCell = cell;
            Assert.Equal(way, Built(dirt).DirtySide());

            // Ways are the file's own directions, and the faces are named for those.
            var towardsEye = cube.DirectionToWorld(Maths.Mirror(way));
            // Looks from the eye into the face. For the top and the bottom, Up would be parallel
            // to the view and give no usable turn, so Back, signed by way.Y, stands in for it.
            var facing = Maths.LookRotation(-Maths.Mirror(way), way.Y == 0 ? Vector3.Up : Vector3.Back * way.Y);
            // Right and up are measured on the face in the cube's own space, and the ray starts 9
            // units in front of it. The cube's turn, scale and place come in through PointToWorld.
            Ray At(float right, float up) => new(cube.PointToWorld(facing * new Vector3(right, up, -9)), -towardsEye);
            Vector2 UvAt(float right, float up) => Touch(dirt, At(right, up))!.Value.Uv;
            Assert.Contains(new[] { "top", "bottom", "right", "left", "front", "back" }[cell], Touch(dirt, At(0, 0))!.Value.Node.Name);
            Assert.Equal(cell, dirt.Cells.CellAt(TexelMath.PlaceOf(UvAt(0, 0))));
            var behind = Touch(dirt, new Ray(cube.PointToWorld(facing * new Vector3(0, 0, 9)), towardsEye))!.Value.Uv;
            // Wear is 0 under dirt that nobody has rubbed and 1 where no dirt was laid, so one
            // comparison covers the dirty face and the one behind it.
            Assert.Equal((0, 1), (WearAt(dirt, UvAt(0.3f, 0.4f)), WearAt(dirt, behind)));
            Assert.True(dirt.LeftToward(way).toward > 3 * dirt.LeftToward(-way).toward, $"{dirt.Debug3(way)} {dirt.LeftToward(-way)}");

            for (int stamp = 0; stamp < 4; stamp++)
                Brush(dirt, At(-0.3f, 0.4f), cube.VectorToWorld(facing * new Vector3(0.3f, 0, 0)));
            // The picture is sampled below, so the stamps have to be carried into it first.
            dirt.Update();
            Assert.True(dirt.DirtAt(UvAt(-0.3f, 0.4f)) < 0.01f && WearAt(dirt, UvAt(-0.3f, 0.4f)) > 0.5f);
            Assert.True(dirt.Picture!.Texture.Sample(UvAt(-0.3f, 0.4f)).A < 0.02f);
            // These are the stamped point (-0.3, 0.4) flipped left to right, flipped top to
            // bottom, and with its two coordinates swapped. A face whose uv is laid out mirrored
            // would lose its dirt at one of them.
            foreach (var mirrored in new[] { UvAt(0.3f, 0.4f), UvAt(-0.3f, -0.4f), UvAt(0.4f, -0.3f) })
                Assert.True(dirt.DirtAt(mirrored) > 0.5f && dirt.Picture.Texture.Sample(mirrored).A > 0.5f && WearAt(dirt, mirrored) == 0);
            // The next cube stands in the same place, so this one must be gone before a ray is
            // sent at that one.
            cube.DestroyNow();
        }
    }, switches);

    /// <summary>
    /// The angle is the tool's tilt along the stroke: 90 looks straight down on the plate, and 8 is
    /// almost flat along it. The plate is just 0.05 thick, so distance alone would let a stamp
    /// through to the underside.
    /// </summary>
    [Theory]
    [InlineData("", "false", 90)]
    [InlineData("", "false", 8)]
    [InlineData("", "both", 90)]
    [InlineData("-oldwipe", "false", 90)]
    [InlineData("-oldwipe -noburst", "both", 40)]
    public void WipingOneSideNeverCleansTheOppositeOne(string switches, string inside, float degrees) => Rig.Run(() =>
    {
        // Narrow, so that the cell of the underside begins within a stamp's reach.
        var dirt = Built(On(Part(Primitives.Cube, new Vector3(0.5f, 0.05f, 4)), inside: inside));
        var (above, below) = dirt.Probe.StudioDirtByFacing(Vector3.Up);
        for (int pass = 0; pass < 3; pass++)
            Stroke(dirt, Maths.Euler(-degrees, 0, 0) * Vector3.Forward, new Vector3(0, 0.025f, -1.99f), new Vector3(0, 0.025f, 1.99f),
                0.7f);
        // The wiped side may keep under 5% of its dirt, but the other side is compared exactly:
        // one changed texel there fails the test.
        Assert.True(dirt.Probe.StudioDirtByFacing(Vector3.Up).facing < 0.05f * above);
        Assert.Equal(below, dirt.Probe.StudioDirtByFacing(Vector3.Up).away);
    }, switches.Split(' '));

    [Fact]
    public void HalfDoneCleaningComesBackOnlyOnALayerThatLiesAsItDid() => Rig.Run(() =>
    {
        // Plates differ in faceCell alone, so the part is the same and just the place of the dirt
        // on it changes.
        Dirt Plate(int cell)
        {
            var dirt = On(Part(Primitives.Cube, new Vector3(4, 0.1f, 3)));
            dirt.faceCell = cell;
            return Built(dirt);
        }

        var rubbed = Plate(0);
        Stroke(rubbed, Vector3.Up, new Vector3(-2, 0.05f, 0), new Vector3(2, 0.05f, 0), 0.7f);
        // The layer must be truly half done. Near 1 it could not be told from the refused picture
        // below, which leaves its layer at exactly 1.
        Assert.InRange(rubbed.Amount(), 0.2f, 0.9f);
        // RubbedPng hands back a function, and calling that gives the bytes, hence the two pairs
        // of brackets.
        byte[] picture = rubbed.RubbedPng()();

        // Both layers are given the same bytes. The one with the same cell takes them over to
        // within 0.02, and the one with another cell ignores them altogether.
        var (same, other) = (Plate(0), Plate(1));
        same.RecallRubbed(picture);
        other.RecallRubbed(picture);
        Assert.Equal(rubbed.Amount(), same.Amount(), 0.02f);
        Assert.Equal(1, other.Amount());
    });

    [Theory]
    [InlineData("", false)]
    [InlineData("-oldwipe", false)]
    [InlineData("-oldwipe", true)]
    public void AStampReachesRoundAnEdgeButNotFar(string switches, bool packed) => Rig.Run(() =>
    {
        var part = Part(Primitives.Cube, new Vector3(4));
        // The small cube spans x from 2 to 3 and so touches the big one's side. With this second
        // piece the layer has to be repacked, which the check after Built confirms, so the reach
        // is also tried on a changed layout.
        if (packed)
            AddPiece(part, Primitives.Cube, new Vector3(1), Enamel(Colour.White), at: new Vector3(2.5f, -1, 0));
        var dirt = Built(On(part));
        Assert.Equal(packed, dirt.MeasureShared().repacked);
        // Everything here is read before the stamp. The touch at x = 1.9 is 0.1 from the edge at x
        // = 2, so the side begins well within the 0.3 that is checked later.
        var (before, hit, far, near) = (dirt.Probe.Pixels, Above(dirt, x: 1.9f), Dirt.FarTexels, Dirt.NearTexels);
        // Halfway between the top and the side, so that both faces look towards the eye.
        var towardsEye = new Vector3(1, 1, 0);
        // The reach has to be set before the stamp that it limits, and it is cleared straight
        // after. The radius is 0.6 world units turned into texels at the touch.
        dirt.SetReach(hit, 0.7f, towardsEye);
        dirt.Scrub(hit.Uv, 0.6f * dirt.TexelsPerUnit(hit)!.Value, 2);
        dirt.ClearReach();
        var taken = dirt.Probe.StudioTouchCover(before, hit.Point, hit.Uv, 0.3f, towardsEye, 1, out float takenFar, out _);
        // There must be more than five near texels on the other face, or "taken equals near" could
        // hold as 0 = 0. After that, the near texels of both faces must have been taken without
        // exception.
        Assert.True(taken.nearOther > 5 && taken.takenOther == taken.nearOther && taken.takenSame == taken.nearSame, $"{taken}");
        // No far texel was taken and the far counter stood still, while the near counter grew.
        Assert.Equal((0, far, true), (takenFar, Dirt.FarTexels, Dirt.NearTexels > near));
    }, "-reachcheck", switches);

    /// <summary>
    /// The share taken is 0.62 times strength times tough, but no more than 1. Strength 1 with
    /// tough 0.5 gives 0.31, and strength 2 with tough 1 would give 1.24 and so clears the place.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 0.62f)]
    [InlineData(2, 1, 1)]
    [InlineData(1, 0.5f, 0.31f)]
    public void ARoundStampTakesItsShareFlatAndOnTheSurface(float strength, float tough, float taken) => Rig.Run(() =>
    {
        // The same stamp is made without a reach and with one, and has to take the same share both
        // ways.
        foreach (bool onSurface in new[] { false, true })
        {
            var dirt = DustyPlate();
            var hit = Above(dirt);
            float before = dirt.DirtAt(hit.Uv);
            dirt.tough = tough;
            if (onSurface)
                dirt.SetReach(hit, 2);
            // The shift is in whole uv units, not texels, so the stamp still falls on the touch
            // once the coordinates wrap round.
            dirt.Scrub(hit.Uv + new Vector2(1, -2), 20, strength);
            Assert.Equal(taken, 1 - dirt.DirtAt(hit.Uv) / before, 0.01f);
            // A point 1.5 away keeps its exact value. TakeFly has something to report just when a
            // reach was set.
            Assert.Equal((before, onSurface), (dirt.DirtAt(Above(dirt, 1.5f).Uv), dirt.TakeFly(out _, out _)));
            // The first call used the report up, so a second call finds nothing.
            Assert.False(dirt.TakeFly(out _, out _));
        }
    });

    /// <summary>
    /// One stamp with its full share is compared with four stamps of a quarter each, which must
    /// come to the same within 0.01.
    /// </summary>
    [Fact]
    public void AShapedStampHasTheToolsSizeAndItsSharesAddUp() => Rig.Run(() =>
    {
        Dirt whole = DustyPlate(), split = DustyPlate();
        float before = whole.DirtAt(Above(whole).Uv);
        var ray = new Ray(new Vector3(0, 9, 0), Vector3.Down);
        Brush(whole, ray, Vector3.Right, strength: 1);
        for (int stamp = 0; stamp < 4; stamp++)
            Brush(split, ray, Vector3.Right, strength: 1, share: 0.25f);
        Assert.Equal(whole.DirtAt(Above(whole).Uv), split.DirtAt(Above(split).Uv), 0.01f);
        // The tool is long in x and short in z. At 0.6 along x over 40% of the dirt is gone, while
        // 1.1 along x and 0.6 along z are exactly untouched.
        Assert.True(whole.DirtAt(Above(whole, x: 0.6f).Uv) < 0.6f * before);
        Assert.Equal((before, before), (whole.DirtAt(Above(whole, x: 1.1f).Uv), whole.DirtAt(Above(whole, z: 0.6f).Uv)));
    });

    /// <summary>
    /// The shape is 10 texels one way and 0.3 the other. A blade keeps that, and its dirty
    /// rectangle is 2 to 7 texels wide; another tool gets a round stamp instead, with a rectangle
    /// of 17 to 37.
    /// </summary>
    [Theory]
    [InlineData(true, 3)]
    [InlineData(false, 18)]
    public void AStampTooThinToDrawIsRoundUnlessItIsABlade(bool blade, int texelsWide) => Rig.Run(() =>
    {
        var dirt = DustyPlate();
        dirt.ScrubShape(Above(dirt).Uv, new Vector2(0, 10), new Vector2(0.3f, 0), 0, 0, 0, 10, 1, blade);
        Assert.InRange(dirt.layer.Dirty.Width, texelsWide - 1, 2 * texelsWide + 1);
    });

    [Fact]
    public void AStampBesideTheTouchLandsBesideIt() => Rig.Run(() =>
    {
        var dirt = DustyPlate();
        var hit = Above(dirt);
        float before = dirt.DirtAt(hit.Uv);
        dirt.SetReach(hit, 2, Vector3.Up);
        var aside = dirt.TexelOffset(hit, new Vector3(1, 0, -0.5f))!.Value;
        // The offset comes in texels, so it is divided down to uv. Its Y changes sign because
        // texel rows and the v coordinate run in opposite directions.
        dirt.Scrub(hit.Uv + new Vector2(aside.X, -aside.Y) / dirt.S, 5, 2);
        Assert.Equal(before, dirt.DirtAt(hit.Uv));
        Assert.True(dirt.DirtAt(Above(dirt, 1, -0.5f).Uv) < 0.15f * before);
    });

    /// <summary>
    /// On a sphere's own coordinates u = 0.99 and u = 0.005 are neighbours across the seam. The
    /// stamp at the first must go on at the other edge of the layer, leaving 38% to 50% of the dirt
    /// there.
    /// </summary>
    [Fact]
    public void OnThePartsOwnCoordinatesAStampGoesOnOverTheLayersEdge() => Rig.Run(() =>
    {
        var dirt = On(Part(Primitives.Sphere, new Vector3(3)));
        dirt.ownUv = true;
        float before = Built(dirt).DirtAt(new Vector2(0.005f, 0.5f));
        dirt.Scrub(new Vector2(0.99f, 0.5f), 10);
        Assert.InRange(dirt.DirtAt(new Vector2(0.005f, 0.5f)) / before, 0.38f, 0.5f);
    });

    /// <summary>
    /// Each switch is tried on top of -oldwipe and compared with -oldwipe alone. The tolerance is
    /// in levels from 0 to 255, and the extra 0.01 allows for wear being scaled up from fractions.
    /// </summary>
    [Theory]
    [InlineData("-noburst", 0)]
    [InlineData("-oldstamp", 1)]
    [InlineData("-oldcompose", 1)]
    [InlineData("-oldupload", 0)]
    [InlineData("-oldwear", 1)]
    [InlineData("-dirtverify", 0)]
    public void TheOtherWaysOfStampingAndComposingGiveTheSamePixels(string other, int tolerance)
    {
        var (usual, found) = (Wiped("-oldwipe"), Wiped("-oldwipe", other));
        Assert.InRange(usual.Zip(found, (a, b) => MathF.Abs(a - b)).Max(), 0, tolerance + 0.01f);
        Assert.Equal(0, Dirt.verifyBad);

        static float[] Wiped(params string[] switches)
        {
            // Rig.Run takes a body without a result, so the levels are carried out through this
            // captured variable.
            float[] levels = [];
            Rig.Run(() =>
            {
                var dirt = Built(On(Part(Primitives.Cube, new Vector3(4, 1, 4)), "Rust"));
                Stroke(dirt, Vector3.Up, new Vector3(-2, 0, -1), new Vector3(2, 0, 1), 0.6f);
                // The two stamps that follow lie far apart and share one Update. The counter must
                // rise by exactly one, so both are dealt with in the same redo.
                int tiled = Dirt.TiledRedos;
                dirt.Scrub(new Vector2(0.1f, 0.9f), 5);
                dirt.Scrub(new Vector2(0.6f, 0.6f), 5);
                dirt.Update();
                Assert.Equal(tiled + 1, Dirt.TiledRedos);
                levels = [.. dirt.Picture!.Texture.Pixels, .. dirt.Probe.BenchWear.Select(light => light * 255)];
            }, switches);
            return levels;
        }
    }

    /// <summary>
    /// The bounds keep the two ways of sending far apart: with -oldupload the least accepted is
    /// over forty times the greatest accepted without it.
    /// </summary>
    [Theory]
    [InlineData("", 512, 8192)]
    [InlineData("-oldupload", 349_524, 360_000)]
    public void OnlyWhatWasWipedTravelsAndTheCardEndsUpWithAllOfIt(string switches, int least, int most) => Rig.Run(64, 64, () =>
    {
        new Node("Camera") { Position = new Vector3(0, 6, 0), Rotation = Maths.Euler(90, 0, 0) }.Add(new Camera());
        var dirt = DustyPlate();
        // A frame is drawn before the counter is read, so that what the first drawing sends is not
        // counted as sent by the stamps.
        Rig.Picture();
        var (drawn, sent) = (dirt.Probe.BenchPicture, Dirt.UploadBytes);
        // The stamps sit in opposite corners. One rectangle round both would take in about half of
        // the layer (0.7 by 0.75) and break the upper bound.
        dirt.Scrub(new Vector2(0.15f, 0.9f), 4);
        dirt.Scrub(new Vector2(0.85f, 0.15f), 4);
        dirt.Update();
        Assert.InRange(Dirt.UploadBytes - sent, least, most);
        Assert.NotEqual(drawn, dirt.Probe.BenchPicture);
        // What the card holds is read back and compared whole, so a changed texel that was not
        // sent would show.
        Assert.True(dirt.Picture!.Texture.Pixels.SequenceEqual(dirt.Picture.Texture.ReadBack()));
        Assert.True(dirt.Wear!.Texture.Pixels.SequenceEqual(dirt.Wear.Texture.ReadBack()));
    }, switches);

    /// <summary>
    /// Losing and regaining focus makes a living layer send itself in full, at 4 bytes a texel.
    /// After Dispose it must send nothing. The counter is shared by all layers, so the test keeps
    /// just one alive.
    /// </summary>
    [Fact]
    public void BackInFrontALayerIsSentWholeUnlessItIsReleased() => Rig.Run(() =>
    {
        var dirt = DustyPlate();
        Assert.Equal(4 * dirt.S * dirt.S, SentOnReturn());
        dirt.Dispose();
        Assert.Equal(0, SentOnReturn());

        static long SentOnReturn()
        {
            long before = Dirt.UploadBytes;
            App.SetFocus(false);
            App.SetFocus(true);
            return Dirt.UploadBytes - before;
        }
    });

    [Theory]
    [InlineData("")]
    [InlineData("-oldwipe")]
    public void WipingAndMeasuringAllocateNothing(string switches) => Rig.Run(() =>
    {
        var dirt = Built(On(LetteredCube(), "Rust"));
        Vector3 side = Dirt.T3(dirt.DirtySide()!.Value), across = Maths.Perpendicular(side);
        // The least of four rounds counts, since the first may allocate while code and buffers are
        // being set up. Each round strokes a fresh strip, from -1 to -0.6 in the first and from
        // 0.2 to 0.6 in the last, so that there is dirt to take.
        Assert.Equal(0, Enumerable.Range(0, 4).Min(round =>
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            Stroke(dirt, side, across * (0.4f * round - 1), across * (0.4f * round - 0.6f), 0.4f);
            _ = (dirt.MeterLeft(), dirt.DirtySide(), dirt.LeftToward(side), dirt.SideProgress(), dirt.TakeFly(out _, out _));
            dirt.SetWet(0.5f);
            dirt.Finish(0.1f);
            dirt.Update();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }));
    }, switches);

    [Fact]
    public void TheMeasuresFollowTheSidesAndAZoneCatchesAForgottenPatch() => Rig.Run(() =>
    {
        var dirt = On(Part(Primitives.Cube, new Vector3(4, 0.2f, 4)));
        // Cells 0 and 1 are the top and the bottom, so there are two sides to do.
        dirt.faceCells = [0, 1];
        // Tuple items are evaluated from left to right, so Built has run before the other three
        // measures are asked for.
        Assert.Equal((1, 1, 0, (0, 2)), (Built(dirt).Amount(), dirt.MeterLeft(), dirt.Cleanness(), dirt.SideProgress()));
        BrushAll(dirt, Vector3.Up, 3, 0.6f);
        // With the top done, one side of two counts as finished. The worst side is the untouched
        // underside at 1, and the mean of about 0 and 1 is 0.5.
        Assert.Equal(((1, 2), Vector3.Down, 1), (dirt.SideProgress(), dirt.DirtySide(), dirt.WorstLeft()));
        Assert.Equal(0.5f, dirt.MeanLeft(), 0.01f);
        Assert.True(!dirt.OnDirtySide(Above(dirt).Uv) && dirt.LeftToward(Vector3.Up).toward < 0.1f * dirt.LeftToward(Vector3.Up).most);
        Assert.All(dirt.DirtyTexels(10), texel => Assert.Equal(-0.1f, texel.point.Y, 0.01f));

        // Strokes at z above 1 stop at x = 1.1 and leave a corner of about 0.9 by 0.9. That is
        // some 5% of the 16 square units, so the side as a whole looks done, while the zone round
        // the corner is still over 80% dirty and keeps the meter above 0.2.
        for (float z = -2; z <= 2; z += 0.25f)
            Stroke(dirt, Vector3.Down, new Vector3(-2, 0, z), new Vector3(z > 1 ? 1.1f : 2, 0, z), 0.4f);
        Assert.True(dirt.WorstLeft() < 0.06f && dirt.ZoneWorst() > 0.8f && dirt.MeterLeft() > 0.2f,
            $"{dirt.WorstLeft()} {dirt.ZoneWorst()}");
    });

    /// <summary>Of what is left, an eye would notice the broad round, and the narrow one only where a bridge joins it to that.</summary>
    [Theory]
    [InlineData(0.4f, 0.05f, 0, false)]
    [InlineData(0.4f, 0.05f, 0.7f, true)]
    [InlineData(0.05f, 0.05f, 0, false)]
    public void OnlySpecksGoByThemselvesAndTheyCountNoLonger(float broad, float narrow, float bridge, bool stays) => Rig.Run(() =>
    {
        var dirt = DustyPlate();
        var positions = dirt.EnsurePosMap();
        for (int texel = 0; texel < positions.Count; texel++)
        {
            var at = positions.posMap[texel];
            // Keeps a disc at x = -1, a disc at x = 1 and a strip between them. A bridge of 0.7
            // makes the strip about 0.23 wide, and a bridge of 0 leaves it empty, because no
            // distance is below 0.
            bool isLeft = positions.IsPlaced(texel) && at.Y > 0 && (Vector2.Distance(at.XZ, new(-1, 0)) < broad
                || Vector2.Distance(at.XZ, new(1, 0)) < narrow || (MathF.Abs(at.X) < 1 && MathF.Abs(at.Z) < bridge / 6));
            dirt.Texels[texel] *= isLeft ? 1 : 0;
        }
        // The texels were written directly, past the stamping methods, so the layer has to be told
        // that its sums are out of date.
        dirt.AmountChanged();
        var (before, left) = (Left(-1), dirt.Amount());
        // The first call already takes the specks out of the count, though their dirt is still
        // there to fade.
        dirt.ShedSpecks();
        float counted = dirt.Amount();
        Assert.Equal((broad > 0.1f, broad > 0.1f), (dirt.HasSmears, counted > 0));
        // With the bridge, the narrow disc is part of the broad smear, so nothing may leave the
        // count, not even by rounding.
        Assert.True(stays ? counted == left : counted < left);
        // ShedSpecks returns true as long as there are specks left to fade, so the loop runs until
        // they are gone. The amount must not change again meanwhile.
        while (dirt.ShedSpecks())
            dirt.Update();
        Assert.Equal((broad > 0.1f ? before : 0, stays, counted), (Left(-1), Left(1) > 0, dirt.Amount()));

        float Left(float x) => dirt.DirtAt(Above(dirt, x).Uv);
    });

    /// <summary>
    /// The smear lies from x = 0.6 to 1.4. A tool at 0.4 with a reach of 0.6 gets to x = 1 and
    /// covers half of it, which is not enough, and a smear at its full thickness stays even right
    /// under the tool.
    /// </summary>
    [Theory]
    [InlineData(1, 0.7f, false)]
    [InlineData(0.4f, 0.7f, true)]
    [InlineData(-1, 0.7f, true)]
    [InlineData(1, 1, true)]
    public void TheLastOfASmearGoesOnlyUnderTheToolThatHasThinnedIt(float toolAt, float thinned, bool stays) => Rig.Run(() =>
    {
        var dirt = DustyPlate();
        dirt.ShedSpecks();
        var positions = dirt.EnsurePosMap();
        for (int texel = 0; texel < positions.Count; texel++)
        {
            var at = positions.posMap[texel];
            dirt.Texels[texel] *= positions.IsPlaced(texel) && at.Y > 0 && Vector2.Distance(at.XZ, new(1, 0)) < 0.4f ? thinned : 0;
        }
        dirt.AmountChanged();
        // No stamp is made between these two calls: setting the reach is enough to tell the layer
        // where the tool is, and clearing it does not forget the place.
        dirt.SetReach(Above(dirt, toolAt), 0.6f);
        dirt.ClearReach();
        dirt.ShedSpecks();
        Assert.Equal((stays, stays), (dirt.HasSmears, dirt.DirtAt(Above(dirt, 1).Uv) > 0));
    });

    [Fact]
    public void APlateShowsItsFaceToThePlayerAndNotItsRim() => Rig.Run(() =>
    {
        var dirt = DustyPlate(thickness: 0.2f);
        Assert.True(dirt.LeftToward(Vector3.Right).toward < dirt.LeftToward(Vector3.Up).toward);
        BrushAll(dirt, Vector3.Up, 3, 0.6f);
        Assert.Equal(Vector3.Down, dirt.DirtySide());
    });

    /// <summary>
    /// The whole rim is about 1 square unit against 32 for the two faces, some 3%. A layer that is
    /// dirty on the rim alone may therefore count for a tenth at the utmost, whichever axis is the
    /// thin one.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void AThinPlatesRimCountsForNoMoreThanItShows(int thinAxis) => Rig.Run(() =>
    {
        const float Thickness = 0.06f;
        var dirt = Built(On(Part(Primitives.Cube, new Vector3(4).WithElement(thinAxis, Thickness)), "Dust"));
        var positions = dirt.EnsurePosMap();
        for (int texel = 0; texel < positions.Count; texel++)
        {
            // Half the thickness is 0.03, and the limit is just below that, so texels on the two
            // big faces are cleaned and those of the rim between them stay.
            bool isOnAFace = MathF.Abs(positions.posMap[texel][thinAxis]) > 0.499f * Thickness;
            dirt.Texels[texel] *= positions.IsPlaced(texel) && !isOnAFace ? 1 : 0;
        }
        dirt.AmountChanged();
        Assert.InRange(dirt.Amount(), 0, 0.1f);
    });

    [Fact]
    public void FinishingFadesTheDirtDriesThePartAndLeavesTheHazeUntilItIsDropped() => Rig.Run(() =>
    {
        var part = Part(Primitives.Cube, new Vector3(4, 0.5f, 4));
        var renderer = part.GetUnder<MeshRenderer>()!;
        var dirt = Built(On(part, "Rust"));
        var overlay = part.FindDeep("piece 0 (dirt)")!.Get<MeshRenderer>()!;
        // The two values are added because the dirt's share of the roughness is kept apart from
        // the part's own.
        float Roughness() => renderer.Material!.GetFloat(LookIds.Roughness) + renderer.Material.GetFloat(LookIds.Soiled);
        dirt.SetWet(1);
        Assert.Equal(0.12f, Roughness(), 0.001f);
        dirt.Finish(0.25f);
        dirt.Finish(0.25f);
        // Finish takes a share of what is left, so two quarters leave 0.75 * 0.75 = 0.5625. The
        // roughness has lost its wet value of 0.12 and follows the dirt: 0.36 bare, plus 0.45
        // times the amount.
        Assert.Equal(0.5625f, dirt.Amount(), 0.01f);
        Assert.Equal(0.36f + 0.45f * 0.5625f, Roughness(), 0.001f);

        // The overlay has to go out together with the part that it lies on, though the dirt is not
        // yet gone.
        renderer.ForcedOff = true;
        dirt.Update();
        Assert.False(overlay.Enabled || dirt.clean);
        renderer.ForcedOff = false;
        dirt.Finish(1);
        // Wetting a finished part must do nothing: the roughness below is the dry 0.36. The
        // overlay remains on for the haze until DropHaze empties the picture.
        dirt.SetWet(1);
        dirt.Update();
        Assert.Equal((true, true, 0, null), (dirt.clean, overlay.Enabled, dirt.Amount(), dirt.DirtySide()));
        Assert.Equal(0.36f, Roughness(), 0.001f);
        Assert.All(dirt.Probe.BenchWear, rubbed => Assert.Equal(1, rubbed));
        dirt.DropHaze();
        Assert.False(overlay.Enabled || dirt.Picture!.Texture.Pixels.ContainsAnyExcept((byte)0));
    }, "-oldbare");

    [Fact]
    public void ASheetsInsideIsItsBackAndItsFrontFadesAsThatIsCleaned() => Rig.Run(() =>
    {
        var part = Part(Primitives.Quad, new Vector3(3));
        var dirt = On(part, "Rust", inside: "true");
        dirt.insideOnly = true;
        Built(dirt).Update();
        Material Of(string ending) => part.FindDeep($"piece 0 ({ending})")!.Get<MeshRenderer>()!.Material!;
        // The sheet has two overlays. The inner one culls front faces and so shows on the back,
        // and the outer one does the reverse.
        Assert.Equal((true, Cull.Front, Cull.Back), (dirt.SheetBothSides, Of("dirt").Cull, Of("dirt outside").Cull));
        dirt.OuterFade(0.6f);
        dirt.OuterFade(0.3f);
        Assert.Equal(0.425f, Of("dirt outside").GetFloat("_Fade"), 0.001f);
        // Close to zero the outer overlay is switched off as an object instead of being drawn
        // almost invisible.
        dirt.OuterFade(0.005f);
        Assert.False(part.FindDeep("piece 0 (dirt outside)")!.Active);
    });

    [Theory]
    [InlineData(null)]
    [InlineData(DirtTex.SampleName)]
    public void TheOverlayHidesThePartAndAStrokeBringsItsOwnColourAndGlossBack(string? texture) => Rig.Run(100, 100, () =>
    {
        var eye = new Node("Camera") { Position = new Vector3(0, 6, 0), Rotation = Maths.Euler(90, 0, 0) };
        eye.Add(new Camera());
        eye.Add(new Light { Kind = LightKind.Sun, Intensity = 0.7f });
        var part = Part(Primitives.Cube, new Vector3(4, 0.1f, 4), Colour.Hex(0x1040C0));
        // Taken before any dirt is laid, as the measure for the wiped half and the dirty half.
        var bare = Rig.Picture();
        var dirt = On(part, texture == null ? "Dust" : "Burnt");
        dirt.Texture.texName = texture;
        Stroke(Built(dirt), Vector3.Up, new Vector3(-1, 0, -2), new Vector3(-1, 0, 2), 0.6f);

        var wiped = Rig.Picture();
        // The stroke ran along x = -1, which is the left of the picture. The pixel at 75 lies on
        // the untouched right half.
        Rig.ExpectPixel(wiped, 25, 30, bare.GetPixel(25, 30), tolerance: 4);
        Assert.True(Vector3.Distance(wiped.GetPixel(75, 30).Rgb, bare.GetPixel(75, 30).Rgb) > 0.2f);
        dirt.Peek(true);
        // Peeking brings the part's colour closer, but some dirt must still be seen, hence the
        // lower bound.
        Assert.InRange(Vector3.Distance(Rig.Picture().GetPixel(75, 30).Rgb, bare.GetPixel(75, 30).Rgb), 0.03f, 0.3f);
    });

    [Fact]
    public void DirtStandsOutOnOneAxisOrNotAtAllWhereItsQualitySaysSo() => Rig.Run(100, 100, () =>
    {
        var eye = new Node("Camera") { Position = new Vector3(0, 6, 0), Rotation = Maths.Euler(90, 0, 0) };
        eye.Add(new Camera());
        new Node("Sun") { Rotation = Maths.Euler(30, 40, 0) }.Add(new Light { Kind = LightKind.Sun });
        Built(On(Part(Primitives.Cube, new Vector3(4, 0.1f, 4)), "Rust"));
        byte[][] pictures = [.. from switches in ((bool, bool)[])[(true, false), (true, true), (false, false)] select Drawn(switches)];
        // Arrays are compared by reference, so the pixels are turned into text to compare them by
        // content.
        Assert.Equal(3, pictures.DistinctBy(Convert.ToHexString).Count());

        static byte[] Drawn((bool Relief, bool OneAxis) switches)
        {
            (GfxTune.DustRelief, GfxTune.DustOneAxis) = switches;
            DustQuality.Apply();
            return Rig.Picture().Pixels.ToArray();
        }
    });

    /// <summary>However little the hand moves from one contact to the next.</summary>
    [Theory]
    [InlineData(0.02f)]
    [InlineData(0.5f)]
    public void TheToolKnowsAllOfTheWayThatItHasJustPassed(float step)
    {
        const float Way = 3;
        var passes = new ToolPasses();
        // A step of 0.5 makes seven contacts and one of 0.02 about 150, and the ground covered
        // must be the same.
        for (float at = 0; at <= Way; at += step)
            passes.Note(new Vector3(at, 0, 0), reach: 1, Vector3.Up);
        for (float at = 0; at < Way; at += 0.1f)
            Assert.True(passes.Cover(new Vector3(at, 0, 0.4f), Vector3.Up));
        // A point a full reach to the side is outside, while 0.4 to the side was inside all along
        // the way.
        Assert.False(passes.Cover(new Vector3(1, 0, 1), Vector3.Up));
        // Turned over where it stands, it reaches the other face there.
        passes.Note(new Vector3(Way, 0, 0), reach: 1, Vector3.Down);
        Assert.True(passes.Cover(new Vector3(Way, 0, 0), Vector3.Down));
    }
}
