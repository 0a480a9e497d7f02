/*
 * Paints the stains that stick, one method for each, by laying translucent shapes over one
 * another. Each starts with the even coat from Film and then adds blobs, runs or grains, so the
 * order of the calls is the order of the layers. RustPatch, RustGrain, GlueDrop and GlueDrip draw
 * single pieces for Rust and Glue. The loops grow with k, and a fraction still earns a pass: 9 * k
 * at k = 0.5 is 4.5, which gives five. Colours, line width and roundCap stay on the canvas from
 * one piece to the next.
 */
namespace Velmora.Look;

// What has to be rubbed, scraped or washed off.
sealed partial class Recipes
{
    void Oil()
    {
        Film(C(150, 112, 40, 0.35f), edge: 0.5f);
        for (int i = 0; i < 9 * k; i++)
            Blob(At(), m * Roll(0.15f, 0.3f), C(160, 112, 30, 0.75f), C(96, 64, 20, 0), Roll(0.5f, 0.5f), Pi * Roll());
        c.roundCap = true;
        for (int i = 0; i < 5 * k; i++)
        {
            Stroke(C(110, 74, 22, 0.7f), Roll(2, 4));
            var at = At();
            Curve(at, at + new Vector2(Sway(8), Roll(12, 10)), at + new Vector2(Sway(6), Roll(20, 26)));
        }
        // Three to five prints, laid over the oil. Like the film, they are left out while k is
        // below 1.
        Prints(3, 3);
    }

    void Coffee()
    {
        Film(C(140, 96, 48, 0.28f), edge: 0.35f);
        // The + 1 keeps a ring even where k is close to 0; at k = 1 there are four.
        for (int i = 0; i < 3 * k + 1; i++)
        {
            var at = At(0.2f * m);
            float radius = m * Roll(0.18f, 0.14f);
            c.roundCap = false;
            Stroke(C(96, 56, 24, 0.75f), Roll(2, 2));
            c.BeginPath();
            // Start and end take separate throws of up to 2 radians, so the sweep is the last term
            // give or take 2: from about 4.4 - 2 = 2.4, an open arc, to about 6 + 2 = 8, more than
            // a full turn.
            c.Arc(at.X, at.Y, radius, 2 * Roll(), 2 * Roll() + Pi * Roll(1.4f, 0.5f));
            c.StrokePath();
            Blob(at, 0.9f * radius, C(150, 100, 50, 0.25f), C(150, 100, 50, 0.05f));
        }
        for (int i = 0; i < 10 * k; i++)
            Blob(At(), m * Roll(0.03f, 0.07f), C(110, 66, 28, 0.8f));
        Prints(2, 3);
    }

    void Mold()
    {
        Film(C(176, 180, 130, 0.16f), edge: 0.3f);
        for (int colony = 0; colony < 3 * k + 1; colony++)
        {
            var at = At();
            Blob(at, 0.3f * m, C(150, 164, 104, 0.3f));
            for (int i = 0; i < 22; i++)
            {
                // The power sets how the spores crowd. Half of them fall within 0.5^0.7 = 0.62 of
                // the reach, where an even spread over the disc would need 0.71, so the middle is
                // denser. The reach of 0.26 * m stays inside the blob of 0.3 * m.
                var spore = at + Maths.Direction(Tau * Roll()) * 0.26f * m * MathF.Pow(Roll(), 0.7f);
                var colour = Roll() < 0.7f ? C(122, 140, 88, 0.45f) : C(96, 112, 72, 0.4f);
                Dot(spore, Roll(0.8f, 1.6f), colour);
            }
        }
    }

    void Rust()
    {
        Film(C(150, 82, 36, 0.24f), edge: 0.5f);
        for (int i = 0; i < 6 * k; i++)
            RustPatch(At(), m * Roll(0.1f, 0.2f));
        // Grains follow the density as well as k; the patches above follow k alone.
        for (int i = 0; i < 130 * k * density; i++)
            RustGrain(At(), Roll(1.4f, 2.8f));
        Grit(170 * k, C(44, 20, 8, 0.9f), 1.5f);
    }

    void RustPatch(Vector2 at, float radius)
    {
        Blob(at, radius, C(120, 56, 22, 0.7f), C(140, 70, 28, 0), Roll(0.6f, 0.4f), Pi * Roll());
        for (int i = 0; i < 16; i++)
        {
            // Flakes centre within 0.8 of the radius, because the patch beneath fades to nothing
            // at its rim.
            var flake = at + Maths.Direction(Tau * Roll()) * 0.8f * radius * MathF.Pow(Roll(), 0.7f);
            float size = radius * Roll(0.08f, 0.14f);
            Fill(Roll() < 0.5f ? C(96, 44, 18, 0.8f) : C(184, 92, 34, 0.75f));
            Poly(flake, size, Count(5, 3), 0.4f);
        }
        // Six patches in ten go on to get a run of stained water below them.
        if (Roll() >= 0.6f)
            return;
        c.roundCap = true;
        Stroke(C(150, 72, 28, 0.35f), Roll(2, 3));
        Curve(at + new Vector2(Sway(radius), 0.5f * radius), at + new Vector2(Sway(6), Roll(radius, 10)),
            at + new Vector2(Sway(5), Roll(1.4f * radius, 0.3f * m)));
    }

    void RustGrain(Vector2 at, float radius)
    {
        // The dark copy goes first, a little down and to the right, so that the grain covers all
        // but a sliver of it. Poly throws new corners for each call, so the two outlines differ.
        Fill(C(60, 26, 10, 0.55f));
        Poly(at + new Vector2(0.8f, 0.9f), radius, Count(4, 2), 0.45f);
        Fill(Roll() < 0.5f ? C(214, 120, 48, 0.9f) : C(170, 80, 30, 0.9f));
        Poly(at, radius, Count(4, 2), 0.45f);
        // Only larger grains catch light. Radii from Rust run from 1.4 to 4.2, so a throw above
        // (2.6 - 1.4) / 2.8 = 0.43 passes, a little over half of them.
        if (radius <= 2.6f)
            return;
        Fill(C(240, 160, 84, 0.7f));
        Poly(at - new Vector2(0.25f, 0.3f) * radius, 0.45f * radius, 4, 0.4f);
    }

    void Glue()
    {
        Film(C(226, 222, 206, 0.12f), edge: 0.25f);
        // One or two strips on the whole look and none on a lesser one. They come before the
        // drops, which then lie on top of the tape.
        for (int tapes = Full ? Count(1, 2) : 0; tapes > 0; tapes--)
        {
            var at = At(0.18f * m);
            float width = m * Roll(0.32f, 0.3f);
            Tape(at, width, width * Roll(0.35f, 0.3f), Sway(0.8f));
        }
        for (int i = 0; i < 4 * k + 2; i++)
            GlueDrop(At(0.1f * m), m * Roll(0.06f, 0.12f), light: Roll() < 0.35f);
    }

    void GlueDrop(Vector2 at, float radius, bool light)
    {
        Fill(light ? C(236, 206, 140, 0.42f) : C(222, 160, 70, 0.5f));
        c.BeginPath();
        c.Ellipse(at.X, at.Y, radius, radius * Roll(0.65f, 0.35f), Pi * Roll(), 0, Tau);
        c.ClosePath();
        c.FillPath();
        Stroke(light ? C(196, 150, 80, 0.4f) : C(176, 112, 44, 0.45f), 1.4f);
        // The ellipse is still the current path after the fill, so this outlines the same shape. A
        // BeginPath in between would lose it.
        c.StrokePath();
        if (Dirt.OldGloss)
        {
            Blob(at - new Vector2(0.32f * radius), 0.32f * radius, C(255, 250, 235, 0.9f), 0.7f, -0.6f);
            Stroke(C(255, 244, 214, 0.5f), 1);
            c.BeginPath();
            c.Arc(at.X, at.Y, 0.72f * radius, 0.2f, 1.4f);
            c.StrokePath();
        }
        // Two drops in five run. The drip starts below the centre, overlapping the drop, and is
        // 1.2 to 2.8 radii long.
        if (Roll() < 0.4f)
            GlueDrip(at + new Vector2(0, 0.7f * radius), radius * Roll(1.2f, 1.6f), Roll(2.5f, 2), light);
    }

    void GlueDrip(Vector2 from, float length, float width, bool light)
    {
        var end = from + new Vector2(0, length);
        c.roundCap = true;
        Stroke(light ? C(232, 196, 124, 0.55f) : C(214, 150, 64, 0.62f), width);
        Line(from, end + new Vector2(Sway(3), 0));
        Blob(end, 0.9f * width, light ? C(222, 206, 160, 0.8f) : C(200, 142, 54, 0.9f), C(200, 142, 54, 0.4f));
        if (Dirt.OldGloss)
            Blob(end - new Vector2(0.3f * width), 0.35f * width, C(255, 250, 235, 0.85f));
    }

    void Burnt()
    {
        Film(C(46, 32, 20, 0.48f), edge: 0.8f);
        for (int i = 0; i < 10 * k; i++)
        {
            var at = At();
            // Both blobs share squash and turn, so the dark core sits in its halo as a smaller
            // copy of the same ellipse.
            float radius = m * Roll(0.1f, 0.22f), squash = Roll(0.45f, 0.5f), turn = Pi * Roll();
            Blob(at, radius, C(84, 56, 30, 0.6f), C(50, 32, 16, 0), squash, turn);
            Blob(at, 0.45f * radius, C(24, 16, 10, 0.75f), C(30, 20, 12, 0), squash, turn);
        }
        for (int i = 0; i < 6 * k; i++)
            Blob(At(), m * Roll(0.05f, 0.12f), C(18, 12, 8, 0.9f), C(30, 20, 12, 0), Roll(0.5f, 0.5f), Pi * Roll());
        c.roundCap = true;
        for (int i = 0; i < 8 * k; i++)
        {
            var at = At();
            float length = m * Roll(0.2f, 0.4f), width = Roll(2, 3.5f);
            Stroke(C(22, 14, 8, 0.62f), width);
            Curve(at, at + new Vector2(Sway(6), 0.5f * length), at + new Vector2(Sway(4), length));
            // A thin pale line down the left side of the run makes it look raised. It starts 2
            // below the top and stops at 0.8 of the length, so both ends of the run stay dark.
            Stroke(C(210, 196, 170, 0.24f), 0.8f);
            Line(at + new Vector2(-0.3f * width, 2), at + new Vector2(-0.3f * width, 0.8f * length));
        }
        Grit(220 * k, C(30, 20, 12, 0.8f), 1.6f);
        Grit(60 * k, C(64, 44, 26, 0.6f), 2.2f);
        Grit(70 * k, C(150, 142, 132, 0.45f), 1.2f);
    }

    void Grime()
    {
        Film(C(122, 100, 72, 0.2f), edge: 0.42f);
        // One direction for the whole painting. Smears and strokes stray from it only by their own
        // Sway, which makes them look wiped by the same hand; a throw for each would scatter them.
        float grain = Pi * Roll();
        for (int smear = 0; smear < 8 * k; smear++)
        {
            var at = At();
            float radius = m * Roll(0.12f, 0.2f), turn = grain + Sway(0.6f);
            Blob(at, radius, C(96, 74, 48, 0.4f), Roll(0.3f, 0.2f), turn);
            for (int i = 0; i < 3; i++)
            {
                var smudge = at + new Vector2(Sway(radius), Sway(0.6f * radius));
                Blob(smudge, radius * Roll(0.3f, 0.3f), C(84, 64, 40, 0.3f), Roll(0.5f, 0.4f), Pi * Roll());
            }
        }
        c.roundCap = true;
        for (int i = 0; i < 10 * k; i++)
        {
            var at = At();
            // Half of the stroke, measured from its middle: the whole is 0.2 to 0.55 of m long.
            var half = Maths.Direction(grain + Sway(0.3f)) * 0.5f * m * Roll(0.2f, 0.35f);
            Stroke(C(82, 64, 42, 0.2f), Roll(3, 5));
            Line(at - half, at + half);
            if (Roll() >= 0.5f)
                continue;
            // Half of the strokes get a pale twin, moved up and right. Since half is kept, the
            // twin runs parallel to the stroke.
            at += new Vector2(1.5f, -1.5f);
            Stroke(C(236, 226, 200, 0.12f), 0.8f);
            Line(at - half, at + half);
        }
        Prints(1, 2);
    }
}
