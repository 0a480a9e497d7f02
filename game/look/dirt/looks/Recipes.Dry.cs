namespace Velmora.Look;

// What lies loose: dust, sand, lint, packed fluff and crumbs.
sealed partial class Recipes
{
    void Dust()
    {
        Film(C(204, 197, 182, 0.62f), edge: 1);
        var before = BeginErasing();
        for (int i = 0; i < 9 && Full; i++)
            Blob(At(0.12f * m), m * Roll(0.1f, 0.16f), C(0, 0, 0, Roll(0.3f, 0.25f)), Roll(0.5f, 0.6f), Pi * Roll());
        c.op = before;

        for (int i = 0; i < 26 * k; i++)
        {
            var at = At();
            var colour = Roll() < 0.55f ? C(222, 216, 204, 0.5f * k) : C(158, 148, 128, 0.3f * k);
            Blob(at, m * Roll(0.08f, 0.2f), colour, Roll(0.6f, 0.6f), Pi * Roll());
        }
        for (int i = 0; i < 7 * k; i++)
        {
            var at = At(0.08f * m);
            Heap(at, Count(6, 7), 0.05f, 0.015f, 0.025f, C(238, 232, 218, 0.95f));
            Blob(at + new Vector2(0, 0.012f * m), 0.05f * m, C(120, 108, 88, 0.25f), 0.5f);
        }
        Grit(90 * k, C(96, 84, 64, 0.55f), 1.6f);
        Grit(260 * k, C(232, 226, 214, 0.5f), 1.1f);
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
        bool atBottom = Roll() < 0.5f;
        for (int i = 0; i < 900 * k * density; i++)
        {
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
            Curve(at, at + Jitter(length), at + Jitter(length), at + Jitter(length));
        }
        Grit(120 * k, C(120, 104, 76, 0.5f), 1.4f);
    }

    void Packed()
    {
        Film(C(150, 142, 128, 0.34f), edge: 0.5f);
        bool across = Roll() < 0.5f;
        for (int i = 0, seams = Count(4, 3); i < seams * k; i++)
            Seam(across, (i + 0.5f + Sway(0.3f)) / seams, 0.25f * Roll(), Roll(0.75f, 0.25f));
        for (int i = 0; i < 3 * k + 1; i++)
            FluffBall(At(0.1f * m));
        Grit(50 * k, C(90, 88, 84, 0.5f), 1.3f);
    }

    Vector2 OnSeam(bool across, float place, float along) => q.Min + q.Size * (across ? new Vector2(along, place) : new(place, along));

    void Seam(bool across, float place, float from, float to)
    {
        c.roundCap = true;
        Stroke(C(110, 102, 90, 0.4f), 0.07f * m);
        Line(OnSeam(across, place, from), OnSeam(across, place, to));
        for (float along = from; along < to; along += Roll(0.02f, 0.022f))
        {
            var at = OnSeam(across, place, along) + (across ? Vector2.UnitY : Vector2.UnitX) * Sway(3);
            float radius = m * Roll(0.022f, 0.022f);
            Blob(at + new Vector2(1.2f, 1.5f), radius, C(70, 64, 56, 0.45f));
            Blob(at, radius, Roll() < 0.5f ? C(182, 174, 160, 0.85f) : C(150, 142, 128, 0.85f), C(160, 152, 138, 0));
            if (Roll() < 0.4f)
                Blob(at - new Vector2(0.25f * radius), 0.4f * radius, C(206, 200, 188, 0.6f));
            if (Roll() < 0.6f)
                Blob(at + Jitter(1.6f * radius), radius * Roll(0.6f, 0.5f), C(190, 184, 172, 0.55f));
        }
        Fibres(across, place, from, to, 7);
    }

    void Fibres(bool across, float place, float from, float to, int count)
    {
        c.roundCap = true;
        for (int i = 0; i < count; i++)
        {
            var root = OnSeam(across, place, Roll(from, to - from));
            float length = Roll(4, 8);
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
        for (int i = 0; i < 8; i++)
        {
            float heading = Tau * Roll(), length = m * Roll(0.05f, 0.06f);
            Stroke(C(120, 116, 110, 0.6f), Roll(0.6f, 0.4f));
            Hair(at, heading, length, 0.5f);
        }
    }

    void Debris()
    {
        for (int pile = Count(2, 2); pile > 0; pile--)
        {
            // Most piles lie low and to one side, where things roll.
            var low = new Vector2((Roll() < 0.5f ? 0.08f : 0.67f) + 0.25f * Roll(), Roll(0.5f, 0.42f));
            var at = q.Min + q.Size * (Roll() < 0.3f ? new Vector2(Roll(0.2f, 0.6f), Roll(0.1f, 0.8f)) : low);
            float radius = m * Roll(0.14f, 0.14f);
            Blob(at, 1.25f * radius, C(170, 168, 164, 0.22f), 0.7f);
            for (int i = 0, clumps = Count(4, 4); i < clumps * k; i++)
                Clump(Strewn(at, radius, 1.4f), m * Roll(0.025f, 0.035f));
            Bits(at, 1.2f * radius, (int)(75 * k));
        }
        Bits(q.Centre, 2 * m, (int)(55 * k));
    }

    /// <summary>A point of a flattened disc; the greater the power, the nearer to its middle.</summary>
    Vector2 Strewn(Vector2 middle, float radius, float power) =>
        middle + Maths.Direction(Tau * Roll()) * new Vector2(1, 0.8f) * radius * MathF.Pow(Roll(), power);

    void Clump(Vector2 at, float size)
    {
        Blob(at + new Vector2(1, 1.6f), 1.1f * size, C(70, 68, 64, 0.35f), 0.7f);
        for (int i = 0; i < 14; i++)
        {
            var dot = at + Maths.Direction(Tau * Roll()) * size * Roll();
            var colour = C(208, 206, 202, 0.92f).Scaled(Roll(0.75f, 0.25f));
            Blob(dot, size * Roll(0.35f, 0.4f), colour);
        }
        c.roundCap = true;
        for (int i = 0; i < 7; i++)
        {
            float heading = Tau * Roll(), length = size * Roll(1.1f, 1.2f);
            Stroke(C(128, 126, 122, 0.6f), Roll(0.6f, 0.4f));
            Hair(at, heading, length, 0.6f);
        }
    }

    void Bits(Vector2 middle, float radius, int count)
    {
        for (int left = Maths.RoundEven(count * density); left > 0; left--)
        {
            var at = Strewn(middle, radius, 1.6f);
            if (!q.Contains(at))
                continue;
            switch (Roll())
            {
                case < 0.5f:
                    Crumb(at, Roll(1.4f, 2.8f), Count(3, 3));
                    break;
                case < 0.85f:
                    Fill(C(64, 56, 46, 0.85f));
                    Square(at, Roll(1, 0.8f));
                    break;
                case < 0.96f:
                    Splinter(at, 0.5f * Roll(5, 10) * Maths.Direction(Pi * Roll()), Roll(1.2f, 0.8f));
                    break;
                default:
                    LooseHair(at, Roll(8, 12), Tau * Roll());
                    break;
            }
        }
    }

    void Crumb(Vector2 at, float radius, int corners)
    {
        Fill(C(50, 40, 28, 0.4f));
        Poly(at + new Vector2(0.9f, 1.1f), radius, corners, 0.35f);
        Fill(Roll() switch
        {
            < 0.35f => C(196, 186, 166, 0.95f),
            < 0.65f => C(150, 136, 114, 0.95f),
            < 0.85f => C(176, 146, 100, 0.95f),
            _ => C(120, 92, 62, 0.95f),
        });
        Poly(at, radius, corners, 0.35f);
    }

    void Splinter(Vector2 at, Vector2 half, float width)
    {
        var shadow = at + new Vector2(0.8f, 1);
        c.roundCap = false;
        Stroke(C(60, 48, 30, 0.4f), width + 0.6f);
        Line(shadow - half, shadow + half);
        Stroke(Roll() >= 0.5f ? C(214, 208, 196, 0.9f) : C(186, 190, 200, 0.9f), width);
        Line(at - half, at + half);
    }

    void LooseHair(Vector2 at, float length, float heading)
    {
        c.roundCap = true;
        Stroke(C(40, 32, 26, 0.75f), Roll(0.5f, 0.3f));
        Curve(at, at + Jitter(length), at + Jitter(length), at + length * Maths.Direction(heading));
    }
}
