/*
 * Checks the canvas by the data it builds: path points, vertices, gradient values and text
 * measures. The tests draw on a shared field, ctx, and then read its Path, Vertices, Ops or Fonts.
 * Glyphs and rectangles take four vertices each, so the indices into the vertex lists below are
 * multiples of four plus a corner.
 */
namespace MiniGameTests;

/// <summary>Paths, colours and text, as far as they can be told without a picture.</summary>
public class CanvasTests
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so each starts with an empty path and the
    /// default state.
    /// </summary>
    readonly VCanvas ctx = new(new MiniFonts());

    /// <summary>
    /// Writes the points of each sub-path one after another, adds z if it is closed, and puts a bar
    /// between sub-paths.
    /// </summary>
    string Path() => string.Join(" | ", Enumerable.Range(0, ctx.Path.Count).Select(
        sub => string.Concat(ctx.Path[sub].ToArray().Select(p => (Pt)p)) + (ctx.Path.IsClosed(sub) ? "z" : "")));

    [Fact]
    public void SubPathsBeginAndEndAsOnAnHtmlCanvas()
    {
        // With no current point, a line only sets its start, and the repeated (5,1) is dropped.
        // After ClosePath the next line sets out from the start of the closed shape, (1,1).
        ctx.LineTo(1, 1);
        ctx.LineTo(5, 1);
        ctx.LineTo(5, 1);
        ctx.ClosePath();
        ctx.LineTo(7, 7);
        ctx.Rect(0, 0, 2, 2);
        ctx.LineTo(9, 9);
        // FillRect leaves the current path alone, so the sub-path begun at (9,9) goes on. The
        // three points of the ArcTo lie on one line, so there is no corner to round and a straight
        // line to (10,10) remains.
        ctx.FillRect(3, 3, 3, 3);
        ctx.ArcTo(10, 10, 11, 11, 5);
        Assert.Equal("(1,1)(5,1)z | (1,1)(7,7) | (0,0)(2,0)(2,2)(0,2)z | (9,9)(10,10)", Path());
    }

    [Fact]
    public void TransformsComposeAndAreRestored()
    {
        // Nothing has been saved yet, and a Restore must then change nothing.
        ctx.Restore();
        ctx.Translate(10, 20);
        ctx.Save();
        ctx.Scale(2, 3);
        ctx.Rotate(MathF.PI / 2);
        ctx.GlobalAlpha = -0.2f;
        // The latest transform applies first: (1,0) is turned to (0,1), scaled to (0,3) and moved
        // to (10,23). Points are transformed as they are added, so the later Restore doesn't move
        // this one. The path isn't part of the saved state either, so the next line continues it.
        ctx.MoveTo(1, 0);
        Assert.Equal("(4,5) 0", $"{(Pt)ctx.Transform.Inverse().Apply(ctx.Transform.Apply(4, 5))} {ctx.GlobalAlpha}");
        ctx.Restore();
        ctx.LineTo(1, 0);
        Assert.Equal(("(10,23)(11,20)", 1), (Path(), ctx.GlobalAlpha));
    }

    /// <summary>
    /// The angles are multiples of π. From 0 to 0.5 clockwise is a quarter with 5 segments, and
    /// counterclockwise the other three quarters with 15. A sweep of a turn or more ends as one
    /// full circle of 20, whichever way it goes. At four times the size a circle gets twice the
    /// segments, 40.
    /// </summary>
    [Theory]
    [InlineData(0, 0.5f, false, 1, 5)]
    [InlineData(0, 0.5f, true, 1, 15)]
    [InlineData(0, 5, false, 1, 20)]
    [InlineData(0, 2, true, 1, 20)]
    [InlineData(5, 0, true, 4, 40)]
    public void ArcsSweepTheRightWayAsFinelyAsTheyAreLarge(float from, float to, bool ccw, float zoom, int segments)
    {
        ctx.Scale(zoom, zoom);
        ctx.Arc(0, 0, 10, from * MathF.PI, to * MathF.PI, ccw);
        var points = ctx.Path[0].ToArray();
        Assert.Equal(segments, points.Length - 1);
        // With y pointing down, a counterclockwise sweep has a negative area.
        Assert.Equal(ccw, Geo.Area(points) < 0);
        Assert.All(points, p => Assert.Equal(10 * zoom, p.Length(), 0.001f));
    }

    [Theory]
    [InlineData(50)]
    [InlineData(-50)]
    public void ArcToRoundsACornerEitherWay(float y)
    {
        // The corner at (50, 0) is rounded with radius 10, so the arc touches the sides 10 units
        // from it, at (40, 0) and (50, ±10), around (40, ±10). Here y / 5 gives ±10, and [1..]
        // skips the starting point.
        ctx.MoveTo(0, 0);
        ctx.ArcTo(50, 0, 50, y, 10);
        var arc = ctx.Path[0][1..].ToArray();
        Assert.Equal($"(40,0) (50,{y / 5})", $"{(Pt)arc[0]} {(Pt)arc[^1]}");
        Assert.All(arc, p => Assert.Equal(10, Vector2.Distance(p, new Vector2(40, y / 5)), 0.001f));
    }

    [Fact]
    public void OnlyASimpleShapeGetsASoftShadow()
    {
        (ctx.ShadowColor, ctx.ShadowBlur, ctx.ShadowOffsetY) = (Colour.Black, 10, 8);
        ctx.FillRect(10, 20, 40, 20);
        // At the default shadow scale the offset of 8 counts as 4 and the blur of 10 gives a
        // deviation of 2.5. The quad reaches 8.5 beyond the shape: 10 - 8.5 = 1.5 and 20 + 4 - 8.5
        // = 15.5. U1 holds half the width, half the height, the corner radius and the deviation.
        Assert.Equal(new Vector3(1.5f, 15.5f, -60000), ctx.Vertices.Positions[0]);
        Assert.Equal(new Vector4(20, 10, 0, 2.5f), ctx.Vertices.U1[0]);
        // Shadow and shape are an operation each, and every operation lies one step further along
        // z, which keeps the shape over its shadow.
        Assert.Equal((2, -59999), (ctx.Ops, ctx.Vertices.Positions[4].Z));

        ctx.ShadowOnly = true;
        foreach (var (alone, kind) in new[] { (true, VertexKind.Shadow), (false, VertexKind.Solid) })
        {
            ctx.BeginPath();
            // The extra point ties a line to the circle, so the path is no longer one simple shape
            // and is drawn as Solid. The arc's 7 radians are more than a turn and give a whole
            // circle.
            if (!alone)
                ctx.MoveTo(0, 0);
            ctx.Arc(50, 50, 9, 0, 7);
            ctx.Fill();
            Assert.Equal(kind, (VertexKind)ctx.Vertices.U3[^1].X);
        }
        Assert.Equal(4, ctx.Ops);
    }

    [Fact]
    public void GradientsKeepTheirStopsInTheOrderGiven()
    {
        (Colour red, Colour blue) = (new(1, 0, 0), new(0, 0, 1));
        // Sorted stops would give red beyond 0.5. Kept in the order given, the blue stop comes
        // last and rules there.
        var unsorted = new Gradient().Stop(0.5f, red).Stop(0.2f, blue);
        var edge = new Gradient().Stop(0, Colour.Black).Stop(0.5f, red).Stop(0.5f, blue);
        Assert.Equal((red, blue), (unsorted.At(0.5f), unsorted.At(0.51f)));
        Assert.Equal((new Colour(0.5f, 0, 0), blue), (edge.At(0.25f), edge.At(0.5f)));
        // The row depends on the stops and not on where the gradient lies, so placed copies share
        // it. Another second argument needs a row of its own.
        Assert.Equal(ctx.Ramps.Row(edge, 0), ctx.Ramps.Row(edge.Along(1, 2, 3, 4), 0));
        Assert.NotEqual(ctx.Ramps.Row(edge, 0), ctx.Ramps.Row(edge, 0.8f));
    }

    [Fact]
    public void ColoursAreReadAndRounded()
    {
        Assert.Equal(Colour.FromBytes(201, 138, 75), Css.C(" #c98a4bff "));
        // Css.C doesn't limit its numbers: 300 and an alpha of 2 pass through. Css.Rgba does, and
        // rounds halves to the even number, so 127.5 and 128.5 both become 128.
        Assert.Equal(new Colour(300 / 255f, 20 / 255f, 0, 2), Css.C("rgba(300, 20,0 ,2)"));
        Assert.Equal(Colour.FromBytes(10, 20, 30), Css.C("rgb(10,20,30)"));
        Assert.Equal(Colour.FromBytes(128, 128, 0), Css.Rgba(127.5f, 128.5f, -4, 2));
        Assert.Equal(Colour.FromBytes(128, 128, 128), Css.Mix("rgba(0,0,0,0.5)", "#ffffff", 0.5f));
        Assert.All(new[] { "red", "", "#fff", "#12345z", "rgb(1,2)" }, text => Assert.Throws<FormatException>(() => Css.C(text)));
    }

    [Fact]
    public void TextsAreMeasuredWithTheirSpacesAndInTheirFacesScale()
    {
        ctx.Font = new FontSpec(FontFace.Hand, 400, 20);
        Assert.Equal(25.695932f, MiniFonts.EffectiveSize(ctx.Font), 0.0001f);
        Assert.Equal(17.6f, MiniFonts.Em(ctx.Font), 0.01f);
        Assert.Equal(ctx.MeasureText("Join red"), ctx.MeasureText("Join ") + ctx.MeasureText("red"), 0.5f);
        Assert.Equal(ctx.MeasureText("Join") / 2, ctx.Fonts.Measure("Join", ctx.Font with { Size = 10 }), 0.001f);
        // Tags aren't interpreted but measured as eight ordinary characters.
        Assert.True(ctx.MeasureText("<b>x</b>") > 4 * ctx.MeasureText("x"));
        ctx.FillText("", 0, 0);
        Assert.Equal((0, 0), (ctx.Ops, ctx.MeasureText(null)));
    }

    [Fact]
    public void ArabicKeepsTheSpacesAtBothItsEnds()
    {
        ctx.Font = new FontSpec(FontFace.Hand, 400, 20);
        string word = Terms.FixRightToLeft("باب");
        float space = ctx.MeasureText(" ");
        // Two spaces before and one behind make three. The leftmost pen must also move by two,
        // which shows that the leading spaces stay in front; pens are in ems, hence the factor.
        Assert.Equal(ctx.MeasureText(word) + 3 * space, ctx.MeasureText($"  {word} "), 0.01f);
        Assert.Equal(2 * space, (FirstPen($"  {word} ") - FirstPen(word)) * MiniFonts.Em(ctx.Font), 0.01f);

        float FirstPen(string text) => ctx.Fonts.Layout(text, ctx.Font).Glyphs.Min(glyph => glyph.Pen.X);
    }

    [Fact]
    public void ADevanagariWordIsShapedAndSpacedAsOne()
    {
        const string Text = "abक्षत्रc";
        var glyphs = ctx.Fonts.Layout(Text, ctx.Font).Glyphs;
        // The units are a, b, the whole word and c. The word's glyphs share one index, so letter
        // spacing can't tear it apart, and joined letters make the glyphs fewer than the nine
        // characters.
        Assert.Equal(4, ctx.SpacingCount(Text));
        Assert.InRange(glyphs.Length, 4, Text.Length - 1);
        Assert.Equal([0, 1, 2, 3], glyphs.Select(glyph => glyph.Index).Distinct());
    }

    [Fact]
    public void AlignmentBaselineAndSpacingPlaceTheGlyphs()
    {
        ctx.FillText("Hello", 100, 50);
        (ctx.TextAlign, ctx.TextBaseline) = (TextAlign.Center, TextBaseline.Middle);
        ctx.FillText("Hello", 100, 50, 0, 2);
        var corners = ctx.Vertices.Positions.ToArray();
        float shift = -(ctx.MeasureText("Hello") + 10) / 2;
        Assert.Equal(50.5f, corners[2].Y, 0.01f);
        Assert.Equal(shift, corners[20].X - corners[0].X, 0.001f);
        Assert.Equal(shift + 8, corners[36].X - corners[16].X, 0.001f);
        Assert.Equal(3.42f, corners[20].Y - corners[0].Y, 0.05f);
    }

    [Fact]
    public void TheMiddleBaselineCentresHandLetteredDigits()
    {
        (ctx.Font, ctx.TextBaseline) = (new FontSpec(FontFace.Hand, 400, 40), TextBaseline.Middle);
        ctx.FillText("8", 0, 100);
        // The mean height of the four corners is the middle of the digit's quad.
        Assert.Equal(100, ctx.Vertices.Positions.ToArray().Average(corner => corner.Y), 1f);
    }

    [Fact]
    public void ASeventhPageOfGlyphsStartsAnotherDraw()
    {
        Texture[] pages = [.. Enumerable.Range(0, 7).Select(_ => new Texture(1, 1))];
        var slots = new FontSlots();
        int[] used = [0, 1, 0, 2, 3, 4, 5, 1, 6, 0];
        // A glyph takes six indices, and a draw has six slots. The seventh page comes at glyph 8,
        // index 48, finds no slot free and starts a new draw at slot 0. Slots aren't carried over,
        // so page 0 then gets slot 1.
        Assert.Equal([0, 1, 0, 2, 3, 4, 5, 1, 0, 1], used.Select((page, i) => slots.Slot(pages[page], 6 * i)));
        Assert.Equal((new Submesh(0, 48), new Submesh(48, 12)), (slots.Stretch(0, 60), slots.Stretch(1, 60)));
        // A slot that the draw hasn't used has no texture.
        Assert.Equal((pages[6], pages[0], null), (slots.SlotTexture(1, 0), slots.SlotTexture(1, 1), slots.SlotTexture(1, 2)));
    }
}
