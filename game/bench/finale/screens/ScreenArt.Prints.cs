/*
 * Paints the lit pictures of devices with vector shapes. Each picture method hands Glass a size, a
 * painting action and the tones of its background; Glass prepares the canvas and runs the action.
 * Oval, Figures, Fish and Bee are smaller pieces that the pictures are put together from. The
 * origin is the middle of the glass and y grows downward, so a glass 520 by 420 runs from -260 to
 * 260 and from -210 to 210. Later shapes cover earlier ones, so the order within a picture is its
 * depth.
 */
using SkiaSharp;

namespace Velmora.Bench;

// The screens that show in the light what their models have printed on them, at the same places, so that nothing jumps when the power
// comes on. Measures are hundredths of the model's, from the middle of the glass.
public static partial class ScreenArt
{
    const string Night = "#23284A", Honey = "#FFD84A";

    /// <summary>
    /// At least one tone is needed, since the first also clears the canvas. The move to the middle
    /// must come before the gradient and the painting, which both count from there. Two equal tones
    /// make a plain ground.
    /// </summary>
    static Texture Glass(int width, int height, Action<Easel> paint, params string[] tones) => Texture.Paint(width, height, canvas =>
    {
        var easel = new Easel(canvas);
        canvas.Clear(Easel.Tone(tones[0]));
        canvas.Translate(width / 2f, height / 2f);
        using var all = Cutouts.Rounded(SKRect.Create(-width / 2f, -height / 2f, width, height), 0);
        easel.Gradient(all, tones);
        paint(easel);
    });

    /// <summary>
    /// x and y are the middle, across and down the half axes, as DrawOval takes them: 50 and 33
    /// make an oval 100 wide and 66 high.
    /// </summary>
    static void Oval(this Easel easel, float x, float y, float across, float down, string hex, float alpha = 1)
    {
        using var paint = new SKPaint { Color = Easel.Tone(hex, alpha), IsAntialias = true };
        easel.Canvas.DrawOval(x, y, across, down, paint);
    }

    /// <summary>A number of noughts, fives and nines round a point; 60 high at scale 1.</summary>
    static void Figures(this Easel easel, string number, float x, float y, float scale, string hex)
    {
        const string nought = "M-14 -26 h28 v52 h-28 Z", five = "M14 -26 h-28 v26 h28 v26 h-28", nine = "M14 0 h-28 v-26 h28 v52 h-28";
        foreach (var (place, figure) in number.Index())
        {
            // Figures stand 52 apart at scale 1 and are centred as a group: the first of six lies
            // at 52 * -2.5 = -130. Any character but 5 and 9 becomes a nought.
            using (easel.At(x + 52 * scale * (place - (number.Length - 1) / 2f), y, scale))
                easel.Strokes(figure switch { '5' => five, '9' => nine, _ => nought }, hex, 1, 9);
        }
    }

    static Texture NoScore() => Glass(450, 105, easel => easel.Figures("000000", 0, 0, 1, "#FFCF3A"), "#1B2140", "#1B2140");

    /// <summary>The only channel that the cat watches.</summary>
    static Texture Aquarium() => Glass(520, 420, easel =>
    {
        easel.Patch("M-230 -210 h50 l110 380 h-90 Z M-50 -210 h60 l110 380 h-100 Z M130 -210 h45 l110 380 h-80 Z", "#DFF6F0", 0.1f);
        easel.Oval(-120, 205, 220, 75, "#EFCB86");
        easel.Oval(140, 205, 200, 60, "#E6BC74");
        easel.Strokes("M-187 160 q-26 -50 -4 -100 t0 -100 M208 160 q-26 -45 -4 -90 t0 -90", "#4FAF6A", 1, 19);
        easel.Strokes("M-152 160 q-26 -32 -4 -65 t0 -65 M173 160 q-26 -30 -4 -60 t0 -60", "#8CCB5E", 1, 19);
        Fish(easel, 15, -5, 1.35f, 1, "#F58A2A");
        Fish(easel, -120, -120, 0.5f, -1, "#F7D24A");
        Fish(easel, 85, 100, 0.42f, -1, "#F58F9E");
        easel.Strokes(Sketch.Disc(110, -45, 8) + Sketch.Disc(130, -85, 12) + Sketch.Disc(115, -135, 17), "#E8FAFF", 1, 3.5f);
        // Ten larger than the glass on each side, and drawn last so that the shade at the rim lies
        // over fish and weeds too.
        using var tube = Cutouts.Rounded(SKRect.Create(-270, -220, 540, 440), 140);
        easel.InnerShadow(tube, "#10283A", 0.7f, 26, 0, 0);
    }, "#4DB4D0", "#3C9FC0", "#24659E");

    static void Fish(Easel easel, float x, float y, float size, int heading, string hex)
    {
        using var place = easel.At(x, y, size);
        // A heading of -1 mirrors the fish, which is drawn looking right. The scale comes after
        // At, so it turns about the fish's own middle.
        easel.Canvas.Scale(heading, 1);
        easel.Patch("M-35 0 L-84 -34 Q-92 -38 -89 -30 L-76 0 L-89 30 Q-92 38 -84 34 Z M-22 -20 Q-24 -70 24 -26 Z", hex);
        easel.Oval(0, 0, 50, 33, hex);
        easel.Oval(0, 10, 15, 8, "#FFE9B0", 0.7f);
        easel.Oval(27, -7, 10, 10, "#FFFFFF");
        easel.Oval(28, -7, 5.5f, 5.5f, "#22283A");
    }

    static Texture CatFace() => Glass(430, 270, easel =>
    {
        const string glow = "#8FF0F0", pink = "#FF9EC7";
        foreach (int side in (int[])[-1, 1])
        {
            // The path starts at the eye's left end and returns there in two half arcs, so the eye
            // is centred at 98 * side: for side 1 it spans 55 to 141.
            using var eye = SKPath.ParseSvgPathData($"M{98 * side - 43} -20 a43 54 0 1 0 86 0 a43 54 0 1 0 -86 0 Z");
            easel.Shadow(eye, "#3F9FD0", 0.9f, 14, 0, 0);
            easel.Fill(eye, glow);
            easel.Oval(95 * side, -20, 22, 40, "#18204A");
            // The offset 13 is not multiplied by side, so both glints lie to the right of their
            // pupils, as from one lamp.
            easel.Patch(Sketch.Twinkle(95 * side + 13, -42, 20), "#FFFFFF");
            easel.Oval(135 * side, 62, 28, 14, pink, 0.75f);
        }
        easel.Strokes("M-43 54 a22 22 0 0 0 43 -6 a22 22 0 0 0 43 6", glow, 1, 7.5f);
        easel.Patch("M-11 20 h22 q7 1 3 7 l-10 12 q-4 4 -8 0 l-10 -12 q-4 -6 3 -7 Z", pink);
    }, "#18204A", "#18204A");

    /// <summary>A bee on its way from flower to flower, under the best score.</summary>
    static Texture BeeGame() => Glass(360, 270, easel =>
    {
        easel.Patch(Sketch.Disc(100, -50, 20) + Sketch.Disc(125, -55, 27) + Sketch.Disc(150, -48, 18), "#FFFFFF");
        easel.Oval(-100, 115, 130, 60, "#8ED36A");
        easel.Oval(120, 120, 140, 80, "#8ED36A");
        easel.Patch("M-180 103 h360 v40 h-360 Z", "#3F9A4A");
        foreach (var (x, top, hex) in new[] { (-135, 45, "#E8503A"), (15, 60, "#FFF8E8"), (120, 20, "#F76AAE") })
        {
            easel.Strokes($"M{x} 110 V{top}", "#2F7A3A", 1, 6);
            // Petals are 72 degrees apart, starting at the top; petal 1 lies about 13.7 to the
            // right of the flower's middle and 4.4 above it.
            for (int petal = 0; petal < 5; petal++)
                easel.Oval(x + 14.4f * float.SinPi(0.4f * petal), top - 14.4f * float.CosPi(0.4f * petal), 10, 10, hex);
            easel.Oval(x, top, 8.6f, 8.6f, Honey);
        }
        foreach (var (x, y) in new[] { (-8, -12), (27, -29), (66, -25), (97, -3) })
            easel.Oval(x, y, 6.5f, 6.5f, "#F5902A");
        using (easel.At(-60, -5, 0.3f))
            Bee(easel);
        easel.Patch("M-180 -135 h360 v41 h-360 Z", Night);
        foreach (int x in (int[])[-152, -124, -96])
        {
            using (easel.At(x, -110, 0.09f))
                Bee(easel);
        }
        // MISS V
        const string S = "q-2 -1.5 -5 -1.5 q-4.5 0 -4.5 3.8 q0 3 4.5 3.7 q5 0.7 5 4 q0 3.8 -5 3.8 q-3 0 -5 -2";
        // S holds only relative steps, so the same text draws the letter wherever the M before it
        // stands.
        easel.Strokes($"M-66 -107 v-14 l6 8 l6 -8 v14 M-46 -121 v14 M-29 -120 {S} M-14 -120 {S} M8 -121 l6 14 l6 -14", Honey, 1, 3.4f);
        easel.Figures("99950", 108, -114, 0.4f, Honey);
    }, "#5CB8EC", "#8FD0F2", "#CDEFF8");

    /// <summary>What lives in a drop of moss.</summary>
    static Texture WaterBear() => Glass(220, 220, easel =>
    {
        const string dark = "#9A4520", fur = "#F0874A";
        // The light fades to its own colour at alpha 0 and ends 129 from the middle; the corners,
        // about 156 away, keep the plain ground.
        using var light = SKShader.CreateRadialGradient(
            SKPoint.Empty, 129, [Easel.Tone("#D8F8DC"), Easel.Tone("#D8F8DC", 0)], [0.1f, 1], SKShaderTileMode.Clamp);
        using var lamp = new SKPaint { Shader = light };
        easel.Canvas.DrawRect(-110, -110, 220, 220, lamp);
        easel.Strokes(Sketch.Disc(-78, -42, 12) + Sketch.Disc(-50, -74, 8) + Sketch.Disc(20, -86, 6), "#FFFFFF", 1, 3.5f);
        // Legs come first and the head end last: each puff brings its own dark rim, which covers
        // part of the one before, and so the parts read as overlapping.
        foreach (var (x, y) in new[] { (-62, 55), (-24, 66), (14, 64), (90, -42) })
            Puff(x, y, 11, 17, fur);
        Puff(-60, 16, 31, 34, fur);
        Puff(-27, 12, 37, 43, fur);
        Puff(8, 6, 40, 47, fur);
        Puff(46, -10, 42, 39, "#FFAE74");
        easel.Oval(55, 6, 19, 14, "#FFDDB8");
        easel.Oval(55, 5, 5, 5.5f, dark);
        foreach (int x in (int[])[30, 74])
        {
            easel.Oval(x, -18, 7.5f, 9.5f, "#3A2418");
            easel.Oval(x + 2.5f, -22, 2.8f, 2.8f, "#FFFFFF");
        }

        void Puff(float x, float y, float across, float down, string hex)
        {
            easel.Oval(x, y, across + 4.5f, down + 4.5f, dark);
            easel.Oval(x, y, across, down, hex);
        }
    }, "#6CCFA6", "#6CCFA6");

    /// <summary>One letter, sealed with a record, has not been read.</summary>
    static Texture Message() => Glass(290, 200, easel =>
    {
        using var paper = Cutouts.Rounded(SKRect.Create(-85, -51, 170, 112), 10);
        easel.Shadow(paper, "#1A2560", 0.5f, 10, 0, 4);
        easel.Fill(paper, "#FFF6E0");
        easel.Strokes("M-78 -43 L0 15 L78 -43", "#D9B98A", 1, 7);
        easel.Strokes("M-78 53 L-25 0 M78 53 L25 0", "#D9B98A", 1, 5);
        easel.Oval(0, 17, 33, 33, "#23283C");
        easel.Oval(0, 17, 13, 13, "#FF7F6B");
        easel.Oval(0, 17, 3.5f, 3.5f, "#FFF6E0");
        easel.Oval(85, -51, 20, 20, "#FF5A5A");
    }, "#5C7FE0", "#2B3C8C");

    /// <summary>Sunflowers in July, now that the card is there.</summary>
    static Texture Garden() => Glass(350, 260, easel =>
    {
        easel.Oval(120, -85, 32, 32, "#FFE07A");
        easel.Oval(-90, 75, 150, 60, "#69B048");
        easel.Oval(100, 85, 160, 50, "#69B048");
        easel.Patch("M-175 80 h350 v50 h-350 Z", "#69B048");
        foreach (var (x, y, size) in new[] { (-110, -25, 42), (-25, -50, 50), (65, -5, 38) })
        {
            easel.Strokes($"M{x} {y} L{x + 5} 122", "#3E8434", 1, 9);
            easel.Oval(x + 20, y + 75, 24, 10, "#3E8434");
            using (easel.At(x, y, size / 100f))
            {
                // Twelve turns of 30 degrees add up to a full one, so the canvas is back where it
                // began. The petals reach past the middle, and the disc hides their ends.
                for (int petal = 0; petal < 12; petal++)
                {
                    easel.Oval(0, -55, 20, 62, "#FFC22E");
                    easel.Canvas.RotateDegrees(30);
                }
                easel.Oval(0, 0, 42, 42, "#7A4A26");
            }
        }
    }, "#8FD0F0", "#8FD0F0");

    /// <summary>
    /// Drawn large, 220 across the body, and shrunk by the caller: 0.09 leaves about 20. Dark
    /// shapes go under slightly smaller coloured ones and show as outlines; the body follows the
    /// wings to cover their roots.
    /// </summary>
    static void Bee(Easel easel)
    {
        const string wings = "M-10 -50 C-110 -110 -90 -180 -45 -158 C-20 -140 -5 -100 -10 -50 Z"
            + "M10 -50 C-10 -150 70 -190 68 -115 Q55 -70 10 -50 Z";
        easel.Strokes(wings, Night, 1, 18);
        easel.Patch(wings, "#DDF3FB");
        easel.Strokes("M60 -50 L85 -105", Night, 1, 9);
        easel.Patch("M-90 -20 L-145 0 L-90 20 Z" + Sketch.Disc(88, -110, 12), Night);
        easel.Oval(0, 0, 110, 84, Night);
        easel.Oval(0, 0, 100, 74, Honey);
        easel.Strokes("M-55 -52 V52 M0 -64 V64", Night, 1, 26);
        easel.Oval(60, -16, 12, 12, Night);
        easel.Strokes("M45 20 q17 16 34 0", Night, 1, 6);
    }
}
