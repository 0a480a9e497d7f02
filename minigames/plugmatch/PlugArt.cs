/*
 * Draws one plug from a Pose, which gives its place, height, turn, stretch and lamp. DrawHead
 * paints shadow, walls, top face, lamp and ferrule from the bottom up. The cords are then drawn
 * from CablePoint, and DrawLip has to follow them to cover their ends. CablePoint works out by
 * hand the same shift, turn and stretch that BeginHead gives the canvas, so a change to one must
 * be made in the other, or the cords come away from the sleeve.
 */
using static Velmora.MiniGames.Pen;
using static Velmora.MiniGames.PlugMatch.Shading;
using static Velmora.MiniGames.Scratch;

namespace Velmora.MiniGames.PlugMatch;

/// <summary>The picture of a plug: a square head seen at a slant, with a small lamp and the gold ferrule that its cords leave.</summary>
readonly struct PlugArt(float U)
{
    /// <summary>Shares of U: half the base, half the top face, the height, and where the ferrule and the lamp lie on that face.</summary>
    const float HEAD_B = 0.235f, HEAD_T = 0.195f, HEAD_H = 0.11f, JOINT_DY = -0.065f, LED_DY = 0.115f;

    /// <summary>A lens from top to bottom.</summary>
    static readonly string[] LED_OFF = ["#ffffff", "#e3e2dc", "#b7b5ad"];
    /// <summary>
    /// Same order as the unlit lens, since Lens picks from the three tables by one index.
    /// </summary>
    static readonly string[] LED_RED = ["#ffb4a9", "#d9584b", "#8a2a20"];
    static readonly string[] LED_GREEN = ["#f4fff2", "#7cf58c", "#1fa548"];

    /// <summary>
    /// The rings and the sleeve hold colours only; DrawFerrule lays them out with Along or Between
    /// to fit the current size.
    /// </summary>
    static readonly Gradient OuterRing = new Gradient().Stop(0, "#fbe39a").Stop(0.5f, "#dcab45").Stop(1, "#a5741f");
    static readonly Gradient InnerRing = new Gradient().Stop(0, "#fff6d6").Stop(0.35f, "#f1cf72").Stop(0.72f, "#c8952f").Stop(1, "#7c5514");

    static readonly Gradient Sleeve = new Gradient()
        .Stop(0, "#a87a22").Stop(0.22f, "#fff1c0").Stop(0.5f, "#e2b14d").Stop(0.85f, "#9a6c1b").Stop(1, "#5f420c");

    /// <summary>
    /// One unit wider than half the cord, so that the cord fits into the mouth.
    /// </summary>
    float SleeveRadius => new CordArt(U).CableW / 2 + 1;

    float SleeveLength => 0.07f * U;

    /// <summary>Where the cords leave it.</summary>
    public Pt CablePoint(Pose o) => o.at.Moved(0, -o.PlugZ).Toward(o.rot + MathF.PI / 2, o.sy * MouthY(o));

    public void DrawHead(VCanvas ctx, Pose o, Ramp c, float alpha = 1)
    {
        const int TopSlice = 6;
        (float z, float height) = (MathF.Max(0, o.PlugZ), HEAD_H * U * o.thMul);
        // A higher plug casts a paler, wider and more distant shadow. The strength falls from 0.5
        // and stops at 0.34, once z is about 11.4.
        var shade = Css.Rgba(40, 28, 10, alpha * (0.5f - MathF.Min(0.16f, 0.014f * z)));
        Shadow(ctx, Box.Square(o.at, HEAD_B * U), 0.3f * HEAD_B * U, shade, 1.15f * z + 1.5f, 0.35f * z + 0.5f, 0.55f * z + 1);

        // The shadow above is in board coordinates; what follows is in the head's own, with the
        // base at the origin and the top at -height.
        BeginHead(ctx, o, alpha);
        // See-through slices would add up to a solid wall.
        for (int slice = 0; slice <= (alpha < 1 ? 0 : TopSlice); slice++)
        {
            float up = (float)slice / TopSlice;
            // The walls are a stack of squares, from 0.235 U at the base to 0.195 U at the top,
            // each covering most of the one below.
            float half = U * float.Lerp(HEAD_B, HEAD_T, up);
            // The base slice is 28% blacker, and the top one has the plain dark colour.
            var wall = Mix(c.Dark, Colour.Black, 0.28f * (1 - up));
            Slab(ctx, Box.Square(new(0, -height * up), half), 0.3f * half, Linear(-half, 0, half, 0)
                .Stop(0, Mix(wall, c.Main, 0.4f)).Stop(0.45f, wall).Stop(1, Mix(wall, Colour.Black, 0.22f)));
            // Only the base gets an outline; on the other slices it would show as stripes.
            if (slice == 0)
                StrokeIn(ctx, Css.C("rgba(20,10,0,0.3)"), 0.8f);
        }
        var top = Box.Square(new(0, -height), HEAD_T * U);
        Slab(ctx, top, 0.14f * top.w, Diagonal(top).Stop(0, c.Light).Stop(0.45f, c.Main).Stop(1, Mix(c.Main, c.Dark, 0.25f)));
        var edge = Diagonal(top).Stop(0, Pen.Light(0.75f)).Stop(0.55f, Pen.Light(0)).Stop(1, Shade(0.2f));
        Outline(ctx, top.Grown(-0.7f), 0.13f * top.w, edge, 1.3f);
        DrawSmd(ctx, new(0, LED_DY * U - height), o.led);
        // Must come before Restore, because it draws in the head's frame, as the lamp does.
        DrawFerrule(ctx, JOINT_DY * U - height);
        ctx.Restore();
    }

    /// <summary>The front of the sleeve's rim, which hides the cords' ends: draw it after them.</summary>
    public void DrawLip(VCanvas ctx, Pose o, float alpha = 1)
    {
        (float r, float y) = (SleeveRadius, MouthY(o));
        BeginHead(ctx, o, alpha);
        // Angles run clockwise from the right, so this is the lower, nearer half of the rim
        // without its tips. The bright piece after it lies at the lower left.
        Rim(0.08f, 0.92f, "#d9a945", MathF.Max(1.2f, 0.3f * r));
        Rim(0.55f, 0.85f, "rgba(255,246,210,0.9)", MathF.Max(0.7f, 0.12f * r));
        ctx.Restore();

        void Rim(float from, float to, string colour, float width)
        {
            ctx.BeginPath();
            ctx.Ellipse(0, y, r - 0.6f, 0.62f * r - 0.4f, 0, from * MathF.PI, to * MathF.PI);
            StrokeIn(ctx, Css.C(colour), width);
        }
    }

    /// <summary>Saves the canvas, and puts its origin at the middle of the head's base.</summary>
    static void BeginHead(VCanvas ctx, Pose o, float alpha)
    {
        ctx.Save();
        ctx.GlobalAlpha = alpha;
        // The head is drawn PlugZ above its point on the board, while the shadow stays near that
        // point.
        ctx.Translate(o.at.x, o.at.y - o.PlugZ);
        // The turn comes before the stretch, so sx and sy act along the head's own sides.
        ctx.Rotate(o.rot);
        ctx.Scale(o.sx, o.sy);
    }

    /// <summary>
    /// Measured from the base, negative being up. With U = 60 and thMul 1 it is -10.5 - 4.2 =
    /// -14.7.
    /// </summary>
    float MouthY(Pose o) => (JOINT_DY - HEAD_H * o.thMul) * U - SleeveLength;

    void DrawFerrule(VCanvas ctx, float y)
    {
        float r = SleeveRadius;
        // With U = 60 the sleeve's radius is 3.85, this is 5.25 and the outer ring 6.25. The lower
        // limit of 1.4 keeps the ring visible.
        float inner = r + MathF.Max(1.4f, 0.018f * U);
        float outer = inner + 1;
        Pt foot = new(0, y);
        Disc(ctx, foot, outer + 0.8f, Css.C("rgba(40,22,4,0.2)"));
        Disc(ctx, foot, outer, OuterRing.Along(-outer, y - outer, outer, y + outer));
        StrokeIn(ctx, Css.C("rgba(80,52,8,0.55)"), 0.7f);
        Disc(ctx, foot.Moved(1.4f, 1.6f), inner, Css.C("rgba(40,22,4,0.3)"));
        Disc(ctx, foot, inner, InnerRing.Between(-0.35f * inner, y - 0.4f * inner, 0.1f * inner, 0, y, inner));
        StrokeIn(ctx, Css.C("rgba(98,66,12,0.7)"), 0.7f);

        // The flattening that makes the sleeve's round ends look slanted. DrawLip uses the same
        // 0.62 and must keep to it.
        float ry = 0.62f * r;
        var mouth = foot.Moved(0, -SleeveLength);
        ctx.BeginPath();
        // The near half of the foot and the far half of the mouth make one outline; the canvas
        // joins them with straight lines, which are the sleeve's sides.
        ctx.Ellipse(0, y, r, ry, 0, 0, MathF.PI);
        ctx.Ellipse(0, mouth.y, r, ry, 0, MathF.PI, MathF.Tau);
        ctx.ClosePath();
        ctx.FillPath(Sleeve.Along(-r, 0, r, 0));
        StrokeIn(ctx, Css.C("rgba(80,52,8,0.6)"), 0.6f);
        Oval(ctx, mouth, r, ry, Css.C("#f0d07a"));
        Oval(ctx, mouth.Moved(0, 0.3f), 0.72f * r, 0.72f * ry, Css.C("#4a3510"));
    }

    void DrawSmd(VCanvas ctx, Pt p, Light lt)
    {
        (float w, float h, float inset) = (0.22f * U, 0.08f * U, 0.045f * U);
        (float x, float y, float r) = (p.x - w / 2, p.y - h / 2, 0.3f * h);
        bool on = lt.lit > 0.01f;
        // The glow reaches 0.19 U when lit, up to 0.29 U at a boost of 1, and 0.12 U for the red
        // one.
        float reach = U * (on ? 0.1f * lt.boost + 0.19f : 0.12f);
        if (on)
        {
            // Painted before the casing so that it spreads from underneath. A lit lamp leaves no
            // room for the red glow, even if wrong is set.
            Disc(ctx, p, reach, Radial(p, r, p, reach)
                .Stop(0, Css.Rgba(150, 255, 160, lt.lit * (0.25f * lt.boost + 0.62f)))
                .Stop(0.45f, Css.Rgba(90, 235, 120, 0.22f * lt.lit))
                .Stop(1, "rgba(90,235,120,0)"));
        }
        else if (lt.wrong)
        {
            Disc(ctx, p, reach, Radial(p, r, p, reach).Stop(0, "rgba(255,90,70,0.22)").Stop(1, "rgba(255,90,70,0)"));
        }
        Slab(ctx, x + 0.4f, y + 0.9f, w, h, r, Css.C("rgba(30,18,4,0.32)"));
        Slab(ctx, x, y, w, h, r, Linear(0, y, 0, y + h).Stop(0, "#fff3c4").Stop(0.4f, "#e2b552").Stop(1, "#94691c"));
        StrokeIn(ctx, Css.C("rgba(90,60,10,0.7)"), 0.6f);

        var lens = Linear(0, y, 0, y + h).Stop(0, Lens(0)).Stop(0.45f, Lens(1)).Stop(1, Lens(2));
        Slab(ctx, x + inset, y - 0.3f, w - 2 * inset, h + 0.6f, r / 2, lens);
        StrokeIn(ctx, Css.C("rgba(60,50,30,0.28)"), 0.6f);
        if (on)
            Disc(ctx, p, h, Radial(p, 0, p, 0.95f * h).Stop(0, Pen.Light(0.95f * lt.lit)).Stop(1, Pen.Light(0)));
        Slab(ctx, x + inset + 1, y + 0.14f * h, 0.45f * (w - 2 * inset), MathF.Max(0.8f, 0.16f * h), 0.5f, Pen.Light(0.8f));

        // Fades to green by lit: at 0.5 each part of the lens is halfway between its resting
        // colour and its green.
        Colour Lens(int n) => Css.Mix((lt.wrong ? LED_RED : LED_OFF)[n], LED_GREEN[n], lt.lit);
    }
}
