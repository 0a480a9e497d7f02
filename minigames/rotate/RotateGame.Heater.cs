/*
 * Paints the heater's look: DrawMica lays the sheet under the whole board, while DrawCoil,
 * DrawBead and DrawMains stand in for the lamp, chip and battery. Those three draw around the
 * origin of a tile's frame, and DrawComponent has already turned it so that the arm of a coil or
 * mains block points down. Power mixes cold colours into hot ones; a coil uses its own, the ribbon
 * the mean from Heat. The gradients keep fixed stops and get only their place and size at each
 * use.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Rotate;

// A heater's board: coils on a sheet of mica, fed by the mains. It plays like any other.
public sealed partial class RotateGame
{
    const string Porcelain = "#f4ead8";

    /// <summary>From one turn of the ribbon at the sheet's edges to the next.</summary>
    const float RibbonStep = 23;

    static readonly Gradient Casing = Tones("#9b948c", "#5b5550");
    static readonly Gradient Mica = Tones("#edd3a4", 0.55f, "#d6b07a", "#a97f4e");
    static readonly Gradient Dish = Tones("#fffaf0", 0.6f, Porcelain, "#b9a88f");
    static readonly Gradient Brass = Tones("#fff0b4", 0.5f, "#dcae4e", "#8a6220");
    static readonly Gradient Bakelite = Tones("#57413a", 0.4f, "#3a2924", "#211613");
    /// <summary>
    /// Its last stop is fully clear, so the glow's disc shows no rim.
    /// </summary>
    static readonly Gradient HeatGlow = Tones("rgba(255,110,30,0.75)", 0.55f, "rgba(255,80,20,0.4)", "rgba(255,60,10,0)");

    /// <summary>How hot the coils are together, 0 to 1.</summary>
    float Heat
    {
        get
        {
            float heat = 0;
            for (int i = 0; i < cells.Length; i++)
                heat += cells[i] is { kind: Kind.Led } ? pw[2 * i] : 0;
            // The mean over the coils: with ledN at 4 and two at full power it is 0.5. The floor
            // of 1 avoids a division by zero.
            return heat / Math.Max(ledN, 1);
        }
    }

    void DrawMica(VCanvas ctx, Box box)
    {
        Board.DrawFrame(ctx, box, Casing);
        Slab(ctx, box.x, box.y, box.w, box.h, 14, Mica.Between(box.x + 0.4f * box.w, box.y + 0.3f * box.h, 20, box.Centre.x, box.Centre.y, 0.8f * box.h));
        // The grain and the outline reuse the path that Slab left, so nothing that begins a new
        // path may come between.
        ctx.FillPath(Paint.Pat(Paint.Grain, 96));
        StrokeIn(ctx, Css.C("#5d4023"), 2.5f);
        DrawRibbon(ctx, box, Heat);
        for (int corner = 0; corner < 4; corner++)
            DrawBrassScrew(ctx, box.Corner(corner, 16), 7);
        Txt(ctx, MiniGames.Print ?? "HEATER", box.x + 30, box.Bottom - 15, 10, 700, Css.C("rgba(84,52,22,0.6)"), TextAlign.Left, FontFace.Mono);
        Txt(ctx, "800 W", box.Right - 30, box.Bottom - 15, 10, 700, Css.C("rgba(84,52,22,0.6)"), TextAlign.Right, FontFace.Mono);
    }

    /// <summary>The flat wire that is wound round the sheet shows at both edges, and grows hot with the coils.</summary>
    static void DrawRibbon(VCanvas ctx, Box box, float heat)
    {
        ctx.LineCap = LineCap.Butt;
        ctx.BeginPath();
        // Turns keep 40 clear at top and bottom: a sheet 400 high gets 14, at 40 to 339 from its
        // top. The strokes at both edges slope the same way.
        for (float y = box.y + 40; y < box.Bottom - 40; y += RibbonStep)
        {
            AddLine(ctx, box.x + 1.5f, y, 11, 5);
            AddLine(ctx, box.Right - 1.5f, y + 5, -11, -5);
        }
        if (heat > 0.03f)
            StrokeIn(ctx, Css.Rgba(255, 90, 20, 0.35f * heat), 14);
        StrokeIn(ctx, Css.Mix("#5d5148", "#a82408", heat), 7);
        StrokeIn(ctx, Css.Mix("#a59a8e", "#ff6a26", heat), 4.5f);
    }

    /// <summary>A coil in its dish.</summary>
    static void DrawCoil(VCanvas ctx, float s, float p)
    {
        const int Steps = 60;
        const float Turns = 2.5f;
        var at = new Pt(0, -0.05f * s);
        float r = 0.29f * s;
        if (p > 0.03f)
        {
            // HeatGlow's stops are fixed, so power comes in through the alpha, and Restore keeps
            // it off the dish.
            ctx.Save();
            ctx.GlobalAlpha = p;
            Disc(ctx, at, 0.62f * s, HeatGlow.Between(at.x, at.y, 0.6f * r, at.x, at.y, 0.62f * s));
            ctx.Restore();
        }
        Disc(ctx, at.Moved(1.5f, 2.5f), r, Shade(0.35f));
        Disc(ctx, at, r, Dish.Between(at.x - 0.3f * r, at.y - 0.35f * r, 0.1f * r, at.x, at.y, 1.1f * r));
        StrokeIn(ctx, INK, OutlineWidth(s));
        Disc(ctx, at, 0.85f * r, Css.Mix("#3b322e", "#5e1206", p));

        ctx.BeginPath();
        for (int i = 0; i <= Steps; i++)
        {
            // The spiral widens from 0.1 r to 0.7 r in 2.5 turns. The added quarter makes the last
            // point lie straight below the centre, where the tail then runs down to the dish's rim
            // and meets the track.
            var on = at.Toward((i * Turns / Steps - Turns + 0.25f) * MathF.Tau, r * (0.1f + 0.6f * i / Steps));
            ctx.LineTo(on.x, on.y);
        }
        ctx.LineTo(0, at.y + r);
        StrokeIn(ctx, Css.Mix("#191513", "#a31604", p), 0.074f * s);
        StrokeIn(ctx, Css.Mix("#9a8f87", "#ff5214", p), 0.05f * s);
        // The bright core is the narrowest stroke and goes last; a cold coil has none.
        if (p > 0.03f)
            StrokeIn(ctx, Css.Rgba(255, 226, 140, 0.9f * p), 0.018f * s);
    }

    /// <summary>Where wires branch: a porcelain bead with a screw.</summary>
    static void DrawBead(VCanvas ctx, float s, float p)
    {
        float r = 0.19f * s;
        Disc(ctx, new Pt(1.5f, 2.5f), r, Shade(0.35f));
        Disc(ctx, default, r, Dish.Between(-0.3f * r, -0.35f * r, 0.1f * r, 0, 0, 1.1f * r));
        StrokeIn(ctx, INK, OutlineWidth(s));
        // At 0.78 r the ring lies on the porcelain, between the screw's edge at 0.56 r and the
        // bead's rim.
        if (p > 0.03f)
            Ring(ctx, default, 0.78f * r, Css.Rgba(255, 105, 20, p), 0.035f * s);
        DrawBrassScrew(ctx, default, 0.56f * r);
    }

    static void DrawBrassScrew(VCanvas ctx, Pt at, float r)
    {
        Disc(ctx, at, r, Brass.Between(at.x - 0.35f * r, at.y - 0.35f * r, 0.1f * r, at.x, at.y, r));
        // The minimums keep small screws readable: a radius of 3.6 would give an outline of 0.5
        // and a slot of 0.86, so 1 and 1.2 are used.
        StrokeIn(ctx, INK, MathF.Max(1, 0.14f * r));
        Line(ctx, at.Moved(-0.5f * r, 0.3f * r), at.Moved(0.5f * r, -0.3f * r), Css.C("#4a3210"), MathF.Max(1.2f, 0.24f * r));
    }

    /// <summary>The block where the mains comes in, screwed to the sheet.</summary>
    static void DrawMains(VCanvas ctx, float s)
    {
        (float x, float y, float w, float h, float r) = (-0.25f * s, -0.31f * s, 0.5f * s, 0.5f * s, 0.08f * s);
        Slab(ctx, x + 1.5f, y + 2.5f, w, h, r, Shade(0.35f));
        // The brass tongue lies over the start of the track. It goes before the block, which ends
        // at 0.19 s and so covers the tongue's top edge at 0.18 s.
        Slab(ctx, -0.07f * s, 0.18f * s, 0.14f * s, 0.08f * s, 0.025f * s, Css.C("#dcae4e"), OutlineWidth(s));
        // The block is centred across, so -x is its right side and the gradient runs from corner
        // to corner.
        Slab(ctx, x, y, w, h, r, Bakelite.Along(x, y, -x, y + h), OutlineWidth(s));
        DrawBrassScrew(ctx, new Pt(-0.17f * s, -0.23f * s), 0.045f * s);
        DrawBrassScrew(ctx, new Pt(0.17f * s, -0.23f * s), 0.045f * s);
        DrawBolt(ctx, new Pt(0, -0.085f * s), 2 * s, Css.C("#ff8a2a"));
    }
}
