/*
 * Draws one switch from flat shapes and gradients, sized by Dims, which derives each measure from
 * the cell's side. DrawKey asks for the switch's depth, lamp level and broken state, paints the
 * fixed base in the board's units, then moves the origin to the middle of the cap's top. DrawCap,
 * DrawMarks, DrawLed and DrawDamage paint in that moved frame, each over the one before, so they
 * work only between DrawKey's Save and Restore. LightLens also serves the small lamps of the
 * display.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.LightBoard;

// One switch: its base, its cap with the marks of its kind, its lamp, and its crack.
public sealed partial class LightBoardGame
{
    /// <summary>A switch's sizes for a cell's side.</summary>
    readonly record struct Dims(float P)
    {
        /// <summary>
        /// Small cells get thinner lines and lose shadows and fine detail. Eight rows give a side
        /// of 318 / 8 = 39.75, which is mini; eight columns alone give 324 / 8 = 40.5, which isn't.
        /// </summary>
        public bool Mini => P < 40;

        public float Base => P - Math.Clamp(0.07f * P, 1.6f, 6);

        /// <summary>From the base's edge to the well that the cap travels in.</summary>
        public float Ins => Math.Clamp(0.055f * P, 1.3f, 5);

        /// <summary>How much of the cap's side shows when it is up.</summary>
        public float Wall => Mini ? 0.17f * P : Math.Clamp(0.11f * P, 6, 9.5f);

        /// <summary>
        /// What the base leaves after both insets and the visible side, so inset, cap, side and
        /// inset add up to the base's height. A side of 60 gives 55.8 - 6.6 - 6.6 = 42.6.
        /// </summary>
        public float Cap => Base - 2 * Ins - Wall;

        /// <summary>The cap's corners; and the base's.</summary>
        public float Rad => MathF.Max(0.2f * Cap, 2.4f);

        /// <summary>
        /// The raised cap has a gap of Ins above it and Ins + Wall below it; three quarters of
        /// their mean is added to the cap's radius, so the two roundings look nested.
        /// </summary>
        public float Brad => (Ins + 0.5f * Wall) * 0.75f + Rad;

        /// <summary>From the cap's rim to its dished face.</summary>
        public float Bev => Math.Clamp(0.065f * Cap, 1, 4.5f);

        /// <summary>
        /// A larger share of a mini cap, so that the lamp stays readable.
        /// </summary>
        public float LedR => (Mini ? 0.27f : 0.2f) * Cap;

        public Box BaseAt(Pt centre) => new(centre.x - Base / 2, centre.y - Base / 2, Base, Base);

        /// <summary>How far a cap at this depth has sunk.</summary>
        public float Sunk(float depth) => (Wall - (Mini ? 0.6f : 2)) * depth;

        /// <summary>
        /// Centred across but not down: the top edge hangs from the base's top, and only Sunk moves
        /// it. A raised cap's middle therefore lies half a Wall above the cell's centre.
        /// </summary>
        public Box CapAt(Pt centre, float depth) => new(centre.x - Cap / 2, centre.y - Base / 2 + Ins + Sunk(depth), Cap, Cap);

        public float Thin(float usual, float mini) => Mini ? mini : usual;
    }

    /// <summary>
    /// The gradients hold colours only; Along or Between gives them a place at each use, so one set
    /// serves every switch.
    /// </summary>
    static readonly Gradient BaseGrey = new Gradient().Stop(0, "#5d6671").Stop(0.45f, "#434a54").Stop(1, "#2c3239");
    static readonly Gradient BaseBevel = new Gradient().Stop(0, Light(0.3f)).Stop(0.2f, Light(0.05f)).Stop(0.8f, Shade(0))
        .Stop(1, Shade(0.4f));
    static readonly Gradient Well = new Gradient().Stop(0, "#040608").Stop(1, "#171c22");
    static readonly Gradient Sheen = new Gradient().Stop(0, Light(0.15f)).Stop(0.55f, Light(0.04f)).Stop(1, Light(0));
    static readonly Gradient Bezel = new Gradient().Stop(0, "#161a1f").Stop(1, "#7f8994");
    static readonly Gradient LensDark = new Gradient().Stop(0, "#3c4b45").Stop(0.6f, "#1a2520").Stop(1, "#0c1310");
    static readonly Gradient LensGreen = new Gradient().Stop(0, "#f3fff6").Stop(0.45f, "#5df59a").Stop(1, "#13914d");
    static readonly Gradient LensAmber = new Gradient().Stop(0, "#fff6d8").Stop(0.45f, "#ffc24a").Stop(1, "#a86200");

    static readonly Gradient SideRound = new Gradient()
        .Stop(0, Shade(0.45f)).Stop(0.18f, Light(0.05f)).Stop(0.5f, Light(0.08f)).Stop(0.82f, Shade(0)).Stop(1, Shade(0.5f));

    static readonly (Gradient Side, Gradient Top, Gradient Face) WholeCap = (
        new Gradient().Stop(0, "#39414b").Stop(1, "#14181d"),
        new Gradient().Stop(0, "#95a0ad").Stop(0.5f, "#58626e").Stop(1, "#262c33"),
        new Gradient().Stop(0, "#4c5662").Stop(1, "#323942"));

    /// <summary>
    /// The same three layers as the whole cap in duller, warmer colours; DrawCap picks this set for
    /// a dead switch.
    /// </summary>
    static readonly (Gradient Side, Gradient Top, Gradient Face) CrackedCap = (
        new Gradient().Stop(0, "#30282a").Stop(1, "#120e0f"),
        new Gradient().Stop(0, "#5c5052").Stop(0.55f, "#3a3133").Stop(1, "#1d1718"),
        new Gradient().Stop(0, "#3e3537").Stop(1, "#2a2325"));

    Dims KeySize => new(Pitch);

    /// <summary>
    /// The base goes first and outside the Save, so a shake or a tilt moves the cap alone in its
    /// well.
    /// </summary>
    void DrawKey(VCanvas ctx, int i, float glow)
    {
        (var size, float depth, bool dead, bool stuck) = (KeySize, KeyDepth(i), Leds.IsDead(B, i), Leds.IsStuck(B, i));
        var cap = size.CapAt(CellCenter(i), depth);
        DrawBase(ctx, CellCenter(i), size);
        ctx.Save();
        ctx.Translate(cap.Centre.x + ShakeOf(i), cap.Centre.y);
        // Only dead caps sit askew, by just under 3 degrees, and odd and even cells lean opposite
        // ways so that side-by-side ones differ.
        ctx.Rotate(!dead ? 0 : i % 2 == 1 ? 0.05f : -0.045f);
        DrawCap(ctx, size, depth, dead, LedLevel(i), stuck);
        if (!dead)
            DrawMarks(ctx, size, B.Pat[i], glow);
        DrawLed(ctx, size, LedLevel(i), stuck);
        // Last before the Restore, because DrawDamage shifts the origin and leaves a clip behind.
        if (dead)
            DrawDamage(ctx, size);
        ctx.Restore();
    }

    static void DrawBase(VCanvas ctx, Pt centre, Dims size)
    {
        Box b = size.BaseAt(centre), bevel = b.Grown(-0.8f);
        float k = size.Thin(1, 0.4f), margin = size.Thin(1.8f, 0.7f);
        // Two faint slabs, the wider one first, stand in for a blurred shadow under the base.
        Slab(ctx, b.x - 1.5f * k, b.y + 1.5f * k, b.w + 3 * k, b.h + 2.5f * k, size.Brad + 1.5f * k, Shade(0.16f));
        Slab(ctx, b.x - 0.5f * k, b.y + 0.8f * k, b.w + k, b.h + 1.6f * k, size.Brad + 0.5f * k, Shade(0.3f));
        Slab(ctx, b, size.Brad, BaseGrey.Along(0, b.y, 0, b.Bottom));
        StrokeIn(ctx, Css.C("rgba(6,9,12,0.9)"), size.Thin(1, 0.6f));
        ctx.RoundRect(bevel.x, bevel.y, bevel.w, bevel.h, size.Brad - 0.8f);
        StrokeIn(ctx, BaseBevel.Along(0, b.y, 0, b.Bottom), size.Thin(1.4f, 0.7f));

        // Measured from the raised cap whatever the present depth, and lengthened by Wall, so the
        // well keeps still and has room for the whole travel.
        var well = (size.CapAt(centre, 0) with { h = size.Cap + size.Wall }).Grown(margin);
        Slab(ctx, well, size.Rad + margin, Well.Along(0, well.y, 0, well.Bottom));
        if (!size.Mini)
            Line(ctx, new(well.x + size.Rad, well.Bottom + 0.7f), new(well.Right - size.Rad, well.Bottom + 0.7f), Light(0.16f), 1);
    }

    /// <summary>From here on, the middle of the cap's top is the origin.</summary>
    static void DrawCap(VCanvas ctx, Dims size, float depth, bool dead, float level, bool stuck)
    {
        // The side shrinks by just what the top sinks, so the cap's foot stays put. With a cell of
        // 60 it goes from 6.6 at depth 0 to 2 at depth 1.
        float side = size.Wall - size.Sunk(depth), raised = Math.Clamp(1 - depth, 0, 1.3f);
        Box top = default(Box).Grown(size.Cap / 2), body = top with { h = top.h + side }, face = top.Grown(-size.Bev);
        var paints = dead ? CrackedCap : WholeCap;
        ctx.Save();
        if (!size.Mini)
        {
            // The shadow tightens as the cap goes down, its blur from 8.5 to 1.5 before scaling.
            // The Restore below ends it, so only the body casts one.
            ctx.ShadowColor = Shade(0.62f);
            (ctx.ShadowBlur, ctx.ShadowOffsetY) = ((7 * raised + 1.5f) * ctx.ShadowScale, (3 * raised + 0.5f) * ctx.ShadowScale);
        }
        Slab(ctx, body, size.Rad, paints.Side.Along(0, top.Bottom - 1, 0, body.Bottom + 0.5f));
        ctx.Restore();
        // Fills the body's path again, which has to outlast the Restore. With a cell of 60 the
        // side is still 2 at depth 1, so this drops out only beyond a depth of about 1.2.
        if (!size.Mini && side > 1)
            ctx.FillPath(SideRound.Along(top.x, 0, top.Right, 0));

        Slab(ctx, top, size.Rad, paints.Top.Along(top.x, top.y, top.x + 0.6f * top.w, top.Bottom));
        Slab(ctx, face, MathF.Max(size.Rad - 0.7f * size.Bev, 1), paints.Face.Along(0, face.y, 0, face.Bottom));
        var spot = new Pt(face.x + 0.36f * face.w, face.y + 0.28f * face.h);
        ctx.FillPath(Sheen.Between(spot.x, spot.y, 0, spot.x, spot.y, 0.78f * face.w));
        StrokeIn(ctx, Shade(0.22f), size.Thin(0.8f, 0.4f));

        // This path bounds the lamp's spill and then carries the edge stroke, so nothing may
        // replace it in between.
        ctx.RoundRect(top.x, top.y, top.w, top.h, size.Rad);
        if (level > 0)
        {
            // Halo is refilled at each use because its colour depends on the lamp. It fades out at
            // 0.72 of the cap, just past the corners at 0.707, and the path keeps it on the cap.
            Halo.ClearStops().Stop(0, stuck ? Css.Rgba(255, 190, 80, 0.3f) : Css.Rgba(110, 255, 165, 0.26f)).Stop(1, Shade(0));
            ctx.GlobalAlpha = level;
            ctx.FillPath(Halo.Between(0, 0, size.LedR, 0, 0, 0.72f * size.Cap));
            ctx.GlobalAlpha = 1;
        }
        // A mini cap pressed right down shows only 0.6 of side, so the dividing edge goes; a
        // larger one still shows 2 and keeps it.
        if (side > 0.8f)
            StrokeIn(ctx, Shade(0.5f), size.Thin(0.9f, 0.45f));
        ctx.RoundRect(body.x, body.y, body.w, body.h, size.Rad);
        StrokeIn(ctx, Shade(0.72f), size.Thin(1.1f, 0.6f));
        var gleam = dead ? Css.C("rgba(255,240,235,0.18)") : Light(0.42f);
        Line(ctx, new(top.x + 0.8f * size.Rad, top.y + 0.9f), new(top.Right - 0.8f * size.Rad, top.y + 0.9f), gleam, size.Thin(1, 0.5f));
    }

    /// <summary>Engraved: a dot towards each cell that the switch reaches, or four lines for its row and column.</summary>
    static void DrawMarks(VCanvas ctx, Dims size, char kind, float glow)
    {
        float half = size.Cap / 2, width = MathF.Max(0.036f * size.Cap, 1.8f);
        // The light copy lies 0.9 lower and is painted first, so its rim shows under the dark one
        // and the mark looks cut in.
        PaintMarks(Light(0.12f), 0.9f, width);
        PaintMarks(Shade(0.45f), 0, width);
        if (glow <= 0)
            return;
        ctx.Save();
        (ctx.GlobalAlpha, ctx.ShadowColor, ctx.ShadowBlur) = (glow, HL(0.9f), 5 * ctx.ShadowScale);
        // Row and column lines get a wider, fainter stroke beneath the bright one; dots make do
        // with the shadow's glow.
        if (kind == 'l')
            PaintMarks(HL(0.35f), 0, width + 3);
        PaintMarks(HL(1), 0, width);
        ctx.Restore();

        void PaintMarks(Colour colour, float lower, float thick)
        {
            // The first offset is skipped, so a kind needs at least one entry; the rest must not
            // be (0, 0), since the next step divides by the larger part.
            foreach (var step in Leds.OffsetsOf(kind).AsSpan(1))
            {
                // Scaling the larger part to 1 puts dots on a square instead of a circle: a step
                // of (1, 2) becomes (0.5, 1), which keeps its slant readable.
                Vector2 way = new Vector2(step.x, step.y) / Math.Max(Math.Abs(step.x), Math.Abs(step.y)), centre = new(0, lower);
                if (kind == 'l')
                    Line(ctx, centre + way * (half - size.Bev - 1.6f), centre + way * (size.LedR + 5), colour, thick);
                else
                    Disc(ctx, centre + way * (half - 0.12f * size.Cap), thick, colour);
            }
        }
    }

    static void DrawLed(VCanvas ctx, Dims size, float level, bool stuck)
    {
        float r = size.LedR, ring = size.Thin(2.6f, 0.9f);
        // Dark above and light below, the reverse of the cap, which makes the ring look sunken.
        Disc(ctx, default, r + ring, Bezel.Along(0, -r - ring, 0, r + ring));
        Disc(ctx, default, r + 0.42f * ring, Css.C("#0b0f12"));
        Disc(ctx, default, r, LensDark.Between(-0.3f * r, -0.35f * r, 0.5f, 0, 0, r));
        // The lit lens is laid over the dark one with the level as its opacity, so a half-lit lamp
        // is a blend of both.
        if (level > 0)
            LightLens(
                ctx, default, r, (stuck ? LensAmber : LensGreen).Between(-0.3f * r, -0.35f * r, 0.5f, 0, 0, r), level, stuck,
                halo: (0.4f, 2.5f, 0.5f));
        Ring(ctx, default, r, Shade(0.55f), size.Thin(1.2f, 0.5f));
        ctx.BeginPath();
        ctx.Ellipse(-0.3f * r, -0.36f * r, 0.3f * r, 0.17f * r, -0.6f, 0, MathF.Tau);
        // The reflection fades from 0.22 to 0.14 as the lamp brightens.
        ctx.FillPath(Light(0.22f - 0.08f * level));
        if (!stuck || size.Mini)
            return;

        ctx.Save();
        ctx.Translate(0, 0.5f);
        // The bolt is drawn 12 units high and scaled to the lens: a radius of 8.5 gives about
        // 0.81, and 0.7 is the least.
        ctx.Scale(MathF.Max(0.095f * r, 0.7f), MathF.Max(0.095f * r, 0.7f));
        Polyline(ctx, new(1.5f, -6), new(-4, 1), new(-0.5f, 1), new(-1.5f, 6), new(4, -1), new(0.5f, -1));
        ctx.FillPath(Css.C("rgba(122,62,0,0.75)"));
        ctx.Restore();
    }

    /// <param name="halo">From and to in the lens's radii, and its strength.</param>
    static void LightLens(VCanvas ctx, Pt at, float r, Gradient lens, float level, bool amber, (float From, float To, float Alpha) halo)
    {
        // Glow takes the level itself, so the canvas's opacity is set only afterwards, for the
        // lens. It ends at 1, whatever the caller had.
        Glow(ctx, at, halo.From * r, halo.To * r, amber ? Css.Rgba(255, 190, 70, halo.Alpha) : Css.Rgba(90, 255, 150, halo.Alpha), level);
        ctx.GlobalAlpha = level;
        Disc(ctx, at, r, lens);
        ctx.GlobalAlpha = 1;
    }

    /// <summary>
    /// Puts the origin at the cap's top left corner, so points are shares of its side s or half
    /// side h. The shift and the clip stay on until the caller restores.
    /// </summary>
    static void DrawDamage(VCanvas ctx, Dims size)
    {
        float s = size.Cap, h = s / 2;
        ctx.Translate(-h, -h);
        ctx.RoundRect(0, 0, s, s, size.Rad);
        ctx.Clip();
        // The missing corner reaches 1 past the cap and the clip trims it, so no sliver of cap is
        // left at the rim.
        Polyline(ctx, new(0.68f * s, -1), new(s + 1, -1), new(s + 1, 0.27f * s), new(0.9f * s, 0.18f * s), new(0.83f * s, 0.08f * s));
        ctx.FillPath(Css.C("#0b090a"));
        // The broken edge alone, without the outer sides, so the light line doesn't run around the
        // corner.
        Polyline(ctx, new(0.68f * s, 0), new(0.83f * s, 0.08f * s), new(0.9f * s, 0.18f * s), new(s, 0.27f * s));
        StrokeIn(ctx, Css.C("rgba(255,235,228,0.28)"), 1);
        Crack(1, Light(0.13f), 1.4f);
        Crack(0, Css.C("rgba(8,6,6,0.92)"), 1.8f);

        void Crack(float lower, Colour colour, float width)
        {
            // The first crack climbs from the bottom edge; the second starts at (0.9, 0.18) of the
            // side, a point of the broken corner, so the two damages join.
            Polyline(ctx, new(0.22f * h, s - 2 + lower), new(0.58f * h, 1.45f * h + lower),
                new(0.48f * h, 1.12f * h + lower), new(0.86f * h, 0.78f * h + lower));
            StrokeIn(ctx, colour, width);
            Polyline(ctx, new(0.9f * s, 0.18f * s + lower), new(1.5f * h, 0.6f * h + lower), new(1.58f * h, 0.95f * h + lower));
            StrokeIn(ctx, colour, width);
        }
    }
}
