/*
 * Emits bursts of short-lived sprites for the cleaning tools and the spray gun. The public methods
 * follow one course: give up if CleanFull, call Load, then loop over Puff and adjust the Spark it
 * returns where its arguments aren't enough. Positions, speeds and sizes are multiplied by size,
 * so an effect keeps its proportions on a small part or a large one. The grow argument also
 * affects the look, because StyleOf makes a puffTex sprite without growth a Grain and one with
 * growth a Cloud.
 */
namespace Velmora.Look;

// What moves through the air: the vacuum's stream, the duster's gust, the cleaning spray and the spray gun.
public static partial class WorldFx
{
    static readonly int[] SuckedLint = [0xD9B65A, 0xC9A24A, 0xE6CF8A], SuckedSand = [0xB8946A, 0xA07F58, 0xD1B48A];
    static readonly int[] SuckedDebris = [0xDEC064, 0xD6BA80, 0xB08850, 0x8A6A40, 0x403830], SuckedDust = [0xD9C4A0, 0xBFAE8E, 0x9C8564];

    /// <param name="k">How much dirt lies there, 0 to 1.</param>
    /// <param name="own">The dirt's own colour. With it the pieces are larger and faster, and count in <see cref="Gulps"/>.</param>
    public static void Suck(Vector3 at, Vector3 mouth, float size, string? look, float k, Colour? own = null)
    {
        // Asked once for the whole burst; the loops below don't ask again, so a burst that has
        // begun is emitted in full.
        if (CleanFull)
            return;
        Load();
        for (int i = 0; i < 4; i++)
        {
            const float life = 0.16f;
            var from = at + new Vector3(Off * 1.6f, 0.05f, Off * 1.4f) * size;
            // The way divided by the life gives a speed that covers it in that time: 0.8 in 0.16
            // is 5 a second.
            Wisp(from, 0.14f * size, stretch: 3, Colour.White, life, peak: 0.2f, (mouth - from) / life, grow: -0.2f * size, 0, 0);
        }

        bool picked = own is not null;
        // The lower limit keeps the suction speed, a multiple of reach, above zero when the mouth
        // is right at the dirt. The side is chosen once, so that the pieces of a burst swirl the
        // same way.
        float reach = MathF.Max(Vector3.Distance(mouth, at), 0.5f * size), swirlSide = R < 0.5f ? 1 : -1;
        // More dirt gives more specks, up to k = 0.6, where the clamp is reached. With k = 0.1 and
        // R = 0.5 that is 6 + (int)(0.5 * 6.5) = 9.
        for (int left = picked ? 7 + (int)(5 * R) : 6 + (int)(Maths.Clamp01(k + 0.4f) * (4 + 5 * R)); left > 0; left--)
        {
            // Both helpers set the scale after Puff has returned, so scale0 can be copied only
            // from here on.
            var bit = own is { } colour ? SuckedPiece(at, size, look, colour) : SuckedSpeck(at, size, look);
            (bit.suck, bit.streak, bit.target, bit.scale0) = (true, picked, mouth, bit.scale);
            (bit.suckR, bit.suckEnd) = (reach, 0.08f * size);
            (bit.suckSpeed, bit.swirl) = (reach * (3.2f + 1.6f * R) * (picked ? 3.4f : 1), (0.6f + 0.6f * R) * swirlSide);
        }
        if (R < (picked ? 0.6f : 0.3f) && ringTex.Exists())
            AddRing(Mouth ?? mouth, 0.35f * size, Colour.White, life: 0.3f);
    }

    public static void Blow(Vector3 at, Vector3 dir, float size, float fling)
    {
        if (CleanFull)
            return;
        Load();
        // A direction shorter than 0.001 can't be normalised reliably, so the gust then goes
        // straight up.
        var way = dir.LengthSquared() < 1e-6f ? Vector3.Up : dir.Normalised;
        for (int left = 6 + (int)(4 * R); left > 0; left--)
        {
            var colour = R < 0.5f ? Bytes(189, 186, 179) : Bytes(216, 213, 206);
            var v = way * ((2.6f + 2.4f * R) * fling) + new Vector3(Off, Off, Off) * 0.5f;
            Puff(colour, 0.75f, at + (way * 0.1f + Scatter(0.2f, 0.04f)) * size, v * size, (0.22f + 0.2f * R) * size,
                life: 0.7f + 0.5f * R, grow: (0.6f + 0.4f * R) * size);
        }
        for (int i = 0; i < 5; i++)
        {
            // The upward part is added after fling, so grains hop even in a weak or level gust
            // before gravity takes them.
            var v = way * ((3.6f + 3 * R) * fling) + Vector3.Up * (0.4f + 0.6f * R);
            Puff(Bytes(142, 138, 130), 0.95f, at + Vector3.Up * (0.04f * size), v * size, (0.035f + 0.035f * R) * size,
                life: 0.4f + 0.3f * R, gravity: 5 * size);
        }
    }

    /// <summary>The cleaning spray's jet from its nose, with haze and splashes where it lands, and mostly a dirty drip.</summary>
    public static void Mist(Vector3 at, Vector3 nose, float size, string? look)
    {
        if (CleanFull)
            return;
        Load();
        // Level, as Y is dropped. Ahead mirrors what points against it and keeps the length: a
        // part of -0.5 along forth becomes 0.5, while sideways and upward parts stay.
        var forth = ((at - nose) with { Y = 0 }).Normalised;
        for (int left = 8 + (int)(3 * R); left > 0; left--)
        {
            var aim = at + Ahead(new Vector3(Off * 1.6f, 0, Off)) * size;
            var from = Vector3.Lerp(nose, aim, 0.2f * R);
            float life = 0.08f + 0.06f * R;
            Puff(R < 0.5f ? Bytes(232, 243, 247) : Bytes(207, 230, 238), 0.7f, from, (aim - from) / life, (0.11f + 0.08f * R) * size,
                life, grow: 0.6f * size);
        }

        var up = Vector3.Up * size;
        // AddQuad and AddDraw take opacityNow as the alpha, so setting it here decides how the
        // haze looks before anything updates it.
        Puff(Bytes(220, 236, 242), 0.45f, at + up * 0.05f, up * 0.3f, 0.4f * size, life: 0.7f, grow: 0.9f * size).opacityNow = 0.35f;
        for (int i = 0; i < 3; i++)
        {
            var v = Ahead(Heading(AnyAngle)) * ((2.4f + 2.4f * R) * size) + up * (1.4f + 1.6f * R);
            Puff(Bytes(214, 235, 243), 0.85f, at + up * 0.03f, v, (0.06f + 0.03f * R) * size,
                life: 0.35f + 0.25f * R, gravity: 8 * size).rotation = 0;
        }
        if (R >= 0.7f)
            return;
        var dirty = look switch { "burnt" => Bytes(43, 38, 34), "rust" => Bytes(122, 58, 28), _ => Bytes(59, 51, 38) };
        // Without roll, the drip's longer side, twice its width, stands upright on the screen; the
        // line after this sets both.
        var drip = Puff(dirty, 0.9f, at + Scatter(0.6f, 0) * size, new Vector3(0, -0.2f, 0.4f) * size, 0.04f * size,
            life: 0.6f + 0.3f * R, gravity: 5 * size);
        (drip.rotation, drip.scale.Y) = (0, 0.08f * size);

        // Nothing flies back past the nose.
        Vector3 Ahead(Vector3 way) => way - 2 * MathF.Min(Vector3.Dot(way, forth), 0) * forth;
    }

    /// <summary>The spray gun's cone of paint.</summary>
    /// <param name="k">How long the trigger has been held, 0 to 1.</param>
    public static void Aerosol(Vector3 at, Vector3 nose, float size, Colour tint, float k)
    {
        if (CleanFull)
            return;
        Load();
        Colour paint = Lin(tint), pale = Lin(Colour.Lerp(tint, Colour.White, 0.55f));
        // The lower limit avoids a division by zero when nose and target coincide.
        var forth = (at - nose) / MathF.Max(Vector3.Distance(at, nose), 1e-4f);
        // Side and other span the plane across the jet. A nearly vertical jet is crossed with
        // Right instead, because its cross product with Up would shrink to nothing.
        var side = Vector3.Cross(forth, MathF.Abs(forth.Y) < 0.9f ? Vector3.Up : Vector3.Right).Normalised;
        var other = Vector3.Cross(forth, side);

        for (int left = 10 + (int)(8 * k + 4 * R); left > 0; left--)
        {
            // The square root offsets the growth of area with the square of the radius: R = 0.25
            // gives half the radius, and a quarter of the disc lies within that.
            var aim = at + Across() * (MathF.Sqrt(R) * 0.75f * size);
            var from = Vector3.Lerp(nose, aim, 0.35f * R);
            float life = 0.1f + 0.08f * R;
            Puff(Colour.Lerp(paint, pale, 0.3f * R), 0.95f, from, (aim - from) / life, (0.025f + 0.025f * R) * size, life);
        }
        for (int left = 3 + (int)(2 * k + 2 * R); left > 0; left--)
        {
            var aim = at + (Across() * (MathF.Sqrt(R) * 0.8f) - forth * 0.1f) * size;
            var from = Vector3.Lerp(nose, aim, 0.2f * R);
            // A drag of 3 a second carries a puff v * (1 - exp(-3 * life)) / 3, and the speed
            // below is that solved for v. At a life of 0.34 the factor is 4.7, against 2.9 without
            // drag. If the drag changes, both 3s must follow.
            float life = 0.28f + 0.12f * R;
            // Fast enough to arrive, against a puff's drag, just as it ends.
            var v = (aim - from) * (3 / (1 - MathF.Exp(-3 * life)));
            Puff(Colour.Lerp(paint, pale, 0.35f + 0.3f * R), 0.32f + 0.12f * R, from, v, (0.08f + 0.06f * R) * size, life,
                grow: (0.8f + 0.5f * R) * size).opacityNow = 0.4f;
        }

        var back = -forth * size;
        Puff(paint, 0.45f, at + back * 0.05f, back * 0.1f, 0.28f * size, life: 0.35f, grow: 0.7f * size).opacityNow = 0.55f;
        for (int i = 0; i < 3; i++)
        {
            // Droplets that bounce off: outwards over the surface and partly back towards the
            // nose, then pulled down by gravity.
            var v = (Across() * size + back * (0.4f + 0.6f * R)) * (1 + 1.4f * R);
            Puff(paint, 0.9f, at + back * 0.03f, v, (0.02f + 0.02f * R) * size, life: 0.25f + 0.2f * R, gravity: 4 * size).rotation = 0;
        }
        if (R >= 0.5f)
            return;
        var drift = (side * Off + other * Off).Normalised * size;
        // Negative gravity lets this pale, growing cloud rise slowly.
        Puff(pale, 0.16f, at + back * 0.15f + drift * 0.5f, drift * (0.5f + 0.5f * R) + back * 0.25f, (0.5f + 0.3f * R) * size,
            life: 1.1f + 0.6f * R, gravity: -0.1f * size, grow: 1.1f * size).opacityNow = 0.18f;

        // A unit vector at right angles to the jet, at a new AnyAngle with each call.
        Vector3 Across()
        {
            var (sin, cos) = MathF.SinCos(AnyAngle);
            return side * cos + other * sin;
        }
    }

    static Spark SuckedSpeck(Vector3 at, float size, string? look)
    {
        int[] palette = look switch { "lint" => SuckedLint, "sand" => SuckedSand, "debris" => SuckedDebris, _ => SuckedDust };
        var v = Scatter(0.6f, 1.2f * (1 + R)) * size;
        // The size passed is 0 because the real scale, set next, may differ in width and height.
        var speck = Puff(Lin(Hex(AnyOf(palette))), 1, at + Scatter(1.5f, 0.03f) * size, v, 0, life: 1.2f);
        speck.scale = SuckedScale(look) * size;
        return speck;
    }

    static Spark SuckedPiece(Vector3 at, float size, string? look, Colour own)
    {
        // Pieces start in a ring round the spot, not on it: at R = 0.5 they lie 0.8 + 0.55 = 1.35
        // sizes away.
        var place = Heading(AnyAngle) * (0.8f + 1.1f * R) + Vector3.Up * 0.03f;
        var piece = Puff(Lin(own) * (0.62f + 0.25f * R), 1, at + place * size, Scatter(0.3f, 0.8f * (1 + R)) * size, 0, life: 1.2f);
        piece.scale = SuckedScale(look) * size * (R < 0.25f ? 3.2f + 2 * R : 1.8f + 0.8f * R);
        // Only the Dust kind can keep the texture Puff gave it; pieces of other kinds become
        // flakes.
        if (FlyOf(look) != FlyKind.Dust || R < 0.4f)
            piece.tex = FlakeTex();
        return piece;
    }

    /// <summary>A grain, or now and then a straw.</summary>
    static Vector2 SuckedScale(string? look) =>
        look == "debris" && R < 0.25f ? new Vector2(0.12f + 0.08f * R, 0.035f) : new Vector2(0.04f + 0.05f * R);
}
