/*
 * Draws the paper props that tell the player what the job asks and how far it has come. Each Draw
 * method lays one sheet in its box and fills it from the board B and from live fields such as
 * step, typed, turns and Won, without advancing the play. The lock, phone and log tickets share
 * BeginTicket, which leaves a saved canvas state open for the method that called it to close.
 * Printed sets type that is fitted to the room it is given.
 */
using static Velmora.MiniGames.Css;
using static Velmora.MiniGames.Manifold.LockPen;
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Manifold;

// The papers: the door lock's ticket, the phone's test call and call log, the safe's card and the job strip.
public sealed partial class ManifoldGame
{
    /// <summary>Names the job on a strip of paper under the door.</summary>
    public static bool ShowJobStrip;

    /// <summary>
    /// STEPS_VI and STEPS_EN are paired by index, and DrawLockTicket compares step with the same
    /// index. Add or move a line in both, since stepTexts takes its length from STEPS_EN but reads
    /// the two.
    /// </summary>
    static readonly string[] STEPS_VI = ["Nhập mã chủ", "Nhập mã mới", "Nhập lại mã mới"];
    static readonly string[] STEPS_EN = ["Admin code", "New code", "New code again"];

    static readonly Colour INK = C("#1f3a7a"), Stamp = C("#a33a2c"), Pencil = C("#555555"), Ticked = C("#2f9a50"), Amber = C("#c98a12");

    readonly KeptText<int> stuckText = new(stuck => L.Tr("kẹt {[p0]} số", "{[p0]} stuck", stuck));
    readonly KeptText<int>[] stepTexts = [.. STEPS_EN.Select(_ => new KeptText<int>(i => $"{i + 1}. {L.Tr(STEPS_VI[i], STEPS_EN[i])}"))];

    static string Ticket => L.Tr("PHIẾU SỬA", "REPAIR TICKET");

    static void Printed(VCanvas ctx, string text, float x, float y, float size, int weight, Colour colour, float room) =>
        Txt(ctx, text, x, y, Fitted(ctx, text, new(FontFace.SysUI, weight, size), room), weight, colour, TextAlign.Left);

    /// <summary>Saves the state and lays a repair ticket with its header.</summary>
    static void BeginTicket(VCanvas ctx, Box box, float radians, float margin, float headerY)
    {
        // This Save is not matched here: the caller writes on the sheet first and restores
        // afterwards, or the state would leak into whatever is drawn next.
        ctx.Save();
        PaperAt(ctx, box, radians, "#fbfaf6");
        Printed(ctx, Ticket, box.x + margin, box.y + headerY, 9, 800, Stamp, box.w - 2 * margin);
    }

    void DrawLockTicket(VCanvas ctx)
    {
        (float x, float y, float w, _) = TicketBox;
        // The code starts further right in English. The label runs from x + 10 with a room of
        // codeAt - 14, so in either language it has to end 4 short of the code.
        float codeAt = L.Vi ? 64 : 70;
        BeginTicket(ctx, TicketBox, -0.015f, 10, 13);
        Hand(ctx, L.Tr("Mã mới:", "New code:"), x + 10, y + 32, 15, Pencil, room: codeAt - 14);
        Hand(ctx, codeText, x + codeAt, y + 32, 22, INK, room: w - codeAt - 6);
        for (int i = 0; i < LockSteps; i++)
        {
            float row = y + 54 + 16 * i;
            // With step at 1, row 0 is ticked, row 1 is amber with the pointer and row 2 is grey.
            // After a win no row counts as current.
            bool done = i < step, current = i == step && !Won;
            ctx.BeginPath();
            ctx.Rect(x + 11, row - 5, 10, 10);
            StrokeIn(ctx, done ? Ticked : current ? Amber : C("#9a9a9a"), 1.5f);
            if (done)
                CheckMark(ctx, x + 16, row, 11, Ticked);
            else if (current)
                Pointer(ctx, x + 5, row, 8, Amber, down: false);
            var ink = done ? Ticked : C(current ? "#2b2b2b" : "#8a8a8a");
            Printed(ctx, stepTexts[i].For(i), x + 27, row + 0.5f, 12, current ? 800 : 600, ink, w - 33);
        }
        ctx.Restore();
    }

    void DrawPhoneCard(VCanvas ctx)
    {
        (float x, float y, float w, _) = CardBox;
        float pitch = (w - 12) / count;
        BeginTicket(ctx, CardBox, 0.022f, 9, 14);
        Hand(ctx, L.Tr("Gọi thử:", "Test call:"), x + 9, y + 34, 15, Pencil, room: w - 14);
        // A digit's cell is pitch wide and cell 0 starts at x + 6. The bar starts 3 inside the
        // cell and is 6 narrower, so it lies centred under the digit to dial next.
        if (typed.Count < count && !Won)
            Bar(ctx, x + 9 + pitch * typed.Count, y + 82, pitch - 6, 3.5f, C("#e8a91c"));
        for (int i = 0; i < count; i++)
        {
            // The count check keeps typed[i] from being read past what has been dialled. A win
            // turns the whole number green, whatever typed holds by then.
            bool agrees = Won || (i < typed.Count && typed[i] == B.code[i]);
            Hand(ctx, Plain[B.code[i]], x + 6 + pitch * (i + 0.5f), y + 66, 28, agrees ? Ticked : INK, TextAlign.Center);
        }
        ctx.Restore();
    }

    void DrawLogCard(VCanvas ctx)
    {
        (float x, float y, float w, _) = LogBox;
        BeginTicket(ctx, LogBox, 0.018f, 8, 13);
        Hand(ctx, L.Tr("Khách gọi thử:", "Customer tried:"), x + 8, y + 31, 14, Pencil, room: w - 13);
        float size = 22;
        // The calls share one size: each fit starts from what the last one left. From x + 8, a
        // room of w - 31 ends the text 11 before the centre of the mark.
        foreach (string call in callTexts)
            size = Fitted(ctx, call, new(FontFace.Hand, 400, size), w - 31);
        for (int i = 0; i < callTexts.Length; i++)
        {
            float row = y + 56 + LogPitch * i;
            Hand(ctx, callTexts[i], x + 8, row, size, INK);
            if (B.lines[i].Through)
                CheckMark(ctx, x + w - 12, row + 1, 16, Ticked);
            else
                CrossMark(ctx, x + w - 12, row + 1, 15, C("#d33a2c"));
        }

        // The stuck count sits 2 above where one more call would be written, so it and the legend
        // move down by LogPitch for each call.
        float below = y + 54 + LogPitch * callTexts.Length, legend = below + 19;
        var grey = C("#777777");
        Hand(ctx, stuckText.For(B.stuck), x + 8, below, 17, Stamp, room: w - 14);
        CheckMark(ctx, x + 12, legend, 9, grey);
        Printed(ctx, L.Tr("được", "ok"), x + 19, legend, 9, 700, grey, 25);
        CrossMark(ctx, x + 50, legend, 8, grey);
        Printed(ctx, L.Tr("không", "failed"), x + 56, legend, 9, 700, grey, w - 60);
        ctx.Restore();
    }

    void DrawSafeCard(VCanvas ctx)
    {
        (float x, float y, float w, _) = CardBox;
        ctx.Save();
        PaperAt(ctx, CardBox, 0.025f, "#f7f4ec");
        Hand(ctx, L.Tr("Mã két", "Safe code"), x + 10, y + 16, 15, C("#5b5b5b"), room: w - 16);
        for (int k = 0; k < SafeNumbers; k++)
        {
            float row = y + 39 + 24 * k;
            bool done = k < turns.Count || Won;
            // EndTurn sets setT[k] to 0.6 when it registers number k, which draws it at size 30;
            // at 0 it is back to 25.
            Hand(ctx, Plain[B.code[k]], x + 30, row, 25 + 5 * setT[k] / 0.6f, done ? Ticked : INK, TextAlign.Center);
            TurnArrow(ctx, x + 55, row + 1, 5.5f, WayTo(k), done ? Ticked : C("#7a7a7a"));
            if (done)
                CheckMark(ctx, x + 77, row + 1, 15, Ticked);
        }
        ctx.Restore();
    }

    void DrawJob(VCanvas ctx, Box door)
    {
        string job = Tr(B.job);
        float tab = ctx.Fonts.Measure(Ticket, new(FontFace.SysUI, 800, 9)) + 14;
        // The label has 7 on either side within the tab. The 26 is 10 before the job's text and 16
        // after it.
        float width = tab + ctx.Fonts.Measure(job, new(FontFace.Hand, 400, 18)) + 26;
        var strip = new Box(door.Centre.x - width / 2, MathF.Min(door.Bottom + 18, 650), width, 30);
        ctx.Save();
        TurnAbout(ctx, strip.Centre, -0.02f);
        BeginCast(ctx, 0.45f, 6, 0, 3);
        Bar(ctx, strip.x, strip.y, strip.w, strip.h, C("#fbf7ea"));
        // Closes only what BeginCast opened: the tab and the text get no shadow, but keep the tilt
        // until the last Restore.
        ctx.Restore();
        Bar(ctx, strip.x, strip.y, tab, strip.h, C("#b8402f"));
        // Five dashes, at 3, 8, 13, 18 and 23, divide tab and text; the last ends at 25.5, inside
        // the strip's height of 30.
        for (int down = 3; down < 28; down += 5)
            Bar(ctx, strip.x + tab, strip.y + down, 1.5f, 2.5f, Shade(0.25f));
        Txt(ctx, Ticket, strip.x + 7, strip.Centre.y + 0.5f, 9, 800, Colour.White, TextAlign.Left);
        Hand(ctx, job, strip.x + tab + 10, strip.Centre.y + 1, 18, C("#2b2b2b"));
        ctx.Restore();
    }
}
