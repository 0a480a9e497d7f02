/*
 * Builds flat parts that are looked at or read: framed screens, a glass pane and a printed rating
 * plate. PlainScreen and Display only read their values and pass them to AddScreen, which makes
 * the body, rim, back and glass and may turn the whole over. Pane and RatingSticker stand alone.
 * Within gives the opening inside a border for screens and panes, and Proud is the small lift that
 * keeps a printed or glass face from sharing a plane with the body under it.
 */
using System.Globalization;

namespace Velmora.Device;

// Glass, and what is printed to be read.
partial class KitMesh
{
    /// <summary>How far a face lies before the body that carries it.</summary>
    const float Proud = 0.004f;

    /// <summary>
    /// Has no corner setting and passes 0, which makes AddScreen choose the plain box and a
    /// rectangular glass.
    /// </summary>
    static void PlainScreen(Ctx c, Build o)
    {
        float w = c.F("w", 6, 0.3f, 80), l = c.F("l", 4, 0.3f, 80), t = c.F("t", 0.25f, 0.02f, 3), inset = c.F("inset", 0.25f, 0, 5);
        AddScreen(c, o, w, l, t, inset, 0, c.Main(0x26282b, 0.5f, 0, "frame"), KitMat.Mat(c.Col("glass", 0x1b2420), 0.18f, 0.1f));
    }

    static void Display(Ctx c, Build o)
    {
        float w = c.F("w", 6, 0.3f, 80), l = c.F("l", 4, 0.3f, 80), t = c.F("t", 0.25f, 0.02f, 3);
        float bezel = c.F("bezel", 0.25f, 0, 5), corner = c.F("corner", 0, 0, 20);
        AddScreen(c, o, w, l, t, bezel, corner, c.Main(0x1d1f23, 0.45f, 0), KitMat.Mat(c.Col("screen", 0x0e1114), 0.2f, 0.1f));
    }

    /// <summary>A plate with a raised rim round the glass, which looks up or down.</summary>
    static void AddScreen(Ctx c, Build o, float w, float l, float t, float border, float corner, KitMat frame, KitMat glass)
    {
        // A border of 0.02 or less gets no rim, and the body then takes the full thickness. With t
        // = 0.25 the rim is 0.06 high and the body 0.19.
        float across = Within(w, border), along = Within(l, border), rim = border > 0.02f ? MathF.Min(0.3f * t, 0.06f) : 0;
        var screen = new Build();
        screen.Add(corner > 0 ? Slab(w, t - rim, l, corner, 0.3f * rim) : RBox(w, t - rim, l, 0.03f), frame, At(0, (t - rim) / 2, 0));
        if (rim > 0)
        {
            int round = corner > 0 ? 6 : 2;
            // The inner corner radius is the outer one less the border, which keeps the rim evenly
            // wide round the bend. Neither goes below 0.05.
            var outside = KitOutline.RR(w, l, MathF.Max(corner, 0.05f)).Fixed(round);
            var inside = KitOutline.RR(across, along, MathF.Max(0.05f, corner - border)).Fixed(round);
            // The ring is twice as high as the rim shows, so its lower half sinks into the body
            // and leaves no gap.
            screen.Add(Plate(outside, [inside], 2 * rim, MathF.Min(0.7f * rim, 0.3f * border)), frame, At(0, t - 2 * rim, 0));
        }
        var back = KitOutline.RR(0.8f * w, 0.8f * l, 0.05f * MathF.Min(w, l)).Fixed(3);
        // A smaller plate that stands out 0.06 * t below the body, and so below y = 0.
        screen.Add(Plate(back, null, 0.2f * t, 0.08f * t), frame, At(0, -0.06f * t, 0));
        var face = corner > 0 ? KitGeo.RoundPlane(across, along, MathF.Max(0.05f, corner - border)) : KitGeo.FacePlane(across, along, 1);
        screen.Add(face, glass, At(0, t - rim + Proud, 0));
        // A negative "face" turns the screen over. The two half turns together equal one about z,
        // so x is reversed and z kept; the move by t then brings the body back between 0 and t.
        o.Add(screen, c.F("face", 1) < 0 ? KitGeo.RotX(MathF.PI) * KitGeo.RotY(MathF.PI) * KitGeo.Move(0, t, 0) : Matrix4x4.Identity);
    }

    /// <summary>Glass in a frame, halfway up it.</summary>
    static void Pane(Ctx c, Build o)
    {
        float w = c.F("w", 6, 0.5f, 80), l = c.F("l", 4, 0.5f, 80), border = c.F("border", 0.4f, 0.05f, 10), t = c.F("t", 0.2f, 0.02f, 5);
        float m = MathF.Min(w, l), across = Within(w, border), along = Within(l, border);
        // The frame is open right through, so the glass is made two-sided to be seen from above
        // and below.
        var frame = Plate(KitOutline.RR(w, l, 0.08f * m), [KitOutline.RR(across, along, 0.05f * m)], t, MathF.Min(0.03f, 0.3f * t));
        o.Add(frame, c.Main(0x2b2c30, 0.45f, 0, "frame"));
        o.Add(KitGeo.FacePlane(across, along, 1).TwoSided(), KitMat.Glass(c.Col("tint", 0x9fb8c8), 0.35f), At(0, t / 2, 0));
    }

    /// <summary>A printed plate with a code block and a bar code, which depend on the length of the text.</summary>
    static void RatingSticker(Ctx c, Build o)
    {
        float w = c.F("w", 3, 0.3f, 30), l = c.F("l", 1.5f, 0.2f, 20);
        string text = Cut(c.S("text", "MODEL X-200  •  220-240V~  50/60Hz"), 60);
        // Names the print by what its drawing depends on, the text and the size. The invariant
        // culture keeps the decimal point the same everywhere, and sizes are rounded to three
        // decimals.
        string key = string.Create(CultureInfo.InvariantCulture, $"rating|{text}|{w:0.###}|{l:0.###}");
        var print = DecalTex(key, w, l, Draw, 256);
        bool down = c.F("face", 1) < 0;
        o.Add(KitGeo.FacePlane(w, l, down ? -1 : 1), KitMat.Tex(print), At(0, down ? -Proud : Proud, 0));

        void Draw(KitCanvas canvas, int across, int high)
        {
            var ink = Colour.Hex(0x2b2b2b);
            canvas.Fill(Colour.Hex(0xeceae3));
            canvas.Text(text, 0.05f * across, 0.28f * high, 0.16f * high, ink, 600, "left", "alphabetic", 0.9f * across);
            // The seed comes from the text's length alone, so the pattern repeats from run to run
            // and is shared by texts of equal length. The block takes its 64 numbers first, so
            // changing its size would change the bars too.
            var r = Rng(text.Length * 13);
            float cell = 0.0625f * high;
            for (int i = 0; i < 8; i++)
                for (int j = 0; j < 8; j++)
                    if (r() < 0.5f)
                        canvas.FillRect(0.05f * across + i * cell, 0.4f * high + j * cell, cell, cell, ink);
            // Bars start at 0.45 of the width and the last at 0.9. Their own width is 2 or 4
            // canvas units and does not grow with the plate.
            for (int k = 0; k < 26; k++)
                canvas.FillRect((0.45f + 0.018f * k) * across, 0.45f * high, r() < 0.5f ? 2 : 4, 0.3f * high, ink);
        }
    }

    /// <summary>What a border leaves of a side.</summary>
    static float Within(float side, float border) => MathF.Max(0.01f, side - 2 * border);
}
