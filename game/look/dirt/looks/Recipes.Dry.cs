/*
 * Draws five looks of loose dirt: dust, sand, lint, packed fluff and debris. Four begin with a
 * film over the surface, while debris lies in piles on the bare ground. Packed builds its seams
 * from Seam and Fibres and adds fluff balls; Debris strews clumps and hands the small pieces to
 * Bits, which chooses between crumbs, scraps and yarn. Shadows are drawn before the things that
 * cast them, and highlights after. Paint, line cap and dice are shared, so the order of the calls
 * is part of the result.
 */
namespace Velmora.Look;

// What lies loose: dust, sand, lint, packed fluff and crumbs.
sealed partial class Recipes
{
    void Dust()
    {
        Film(C(204, 197, 182, 0.62f), edge: 1);
        // The former mode is kept and put back after the loop; otherwise the pale blobs that
        // follow would be drawn in the erasing mode as well.
        var before = BeginErasing();
        // If Full is false from the start, nothing is erased and none of these dice are thrown.
        for (int i = 0; i < 9 && Full; i++)
            Blob(At(0.12f * m), m * Roll(0.1f, 0.16f), C(0, 0, 0, Roll(0.3f, 0.25f)), Roll(0.5f, 0.6f), Pi * Roll());
        c.op = before;

        for (int i = 0; i < 26 * k; i++)
        {
            var at = At();
            // The amount counts twice here, in the number of blobs and in their alpha: k = 0.5
            // gives 13 blobs at half strength.
            var colour = Roll() < 0.55f ? C(222, 216, 204, 0.5f * k) : C(158, 148, 128, 0.3f * k);
            Blob(at, m * Roll(0.08f, 0.2f), colour, Roll(0.6f, 0.6f), Pi * Roll());
        }
        for (int i = 0; i < 7 * k; i++)
        {
            var at = At(0.08f * m);
            Heap(at, Count(6, 7), 0.05f, 0.015f, 0.025f, C(238, 232, 218, 0.95f));
            // Drawn after the heap and slightly lower, so it also shades the heap's foot.
            Blob(at + new Vector2(0, 0.012f * m), 0.05f * m, C(120, 108, 88, 0.25f), 0.5f);
        }
        Grit(90 * k, C(96, 84, 64, 0.55f), 1.6f);
        Grit(260 * k, C(232, 226, 214, 0.5f), 1.1f);
        // Up to k = 0.5 there is one drift, above that two. Its blobs stray up to 0.08 m along
        // either axis.
        for (int drift = 0; drift < 2 * k; drift++)
        {
            var corner = Corner(0.06f * m);
            for (int i = 0; i < 10; i++)
                Blob(corner + Jitter(0.16f * m), m * Roll(0.025f, 0.04f), C(226, 220, 208, 0.7f));
        }
    }

    void Sand()
    {
        Film(C(196, 168, 96, 0.45f), edge: 0.7f);
        // Rolled once for the whole picture, so the sand banks up along one edge, the bottom or
        // the left.
        bool atBottom = Roll() < 0.5f;
        for (int i = 0; i < 900 * k * density; i++)
        {
            // The power crowds the grains against that edge: a roll of 0.5 becomes about 0.22, so
            // half of them lie within the nearest 22 percent of the rectangle.
            float inward = MathF.Pow(Roll(), 2.2f), along = Roll();
            var at = q.Min + q.Size * (atBottom ? new Vector2(along, 1 - inward) : new Vector2(inward, along));
            Fill(Roll() < 0.5f ? C(214, 180, 96, 0.85f) : C(150, 118, 60, 0.8f));
            Square(at, Roll(1, 1.8f));
        }
    }

    void Lint()
    {
        Film(C(170, 158, 128, 0.5f), edge: 0.45f);
        c.roundCap = true;
        for (int i = 0; i < 26 * k; i++)
        {
            Stroke(Roll() < 0.3f ? C(70, 58, 44, 0.7f) : C(206, 196, 170, 0.85f), Roll(0.8f, 1.3f));
            var at = At();
            float length = Roll(10, 22);
            // Both control points and the end are jittered around the start, so a fibre curls up.
            // The length of 10 to 32 pixels limits how far these points stray, at most half of it
            // per axis, and is not the length of the line.
            Curve(at, at + Jitter(length), at + Jitter(length), at + Jitter(length));
        }
        Grit(120 * k, C(120, 104, 76, 0.5f), 1.4f);
    }

    void Packed()
    {
        Film(C(150, 142, 128, 0.34f), edge: 0.5f);
        // One roll for the whole look, so that the seams run side by side.
        bool across = Roll() < 0.5f;
        // Each seam keeps to its own lane: of four, the first lies at 0.125 and may shift by
        // 0.0375. It starts in the first quarter of the rectangle and ends in the last.
        for (int i = 0, seams = Count(4, 3); i < seams * k; i++)
            Seam(across, (i + 0.5f + Sway(0.3f)) / seams, 0.25f * Roll(), Roll(0.75f, 0.25f));
        // The added 1 leaves a ball even at the smallest amount; k = 1 gives four.
        for (int i = 0; i < 3 * k + 1; i++)
            FluffBall(At(0.1f * m));
        Grit(50 * k, C(90, 88, 84, 0.5f), 1.3f);
    }

    /// <summary>
    /// Both numbers are shares of the rectangle. Across, along runs in x and place in y; otherwise
    /// they swap. On a 200 x 100 rectangle at the origin, place 0.25 and along 0.5 give (100, 25)
    /// across.
    /// </summary>
    Vector2 OnSeam(bool across, float place, float along) => q.Min + q.Size * (across ? new Vector2(along, place) : new(place, along));

    void Seam(bool across, float place, float from, float to)
    {
        c.roundCap = true;
        Stroke(C(110, 102, 90, 0.4f), 0.07f * m);
        Line(OnSeam(across, place, from), OnSeam(across, place, to));
        // The step is rolled anew each time, 0.02 to 0.042 of the rectangle, so the tufts are
        // spaced unevenly. It must stay above 0 for the loop to end.
        for (float along = from; along < to; along += Roll(0.02f, 0.022f))
        {
            var at = OnSeam(across, place, along) + (across ? Vector2.UnitY : Vector2.UnitX) * Sway(3);
            float radius = m * Roll(0.022f, 0.022f);
            // The shadow, down and to the right, goes under the tuft; the highlight further down
            // sits at the upper left to match.
            Blob(at + new Vector2(1.2f, 1.5f), radius, C(70, 64, 56, 0.45f));
            Blob(at, radius, Roll() < 0.5f ? C(182, 174, 160, 0.85f) : C(150, 142, 128, 0.85f), C(160, 152, 138, 0));
            if (Roll() < 0.4f)
                Blob(at - new Vector2(0.25f * radius), 0.4f * radius, C(206, 200, 188, 0.6f));
            if (Roll() < 0.6f)
                Blob(at + Jitter(1.6f * radius), radius * Roll(0.6f, 0.5f), C(190, 184, 172, 0.55f));
        }
        // Last, so that the fibres stick out over the tufts.
        Fibres(across, place, from, to, 7);
    }

    void Fibres(bool across, float place, float from, float to, int count)
    {
        c.roundCap = true;
        for (int i = 0; i < count; i++)
        {
            var root = OnSeam(across, place, Roll(from, to - from));
            float length = Roll(4, 8);
            // Square to the seam, to one side or the other with equal chance, and then up to 0.6
            // radians off.
            float heading = (across ? Pi / 2 : 0) + (Roll() < 0.5f ? 0 : Pi) + Sway(1.2f);
            Stroke(Roll() < 0.4f ? C(96, 92, 86, 0.7f) : C(200, 198, 192, 0.8f), Roll(0.5f, 0.5f));
            Hair(root, heading, length, 0.6f);
        }
    }

    void FluffBall(Vector2 at)
    {
        Blob(at + new Vector2(1, 2), 0.07f * m, C(80, 76, 70, 0.35f), 0.6f);
        Heap(at, 16, 0.05f, 0.015f, 0.025f, C(204, 202, 196, 0.95f));
        c.roundCap = true;
        // The hairs leave the middle in any direction and come after the heap, so they show on top
        // of it.
        for (int i = 0; i < 8; i++)
        {
            float heading = Tau * Roll(), length = m * Roll(0.05f, 0.06f);
            Stroke(C(120, 116, 110, 0.6f), Roll(0.6f, 0.4f));
            Hair(at, heading, length, 0.5f);
        }
    }

    void Debris()
    {
        // The amount doesn't change the number of piles, 2 or 3, only what lies in them.
        for (int pile = Count(2, 2); pile > 0; pile--)
        {
            // Most piles lie low and to one side, where things roll.
            var low = new Vector2((Roll() < 0.5f ? 0.08f : 0.67f) + 0.25f * Roll(), Roll(0.5f, 0.42f));
            // The low spot has thrown its dice already, even in the 30 percent of cases where the
            // freer spot is taken.
            var at = q.Min + q.Size * (Roll() < 0.3f ? new Vector2(Roll(0.2f, 0.6f), Roll(0.1f, 0.8f)) : low);
            float radius = m * Roll(0.14f, 0.14f);
            Blob(at, 1.25f * radius, C(170, 168, 164, 0.22f), 0.7f);
            for (int i = 0, clumps = Count(3, 3); i < clumps * k; i++)
                Clump(Strewn(at, radius, 1.4f), m * Roll(0.035f, 0.03f));
            Bits(at, 1.2f * radius, (int)(26 * k));
        }
        // Loose bits between the piles. Many fall outside the rectangle and are dropped by Bits,
        // so fewer than 75 may show at k = 1.
        Bits(q.Centre, 2 * m, (int)(75 * k));
    }

    /// <summary>A point of a flattened disc; the greater the power, the nearer to its middle.</summary>
    Vector2 Strewn(Vector2 middle, float radius, float power) =>
        middle + Maths.Direction(Tau * Roll()) * new Vector2(1, 0.8f) * radius * MathF.Pow(Roll(), power);

    void Clump(Vector2 at, float size)
    {
        // First, so that the shadow lies under the clump.
        Cast(at, size);
        for (int i = 0; i < 14; i++)
        {
            var dot = at + Maths.Direction(Tau * Roll()) * size * Roll();
            var colour = C(208, 206, 202, 0.92f).Scaled(Lit(at, dot, size) * Roll(0.85f, 0.15f));
            Blob(dot, size * Roll(0.35f, 0.4f), colour);
        }
        c.roundCap = true;
        for (int i = 0; i < 7; i++)
        {
            float heading = Tau * Roll(), length = size * Roll(1.1f, 1.2f);
            Stroke(C(196, 194, 188, 0.8f), Roll(0.8f, 0.4f));
            Hair(at, heading, length, 0.6f);
        }
    }

    void Bits(Vector2 middle, float radius, int count)
    {
        for (; count > 0; count--)
        {
            var at = Strewn(middle, radius, 1.6f);
            // Only the middle is tested, so a bit near the edge may reach over it. A dropped bit
            // still uses up its turn and its two dice.
            if (!q.Contains(at))
                continue;
            // One roll decides: 70 percent crumbs, 22 percent scraps and 8 percent yarn.
            switch (Roll())
            {
                case < 0.7f:
                    // The least size in pixels keeps crumbs visible on small rectangles: with m =
                    // 100 a roll of 1 is raised to 1.4.
                    Crumb(at, MathF.Max(1.4f, m * Roll(0.01f, 0.02f)));
                    break;
                case < 0.92f:
                    Scrap(at, MathF.Max(1.8f, m * Roll(0.018f, 0.02f)));
                    break;
                default:
                    Yarn(at, m * Roll(0.05f, 0.06f), MathF.Max(1.2f, 0.009f * m));
                    break;
            }
        }
    }

    /// <summary>What lies there is lit from the upper left, and stands high enough to be picked up.</summary>
    void Cast(Vector2 at, float size) => Blob(at + new Vector2(0.4f, 0.55f) * size, 1.45f * size, C(38, 28, 20, 0.75f));

    /// <summary>
    /// Brightness is 0.85 in the middle, about 1.02 one size away to the upper left and 0.68 to the
    /// lower right. Dividing by the size makes this the same at any scale, so the size must not be
    /// 0.
    /// </summary>
    static float Lit(Vector2 middle, Vector2 at, float size) => 0.85f - 0.12f * Vector2.Dot(at - middle, Vector2.One) / size;

    void Crumb(Vector2 at, float radius)
    {
        var colour = Roll() switch
        {
            < 0.45f => C(226, 178, 104, 1),
            < 0.75f => C(198, 140, 72, 1),
            < 0.9f => C(240, 214, 160, 1),
            _ => C(142, 90, 48, 1),
        };
        Cast(at, radius);
        Fill(colour.Scaled(0.6f));
        // The dark shape is larger; the lighter one is shifted up and left over it, which leaves a
        // shaded rim at the lower right. Their corners, 5 to 7, are rolled separately.
        Poly(at, radius, Count(5, 3), 0.2f);
        Fill(colour);
        Poly(at - new Vector2(0.16f, 0.2f) * radius, 0.78f * radius, Count(5, 3), 0.2f);
        Blob(at - new Vector2(0.35f, 0.4f) * radius, 0.45f * radius, C(255, 246, 222, 0.7f));
    }

    /// <summary>A torn bit of paper with a fold, one half of it in the shade.</summary>
    void Scrap(Vector2 at, float radius)
    {
        Cast(at, 0.85f * radius);
        // The second vector is square to the first and 0.5 to 0.85 times as long. The first uses
        // its dice before the second.
        Vector2 along = radius * Maths.Direction(Tau * Roll()), across = new Vector2(-along.Y, along.X) * Roll(0.5f, 0.35f);
        var fold = at + along * Sway(0.5f);
        // 60 percent cream, 20 percent blue and 20 percent red; the second roll is thrown only
        // when the first misses.
        var paper = Roll() < 0.6f ? C(248, 242, 226, 1) : Roll() < 0.5f ? C(150, 196, 222, 1) : C(240, 150, 130, 1);
        Half(along, paper);
        Half(-along, paper.Scaled(0.78f));

        // Both halves start from the same fold line and so meet without a gap. The torn corners
        // are rolled one by one, 0.8 to 1.1 of the way out, always beyond the fold, which shifts
        // by at most 0.25.
        void Half(Vector2 end, Colour colour)
        {
            Fill(colour);
            Begin(fold - across);
            LineTo(at + end * Roll(0.8f, 0.3f) - across * Roll(0.6f, 0.4f));
            LineTo(at + end * Roll(0.8f, 0.3f) + across * Roll(0.6f, 0.4f));
            LineTo(fold + across);
            c.ClosePath();
            c.FillPath();
        }
    }

    /// <summary>Light and as thick as wool: a dark hair would look like a crack.</summary>
    void Yarn(Vector2 at, float length, float width)
    {
        // One control point strays around the start and the other around the end, so the yarn
        // bends but still gets across.
        Vector2 end = at + length * Maths.Direction(Tau * Roll()), first = at + Jitter(length), second = end + Jitter(length);
        var drop = new Vector2(0.7f, 0.9f) * width;
        c.roundCap = true;
        Stroke(C(38, 28, 20, 0.5f), 1.3f * width);
        // The shadow reuses the rolled points, moved by the drop, and thus follows the yarn
        // exactly.
        Curve(at + drop, first + drop, second + drop, end + drop);
        Stroke(Roll() < 0.5f ? C(236, 120, 130, 1) : C(110, 176, 206, 1), width);
        Curve(at, first, second, end);
    }
}
