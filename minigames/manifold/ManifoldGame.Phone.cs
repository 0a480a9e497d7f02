/*
 * Draws the rotary phone from the state that winding and releasing the dial leave behind: theta,
 * the held digit pdrag, the stuck digits in order with next, and the effect timers. DrawPhone
 * moves the origin to the centre of the dial, then paints from back to front, so each later part
 * may cover an earlier one. When there is a teaching pose, its turn replaces theta for the wheel,
 * and the guide, finger stop and hand take the same pose. Angles are in degrees and grow
 * clockwise, the way the dial is wound.
 */
using static Velmora.MiniGames.Css;
using static Velmora.MiniGames.Manifold.LockPen;
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Manifold;

// The rotary phone as it is drawn. Its gradients lie about the centre of the dial, or of a hole.
public sealed partial class ManifoldGame
{
    const float HoleSize = 14.5f;

    static readonly Gradient G_BODY = Gradient.RadialG(-34, -44, 8, 0, 0, 100).Stop(0, "#ffe68c").Stop(0.55f, "#f2b72a").Stop(1, "#c9850c");
    static readonly Gradient G_PLATE = Gradient.RadialG(0, 0, 40, 0, 0, 92).Stop(0, "#efe5cc").Stop(0.85f, "#e2d4b0").Stop(1, "#7a5a1e");
    static readonly Gradient G_WHEEL = Gradient.RadialG(-26, -32, 6, 0, 0, 88).Stop(0, "#ffe892").Stop(0.6f, "#f6c13c").Stop(1, "#dc9a16");
    static readonly Gradient G_HOLE_FLOOR = Gradient.RadialG(3, 4, 2, 0, 0, 16).Stops("#fbf6e9", "#e4d8bb");
    static readonly Gradient G_CAP = Gradient.RadialG(-12, -14, 3, 0, 0, 38).Stop(0, "#ffffff").Stop(0.55f, "#f1ead6").Stop(1, "#cdbf9c");
    static readonly Gradient G_CAP_RIM = Gradient.Linear(-25, -25, 25, 25).Stops("rgba(255,255,255,0.9)", "rgba(120,96,50,0.7)");
    static readonly Gradient G_CAP_SHINE = Gradient.RadialG(-9, -14, 1, -9, -14, 15).Fading(Light(0.75f));

    static readonly Gradient G_BODY_LIP = Gradient.Linear(-60, -80, 60, 80)
        .Stop(0, "rgba(255,248,210,0.9)").Stop(0.5f, "rgba(255,220,120,0.25)").Stop(1, "rgba(120,70,0,0.6)");

    static readonly Gradient G_WHEEL_RIM = Gradient.Linear(-60, -60, 60, 60)
        .Stop(0, "rgba(255,250,220,0.95)").Stop(0.45f, "rgba(255,226,140,0.35)").Stop(1, "rgba(130,80,0,0.75)");

    static readonly Gradient G_HOLE_SHADE = Gradient.Linear(-10, -10, 8, 8)
        .Stop(0, "rgba(70,45,0,0.55)").Stop(0.55f, "rgba(70,45,0,0)").Stop(1, "rgba(70,45,0,0)");

    /// <summary>
    /// Dark at the upper left and light at the lower right, the reverse of G_WHEEL_RIM, so the
    /// holes look sunk where the wheel looks raised.
    /// </summary>
    static readonly Gradient G_HOLE_WALL = Gradient.Linear(-11, -11, 11, 11)
        .Stop(0, "rgba(110,66,0,0.95)").Stop(0.5f, "rgba(150,96,10,0.6)").Stop(1, "rgba(255,246,205,0.95)");

    static readonly float[] PathDots = [2, 8];

    /// <summary>The dirt in each digit's hole, when that is jammed.</summary>
    static readonly (Pt At, float R)[][] Specks = [.. Enumerable.Range(0, 10).Select(SpecksOf)];

    static (Pt At, float R)[] SpecksOf(int digit)
    {
        // A seed made from the digit alone gives each hole its own dirt, the same whenever it is
        // built. The calls of Next share one sequence, so reordering them changes the pattern.
        var random = new Seeded(digit * 31 + 7919);
        return [.. Enumerable.Range(0, 7).Select(_ => (OnCircle(default, 9 + 5 * Next(), 360 * Next()), 1 + 1.5f * Next()))];

        float Next() => (float)random.Next();
    }

    /// <summary>From the centre of the dial.</summary>
    static Pt Polar(float r, float degrees) => OnCircle(default, r, degrees);

    static void DrawDialBody(VCanvas ctx)
    {
        // The shadow lasts until the Restore after the disc, so the rings cast none. Discs of 96,
        // 90 and 86 leave rims of 6 and 4 of the layers beneath in view.
        BeginCast(ctx, 0.5f, 12, 0, 5);
        Disc(ctx, default, 96, G_BODY);
        ctx.Restore();
        Ring(ctx, default, 94.5f, G_BODY_LIP, 3);
        Disc(ctx, default, 90, G_PLATE);
        BeginCast(ctx, 0.42f, 7, 2, 4);
        Disc(ctx, default, 86, G_WHEEL);
        ctx.Restore();
        Ring(ctx, default, 84, G_WHEEL_RIM, 4);
        Ring(ctx, default, 86, Rgba(90, 56, 0, 0.55f), 1.2f);
        Ring(ctx, default, 83.5f, Light(0.16f), 2);
    }

    /// <summary>The digits are printed on the plate beneath, and stay there while the holes pass over them.</summary>
    static void DrawHole(VCanvas ctx, Pt hole)
    {
        ctx.Save();
        ctx.Translate(hole.x, hole.y);
        Disc(ctx, default, HoleSize, G_HOLE_FLOOR);
        BeginClip(ctx, Around(default, 2 * HoleSize, 2 * HoleSize), HoleSize);
        for (int digit = 0; digit < 10; digit++)
        {
            var print = Polar(HOLE_R, HoleAng(digit));
            // Neighbouring prints are about 30.8 apart, so this skips those too far off to show.
            // With the dial wound 13.5 degrees, a hole lies midway, about 15.5 from two prints,
            // and the clip cuts both at its edge.
            if (print.DistanceTo(hole) < 31)
                Txt(ctx, Plain[digit], print.x - hole.x, print.y - hole.y + 1.5f, 16, 900, C("#1d2024"));
        }
        // The clip must end before the wall is drawn: its stroke is 2.2 wide on the radius of the
        // clip, which would cut off the outer half.
        ctx.Restore();
        Ring(ctx, default, HoleSize - 1.75f, G_HOLE_SHADE, 3.5f);
        Ring(ctx, default, HoleSize, G_HOLE_WALL, 2.2f);
        ctx.Restore();
    }

    static void DrawCap(VCanvas ctx)
    {
        BeginCast(ctx, 0.35f, 5, 1, 3);
        Disc(ctx, default, 36, G_CAP);
        ctx.Restore();
        Ring(ctx, default, 35, G_CAP_RIM, 2.5f);
        Slab(ctx, -21, -9, 42, 18, 3, C("#fbf6e8"));
        StrokeIn(ctx, Rgba(150, 120, 70, 0.6f), 1);
        Line(ctx, new(-17, -3), new(17, -3), Rgba(196, 60, 50, 0.7f), 1.2f);
        Line(ctx, new(-14, 3), new(10, 3), Rgba(40, 44, 52, 0.55f), 1.6f);
        Oval(ctx, new(-9, -14), 15, 7, G_CAP_SHINE, -0.5f);
    }

    void DrawPhone(VCanvas ctx)
    {
        // While the play is busy or the full demo runs, no pose is asked for and the wheel follows
        // the real theta.
        var demo = Busy || DemoRuns ? null : DemoNow();
        float wound = demo?.Hand.Turn ?? theta;
        ctx.Save();
        ctx.Translate(DialC.x, DialC.y);
        DrawDialBody(ctx);
        for (int digit = 0; digit < 10; digit++)
            DrawHole(ctx, Polar(HOLE_R, HoleAng(digit) + wound));
        // Places before next are already freed. They are still passed on, because a hole freed a
        // moment ago has its animation to finish.
        for (int place = 0; place < order.Length; place++)
            DrawStuck(ctx, order[place], HoleAng(order[place]) + wound, freed: place < next);
        DrawCap(ctx);
        DrawDialGuide(ctx, demo);
        DrawFingerStop(ctx, demo);
        ctx.Restore();
        if (demo is { } pose)
            ShowHand(ctx, pose.Hand);
    }

    /// <summary>Only a jammed dial shows which holes stick; on any, the red marker flies off a hole that is freed.</summary>
    void DrawStuck(VCanvas ctx, int digit, float angle, bool freed)
    {
        var hole = Polar(HOLE_R, angle);
        if (freed && freeT[digit] > 0)
        {
            // u runs from 0 to 1 as freeT falls. At a freeT of 0.35 it is 0.5: the ring has grown
            // to 22.5, the marker has flown from radius 56 to 79 and 10 degrees back, and both are
            // half faded.
            float u = 1 - freeT[digit] / FreeFor;
            Ring(ctx, hole, 16.5f + 12 * u, C("#fff3c4").WithAlpha(1 - u), 3);
            Disc(ctx, Polar(56 + 46 * u, angle - 20 * u), 4.2f, C("#d8352a").WithAlpha(1 - u));
        }
        // A Log board has stuck digits too, but stops here; WindHole gives them away by ticks and
        // shaking instead.
        if (freed || B.kind != Kind.Jam)
            return;
        Ring(ctx, hole, 12.5f, Rgba(70, 48, 26, 0.85f), 4.5f);
        // The offsets are added unrotated, so the dirt travels with its hole but doesn't turn with
        // the wheel.
        foreach ((var speck, float r) in Specks[digit])
            Disc(ctx, hole.Moved(speck.x, speck.y), r, Rgba(50, 34, 18, 0.75f));
        Disc(ctx, Polar(56, angle), 4.2f, C("#d8352a"));
        Disc(ctx, Polar(56, angle).Moved(-1.2f, -1.2f), 1.3f, Light(0.75f));
    }

    /// <summary>A ring on the hole that is held or should be, and a dotted way from it to the stop.</summary>
    void DrawDialGuide(VCanvas ctx, DialPose? demo)
    {
        bool invites = DialTeach && !reached && !Won && !Busy && demo == null && !DemoRuns;
        bool ringed = pdrag >= 0 || invites;
        // A held hole wins over the lesson's DemoDigit. Without a pose the turn counts as 0, which
        // points at that digit's hole at rest.
        float from = pdrag >= 0 ? HoleAng(pdrag) + theta : HoleAng(DemoDigit) + (demo?.Hand.Turn ?? 0);
        if (ringed)
            Ring(ctx, Polar(HOLE_R, from), 18, Light(0.95f), 3);
        // A hole at the stop has no way left to show. Leaving here also keeps from below 45, so
        // the arc to 49 runs forwards. Digit 1 at rest starts at -32 and gets 81 degrees of dots.
        if (from >= STOP || !(ringed || demo?.Hand.Press > 0))
            return;
        ctx.BeginPath();
        ctx.Arc(0, 0, 99, from * Radian, 49 * Radian);
        StrokeRound(ctx, Light(0.85f), 3, PathDots);
        Polygon(ctx, Light(0.95f), Polar(99, 57), Polar(92, 48), Polar(106, 48));
    }

    void DrawFingerStop(VCanvas ctx, DialPose? demo)
    {
        // These points are fixed and don't follow STOP. A hole wound to 45 degrees has its centre
        // about 20.4 from the tip, so its radius of 14.5 and the tip's 6.2 just meet; move them
        // together.
        Pt screw = Polar(106, 72), bend = Polar(94, 54), tip = Polar(62, 63);
        float hit = MathF.Max(demo?.Hit ?? 0, hitT / HitFor);
        // Within one pitch of the stop the hook glows fully: digit 3 has 131 degrees to go, so it
        // lights up from 104.
        bool near = pdrag >= 0 && HoleMax(pdrag) - theta <= HolePitch;
        // Otherwise it glows with a hit, or pulses while hookT runs, which ReleaseHole starts when
        // a hole is let go too early.
        float glow = near ? 1 : MathF.Max(hit, hookT > 0 ? 0.5f + 0.5f * MathF.Sin(14 * hookT) : 0);
        if (glow > 0)
            Hook(0, 0, Rgba(255, 200, 80, 0.55f * glow), 24);
        // Shadow first, then ever narrower and lighter strokes on top, which round the hook like a
        // metal rod. Another order would bury the highlights.
        Hook(2, 4, Shade(0.4f), 12);
        Hook(0, 0, C("#3f454c"), 11.5f);
        Hook(0, 0, C("#9aa3ad"), 8.5f);
        Hook(-1, -1.5f, C("#d9dee4"), 4.5f);
        Hook(-1, -1.5f, Light(0.9f), 1.6f);

        Disc(ctx, screw, 6.5f, C("#4c535b"));
        Disc(ctx, screw.Moved(-0.6f, -0.8f), 5, C("#c9ced4"));
        Line(ctx, screw.Moved(-3, -1.4f), screw.Moved(2.4f, 0.6f), C("#5d646c"), 1.4f);
        Disc(ctx, tip, 6.2f, C(hit > 0.3f ? "#ffffff" : tickT > 0 || demo?.Ticks == true ? "#fff2b0" : "#dfe3e8"));
        Ring(ctx, tip, 6.2f, C("#3f454c"), 1.5f);
        Disc(ctx, tip.Moved(-1.8f, -2.2f), 1.8f, Light(0.85f));

        if (hit > 0)
        {
            // A pose gives the strength of a hit but not its age, so its sparks stay at the middle
            // size. A real hit spreads: with hitT at half of HitFor, the ring's radius is 18.
            float age = hitT > 0 ? 1 - hitT / HitFor : 0.5f;
            var spark = Rgba(255, 236, 160, 0.9f * hit);
            Ring(ctx, tip, 10 + 16 * age, spark, 3);
            for (int ray = 0; ray < 360; ray += 45)
                Line(ctx, OnCircle(tip, 12 + 10 * age, ray), OnCircle(tip, 19 + 10 * age, ray), spark, 3);
        }
        if (DialTeach)
            DrawTag(ctx, L.Tr("móc chặn", "finger stop"), screw.x + 10, screw.y + 2);

        void Hook(float dx, float dy, Colour colour, float width)
        {
            ctx.BeginPath();
            ctx.MoveTo(screw.x + dx, screw.y + dy);
            ctx.QuadraticCurveTo(bend.x + dx, bend.y + dy, tip.x + dx, tip.y + dy);
            StrokeRound(ctx, colour, width);
        }
    }
}
