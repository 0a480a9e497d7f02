/*
 * Checks the software canvas against coverage worked out by hand on small images. Pixels are
 * premultiplied floats, paths gather until FillPath or StrokePath draws them, and the area touched
 * is kept until ResetDirty. Later tests cover pictures, gradients, reading out to bytes, the
 * alternative drawing paths behind two static switches, and allocation.
 */
namespace GameTests.DirtLayers;

public class CanvasTests
{
    /// <summary>
    /// White premultiplied paint puts the coverage into all four channels, so alpha reads as
    /// coverage and Px.Sum() / 4 as the painted area in pixels.
    /// </summary>
    static Canvas2D White(int side = 12) =>
        new(side, side) { fillStyle = new SolidPaint(Colour.White), strokeStyle = new SolidPaint(Colour.White) };

    static float[] Alphas(Canvas2D canvas, int y, int from, int count) =>
        [.. Enumerable.Range(from, count).Select(x => canvas.img.Alpha(x, y))];

    /// <summary>
    /// Coverage mixes the old pixel with the operator's full result. For SourceIn that result is
    /// red 0.5 * 0.5 = 0.25, and half of it with half of the old blue gives red 0.125, blue 0.25
    /// and alpha 0.375.
    /// </summary>
    [Theory]
    [InlineData(Comp.SourceOver, 0.25f, 0.375f, 0.625f)]
    [InlineData(Comp.DestinationOut, 0, 0.375f, 0.375f)]
    [InlineData(Comp.DestinationIn, 0, 0.375f, 0.375f)]
    [InlineData(Comp.DestinationOver, 0.125f, 0.5f, 0.625f)]
    [InlineData(Comp.Copy, 0.25f, 0.25f, 0.5f)]
    [InlineData(Comp.SourceAtop, 0.125f, 0.375f, 0.5f)]
    [InlineData(Comp.SourceIn, 0.125f, 0.25f, 0.375f)]
    public void HalfAPixelOfHalfClearRedMeetsHalfClearBlue(Comp op, float red, float blue, float alpha)
    {
        var canvas = new Canvas2D(1, 1) { op = op };
        canvas.img.Pixels[0] = new Vector4(0, 0, 0.5f, 0.5f);
        canvas.Fill(new Colour(1, 0, 0, 0.5f));
        // Only the right half of the single pixel is covered; the rest of the rectangle falls
        // outside the canvas.
        canvas.FillRect(0.5f, 0, 1, 1);
        Assert.Equal(new Vector4(red, 0, blue, alpha), canvas.img.Pixels[0]);
    }

    [Fact]
    public void RectanglesMayBeTurnedRoundButAreClearedOnlyForwards()
    {
        var canvas = White();
        canvas.FillRect(2, 2, -1, -1);
        // Does nothing, as a negative size isn't turned round here; pixel 1 stays painted.
        canvas.ClearRect(2, 2, -1, -1);
        Assert.Equal([0, 1, 0], Alphas(canvas, 1, 0, 3));
        // Clearing works on whole pixels, so even this sliver empties all of pixel (1, 1).
        canvas.ClearRect(1.2f, 1.2f, 0.1f, 0.1f);
        Assert.Equal(0, canvas.img.Alpha(1, 1));
    }

    [Theory]
    [InlineData(4, 1)]
    [InlineData(-4, 0)]
    public void SquaresThatWindTheOtherWayMakeAHole(float width, float overlap)
    {
        var canvas = White();
        canvas.Rect(0, 0, 4.5f, 4);
        // Both cases cover x from 3 to 7, but the negative width runs the other way round. In the
        // overlap the windings add up to 2, which is filled, or to 0, which is a hole.
        canvas.Rect(width < 0 ? 7 : 3, 2, width, 4);
        canvas.FillPath();
        Assert.Equal([1, 1, 0.5f, 0], Alphas(canvas, 0, 2, 4));
        Assert.Equal(overlap, canvas.img.Alpha(3, 3));
    }

    [Theory]
    [InlineData(false, 0.5f)]
    [InlineData(true, 0.875f)]
    public void ALineEndsSquareOrRound(bool round, float end)
    {
        var canvas = White();
        canvas.roundCap = round;
        // With no start point given, the first LineTo only sets it.
        canvas.LineTo(2.5f, 5.5f);
        canvas.LineTo(7.5f, 5.5f);
        canvas.StrokePath();
        // The line starts and stops in mid-pixel, so a square end covers 0.5. A round one adds
        // half a disc, about 0.39, which the rasteriser's sampling brings to 0.875 in all.
        Assert.Equal([0, end, 1, 1, 1, 1, end, 0], Alphas(canvas, 5, 1, 8));
        Assert.Equal(4 + 2 * end, canvas.Px.Sum() / 4);
    }

    [Fact]
    public void ACircleCoversItsAreaAndKeepsToTheClip()
    {
        var canvas = White(100);
        canvas.Save();
        canvas.ClipRect(49.5f, -20, 200, 200);
        // 10 radians is more than a full turn and must still give one plain circle.
        canvas.Arc(50, 50, 40, 0, 10);
        canvas.FillPath();
        canvas.Restore();
        // Half of the circle's area, 1600 * pi / 2, since the clip cuts off the left side.
        Assert.Equal(MathF.PI * 800, canvas.Px.Sum() / 4, 5f);
        // The clip's edge at 49.5 rounds to 50, so the dirty area starts there.
        Assert.Equal(new RectInt(50, 10, 40, 80), canvas.Dirty);
        Assert.Equal(new RectInt(0, 0, 100, 100), canvas.Clip);
    }

    [Fact]
    public void PicturesAreAveragedBlendedOrTakenAsTheyAre()
    {
        var ramp = new CanvasImage(4, 4);
        for (int i = 0; i < 16; i++)
            ramp.Pixels[i] = new Vector4(i % 4 / 4f);
        // Shrunk to half, each pixel averages two columns: (0 + 0.25) / 2 = 0.125.
        Assert.Equal([0.125f, 0.625f, 0], Drawn(0, 2, 3));
        // Doubled, pixel 1 samples a quarter of the way from column 0 to column 1: 0.25 * 0.25 =
        // 0.0625.
        Assert.Equal([0, 0.0625f, 0.1875f], Drawn(0, 8, 3));
        // At its own size nothing is blended, even half a pixel off: pixel 4 repeats the last
        // column at its full 0.75.
        Assert.Equal([0, 0.25f, 0.5f, 0.75f, 0.75f, 0], Drawn(0.5f, 4, 6));

        float[] Drawn(float at, float side, int count)
        {
            var canvas = White();
            canvas.DrawImage(ramp, at, at, side, side);
            return Alphas(canvas, 0, 0, count);
        }
    }

    [Fact]
    public void GradientsBlendPremultipliedAndStepWhereStopsMeet()
    {
        var paint = new LinearPaint(0, 0, 10, 0).Stop(0, new Colour(1, 0, 0)).Stop(0.5f, new Colour(0, 1, 0, 0));
        // Halfway between the stops. The clear green adds no colour because it is multiplied by
        // its alpha of 0 before the mix.
        Assert.Equal(new Vector4(0.5f, 0, 0, 0.5f), paint.At(2.5f, 9));
        paint.Stop(0.5f, Colour.White);
        // Where two stops meet, the exact position still takes the earlier one.
        Assert.Equal((Vector4.Zero, Vector4.One), (paint.At(5, 0), paint.At(5.1f, 0)));
        Assert.Equal(Vector4.Zero, new RadialPaint(0, 0, 0).At(0, 0));
    }

    [Fact]
    public void ChangedTilesAreListedAsFewRectangles()
    {
        var (canvas, rects) = (White(40), new List<RectInt>());
        canvas.Touch(15, 0, 17, 20);
        canvas.Touch(35, 35, 90, 90);
        canvas.DirtyRects(rects);
        // Touched areas grow to whole tiles and are cut at the canvas edge, so 35 to 90 becomes 32
        // to 40.
        Assert.Equal([new RectInt(0, 0, 32, 32), new RectInt(32, 32, 8, 8)], rects);
        canvas.ResetDirty();
        // The list is emptied even when nothing is dirty, so old rectangles can't linger.
        canvas.DirtyRects(rects);
        Assert.Equal((0, default), (rects.Count, canvas.Dirty));
    }

    [Theory]
    [InlineData(false, 255)]
    [InlineData(true, 128)]
    public void ReadingOutRoundsClampsAndFlips(bool premultiplied, byte red)
    {
        var (canvas, bytes) = (new Canvas2D(1, 2), new Colour32[2]);
        canvas.img.Pixels[0] = new Vector4(0.5f, -1, 3, 0.5f);
        canvas.ToColors(bytes, flipY: true, premultiplied);
        // Unless premultiplied output is asked for, red is divided by alpha: 0.5 / 0.5 gives 255.
        // The empty pixel must come out as zeros despite its alpha of 0, and the flip puts it
        // first.
        Assert.Equal([default, new Colour32(red, 0, 255, 128)], bytes);
    }

    [Fact]
    public void TheOlderWaysPaintTheSamePixels() => Rig.Run(() =>
    {
        var usual = Paint();
        (Canvas2D.OldPaths, Canvas2D.OldDraw) = (true, true);
        // The switches are static, so they are put back even if the comparison fails.
        try
        {
            Assert.Equal(usual, Paint());
        }
        finally
        {
            (Canvas2D.OldPaths, Canvas2D.OldDraw) = (false, false);
        }

        static Colour32[] Paint()
        {
            var (canvas, copy, bytes) = (new Canvas2D(96, 96), new Canvas2D(96, 96), new Colour32[96 * 96]);
            foreach (var look in (DirtLook[])[DirtLook.Dust, DirtLook.Coffee, DirtLook.Glue])
                DirtLooks.Paint(look, canvas, Seeded.Rng(5), new Rect(4, 4, 80, 90), 1);
            // Sends the result through DrawImage too, so that both switches are exercised.
            copy.DrawImage(canvas.img, 0, 0);
            copy.ToColors(bytes, flipY: false, premultiplied: false);
            return bytes;
        }
    });

    [Fact]
    public void DrawingAgainAllocatesNothing()
    {
        var canvas = White(128);
        // The first runs may still allocate while buffers grow, so the best of four has to be
        // zero.
        Assert.Equal(0, Enumerable.Range(0, 4).Min(_ => BytesToDraw()));

        long BytesToDraw()
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            canvas.BeginPath();
            canvas.Arc(64, 64, 40, 0, 7);
            canvas.RoundRect(10, 10, 60, 30, 8);
            canvas.FillPath();
            canvas.StrokePath();
            canvas.FillRect(3.5f, 3, 20, 20);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }
}
