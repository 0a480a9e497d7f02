/*
 * Paints nine kinds of dirt onto one rectangle of a canvas. Paint picks a recipe by look; the
 * recipe lays a tinted ground with Base, or borrows Soot's, and then stacks clouds, blobs, dots,
 * drips or patches on it, so a later step covers an earlier one. The amount k scales the ground's
 * alpha and the number of shapes. The steps share the canvas's paint, line width and cap, and one
 * stream of dice, so moving a call changes both the layering and the random values that later
 * shapes get.
 */
namespace Velmora.Look;

/// <summary>The recipes behind <see cref="WebDirtLooks"/>.</summary>
sealed class FurtherRecipes(Canvas2D canvas, Func<float> dice, Rect area, float amount, CanvasImage? coarse, CanvasImage? metal)
    : LookPen(canvas, dice, area, amount)
{
    public void Paint(DirtLook look)
    {
        // A look that is not listed gives null, and the canvas then stays untouched.
        Action? recipe = look switch
        {
            DirtLook.Speckle => Speckle,
            DirtLook.Moldy => Moldy,
            DirtLook.WebGrime => WebGrime,
            DirtLook.Soot => Soot,
            DirtLook.Sticky => Sticky,
            DirtLook.BlackMold => BlackMold,
            DirtLook.LampGrime => LampGrime,
            DirtLook.BlackRust => BlackRust,
            DirtLook.RustPatch => RustPatch,
            _ => null,
        };
        recipe?.Invoke();
    }

    void Speckle()
    {
        Base(C(120, 108, 86, 0.7f));
        Clouds(18, (0.06f, 0.16f), C(48, 44, 38, 0.6f));
        Dots(420, (0.5f, 1.6f), C(28, 26, 22, 0.5f), 0.45f);
        Drips(8, (1.5f, 2.5f), 4, (0.1f, 0.2f), C(40, 36, 30, 0.5f));
    }

    void Moldy()
    {
        Base(C(176, 146, 104, 0.55f));
        CloudClusters(12, (0.1f, 0.18f), 7, (0.04f, 0.1f), C(52, 48, 40, 0.5f));
        // The whole i is compared with a fraction, so counts round up: k = 0.4 gives 2.4 and draws
        // 3 rings, while k = 0 draws none. The other loops bounded by a count times k behave
        // alike.
        for (int i = 0; i < 6 * k; i++)
            MouldRing(At(), m * Roll(0.08f, 0.16f));
        DotClusters(30, (0.04f, 0.1f), 22, (0.4f, 1.5f), C(24, 20, 16, 0.5f), 0.45f);
        Dots(300, (0.4f, 1), C(30, 24, 18, 0.35f), 0.4f);
    }

    /// <summary>
    /// The outline is filled and then stroked without being built again, so no other path may be
    /// begun in between.
    /// </summary>
    void MouldRing(Vector2 at, float radius)
    {
        c.BeginPath();
        // The points lie 0.75 to 1.1 radii out. Point 24 points the same way as point 0 but has
        // its own roll, so closing the path leaves a small notch.
        for (int i = 0; i <= 24; i++)
            LineTo(at + Maths.Direction(Tau * i / 24) * radius * Roll(0.75f, 0.35f));
        c.ClosePath();
        Fill(C(196, 170, 128, 0.25f));
        c.FillPath();
        Stroke(C(128, 84, 44, 0.6f), Roll(1.2f, 1.6f));
        c.StrokePath();
    }

    void WebGrime()
    {
        Base(C(124, 102, 74, 0.9f));
        // Without the picture this layer is left out. TexPaint throws no dice, so the shapes that
        // follow fall in the same places either way.
        if (metal != null)
            TexPaint(metal, q, 0.55f * k);
        Blobs(16, (0.1f, 0.2f), C(62, 48, 32, 0.7f), (0.5f, 0.5f));
        Blobs(8, (0.06f, 0.12f), C(178, 92, 38, 0.7f), (0.5f, 0.5f));
        Blobs(8, (0.08f, 0.16f), C(206, 190, 160, 0.45f), (0.4f, 0.5f));
        for (int i = 0; i < 260 * k; i++)
        {
            // Rolled before the alpha and the side, which keeps the dice in the order position,
            // alpha, size.
            var at = At();
            Fill(C(40, 30, 20, Roll(0.5f, 0.4f)));
            Square(at, Roll(1, 2.4f));
        }
    }

    /// <summary>
    /// Also the ground of BlackRust, so a change here shows in both looks.
    /// </summary>
    void Soot()
    {
        Base(C(38, 31, 24, 0.96f));
        Blobs(18, (0.08f, 0.2f), C(10, 8, 6, 0.85f), (0.4f, 0.6f));
        Blobs(8, (0.05f, 0.12f), C(96, 66, 34, 0.5f), (0.4f, 0.6f));
        Dots(120, (0.5f, 1.1f), C(128, 120, 108, 0.3f), 0.4f);
    }

    void Sticky()
    {
        Base(C(132, 58, 46, 0.92f));
        Blobs(16, (0.08f, 0.18f), C(62, 24, 18, 0.85f), (0.5f, 0.5f));
        Blobs(6, (0.08f, 0.14f), C(92, 96, 40, 0.7f), (0.3f, 0.4f));
        Drips(14, (2.5f, 4), 3, (0.15f, 0.3f), C(70, 26, 20, 0.75f));
        Dots(70, (0.5f, 1), C(236, 190, 170, 0.4f), 0.4f);
    }

    void BlackMold()
    {
        Base(C(30, 32, 27, 0.95f));
        Blobs(16, (0.08f, 0.2f), C(8, 9, 7, 0.85f), (0.5f, 0.5f));
        Blobs(16, (0.03f, 0.08f), C(92, 108, 80, 0.65f), (0.6f, 0.4f));
        Dots(150, (0.4f, 0.9f), C(182, 190, 170, 0.3f), 0.4f);
    }

    void LampGrime()
    {
        Base(C(230, 204, 150, 0.94f));
        Clouds(10, (0.12f, 0.2f), C(214, 170, 100, 0.5f));
        CloudClusters(14, (0.08f, 0.16f), 6, (0.03f, 0.08f), C(86, 80, 68, 0.4f));
        DotClusters(26, (0.03f, 0.07f), 9, (0.7f, 1.6f), C(22, 18, 14, 0.6f), 0.4f);
        // RustStreak doesn't set the cap itself and relies on this.
        c.roundCap = true;
        for (int i = 0; i < 9 * k; i++)
            RustStreak(At(), m * Roll(0.12f, 0.25f), Count(1, 3));
        Dots(220, (0.4f, 1), C(28, 22, 16, 0.35f), 0.4f);
    }

    void RustStreak(Vector2 at, float length, int lines)
    {
        for (int i = 0; i < lines; i++)
        {
            // The first line starts at the spot itself, the second 2 to 6 pixels to the right and
            // the third 4 to 12, since the rolled gap is multiplied by i.
            var top = at + new Vector2(Roll(2, 4) * i, 0);
            // The fade spans the full length but the line covers only 0.6 to 1 of it. The shortest
            // line therefore ends at an alpha of about 0.34, not at nothing.
            c.strokeStyle = new LinearPaint(top.X, top.Y, top.X, top.Y + length).Stop(0, C(184, 96, 34, 0.85f)).Stop(1, C(184, 96, 34, 0));
            c.lineWidth = Roll(1.5f, 2.5f);
            Line(top, top + new Vector2(Sway(2), length * Roll(0.6f, 0.4f)));
        }
        Cloud(c, at, 0.03f * m, C(150, 72, 26, 0.8f));
    }

    void BlackRust()
    {
        // Has to come first: its nearly opaque ground would hide the rust.
        Soot();
        for (int i = 0; i < 14 * k; i++)
        {
            var at = At();
            float radius = m * Roll(0.05f, 0.14f);
            c.fillStyle = new RadialPaint(at.X, at.Y, radius)
                .Stop(0, C(178, 86, 26, 0.85f)).Stop(0.6f, C(128, 58, 18, 0.55f)).Stop(1, C(110, 48, 16, 0));
            // The square just encloses the gradient's circle, whose rim has alpha 0, so no hard
            // edge shows.
            Square(at - new Vector2(radius), 2 * radius);
        }
        Drips(10, (1.5f, 2.5f), 3, (0.08f, 0.2f), C(160, 74, 22, 0.6f));
    }

    void RustPatch()
    {
        Base(C(96, 84, 66, 0.3f));
        // Rounds to the nearest count instead of up: k = 0.05 gives 1.3 and one patch, and a very
        // small k gives none.
        for (int left = Maths.RoundEven(26 * k); left > 0; left--)
        {
            var at = At();
            float radius = m * Roll(0.07f, 0.2f);
            // Half a turn is enough, because an ellipse looks the same after it. Squash and turn
            // are rolled before the dice that Patch throws itself.
            TexPaint(Patch(radius, Roll(0.5f, 0.5f), Pi * Roll()), new Rect(at - new Vector2(radius), new Vector2(2 * radius)), 0.97f);
            for (int i = 0; i < 3; i++)
            {
                // Starts below the patch's middle and at most half a radius to the side, so the
                // drip seems to run out of the rust.
                var from = at + new Vector2(Sway(radius), 0.3f * radius);
                var colour = C(110, 50, 18, Roll(0.35f, 0.3f));
                Drip(from, Roll(1, 2.2f), Sway(3), m * Roll(0.06f, 0.18f), colour);
            }
        }
        Dots(260, (0.4f, 1.3f), C(64, 30, 10, 0.4f), 0.45f);
    }

    /// <summary>A ragged ellipse cut out of the picture of rust.</summary>
    CanvasImage Patch(float radius, float squash, float turn)
    {
        // At least 2 pixels, so that a tiny radius still gives a canvas to draw on.
        int side = Math.Max((int)MathF.Ceiling(2 * radius), 2);
        // The crop is 0.4 of the picture wide and high and begins at 0.6 at the furthest, so it
        // stays inside. Without a picture these two dice are not thrown, and what follows is
        // rolled differently.
        var patch = coarse == null
            ? new Canvas2D(side, side)
            : new Canvas2D(WebDirtLooks.Crop(
                coarse, Roll(0, 0.6f * coarse.W), Roll(0, 0.6f * coarse.H), 0.4f * coarse.W, 0.4f * coarse.H, side));
        if (coarse == null)
        {
            patch.Fill(C(140, 66, 26, 0.95f));
            patch.FillRect(0, 0, side, side);
        }
        var middle = new Vector2(side / 2f);
        Cloud(patch, middle, 0.35f * side, C(70, 30, 10, 0.55f));

        // A fill reaches only the pixels under its path, so the outline is drawn apart and laid over the whole patch.
        var outline = new Canvas2D(side, side);
        // Applied from left to right: the circle is flattened, then turned, then moved to the
        // middle. Turning first would flatten it along the patch's axis instead of its own.
        var placing = Matrix3x2.CreateScale(1, squash) * Matrix3x2.CreateRotation(turn) * Matrix3x2.CreateTranslation(middle);
        for (int i = 0; i <= 18; i++)
        {
            // With a side of 40 the points lie 14 to 23 pixels out before squashing, so some pass
            // the edge at 20 and are cut off there.
            var point = Vector2.Transform(Maths.Direction(Tau * i / 18) * middle.X * Roll(0.7f, 0.45f), placing);
            outline.LineTo(point.X, point.Y);
        }
        outline.FillPath();
        // Keeps the patch only where the outline has alpha. It must follow the rust and the cloud,
        // which would otherwise be composited this way too.
        patch.op = Comp.DestinationIn;
        patch.DrawImage(outline.img, 0, 0);
        return patch.img;
    }

    /// <summary>
    /// The amount thins the ground instead of leaving parts out: an alpha of 0.7 becomes 0.35 at k
    /// = 0.5 and stops at 1 from k = 1.43 on.
    /// </summary>
    void Base(Colour colour)
    {
        Fill(colour.WithAlpha(Maths.Clamp01(colour.A * k)));
        FillAll();
    }

    /// <summary>
    /// The second number is a span, not an upper bound: (0.06, 0.16) gives 0.06 to 0.22.
    /// </summary>
    float Roll((float Least, float More) range) => Roll(range.Least, range.More);

    void Blobs(int count, (float, float) size, Colour colour, (float, float) squash)
    {
        for (int i = 0; i < count * k; i++)
            Blob(At(), m * Roll(size), colour, Roll(squash), Pi * Roll());
    }

    void Clouds(int count, (float, float) size, Colour colour)
    {
        for (int i = 0; i < count * k; i++)
            Cloud(c, At(), m * Roll(size), colour);
    }

    /// <summary>
    /// The amount changes the number of clusters, not the clouds in one. A cloud strays up to half
    /// the rolled spread along either axis, and its alpha is up to 0.3 above the faintest.
    /// </summary>
    void CloudClusters(int count, (float, float) spread, int clouds, (float, float) size, Colour faintest)
    {
        for (int cluster = 0; cluster < count * k; cluster++)
        {
            var at = At();
            float width = m * Roll(spread);
            for (int i = 0; i < clouds; i++)
                Cloud(c, at + Jitter(width), m * Roll(size), faintest.WithAlpha(Roll(faintest.A, 0.3f)));
        }
    }

    /// <summary>
    /// Sizes are in pixels, not in shares of the rectangle, so specks stay fine on a large one.
    /// </summary>
    void Dots(int count, (float, float) size, Colour faintest, float stronger)
    {
        for (int i = 0; i < count * k; i++)
            Dot(At(), Roll(size), faintest.WithAlpha(Roll(faintest.A, stronger)));
    }

    void DotClusters(int count, (float, float) spread, int dots, (float, float) size, Colour faintest, float stronger)
    {
        for (int cluster = 0; cluster < count * k; cluster++)
        {
            var at = At();
            // Doubled because Jitter reaches only half its width to either side; the dots thus
            // stray by the full rolled spread.
            float width = 2 * m * Roll(spread);
            for (int i = 0; i < dots; i++)
                Dot(at + Jitter(width), Roll(size), faintest.WithAlpha(Roll(faintest.A, stronger)));
        }
    }

    /// <summary>
    /// Width and lean are in pixels and length is a share of m. A lean of 4 moves the lower end by
    /// up to 2 pixels either way.
    /// </summary>
    void Drips(int count, (float, float) width, float lean, (float, float) length, Colour colour)
    {
        for (int i = 0; i < count * k; i++)
            Drip(At(), Roll(width), Sway(lean), m * Roll(length), colour);
    }

    void Drip(Vector2 from, float width, float lean, float length, Colour colour)
    {
        c.roundCap = true;
        Stroke(colour, width);
        Line(from, from + new Vector2(lean, length));
    }

    void TexPaint(CanvasImage picture, Rect over, float alpha)
    {
        // Keeps the changed alpha from reaching the shapes drawn afterwards.
        c.Save();
        c.globalAlpha = Maths.Clamp01(alpha);
        c.DrawImage(picture, over.X, over.Y, over.Width, over.Height);
        c.Restore();
    }

    /// <summary>
    /// Takes its canvas as an argument because Patch draws on one of its own.
    /// </summary>
    static void Cloud(Canvas2D on, Vector2 at, float radius, Colour colour)
    {
        on.fillStyle = new RadialPaint(at.X, at.Y, radius).Stop(0, colour).Stop(1, colour.WithAlpha(0));
        on.FillRect(at.X - radius, at.Y - radius, 2 * radius, 2 * radius);
    }
}
