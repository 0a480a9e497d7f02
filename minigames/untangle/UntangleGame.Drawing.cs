/*
 * Paints one frame of the untangle board, with Draw as the entry. It reads the plugs' places, the
 * crossings and the held plug, and changes none of them. The order of the layers carries meaning:
 * wires, sparks in the open, screwed plugs, loose plugs, then the sparks that plugs would cover. A
 * card or the moving hand comes last, and only until the game is over.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Untangle;

// Wires, sparks and plugs; over them a card or the hand's trail.
public sealed partial class UntangleGame
{
    /// <summary>
    /// The table's Spacing of 50 exceeds two radii, so plugs at rest in a valid deal don't overlap.
    /// </summary>
    const float R = 17, R_HELD = 21;

    public static readonly Colour[] BUNDLE =
        [.. ((string[])["#e5484d", "#3b82f6", "#f5c518", "#e8e4da", "#ff8a3d", "#a77bf3"]).Select(Css.Parse)];

    static readonly Colour INK = Css.C("#14171b"), SHADOW = Shade(0.35f), GREEN = Css.C("#7ee07a");
    static readonly Gradient Steel = new Gradient().Stop(0, "#f4f6f8").Stop(1, "#7d8790");
    static readonly Gradient Brass = new Gradient().Stop(0, "#fff1b8").Stop(1, "#9a7a2c");

    public override void Draw(VCanvas ctx, float t)
    {
        Board.DrawPCB(ctx, Board.PANEL, "HARNESS");
        ctx.LineCap = LineCap.Round;
        for (int wire = 0; wire < B.Edges.Length; wire++)
        {
            Pt a = pos[B.Edges[wire].a], b = pos[B.Edges[wire].b];
            Line(ctx, a.Moved(1, 3), b.Moved(1, 3), SHADOW, 11);
            Line(ctx, a, b, INK, 10);
            // Strokes the line just laid again, narrower: 6.5 within 10 leaves a dark rim of 1.75
            // on each side, which keeps wires apart where they cross.
            StrokeIn(ctx, Won ? GREEN : BUNDLE[B.Line[wire] % BUNDLE.Length], 6.5f);
        }
        DrawSparks(ctx, underPlugs: false);
        DrawPlugs(ctx, screwed: true);
        DrawPlugs(ctx, screwed: false);
        DrawSparks(ctx, underPlugs: true);

        if (!Over)
            card.Draw(ctx);
        if (!Over && !CardUp && hand is { } move)
            DrawHandMove(ctx, move, handT);
    }

    /// <summary>One that a plug would hide is drawn over that, so that every crossing shows.</summary>
    void DrawSparks(VCanvas ctx, bool underPlugs)
    {
        for (int spark = 0; !Won && spark < sparks.Count; spark++)
        {
            // The two passes split the sparks by the same test, so each is drawn exactly once.
            // They are larger in the teaching deal and the first tier, and turned by their index
            // so that they don't look alike.
            if (ClearOf(pos, sparks[spark], skip: -1, R) != underPlugs)
                DrawSpark(ctx, sparks[spark], B.Tier < 2 ? 1.4f : 1, 0.4f * spark);
        }
    }

    /// <summary>The screwed ones first: a plug that is dropped on one lies on top, and can be taken up again.</summary>
    void DrawPlugs(VCanvas ctx, bool screwed)
    {
        for (int plug = 0; plug < pos.Length; plug++)
        {
            // The comparison with 0 binds first, so this asks whether being in Pins matches the
            // pass.
            if (Array.IndexOf(B.Pins, plug) >= 0 == screwed)
                DrawPlug(ctx, pos[plug], plug == held, screwed);
        }
    }

    static void DrawSpark(VCanvas ctx, Pt at, float size, float turn)
    {
        Disc(ctx, at, 15 * size, Css.C("rgba(255,216,74,0.25)"));
        ctx.BeginPath();
        // Radii alternate between 11 and 4.5 every 22.5 degrees, which makes a star of eight
        // points.
        for (int point = 0; point < 16; point++)
        {
            (float sin, float cos) = MathF.SinCos(turn + point * MathF.PI / 8);
            float r = size * (point % 2 == 0 ? 11 : 4.5f);
            ctx.LineTo(at.x + r * cos, at.y + r * sin);
        }
        ctx.FillPath(Css.C("#ffd84a"));
        Disc(ctx, at, 3.4f * size, Css.C("#ff5a2b"));
    }

    static void DrawPlug(VCanvas ctx, Pt at, bool lifted, bool screwed)
    {
        float r = lifted ? R_HELD : R;
        // A lifted plug is larger and its shadow falls 7 below instead of 3, so it seems to hover.
        Disc(ctx, at.Moved(1.5f, lifted ? 7 : 3), r, SHADOW);
        Disc(ctx, at, r, (screwed ? Steel : Brass).Between(at.x - 0.35f * r, at.y - 0.35f * r, 0.1f * r, at.x, at.y, r));
        StrokeIn(ctx, INK, 2);
        if (!screwed)
        {
            Disc(ctx, at, 0.35f * r, Css.C("#3a2f1c"));
            return;
        }
        ctx.BeginPath();
        AddLine(ctx, at.x - 7, at.y - 7, 14, 14);
        AddLine(ctx, at.x + 7, at.y - 7, -14, 14);
        StrokeIn(ctx, Css.C("#3a3f45"), 3);
    }

    static void DrawHandMove(VCanvas ctx, HandMove m, float t)
    {
        var motion = HandMotion.At(t, m.move);
        // Only the way still to go is passed: at a Travel of 0.25 the trail starts a quarter of
        // the way along. The ring swings between 13 and 19.
        motion.ShowDrag(ctx, [Vector2.Lerp(m.from, m.to, motion.Travel), m.to], ring: 16 + 3 * MathF.Sin(6 * t));
    }
}
