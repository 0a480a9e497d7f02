/*
 * Paints the cord, the device at its lower end, the aim of the steering, and the plug with its
 * count of cord left. Everything is read from the run in Seen, and none of it is changed. At and
 * Sy turn places on the board into canvas places, where a greater s lies higher. DrawWire lays its
 * strokes along paths from WirePath, which follows the recorded places of the plug; DrawDevice
 * picks the motor, speaker or lamp by the level's Part.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.PullCord;

// The cord, its plug, and the device at its other end.
public sealed partial class PullCordGame
{
    static readonly float[] CurrentDashes = [4, 12];

    static readonly Gradient FrontGlow = new Gradient()
        .Stop(0, "rgba(255,255,230,1)").Stop(0.35f, "rgba(255,211,106,0.8)").Stop(1, "rgba(255,211,106,0)");

    readonly KeptText<int> leftText = new(mm => L.Tr("còn {[p0]} mm", "{[p0]} mm left", mm));

    /// <summary>Begins the path of the cord that can be seen, from an s up to the plug's body.</summary>
    void WirePath(VCanvas ctx, double from, float dx = 0, float dy = 0)
    {
        double end = Seen.HeadS - 12, upTo = Math.Min(TopS + 30, end);
        ctx.BeginPath();
        // Starts one record early, so that the first stretch comes in from outside the view
        // instead of beginning within it.
        for (int i = Math.Max(0, Seen.HistIndex(Math.Max(from, BottomS - 20)) - 1); i < Seen.Hist.Count && Seen.Hist[i].S <= upTo; i++)
            ctx.LineTo((float)Seen.Hist[i].X + dx, Sy(Seen.Hist[i].S) + dy);
        // The records stop short of the end, so the last point is added by hand, but only when the
        // end is in view. The exact comparison holds because upTo is then a copy of end.
        if (upTo == end)
            ctx.LineTo((float)Seen.HeadX + dx, Sy(end) + dy);
    }

    void DrawWire(VCanvas ctx)
    {
        WirePath(ctx, Level.DEV_S, 2, 4);
        StrokeIn(ctx, Shade(0.32f), 8);
        WirePath(ctx, Level.DEV_S);
        StrokeIn(ctx, DARK, 9);
        // Strokes the same path again, narrower, which leaves a dark edge of 1.75 on both sides.
        StrokeIn(ctx, Seen.Why == Why.Wire ? Css.C("#ff5a3a") : WIRE, 5.5f);
        WirePath(ctx, Level.DEV_S, -1, -1);
        StrokeIn(ctx, Css.C("#ffc48a").WithAlpha(0.8f), 1.6f);
        if (Seen.Phase is not (Phase.Flow or Phase.Done))
            return;

        // The pulse runs from the plug down to the device, so the lit stretch between PulseS and
        // the plug grows as PulseS falls.
        WirePath(ctx, Seen.PulseS);
        StrokeIn(ctx, Css.C("rgba(255,241,184,0.95)"), 3);
        // The path begins at the pulse, and a growing offset shifts dashes towards a path's start,
        // so they run down to the device.
        ctx.LineDashOffset = 70 * (float)Seen.T;
        StrokeIn(ctx, Colour.White, 2, CurrentDashes);
        var front = At(Seen.XAt(Seen.PulseS), Seen.PulseS);
        if (Seen.Phase == Phase.Flow)
            Disc(ctx, front, 26, FrontGlow.Between(front.x, front.y, 1, front.x, front.y, 26));
    }

    void DrawDevice(VCanvas ctx)
    {
        var at = At(Level.TCX, Level.DEV_S);
        if (at.y > H + 70)
            return;
        (bool works, float time) = (Seen.Lit > 0.5, (float)Seen.T);
        // The glow comes in gradually from 0.02, while the device itself starts at once when Lit
        // passes 0.5.
        if (Seen.Lit > 0.02)
            Glow(ctx, at, 10, 110, 0.55f * (float)Seen.Lit);
        Disc(ctx, at.Moved(3, 5), 28, Shade(0.35f));
        if (Seen.Lv.Part == Level.Device.Motor)
            DrawMotor(ctx, at, works ? 14 * time : 0.4f);
        else if (Seen.Lv.Part == Level.Device.Speaker)
            DrawSpeaker(ctx, at, works, time);
        else
            DrawLamp(ctx, at, works);
        // Before, only the port bears the name, so that nobody looks for it here.
        if (works)
            Silk(ctx, Seen.Lv.Label, at.Moved(36, 20), 9, Board.Ink, TextAlign.Left);
    }

    static void DrawMotor(VCanvas ctx, Pt at, float turn)
    {
        Disc(ctx, at, 27, Css.C("#b9c2cc"));
        StrokeIn(ctx, DARK, 2.5f);
        Disc(ctx, at, 20, Css.C("#8d97a3"));
        // With the origin moved to the centre, the bar turns about its own middle; Restore keeps
        // the turn from the hub and the letter.
        ctx.Save();
        ctx.Translate(at.x, at.y);
        ctx.Rotate(turn);
        Slab(ctx, -14, -3, 28, 6, 0, Css.C("#5b6470"));
        ctx.Restore();
        Disc(ctx, at, 6, Board.GoldLo);
        Disc(ctx, at, 3, Board.Solder);
        Silk(ctx, "M", at.Moved(-18, -18), 9, DARK);
    }

    static void DrawSpeaker(VCanvas ctx, Pt at, bool works, float time)
    {
        float swell = works ? 1 + 0.06f * MathF.Sin(30 * time) : 1;
        Disc(ctx, at, 27, Css.C("#2b2f36"));
        StrokeIn(ctx, DARK, 2.5f);
        Ring(ctx, at, 21 * swell, Css.C("#5b6470"), 1.5f);
        Ring(ctx, at, 15 * swell, Css.C("#5b6470"), 1.5f);
        Disc(ctx, at, 8 * swell, Css.C("#4a4f58"));
        // Two bows in each of two directions, at radii 34 and 42. Both move out by 8 and start
        // over, so the inner one ends where the outer one began and the jump doesn't show. At time
        // 0.1 the radii are 37 and 45.
        for (int wave = 0; works && wave < 4; wave++)
            Bow(ctx, at, 34 + wave / 2 * 8 + 30 * time % 8, wave % 2 - 0.19f, wave % 2 + 0.19f, Board.Glow.WithAlpha(0.7f), 2);
    }

    static void DrawLamp(VCanvas ctx, Pt at, bool works)
    {
        Disc(ctx, at.Moved(0, -4), 20, Css.C(works ? "#ffe27a" : "#e3e8ef"));
        StrokeIn(ctx, DARK, 2.5f);
        Polyline(ctx, at.Moved(-6, 6), at.Moved(-6, -4), at.Moved(0, -10), at.Moved(6, -4), at.Moved(6, 6));
        StrokeIn(ctx, Css.C(works ? "#e0a800" : "#aeb8c8"), 2);
        Slab(ctx, at.x - 11, at.y + 14, 22, 12, 3, Css.C("#8d97a3"));
        StrokeIn(ctx, DARK, 2);
    }

    /// <summary>
    /// Where the steering leads, and how soon the plug can be there. The finger is faster than the plug, and who sees no answer at once
    /// drags too far.
    /// </summary>
    void DrawAim(VCanvas ctx)
    {
        float aside = (float)(Math.Clamp(Seen.TargetX, Level.Leftmost, Level.Rightmost) - Seen.HeadX);
        if (Seen.Phase != Phase.Run || MathF.Abs(aside) < 6)
            return;
        // The mark lies as far ahead as the plug must travel at its steepest slant to get that far
        // aside.
        Pt from = At(Seen.HeadX, Seen.HeadS + 14), to = from.Moved(aside, -MathF.Abs(aside) / (float)RunState.Steepest);
        // Fades in with the distance, from nothing at 6 to full at 26, so the mark doesn't pop up;
        // 16 gives a half.
        ctx.GlobalAlpha = MathF.Min(1, (MathF.Abs(aside) - 6) / 20);
        Line(ctx, from, to, Board.Glow.WithAlpha(0.7f), 3);
        Ring(ctx, to, 9, Board.Glow, 3);
        ctx.GlobalAlpha = 1;
    }

    void DrawPlugNow(VCanvas ctx)
    {
        var at = At(Seen.HeadX, Seen.HeadS);
        ctx.Save();
        ctx.Translate(at.x, at.y);
        // Leans along the last 14 of the way: a shift of 7 over that stretch gives about 0.46
        // radians, and 0.9 is the most.
        if (Seen.Phase is Phase.Run or Phase.Fail)
            ctx.Rotate((float)Math.Clamp(Math.Atan2(Seen.HeadX - Seen.XAt(Seen.HeadS - 14), 14), -0.9, 0.9));
        // Flickers by changing strength 14 times a second after a failure, except when the cord
        // merely ran out.
        if (Seen.Why is not (Why.None or Why.Wire))
            ctx.GlobalAlpha = (int)(14 * Seen.T) % 2 == 1 ? 0.45f : 0.9f;
        DrawPlug(ctx, inserted: Seen.Phase is Phase.Flow or Phase.Done);
        // Also ends the lean and the flicker, so the label below stays upright and solid.
        ctx.Restore();
        // At the frame it would lie over the port's name.
        if (Seen is not { Phase: Phase.Run, Remaining: < 40, DistLeft: > 6 })
            return;

        // Rounded up, so 0 shows only when nothing is left.
        string text = leftText.For((int)Math.Ceiling(Seen.Remaining));
        // Warns 3 mm early: with 20 left and 18 to go, the label is already red.
        bool tooShort = Seen.Remaining < Seen.DistLeft + 3;
        ctx.Font = new FontSpec(FontFace.SysUI, 800, 15);
        float width = ctx.MeasureText(text) + 18;
        Slab(ctx, at.x - width / 2, at.y - 52, width, 24, 12, tooShort ? RED : Colour.White);
        Polyline(ctx, at.Moved(-5, -29), at.Moved(5, -29), at.Moved(0, -24));
        ctx.FillPath(tooShort ? RED : Colour.White);
        Txt(ctx, text, at.x, at.y - 39, 15, 800, tooShort ? Colour.White : DARK);
    }

    static void DrawPlug(VCanvas ctx, bool inserted)
    {
        Slab(ctx, -10, -6, 24, 20, 4, Shade(0.3f));
        // Gives two prongs, at -6.5 and 3.5, and none once the plug is in.
        for (float x = -6.5f; !inserted && x < 4; x += 10)
            Slab(ctx, x, -15, 3, 6, 0, Board.Gold);
        Slab(ctx, -4, 8, 8, 8, 0, DARK);
        Slab(ctx, -12, -10, 24, 19, 3, PLUG);
        Slab(ctx, -12, -10, 24, 4, 0, Css.C("#d9d9d2"));
        Slab(ctx, -4, 1, 8, 5, 1, Css.C("#c9ced8"));
        Slab(ctx, -9, 4, 4, 5, 0, WIRE);
        Slab(ctx, 5, 4, 4, 5, 0, WIRE);
        // The slabs have replaced the body's path, so it is traced again for an edge over all of
        // them.
        ctx.RoundRect(-12, -10, 24, 19, 3);
        StrokeIn(ctx, DARK, 2);
    }
}
