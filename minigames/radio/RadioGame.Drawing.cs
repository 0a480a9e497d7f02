/*
 * Paints the whole game from back to front and holds the instruments that show its state. Draw
 * lays down the board and traces, then dial, lamps and meter, then the bulb or speaker, the
 * controls, and at last the card and a hint hand. The flag volt swaps labels, numbers and some
 * parts, while both modes share the same band, layout and state. FX turns a position on the band
 * into an x, so scale, caught marks and needle line up only as long as they all go through it.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Radio;

// The picture's order, and the instruments that the player reads: dial, lamps and meter.
public sealed partial class RadioGame
{
    /// <summary>
    /// Ten bars take up 9 * 27 + 20 = 263 across, with 7 free between neighbours. DrawMeter centres
    /// that width and places the HOLD bracket by it.
    /// </summary>
    const int Bars = 10;
    const float BarPitch = 27;
    const float BarWidth = 20;

    static readonly Colour INK = Css.C("#14171b");
    static readonly Colour LAMP_ON = Css.C("#5fe07a");
    static readonly Colour LampOff = Css.C("#34423a");
    static readonly Colour Yellow = Css.C("#ffd84a");
    static readonly Colour Orange = Css.C("#ff8a3d");
    static readonly Colour Red = Css.C("#c0392b");
    static readonly Colour DialInk = Css.C("#5a3d1c");
    static readonly Colour DialRim = Css.C("#6b4a22");
    static readonly Colour Socket = Css.C("#2a2e34");

    static readonly Gradient DialWood = new Gradient().Stop(0, "#3b2a1a").Stop(1, "#1d140c");
    static readonly Gradient DialFace = new Gradient().Stop(0, "#fff3d6").Stop(1, "#efd6a2");
    static readonly Gradient DialGlass = new Gradient().Stop(0, "rgba(255,255,255,0.28)").Stop(1, "rgba(255,255,255,0)");
    static readonly Gradient MeterCase = new Gradient().Stop(0, "#23272c").Stop(1, "#121417");

    // Spread evenly from one end of the band to the other.
    static readonly string[] MegahertzNumbers = ["88", "92", "96", "100", "104", "108"];
    /// <summary>
    /// Stretched over the same band as the megahertz, so the needle needs no conversion: seven
    /// numbers make six gaps of 2 volts.
    /// </summary>
    static readonly string[] VoltNumbers = ["0", "2", "4", "6", "8", "10", "12"];

    public override void Draw(VCanvas ctx, float t)
    {
        ctx.Save();
        Board.DrawPCB(ctx, Panel, volt ? "PSU-ADJ" : "RADIO-FM");
        DrawTraces(ctx, t);
        DrawDial(ctx);
        DrawLamps(ctx, t);
        DrawMeter(ctx, t);
        if (volt)
            DrawLampBulb(ctx, t);
        else
            DrawSpeaker(ctx, t);
        // Comes before the knob, so that the knob covers the guide wherever they overlap.
        DrawTurningGuide(ctx);
        if (hasAnt)
            DrawAntenna(ctx);
        DrawKnob(ctx);

        if (card.Alpha > 0 && InPlay)
            DrawCard(ctx);
        // At most one hand shows, and ShowHand goes before AntHandNow.
        if (ShowHand)
            DrawTutor(ctx);
        else if (AntHandNow)
            DrawAntHand();
        ctx.Restore();
    }

    /// <summary>
    /// The first trace runs from the dial down the panel's left side to the knob and is live while
    /// dragging; the second joins the meter to the speaker's place and follows Clarity.
    /// </summary>
    void DrawTraces(VCanvas ctx, float t)
    {
        var d = DialB;
        float side = Panel.x + 14;
        ReadOnlySpan<Pt> toKnob =
        [
            new(d.x + 10, d.Bottom - 2), new(d.x + 10, d.Bottom + 6), new(side, d.Bottom + 18),
            new(side, KnobC.y), new(KnobC.x - 58, KnobC.y),
        ];
        Board.Trace(ctx, toKnob, 3, Board.Copper, dragging ? 1 : 0, t);
        Board.Trace(ctx, [new(SpkX, MeterB.Bottom), new(SpkX, SpkY - 52)], 3, Board.Copper, Clarity, t);
        // Puts the dash offset back to 0 after the traces, so that dashes drawn later start at
        // their own beginning.
        ctx.LineDashOffset = 0;
    }

    void DrawDial(VCanvas ctx)
    {
        var d = DialB;
        var face = d.Grown(-7);
        DrawCase(ctx, d, DialWood, Css.C("#0d0906"));
        Slab(ctx, face, 9, DialFace.Along(0, face.y, 0, face.Bottom));
        StrokeIn(ctx, DialRim, 1.5f);
        Label(ctx, volt ? "DC" : "FM", d.x + 15, d.y + 21, 11, Red, TextAlign.Left);
        Label(ctx, volt ? "V" : "MHz", d.Right - 15, d.y + 21, 11, DialRim, TextAlign.Right);
        DrawScale(ctx);
        DrawCaughtMarks(ctx);
        DrawNeedle(ctx);

        // The sheen comes after scale, marks and needle, so that they seem to lie behind glass.
        var glass = new Box(d.x + 10, d.y + 10, d.w - 20, 0.42f * face.h);
        Slab(ctx, glass, 7, DialGlass.Along(0, face.y, 0, face.Centre.y));
        // The rest is the outline for dragging only; whatever should show at other times has to go
        // above this return.
        if (!dragging)
            return;
        ctx.RoundRect(d.x - 3, d.y - 3, d.w + 6, d.h + 6, 16);
        StrokeIn(ctx, Yellow.WithAlpha(0.75f), 2);
    }

    void DrawScale(VCanvas ctx)
    {
        string[] numbers = volt ? VoltNumbers : MegahertzNumbers;
        ctx.Font = new FontSpec(FontFace.Mono, 700, 12);
        ctx.TextAlign = TextAlign.Center;
        ctx.FillStyle = DialInk;
        for (int i = 0; i < numbers.Length; i++)
            ctx.FillText(numbers[i], FX(BAND_LO + Band * i / (numbers.Length - 1)), DialB.y + 36);

        // Eight ticks from one number to the next, so that each number stands over a long one.
        int ticks = 8 * (numbers.Length - 1);
        float top = DialB.y + 42;
        // Every eighth tick is long, the other even ones are medium and the odd ones short. A tick
        // is thus worth 4 / 8 = 0.5 MHz or 2 / 8 = 0.25 V, with 41 ticks for radio and 49 for
        // volts. Half the width is taken off x to centre each on its value.
        for (int i = 0; i <= ticks; i++)
        {
            (float length, float width) = i % 8 == 0 ? (15, 2) : i % 2 == 0 ? (10, 1.3f) : (6, 1);
            ctx.FillRect(FX(BAND_LO + Band * i / ticks) - width / 2, top, width, length);
        }
        ctx.FillRect(FX(BAND_LO), top - 0.6f, FX(BAND_HI) - FX(BAND_LO), 1.2f);
    }

    void DrawCaughtMarks(VCanvas ctx)
    {
        for (int i = 0; i < n; i++)
        {
            if (!caught[i])
                continue;
            float x = FX(src[i].f);
            float y = DialB.y + 62;
            // A fresh catch swells the mark: pop at 1 makes it 1.6 times as large, and at 0 it has
            // its normal size. The tip stays at y - 1, so it grows downwards from the scale.
            float s = 1 + 0.6f * pop[i];
            Polygon(ctx, Css.C("#2e8f45"), new Pt(x, y - 1), new Pt(x - 6 * s, y + 10 * s), new Pt(x + 6 * s, y + 10 * s));
            Disc(ctx, new Pt(x, y + 6.5f * s), 2.2f * s, LAMP_ON);
        }
    }

    void DrawNeedle(VCanvas ctx)
    {
        var d = DialB;
        float x = FX(ptr);
        // The glow strengthens with the hold, from 0.2 at its start to 0.5 at holdT 1; the cap
        // keeps it there beyond that.
        if (Holding)
            Slab(ctx, new Box(x - 7, d.y + 9, 14, d.h - 18), 7, LAMP_ON.WithAlpha(0.2f + 0.3f * MathF.Min(holdT, 1)));
        var needle = Css.C("#d8342a");
        Bar(ctx, x - 0.5f, d.y + 12, 3.5f, d.h - 22, Shade(0.25f));
        Bar(ctx, x - 1.5f, d.y + 10, 3, d.h - 20, needle);
        Polygon(ctx, needle, new Pt(x - 6, d.y + 8), new Pt(x + 6, d.y + 8), new Pt(x, d.y + 16));
    }

    void DrawLamps(VCanvas ctx, float t)
    {
        string label = volt ? L.T("Mini.Radio/CIRCUITS", "CIRCUITS") : L.T("Mini.Radio/Stations", "STATIONS");
        Label(ctx, label, FirstLampX - 18, LampY + 3.5f, 10, Board.Silk, TextAlign.Right);
        // The absolute sine swings between 0 and 1, so the lamp goes from 25 to 80 percent of the
        // way to fully lit and never looks quite off or caught.
        var pulsing = Colour.Lerp(LampOff, LAMP_ON, 0.25f + 0.55f * MathF.Abs(MathF.Sin(9 * t)));
        for (int i = 0; i < n; i++)
        {
            var at = new Pt(FirstLampX + LampPitch * i, LampY);
            if (caught[i])
                Disc(ctx, at, 13 + 9 * pop[i], LAMP_ON.WithAlpha(0.28f + 0.3f * pop[i]));
            Disc(ctx, at, 10, Socket);
            Ring(ctx, at, 10, INK, 1.5f);
            // Caught wins over holding, so a lamp that is already lit does not pulse. Lamp i
            // stands for the same source as caught mark i.
            Disc(ctx, at, 6.5f, caught[i] ? LAMP_ON : Holding && holdSrc == i ? pulsing : LampOff);
            Disc(ctx, new Pt(at.x - 2, at.y - 2), 1.8f, Light(0.55f));
        }
    }

    void DrawMeter(VCanvas ctx, float t)
    {
        var m = MeterB;
        DrawCase(ctx, m, MeterCase, Css.C("#07080a"));
        string label = volt ? L.T("Mini.Radio/MATCH", "MATCH") : L.T("Mini.Radio/SIGNAL", "SIGNAL");
        Label(ctx, label, m.x + 14, m.y + 20, 11, Board.Ink.WithAlpha(0.7f), TextAlign.Left);

        // A win fills the meter whatever the signal shown.
        float level = Won ? 1 : shown;
        float left = m.Centre.x - ((Bars - 1) * BarPitch + BarWidth) / 2;
        float foot = m.Bottom - 14;
        for (int i = 0; i < Bars; i++)
        {
            float height = 16 + 4 * i;
            var bar = new Box(left + BarPitch * i, foot - height, BarWidth, height);
            // A bar lights once the level reaches the middle of its tenth: bar 0 at 0.05, bar 9 at
            // 0.95. A level of 0.6 lights the first six, the sixth at 0.55. The same number picks
            // the bar's colour.
            float litFrom = (i + 0.5f) / Bars;
            var colour = litFrom >= GREEN ? LAMP_ON : litFrom > Audible ? Yellow : Orange;
            if (level < litFrom)
            {
                Slab(ctx, bar, 3, colour.Scaled(0.24f));
                continue;
            }
            // Only lit green bars pulse, and only during a hold, between 0.3 and 0.5; the others
            // glow at a steady 0.22.
            float glow = litFrom >= GREEN && Holding ? 0.3f + 0.2f * MathF.Abs(MathF.Sin(8 * t)) : 0.22f;
            Slab(ctx, bar.Grown(3), 5, colour.WithAlpha(glow));
            Slab(ctx, bar, 3, colour);
            Bar(ctx, bar.x + 3, bar.y + 2, 3, height - 4, Light(0.35f));
        }
        // The bracket reaches 2 beyond bars 7 to 9, which run from 7 * 27 = 189 to 263, and its
        // line lies 9 above the tallest bar of 52. These offsets are fixed: a change to Bars,
        // BarPitch, the heights or GREEN needs new ones.
        DrawHoldBracket(ctx, left + 187, left + 265, foot - 61);
    }

    /// <summary>Spans the green bars, and fills while a hold runs.</summary>
    void DrawHoldBracket(VCanvas ctx, float left, float right, float y)
    {
        ctx.LineCap = LineCap.Round;
        Polyline(ctx, [new(left, y + 5), new(left, y), new(right, y), new(right, y + 5)]);
        StrokeIn(ctx, LAMP_ON.WithAlpha(0.55f), 1.5f);
        if (Holding)
        {
            Polyline(ctx, [new(left, y), new(Maths.Lerp(left, right, holdT), y)]);
            StrokeIn(ctx, LAMP_ON, 4);
        }
        Label(ctx, L.T("Mini.Radio/HOLD", "HOLD"), (left + right) / 2, y - 5, 10, LAMP_ON.WithAlpha(Holding ? 1 : 0.75f));
    }

    static void DrawCase(VCanvas ctx, Box box, Gradient body, Colour edge)
    {
        Slab(ctx, box with { x = box.x + 2, y = box.y + 4 }, 14, Shade(0.35f));
        Slab(ctx, box, 14, body.Along(0, box.y, 0, box.Bottom));
        // Strokes the outline that the Slab just above left as the current path, so nothing may be
        // drawn between the two.
        StrokeIn(ctx, edge, 2);
    }

    /// <summary>Print on the panel, with y at its baseline.</summary>
    static void Label(VCanvas ctx, string text, float x, float y, float size, Colour colour, TextAlign align = TextAlign.Center)
    {
        ctx.Font = new FontSpec(FontFace.SysUI, 800, size);
        ctx.FillStyle = colour;
        ctx.TextAlign = align;
        ctx.FillText(text, x, y);
    }
}
