/*
 * Draws on a KitCanvas and judges the result by its pixels. Ink adds up the alpha of a canvas and
 * finds the box around the paint; Written prints a text at a fixed point and passes the canvas to
 * Ink. Shapes are compared by area and texts by the edges of their box. The remaining tests cover
 * blending, the reading of colours and the step from canvas to texture.
 */
namespace GameTests;

public class KitCanvasTests
{
    static readonly Colour Red = new(1, 0, 0);

    /// <summary>
    /// Areas are in units before scaling. The half outside rectangle keeps 10 by 5 of its 20 by 10.
    /// The capsule's radius of 50 is cut to 5, so 20 * 10 + 25π = 278.5. The segment's edge lies at
    /// 0.6π from the right, which leaves a half angle of 0.4π on the left: 100 * (1.2566 - 0.2939)
    /// = 96.3. The corner has round ends and a round joint.
    /// </summary>
    public static readonly TheoryData<string, Action<KitCanvas>, float> Shapes = new()
    {
        { "rectangle", canvas => canvas.FillRect(10.1f, 5, 20.5f, 10, Red), 205 },
        { "rectangle, backwards", canvas => canvas.FillRect(30.6f, 15, -20.5f, -10, Red), 205 },
        { "rectangle, half outside", canvas => canvas.FillRect(-10, 45, 20, 10, Red), 50 },
        { "disc", canvas => canvas.FillCircle(25, 25, 10, Red), 314.2f },
        { "ring", canvas => canvas.StrokeCircle(25, 25, 10, 1, Red), 62.8f },
        { "segment", canvas => canvas.FillLeftSegment(25, 25, 10, 1.8849558f, Red), 96.3f },
        { "capsule", canvas => canvas.FillRoundRect(5, 5, 30, 10, 50, Red), 278.5f },
        { "frame", canvas => canvas.StrokeRect(10, 10, 20, 10, 1, Red), 60 },
        { "corner", canvas => canvas.StrokeLine([new(10, 10), new(30, 10), new(30, 30)], 2, Red), 82.9f },
        { "dot", canvas => canvas.StrokeLine([new(25, 25)], 4, Red), 12.6f },
        { "nothing", canvas => canvas.StrokeLine([], 4, Red), 0 },
    };

    [Theory, MemberData(nameof(Shapes))]
    public void ShapesCoverTheirArea(string shape, Action<KitCanvas> draw, float area)
    {
        // Scaled by 4, the canvas is 50 by 50 units and a unit of area is 16 pixels, hence the
        // division below.
        var canvas = new KitCanvas(200, 200);
        canvas.Scale(4, 4);
        draw(canvas);
        Assert.True(MathF.Abs(area - Ink(canvas).Area / 16) <= 0.01f * area, shape);
    }

    [Fact]
    public void PaintLiesOverPaint()
    {
        var canvas = new KitCanvas(1, 1);
        // None of these four may leave a trace: no alpha, no cover, negative cover, and a pixel
        // beyond the canvas.
        canvas.Blend(0, 0, Red.WithAlpha(0), 1);
        canvas.Blend(0, 0, Red, 0);
        canvas.Blend(0, 0, Red, -1);
        canvas.Blend(1, 0, Red, 1);
        Assert.Equal(Colour.Clear, canvas[0, 0]);

        // A cover of 2 counts as 1. The second coat then fills half of what is left, 0.5 + 0.5 *
        // 0.5 = 0.75, and the red itself doesn't darken.
        canvas.Blend(0, 0, Red.WithAlpha(0.5f), 2);
        Assert.Equal(Red.WithAlpha(0.5f), canvas[0, 0]);
        canvas.Blend(0, 0, Red.WithAlpha(0.5f), 1);
        Assert.Equal(Red.WithAlpha(0.75f), canvas[0, 0]);
        canvas.Blend(0, 0, Colour.White, 1);
        Assert.Equal(Colour.White, canvas[0, 0]);
    }

    [Fact]
    public void TextStandsWhereItIsPut()
    {
        float width = KitCanvas.Measure("HHHH", 20);
        // The size of 20 must agree with the one in Written, or half of width wouldn't squeeze the
        // text to half.
        var (centred, left, narrow) = (Written("HHHH"), Written("HHHH", "left", "alphabetic"), Written("HHHH", maxWidth: width / 2));

        Assert.Equal(100, (centred.Min.X + centred.Max.X) / 2, 1f);
        Assert.Equal(50, (centred.Min.Y + centred.Max.Y) / 2, 1f);
        // A letter may begin a little to the right of its starting point, so up to 4 pixels are
        // allowed.
        Assert.InRange(left.Min.X, 100, 104);
        Assert.Equal(50, left.Max.Y, 1f);
        Assert.Equal((centred.Max.X - centred.Min.X) / 2, narrow.Max.X - narrow.Min.X, 2f);
        // Squeezing to maxWidth narrows the letters but leaves their height.
        Assert.Equal(centred.Min.Y, narrow.Min.Y);
        // Boldness sets in at a weight of 600.
        Assert.True(Written("HHHH", weight: 600).Area > 1.2f * Written("HHHH", weight: 599).Area);
    }

    [Theory]
    [InlineData("Đồng hồ cũ kỹ")]
    [InlineData("✓↻×·…−•°")]
    public void EveryLetterOfALabelIsPrinted(string text) =>
        Assert.All(text.Where(letter => letter != ' '), letter => Assert.True(Written($"{letter}").Area > 1, $"{letter}"));

    /// <summary>
    /// Numbers out of range are clamped: 900, -5, 1e1 and 7 become 255, 0, 10 and full alpha. Too
    /// few numbers, NaN, short hex and names give the fallback.
    /// </summary>
    [Theory]
    [InlineData("#ff8000", "#FF8000")]
    [InlineData("rgba(255, 128,0 ,0.5)", "#FF800080")]
    [InlineData("rgba(900,-5,1e1,7)", "#FF000A")]
    [InlineData("rgba(1,2,3)", "#123456")]
    [InlineData("rgba(1,2,3,NaN)", "#123456")]
    [InlineData("#f80", "#123456")]
    [InlineData("red", "#123456")]
    [InlineData(null, "#123456")]
    public void AColourIsReadOrFallsBack(string? text, string colour) =>
        Assert.Equal(colour, KitCanvas.Css(text, Colour.Hex(0x123456)).ToString());

    [Fact]
    public void TheTextureStandsUprightAndHasNoDarkRim()
    {
        var canvas = new KitCanvas(4, 3);
        canvas.FillRect(0, 2, 1, 1, Red);
        var texture = canvas.ToTexture("print");
        // Canvas rows run downwards and texture rows upwards, so canvas row 2 of 3 is texture row
        // 0. Empty pixels take the red with no alpha, so that filtering at an edge doesn't mix in
        // black.
        Assert.Equal((Red, Red.WithAlpha(0)), (texture.GetPixel(0, 0), texture.GetPixel(0, 2)));
        Assert.Equal((KitCanvas.LargestSide, 1), (new KitCanvas(int.MaxValue, -1).W, new KitCanvas(int.MaxValue, -1).H));
    }

    static (float Area, Vector2 Min, Vector2 Max) Written(
        string text, string align = "center", string baseline = "middle", int weight = 700, float maxWidth = 0)
    {
        var canvas = new KitCanvas(200, 100);
        canvas.Text(text, 100, 50, 20, Red, weight, align, baseline, maxWidth);
        return Ink(canvas);
    }

    static (float Area, Vector2 Min, Vector2 Max) Ink(KitCanvas canvas)
    {
        // On a blank canvas Min stays at the largest float and Max at zero, so the box means
        // something only when there is ink.
        var (area, min, max) = (0f, new Vector2(float.MaxValue), Vector2.Zero);
        for (int y = 0; y < canvas.H; y++)
        {
            for (int x = 0; x < canvas.W; x++)
            {
                area += canvas[x, y].A;
                // Faint edge pixels count towards the area but not the box. Max takes x + 1 and y
                // + 1, the far edge of the pixel.
                if (canvas[x, y].A > 0.1f)
                    (min, max) = (Vector2.Min(min, new(x, y)), Vector2.Max(max, new(x + 1, y + 1)));
            }
        }
        return (area, min, max);
    }
}
