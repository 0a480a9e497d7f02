/*
 * Draws the keys, the display and the battery lid from the state that the play and Tick keep, and
 * changes none of it. Colours, shakes, sinking and pops come from timers that run down to zero, so
 * each effect fades out by itself. DrawDisplay shows either the safe's numbers through DrawTurn or
 * the typed digits through DrawEntry, then adds the lock's label and the waiting time. Within each
 * method things are painted from back to front, so the order of the calls decides what covers
 * what.
 */
using static Engine.Maths;
using static Velmora.MiniGames.Css;
using static Velmora.MiniGames.Manifold.LockPen;
using static Velmora.MiniGames.Pen;
using static Velmora.MiniGames.Scratch;

namespace Velmora.MiniGames.Manifold;

// The keys, the display and the door lock's battery lid.
public sealed partial class ManifoldGame
{
    static readonly Colour Green = C("#8dffa8"), PaleGreen = C("#eaffef"), Red = C("#ff6b5e");

    readonly KeptText<int> waitText = new(seconds => L.Tr("chờ {[p0]}", "wait {[p0]}", seconds));

    static string AdminLabel => L.Tr("MÃ CHỦ", "ADMIN");

    static Colour Lightened(Colour colour, float share) => Colour.Lerp(colour, Colour.White, share);

    static void Digits(VCanvas ctx, string text, float x, float y, Colour colour, float size = 19) =>
        Txt(ctx, text, x, y, size, 800, colour, face: FontFace.Mono);

    void DrawKeys(VCanvas ctx)
    {
        // The recesses are all painted before the first key, so a key on its way to another slot
        // passes over them.
        for (int s = 0; s < slots.Count; s++)
            Recess(ctx, new Box(SlotPos(s).x, SlotPos(s).y, KW, KH).Grown(3), 13, "#14181c", 9);
        for (int k = 0; k < keys.Length; k++)
            DrawKey(ctx, k, at[k].x, at[k].y);
    }

    void DrawKey(VCanvas ctx, int k, float x, float y)
    {
        // Wrong wins over done: a finished key that is pressed wrongly still turns red while
        // wrongT runs.
        bool wrong = wrongT > 0 && k == wrongAt;
        (var cap, var side, var ink) =
            wrong ? (C("#e5574b"), C("#a8322a"), Colour.White)
            : Done(k) ? (C("#6fdb8d"), C("#2f9a50"), C("#155a2c"))
            : (C("#e3e7eb"), C("#9aa3ac"), C("#2b3138"));
        if (k == backKey)
            cap = Colour.Lerp(cap, C("#ffb347"), backT / 0.6f);
        // The swing is as wide as the time left, so it dies down and ends exactly at the key's own
        // x.
        if (wrong)
            x += 10 * wrongT * MathF.Sin(70 * wrongT);

        // Fully pressed, the key sinks by 5. Its body loses at the top what it moves down, so the
        // bottom edge stays at y + KH.
        float sunk = 5 * Clamp01(pressT[k] / PRESS);
        var body = new Box(x, y + sunk, KW, KH - sunk);
        var sides = Across(body).Stop(0, Lightened(side, 0.22f)).Stop(0.45f, side).Stop(1, side.Scaled(0.68f));
        Raised(ctx, body, 10, sides, 8 - sunk, 5 - 0.8f * sunk, 0.6f);
        Slab(ctx, body, 10, Linear(0, body.Bottom, 0, body.Bottom - 13).Fading(Shade(0.32f)));

        // The cap keeps its height and moves down with the body: the side seen below it shrinks
        // from 11 to 6 at full press.
        var top = new Box(x + 4, body.y + 2, KW - 8, KH - 13);
        var face = Downwards(top).Stop(0, Lightened(cap, 0.5f)).Stop(0.22f, cap).Stop(0.7f, cap.Scaled(0.93f));
        // The cast lasts until Restore, so the cap has it and the later layers don't.
        BeginCast(ctx, 0.25f, 3, 0, 1.5f);
        Slab(ctx, top, 8, face.Stop(1, Lightened(cap, 0.18f)));
        ctx.Restore();
        var dish = top.Centre.Moved(0, 0.05f * top.h);
        Slab(ctx, top, 8, Radial(dish, 2, dish, 0.55f * top.w).Fading(Shade(0.07f)));
        Bar(ctx, x + 12, top.y + 1, KW - 24, 1.3f, Light(0.6f));

        ctx.Font = new(FontFace.Sans, 900, KW < 60 ? 22 : 27);
        (ctx.TextAlign, ctx.TextBaseline, ctx.FillStyle) = (TextAlign.Center, TextBaseline.Alphabetic, Light(0.6f));
        // Text is placed by its baseline, so it goes 0.36 of the font size below the centre to
        // look centred. The light copy 1.2 lower makes the ink look engraved.
        float baseline = top.Centre.y + 0.36f * ctx.Font.Size;
        ctx.FillText(keyTexts[k], top.Centre.x, baseline + 1.2f);
        ctx.FillStyle = ink;
        ctx.FillText(keyTexts[k], top.Centre.x, baseline);
    }

    void DrawDisplay(VCanvas ctx, float shownPhi)
    {
        var box = DispBox;
        float x = box.x + 12, y = box.Centre.y + 1;
        Recess(ctx, box, 8, redT > 0 ? "#2a0d0d" : okT > 0 ? "#0f2c18" : "#0d1a12", 8);
        if (mode == Mode.Safe)
        {
            for (int k = 0; k < SafeNumbers; k++)
                DrawTurn(ctx, k, x + 52 * k + 26, y, shownPhi);
        }
        else
        {
            DrawEntry(ctx, x + 12, y);
            BackspaceKey(ctx, box.Right - 20, y, Green.WithAlpha(0.7f));
        }

        if (mode == Mode.Lock)
        {
            string label = Won ? L.Tr("ĐÃ CÀI", "SET")
                : step == 0 ? AdminLabel : step == 1 ? L.Tr("MÃ MỚI", "NEW") : L.Tr("NHẬP LẠI", "AGAIN");
            Txt(ctx, label, box.Right - (Won ? 54 : 40), y, 11, 800, Green.WithAlpha(0.8f), TextAlign.Right);
            if (Won)
                CheckMark(ctx, box.Right - 46, y, 10, Green.WithAlpha(0.8f));
        }
        // Rounded up, so the last fraction of a second still reads 1 and not 0.
        if (lockT > 0)
            Txt(ctx, waitText.For((int)MathF.Ceiling(lockT)), box.Right - (mode == Mode.Code ? 58 : 30), y, 13, 800, C("#ff8a7e"));
    }

    void DrawEntry(VCanvas ctx, float x, float y)
    {
        // In the lock, typed may be empty while the red or green answer still glows; the digits in
        // shown stand in until the glow ends or a new digit is typed.
        var digits = mode == Mode.Lock && typed.Count == 0 && (redT > 0 || okT > 0) ? shown : typed;
        for (int i = 0; i < Wanted.Length; i++)
        {
            // Only the newest digit pops: its size falls from 31 to 19 as popD runs out. Places
            // not yet typed get a dash, so the length of the wanted code can be seen.
            float pop = i == digits.Count - 1 ? popD / HitFor : 0;
            var lit = pop > 0.4f ? PaleGreen : redT > 0 ? Red : okT > 0 ? PaleGreen : Green;
            if (i < digits.Count)
                Digits(ctx, Plain[digits[i]], x + 24 * i, y, lit, 19 + 12 * pop);
            else
                Digits(ctx, "–", x + 24 * i, y, Green.WithAlpha(0.3f));
        }
    }

    /// <summary>Number k of the safe: failed, registered, being turned to, or still to come.</summary>
    void DrawTurn(VCanvas ctx, int k, float x, float y, float shownPhi)
    {
        bool failed = badT > 0 && k == badK;
        // A failed number is shown in its place before the registered ones are looked at. The
        // pattern also skips null, which leaves places still to come for the branches below.
        if ((failed ? badN : k < turns.Count ? turns[k] : null) is var (dir, number))
        {
            Digits(ctx, TwoDigits[number], x - 7, y, failed ? Red : Green);
            TurnArrow(ctx, x + 15, y, 5, dir, failed ? Red : Green);
        }
        else if (k == turns.Count && badT <= 0 && (sdrag || curMoved >= LeastTurn))
        {
            // The number under way follows the dial as it is drawn. It appears once the dial is
            // held or has moved by LeastTurn, and not while a failure is showing.
            Digits(ctx, Live[NumberAt(shownPhi)], x, y, Green.WithAlpha(0.6f));
        }
        else
        {
            // A dash for the number, but the arrow already tells which way this turn must go.
            Digits(ctx, "–", x - 7, y, Green.WithAlpha(0.3f));
            TurnArrow(ctx, x + 11, y, 5, WayTo(k), Green.WithAlpha(0.3f));
        }
    }

    void DrawCover(VCanvas ctx)
    {
        var box = CoverBox;
        float middle = box.Centre.x;
        Recess(ctx, box, 8, "#16191d", 8);
        for (int i = 0; i < 2; i++)
        {
            var cell = new Box(box.x + 8, box.y + 9 + 17 * i, box.w - 22, 13);
            Slab(ctx, cell, 4, Downwards(cell).Stop(0, "#6a7178").Stop(0.4f, "#d8dde2").Stop(1, "#4d535a"));
            Bar(ctx, cell.x, cell.y, 18, cell.h, C("#c8a24a"));
            Bar(ctx, cell.Right, cell.y + 4, 4, 5, C("#9aa1a8"));
        }
        Slab(ctx, box.x + 7, box.y + 46, box.w - 14, 46, 4, C("#f4f4ee"));
        Txt(ctx, AdminLabel, middle, box.y + 57, 9, 800, Stamp);
        Txt(ctx, adminText, middle, box.y + 76, B.admin.Length < 5 ? 18 : 15, 900, C("#1d2024"), face: FontFace.Mono);

        // The batteries and the label are painted whatever the lid does; the lid then covers them.
        // It slides down by 4 more than the box's height, and the clip hides what has left the
        // box.
        if (coverU < 1)
        {
            var lid = box with { y = box.y + (box.h + 4) * Smooth(coverU) };
            BeginClip(ctx, box, 8);
            // A soft shadow isn't clipped: it would slide out over the door.
            Raised(ctx, lid.Grown(-1), 8, Downwards(lid).Stops("#5c646d", "#3a4047"), 4, 2, coverU > 0 ? 0 : 0.5f);
            for (int down = 58; down <= 76; down += 6)
                Bar(ctx, middle - 18, lid.y + down, 36, 2, Light(0.12f));
            Txt(ctx, L.Tr("NẮP PIN", "BATTERY"), middle, lid.y + 26, 12, 900, Rgba(230, 234, 238, 0.9f));
            Pointer(ctx, middle, lid.y + 44, 12, Rgba(230, 234, 238, 0.7f), down: true);
            ctx.Restore();
        }
        // After a wrong try in this step the closed lid pulses, its alpha swinging between 0.15
        // and 0.85, to point to the code beneath.
        if (!coverOpen && stepWrongs >= 1)
            Outline(ctx, box.Grown(3), 10, Board.Glow.WithAlpha(0.5f + 0.35f * MathF.Sin(5 * clock)), 3);
    }
}
