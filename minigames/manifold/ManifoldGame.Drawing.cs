/*
 * Paints a frame of the lock game from the back to the front: the backdrop, the steel door, the
 * device with its keys and cards, then the hand, the job strip and the card. Draw sets this order
 * and DrawDevice branches by device. DrawDoor shows the win: winT drives the shutter, and once it
 * begins to open, DrawHollow paints the space behind it. The pins are placed and coloured from
 * pin, popT and redT, which are only read here. KeepTexts has to run when the board changes, since
 * the frames use the strings it stored.
 */
using static Engine.Maths;
using static Velmora.MiniGames.Css;
using static Velmora.MiniGames.Manifold.LockPen;
using static Velmora.MiniGames.Pen;
using static Velmora.MiniGames.Scratch;

namespace Velmora.MiniGames.Manifold;

// The frame's layers, and the steel door that every lock sits in: its pins, its shutter, and what lies behind that.
public sealed partial class ManifoldGame
{
    /// <summary>The numbers of a dial, plain, with two digits, and while it is still turning.</summary>
    static readonly string[] Plain = DialTexts("0"), TwoDigits = DialTexts("00"), Live = DialTexts("00…");

    /// <summary>The board's numbers as texts, so that a frame makes no strings.</summary>
    string[] keyTexts = [], callTexts = [];
    string codeText = "", adminText = "";

    public override void Draw(VCanvas ctx, float t)
    {
        // The backdrop comes before the test for Loaded, so a game that isn't loaded yet shows an
        // empty board instead of nothing.
        if (Clockwork)
            DrawChest(ctx, Board.PANEL);
        else
            Board.DrawPCB(ctx, Board.PANEL, "LOCK-PAD");
        if (!Loaded)
            return;
        ctx.Save();
        DrawDoor(ctx, Door);
        // The pose is worked out before the device is drawn, because dial and wheels follow it,
        // but the hand itself is painted afterwards to lie on top. A phone has no pose here.
        var hand = dev switch { Dev.Pad => PadHand(), Dev.Lock => LockHand(), Dev.Vali => ValiHand(), Dev.Safe => SafeHand(), _ => null };
        DrawDevice(ctx, hand);
        if (hand is { } pose)
            ShowHand(ctx, pose);
        if (ShowJobStrip)
            DrawJob(ctx, Door);
        if (!Won && !DemoRuns)
            card.Draw(ctx);
        ctx.Restore();
    }

    /// <summary>
    /// The index is the number: entry 7 reads "7", "07" or "07…" depending on the format.
    /// </summary>
    static string[] DialTexts(string format) => [.. Enumerable.Range(0, DialNumbers).Select(number => number.ToString(format))];

    static void ShowHand(VCanvas ctx, Pose pose)
    {
        // The tag fades through the canvas's alpha, which must go back to 1 for whatever is drawn
        // next; the hand gets its alpha as an argument instead.
        if (pose.Tag is { } tag)
        {
            ctx.GlobalAlpha = pose.Alpha;
            DrawTag(ctx, tag, pose.Point.x - 74, pose.Point.y - 28);
            ctx.GlobalAlpha = 1;
        }
        ShowTutHand(pose.Point.x, pose.Point.y, pose.Press, pose.Alpha);
    }

    /// <param name="k">How far the shutter has opened.</param>
    void DrawHollow(VCanvas ctx, Box box, float k)
    {
        // The back wall is the box drawn in by 10, and four slanted walls join their corners.
        // Corners count 0 and 1 along the top, 2 and 3 along the bottom, so Wall(0, 2) is the left
        // one.
        var back = box.Grown(-10);
        Slab(ctx, box, 12, C("#0b0c0f"));
        Wall(0, 1, Linear(0, box.y, 0, back.y).Stops("#07080a", "#121519"));
        Wall(0, 2, Linear(box.x, 0, back.x, 0).Stops("#121519", "#20252a"));
        Wall(1, 3, Linear(box.Right, 0, back.Right, 0).Stops("#0f1215", "#1c2025"));
        Wall(2, 3, Linear(0, box.Bottom, 0, back.Bottom).Stops("#353b42", "#262b31"));

        var c = new Pt(box.Centre.x, box.y + 0.52f * box.h);
        // The glow runs ahead of the shutter: 1.6 * k reaches 1 at k = 0.625, and the clamp holds
        // it there.
        ctx.GlobalAlpha = 0.6f * Smooth(Clamp01(1.6f * k));
        Slab(ctx, back, 6, Radial(c, 8, c, 0.6f * box.h).Fading(new(1, 0.84f, 0.48f)));
        ctx.GlobalAlpha = 1;

        var bay = Around(c, MathF.Min(box.w - 44, 230), box.h - 18);
        Recess(ctx, bay, 14, "#4a1520", 14);
        Slab(ctx, bay, 14, Radial(c, 4, c, 0.6f * bay.w).Fading(new(0.75f, 0.3f, 0.35f, 0.35f)));

        // The board rises by up to 5 during the last 0.7 of the opening. Its shadow grows blurrier
        // and drops further with the same lift, which is what makes it look nearer.
        float lift = 5 * Smooth(Ramp(k, 0.3f, 0.7f));
        var board = Around(c.Moved(0, -lift), MathF.Min(bay.w - 30, 180), bay.h - 16);
        var plate = Clockwork ? Downwards(board).Stops("#5b4d3d", "#2c241b") : Downwards(board).Stops("#26a06c", "#0f5a3a");
        Raised(ctx, board, 8, plate, lift + 6, 0.6f * lift + 3, 0.6f);
        if (Clockwork)
            DrawGears(ctx, board.Centre, 2 * Smooth(k));
        else
            DrawCircuit(ctx, board);

        // The streak is 44 wide and its middle travels from 30 left of the board to 30 right of
        // it, so it starts and ends 8 outside and never pops into view.
        float shine = Ramp(k, 0.45f, 0.55f), x = board.x - 30 + shine * (board.w + 60);
        // Leaves before BeginClip saves the state, so that the Restore below stays paired with it.
        if (shine is <= 0 or >= 1)
            return;
        BeginClip(ctx, board, 8);
        // Half a sine wave: nothing at either end, 0.42 in the middle. The Restore after the bar
        // also brings the alpha back.
        ctx.GlobalAlpha = 0.42f * MathF.Sin(MathF.PI * shine);
        Bar(ctx, x - 22, board.y, 44, board.h, Linear(x - 22, 0, x + 22, 0).Stop(0, Light(0)).Stop(0.5f, Light(1)).Stop(1, Light(0)));
        ctx.Restore();

        void Wall(int a, int b, Paint paint) =>
            Polygon(ctx, paint, box.Corner(a, 0), box.Corner(b, 0), back.Corner(b, 0), back.Corner(a, 0));
    }

    static void DrawCircuit(VCanvas ctx, Box board)
    {
        // One contact for about every 11 of width, but at least 6. A board 180 wide gets 16, with
        // a pitch of 10.25.
        int contacts = Math.Max(6, (int)(board.w / 11));
        float pitch = (board.w - 16) / contacts;
        for (int i = 0; i < contacts; i++)
            Bar(ctx, board.x + 9 + pitch * i, board.Bottom - 9, pitch - 3, 7, Board.Gold);
        var copper = new Colour(0.9f, 0.76f, 0.4f, 0.5f);
        for (int down = 12; down <= 30; down += 6)
        {
            Bar(ctx, board.x + 6, board.y + down, 12, 1.2f, copper);
            Bar(ctx, board.Right - 18, board.y + down, 12, 1.2f, copper);
        }

        float side = MathF.Min(board.h - 22, 70);
        Box chip = Around(board.Centre.Moved(0, -6), side, side), die = chip.Grown(-side / 4);
        // Each bar runs right across the chip and sticks out 5 on both sides, so one bar makes two
        // legs. The chip must be painted after them to hide the middles.
        for (int leg = 0; leg < 8; leg++)
        {
            float along = (side - 10) * leg / 7 + 3.5f;
            Bar(ctx, chip.x + along, chip.y - 5, 3, side + 10, Board.Gold);
            Bar(ctx, chip.x - 5, chip.y + along, side + 10, 3, Board.Gold);
        }
        Raised(ctx, chip, 6, Diagonal(chip).Stop(0, "#454b54").Stop(0.5f, "#17191d").Stop(1, "#0a0b0d"), 5, 2, 0.6f);
        Raised(ctx, die, 3, Diagonal(die).Stop(0, "#fff0b8").Stop(0.5f, "#e2b64c").Stop(1, "#a07624"), 3, 1, 0.5f);
        Disc(ctx, chip.Corner(0, 7), 2, C("#5a636d"));
    }

    static Box Around(Pt centre, float w, float h) => new(centre.x - w / 2, centre.y - h / 2, w, h);

    /// <summary>
    /// Entries keep the indexes of keys and B.lines, so a text can be looked up by the same index
    /// as its key or call.
    /// </summary>
    void KeepTexts()
    {
        keyTexts = Array.ConvertAll(keys, key => $"{key}");
        callTexts = Array.ConvertAll(B.lines, line => Spaced(line.Number));
        (codeText, adminText) = (Spaced(B.code), string.Concat(B.admin));
    }

    void DrawDevice(VCanvas ctx, Pose? hand)
    {
        // The turn of the hand is added for this frame only and phi stays as it is; display and
        // dial take the same sum, so they agree.
        float shownPhi = phi + (hand?.Turn ?? 0);
        if (mode is Mode.Code or Mode.Lock or Mode.Safe)
            DrawDisplay(ctx, shownPhi);
        DrawKeys(ctx);
        // Dev.Pad has no case, because its keys are already drawn above.
        switch (dev)
        {
            case Dev.Lock:
                DrawLockTicket(ctx);
                DrawCover(ctx);
                break;
            case Dev.Phone:
                ctx.Save();
                // The swing shrinks with shakeT: 2.4 at most when it equals ShakeFor, and none at
                // 0. The cards are drawn after the Restore, so they stay still while the phone
                // shakes.
                ctx.Translate(shakeT / ShakeFor * 2.4f * MathF.Sin(110 * shakeT), 0);
                DrawPhone(ctx);
                ctx.Restore();
                if (B.kind == Kind.Call)
                    DrawPhoneCard(ctx);
                else if (B.kind == Kind.Log)
                    DrawLogCard(ctx);
                break;
            case Dev.Vali:
                DrawVali(ctx, hand);
                break;
            case Dev.Safe:
                DrawSafe(ctx, shownPhi);
                if (B.kind == Kind.Card)
                    DrawSafeCard(ctx);
                break;
        }
    }

    void DrawDoor(VCanvas ctx, Box door)
    {
        Box frame = door.Grown(6), box = CompBox(door);
        Recess(ctx, frame.Grown(4), 18, "#04110c", 14);
        Raised(ctx, frame, 15, Downwards(frame).Stops("#4a535c", "#262b31"), 6, 2, 0.5f);
        Raised(ctx, door, 11, Downwards(door).Stop(0, "#535c66").Stop(0.5f, "#40474f").Stop(1, "#30363d"), 3, 1, 0.45f);
        for (float y = box.Bottom + 8; y < door.Bottom - 6; y += 5)
            Bar(ctx, door.x + 8, y, door.w - 16, 1, Light(0.025f));

        Recess(ctx, box.Grown(1.5f), 11.5f, "#14171a", 5);

        // The shutter jerks down as the latch snaps, then slides up.
        float open = Ramp(winT, OpenAt, OPEN);
        // One ramp rises over 0.12 and the next takes it back over the following 0.12, so the kick
        // peaks at LatchAt + 0.12 and is gone at LatchAt + 0.24.
        float kick = Smooth(Ramp(winT, LatchAt, 0.12f)) * (1 - Smooth(Ramp(winT, LatchAt + 0.12f, 0.12f)));
        if (open > 0)
        {
            BeginClip(ctx, box, 10);
            DrawHollow(ctx, box, open);
            ctx.Restore();
        }
        // The extra 4 carries the shutter wholly out of the box at the end. The kick is
        // subtracted, so before the opening it makes the value negative and pushes the shutter
        // down by up to 3.
        DrawShutter(ctx, box, (box.h + 4) * Smooth(open) - 3 * kick);
        Bar(ctx, box.x + 4, box.y, box.w - 8, 5, Linear(0, box.y, 0, box.y + 5).Fading(Shade(0.35f)));
        DrawBolts(ctx, box);
    }

    /// <summary>
    /// The width less 22 at each side is split into count equal cells, with a bolt in the middle of
    /// each. With a width of 244 and 4 pins a cell is 50, and the first bolt stands 47 from the
    /// left.
    /// </summary>
    float BoltX(Box box, int k) => box.x + 22 + (k + 0.5f) * (box.w - 44) / count;

    /// <summary>
    /// Half a cell, but never more than 14: ten pins in a width of 244 have cells of 20 and bolts
    /// of 10.
    /// </summary>
    float BoltW(Box box) => MathF.Min(14, (box.w - 44) / count / 2);

    void DrawShutter(VCanvas ctx, Box box, float raised)
    {
        // The shutter keeps its full height and only moves; what rises above the box is cut off by
        // top. Colours and ribs are measured from whole, so they travel with it instead of being
        // squeezed.
        var whole = box with { y = box.y - raised };
        float top = MathF.Max(box.y, whole.y), bottom = whole.Bottom;
        if (bottom - top < 1)
            return;
        Slab(ctx, box.x, top, box.w, bottom - top, MathF.Min(10, (bottom - top) / 2), Downwards(whole).Stops("#6b747e", "#4a525b"));
        for (float y = whole.y + 10; y < bottom - 8; y += 10)
        {
            if (y < box.y + 2)
                continue;
            Bar(ctx, box.x + 4, y, box.w - 8, 1, Light(0.16f));
            Bar(ctx, box.x + 4, y + 1, box.w - 8, 1.5f, Shade(0.28f));
        }
        float bar = MathF.Min(9, bottom - top);
        Slab(ctx, box.x, bottom - bar, box.w, bar, MathF.Min(6, bar / 2), Linear(0, bottom - 9, 0, bottom).Stops("#9aa3ad", "#3e454d"));
        // A notch reaches 12 up from the lower edge, so the notches are dropped once less than
        // that is left, or they would stick out over the box.
        for (int i = 0; i < count && box.y <= bottom - 12; i++)
            Recess(ctx, Around(new(BoltX(box, i), bottom - 6), BoltW(box) + 4, 12), 3, "#15181b", 5);
        // The shadow below the edge grows with the gap up to 14, and there is none while the kick
        // holds the shutter down.
        if (raised > 0)
            Bar(ctx, box.x, bottom, box.w, MathF.Min(14, raised), Linear(0, bottom, 0, bottom + 14).Fading(Shade(0.55f)));
    }

    void DrawBolts(VCanvas ctx, Box box)
    {
        float w = BoltW(box);
        // Wells and bolts have a loop each, so that no well or glow is painted over a bolt.
        for (int i = 0; i < count; i++)
        {
            var well = new Box(BoltX(box, i) - w / 2 - 3, box.Bottom + 1, w + 6, 25);
            var lamp = new Pt(well.Centre.x, box.Bottom + 19);
            Recess(ctx, well, well.w / 2, "#07090b", 7);
            var glow = GlowOf(i);
            // The strength of the glow goes into the canvas's alpha and the gradient starts
            // opaque, so the strength isn't applied twice.
            ctx.GlobalAlpha = glow.A;
            if (glow.A > 0)
                Bar(ctx, well.x, well.y, well.w, well.h, Radial(lamp, 1, lamp, 12).Fading(glow.WithAlpha(1)));
            ctx.GlobalAlpha = 1;
        }
        for (int i = 0; i < count; i++)
        {
            // At 0 the bolt spans from 10 above the box's lower edge to 9 below it, bridging
            // shutter and frame; at 1 it has dropped 15 and begins 5 below, clear of the shutter.
            // The clamp leaves room for a spring to overshoot a little both ways.
            var bolt = new Box(BoltX(box, i) - w / 2, box.Bottom - 10 + 15 * Math.Clamp(pin[i], -0.2f, 1.06f), w, 19);
            float green = 0.55f * Clamp01(pin[i]);
            Colour edge = Mix("#5a4212", "#1d5a33", green), lit = Mix("#ffe9a8", "#c8ffd8", green), body = Mix("#d4a845", "#57c97c", green);
            Raised(ctx, bolt, w / 2, Across(bolt).Stop(0, edge).Stop(0.3f, lit).Stop(0.55f, body).Stop(1, edge), 3, 1.5f, Won ? 0 : 0.5f);
            Oval(ctx, new(bolt.x + 0.4f * w, bolt.y + 0.32f * w), 0.26f * w, 0.14f * w, Light(0.4f));
        }
    }

    /// <summary>A pin's well is red after a failure, green when the pin is down, and gold when it is the next.</summary>
    Colour GlowOf(int i)
    {
        // Failure is tested first, so a popped pin is red even while it is still partly down. The
        // stronger of the pin's own flash and the shared one counts: popT of 0.3 with redT at 0
        // gives 0.75 * 0.5 = 0.375.
        if (popT[i] > 0 || redT > 0)
            return new(1, 0.25f, 0.2f, 0.75f * Clamp01(MathF.Max(popT[i] / 0.6f, redT / 0.9f)));
        if (pin[i] > 0.02f)
            return new(0.35f, 1, 0.55f, 0.6f * Clamp01(pin[i]));
        return mode == Mode.Order && i == next && !Won ? new(1, 0.83f, 0.42f, 0.45f) : Colour.Clear;
    }
}
