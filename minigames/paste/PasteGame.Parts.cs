/*
 * Draws what surrounds the chip and moves the syringe. Tick calls TickSyringe before it checks for
 * a win, so the syringe still goes back to its place afterwards; DrawSyringe turns the shared
 * reach and nozzle into a position and a lean. The paste left in the barrel comes from round and
 * dabs, and the cooler's height and look from press and result, which TryPress, Tick and Judge
 * set. The drawing methods change only the canvas, not the game's state. DrawBoard reads Spec,
 * which indexes chips, so Start must have filled that list first.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Paste;

// What lies round the chip: its socket, the parts on the board, the syringe and the cooler.
public sealed partial class PasteGame
{
    /// <summary>
    /// DrawOnBoard draws Chip in its default branch, so a new kind looks like a chip until it gets
    /// its own case.
    /// </summary>
    enum Kind { Can, Choke, Slot, Chip }

    /// <summary>The syringe's leaning while it squeezes, and its length as it lies on the board.</summary>
    const float Leaning = 0.6f, SyringeLength = 214;

    /// <summary>Where the nozzle lies when nobody squeezes.</summary>
    static readonly Pt Laid = new(AREA.Centre.x - SyringeLength / 2, 569);

    /// <summary>Each is drawn on the boards where the socket leaves it room.</summary>
    static readonly (Kind Kind, Box Box)[] OnBoard =
    [
        .. Row(Kind.Can, new(98, 200, 27, 27), 3, 32), .. Row(Kind.Choke, new(232, 199, 30, 30), 4, 35),
        .. Row(Kind.Slot, new(348, 250, 8, 236), 2, 14),
        .. Row(Kind.Choke, new(92, 514, 26, 26), 3, 31), .. Row(Kind.Chip, new(196, 516, 34, 22), 2, 44), .. Row(Kind.Can, new(294, 514, 25, 25), 3, 28),
        .. Row(Kind.Can, new(98, 262, 25, 25), 1, 0), .. Row(Kind.Chip, new(94, 300, 30, 44), 1, 0),
        .. Row(Kind.Choke, new(96, 400, 28, 28), 1, 0), .. Row(Kind.Can, new(98, 444, 25, 25), 1, 0),
    ];

    /// <summary>
    /// These hold colour stops only; Along gives them their line at each use, so one gradient
    /// serves boxes of any size and place.
    /// </summary>
    static readonly Gradient Steel = new Gradient().Stop(0, "#dfe4e9").Stop(0.5f, "#99a3ad").Stop(1, "#c3cad1");
    static readonly Gradient Substrate = new Gradient().Stop(0, "#2f8a5c").Stop(1, "#1c5f3f");
    static readonly Gradient CanTop = new Gradient().Stop(0, "#f4f6f8").Stop(0.7f, "#b9c1c9").Stop(1, "#8b949d");
    static readonly Gradient Ferrite = new Gradient().Stop(0, "#6b727b").Stop(1, "#3d434b");
    static readonly Gradient Barrel = new Gradient().Stop(0, "#c9d6e0").Stop(0.35f, "#f7fbfe").Stop(1, "#a9b8c4");
    static readonly Gradient Fins = new Gradient().Stop(0, "#cfd6dc").Stop(1, "#8a949e");

    /// <summary>How far the syringe has come from where it lies to the dab, 0 to 1, and that dab's place.</summary>
    float reach;
    /// <summary>
    /// It keeps the last dab's place after the finger lifts, so the syringe goes back from there
    /// and doesn't jump.
    /// </summary>
    Pt nozzle = Laid;

    /// <summary>
    /// Lays copies out to the right of the first: x 98, count 3 and step 32 give 98, 130 and 162.
    /// </summary>
    static IEnumerable<(Kind, Box)> Row(Kind kind, Box first, int count, float step) =>
        Enumerable.Range(0, count).Select(i => (kind, first with { x = first.x + i * step }));

    void TickSyringe(float dt)
    {
        // Copied at each tick because Move can shift the dab. Whoever sets squeezing must set
        // active too, as StartDab does.
        if (squeezing)
            nozzle = active!.At;
        // Coming to the dab uses the rate 22 and going back only 7.
        reach = Board.Ease(reach, squeezing ? 1 : 0, dt, squeezing ? 22 : 7);
    }

    void DrawBoard(VCanvas ctx, Box socket)
    {
        Board.DrawPCB(ctx, Board.PANEL, "CPU-SOCKET");
        ctx.BeginPath();
        // The traces run from y 214 down to the socket's top, and the next loop's from its right
        // side to x 352, so they follow a socket of any size. One stroke paints both sets.
        for (float x = socket.x + 14; x < socket.Right - 10; x += 11)
            AddLine(ctx, x, 214, 0, socket.y - 214);
        for (float y = socket.y + 14; y < socket.Bottom - 10; y += 11)
            AddLine(ctx, socket.Right, y, 352 - socket.Right, 0);
        StrokeIn(ctx, Css.C("rgba(120,214,160,0.16)"), 2.2f);

        // A chip with a zone of 0 or more claims 32 round its socket instead of 5, so a part 20
        // away is drawn only for a chip without one.
        var taken = Spec.zone < 0 ? socket.Grown(5) : socket.Grown(32);
        foreach ((var kind, var box) in OnBoard)
        {
            if (!Touch(box, taken))
                DrawOnBoard(ctx, kind, box);
        }
    }

    /// <summary>
    /// Strict comparisons: boxes that merely share an edge don't touch.
    /// </summary>
    static bool Touch(Box a, Box b) => a.x < b.Right && b.x < a.Right && a.y < b.Bottom && b.y < a.Bottom;

    static void DrawOnBoard(VCanvas ctx, Kind kind, Box box)
    {
        // Half the width as corner radius makes a circle of a square box, so a Can's box must be
        // square.
        float round = kind == Kind.Can ? box.w / 2 : 4;
        Slab(ctx, box with { x = box.x + 2, y = box.y + 4 }, round, Shade(0.35f));
        switch (kind)
        {
            case Kind.Can:
                Slab(ctx, box, round, CanTop.Along(box.x, box.y, box.Right, box.Bottom));
                StrokeIn(ctx, INK, 1.5f);
                Bow(ctx, box.Centre, 0.34f * box.w, 0.6f, 1.4f, Css.C("#3c4b78"), 0.2f * box.w);
                break;
            case Kind.Choke:
                Slab(ctx, box, round, Ferrite.Along(box.x, box.y, box.Right, box.Bottom));
                StrokeIn(ctx, INK, 1.5f);
                Ring(ctx, box.Centre, 0.27f * box.w, Light(0.16f), 2);
                break;
            case Kind.Slot:
                Slab(ctx, box, 3, Css.C("#2b3f66"));
                StrokeIn(ctx, INK, 1.5f);
                Slab(ctx, box.x + 2.6f, box.y + 8, box.w - 5.2f, box.h - 16, 1, Css.C("#0e1524"));
                break;
            default:
                Slab(ctx, box, 3, Css.C("#23272d"));
                StrokeIn(ctx, INK, 1.5f);
                Disc(ctx, new(box.x + 7, box.y + 7), 1.8f, Light(0.3f));
                break;
        }
    }

    /// <summary>The frame that holds the chip, with its lever, and the chip's own green rim.</summary>
    static void DrawSocket(VCanvas ctx, Box socket)
    {
        Slab(ctx, socket with { x = socket.x + 3, y = socket.y + 5 }, 10, Shade(0.35f));
        Slab(ctx, socket, 10, Steel.Along(socket.x, socket.y, socket.Right, socket.Bottom));
        StrokeIn(ctx, INK, 2);
        // Each layer lies further in than the last, so the steel shows as a band 5 wide and the
        // dark gap as one of 2.
        Slab(ctx, socket.Grown(-5), 6, Css.C("#22262b"));
        var rim = socket.Grown(-7);
        Slab(ctx, rim, 4, Substrate.Along(rim.x, rim.y, rim.Right, rim.Bottom));
        Polygon(ctx, Board.Gold, new(rim.x + 1, rim.Bottom - 1), new(rim.x + 1, rim.Bottom - 7), new(rim.x + 7, rim.Bottom - 1));
        foreach (float x in (ReadOnlySpan<float>)[socket.x + 0.25f * socket.w, socket.Right - 0.25f * socket.w])
        {
            Slab(ctx, x - 9, socket.y - 5, 18, 9, 3, Steel.Along(x, socket.y - 5, x, socket.y + 4));
            StrokeIn(ctx, INK, 1.5f);
        }
    }

    /// <summary>It lies on the board until somebody squeezes, and is emptied as the chips get their paste.</summary>
    void DrawSyringe(VCanvas ctx)
    {
        // Heights are measured from the nozzle's tip at 0, with the barrel above it in negative y.
        const float Top = -142, Bottom = -30, Fullest = 96;
        float used = round;
        foreach (var dab in dabs)
            used += dab.m / Cells;
        // Paste shrinks from 96 to 28.8, never to nothing. With two chips of four cells and two
        // dabs of 1 on the first, used is 0.5, a quarter of the job, and 79.2 is left. The cap is
        // needed because a dab can hold more than 1, and because the last chip's dabs still lie
        // there once round has counted it.
        float left = Fullest * (1 - 0.7f * MathF.Min(1, used / chips.Count)), piston = Bottom - 2 - left;

        ctx.Save();
        var tip = Vector2.Lerp(Laid, nozzle, reach);
        ctx.Translate(tip.X, tip.Y);
        // At rest a quarter turn lays the barrel to the right of the tip, which is why Laid is
        // half a length left of the centre.
        ctx.Rotate(Maths.Lerp(MathF.PI / 2, Leaning, reach));
        ctx.LineCap = LineCap.Butt;
        Slab(ctx, -9, Top + 6, 28, Bottom - Top, 7, Shade(0.3f));
        // The plunger stands out of the barrel by as much paste as there is left.
        Slab(ctx, -4, piston - 76, 8, 76, 2, Css.C("#dfe5ea"));
        StrokeIn(ctx, INK, 1.5f);
        Slab(ctx, -13, piston - 82, 26, 8, 3, Css.C("#f4f6f8"));
        StrokeIn(ctx, INK, 1.8f);

        Polygon(ctx, Css.C("#5f8fc4"), new(-5, -24), new(5, -24), new(2, 0), new(-2, 0));
        StrokeIn(ctx, INK, 1.5f);
        // Painted over the plunger's rod, so that only what stands out above the barrel shows.
        Slab(ctx, -14, Top, 28, Bottom - Top, 6, Barrel.Along(-14, 0, 14, 0));
        Slab(ctx, -11, piston, 22, left, 3, Column.Along(-11, 0, 11, 0));
        Slab(ctx, -11, piston - 7, 22, 8, 2, Css.C("#8b97a3"));
        // The slabs since have replaced the path, so the barrel's outline is laid again for the
        // stroke.
        ctx.RoundRect(-14, Top, 28, Bottom - Top, 6);
        StrokeIn(ctx, INK, 2);
        Slab(ctx, -21, Top - 5, 42, 8, 3, Css.C("#e9eef2"));
        StrokeIn(ctx, INK, 1.8f);
        Slab(ctx, -8, Bottom - 2, 16, 9, 3, Css.C("#5f8fc4"));
        StrokeIn(ctx, INK, 1.5f);
        // Must come last before Restore, since DrawLabel leaves the canvas turned.
        DrawLabel(ctx, new(-14, Top + 8, 20, Bottom - Top - 16));
        ctx.Restore();
    }

    /// <summary>Written up the barrel, so it can be read where the syringe lies.</summary>
    void DrawLabel(VCanvas ctx, Box label)
    {
        Slab(ctx, label, 0, Css.C("#fdfdf8"));
        Slab(ctx, label.x, label.y, label.w, 5, 0, Css.C("#e8742c"));
        Slab(ctx, label.x, label.Bottom - 5, label.w, 5, 0, Css.C("#e8742c"));
        // This undoes the quarter turn of the resting syringe. In the turned axes a point (x, y)
        // becomes (-y, x), hence the swapped centre in the call to Txt.
        ctx.Rotate(-MathF.PI / 2);
        ctx.Font = new FontSpec(FontFace.SysUI, 800, 13);
        // The translated title shrinks a point at a time until it fits between the stripes, but
        // not below 6.
        while (ctx.Font.Size > 6 && ctx.MeasureText(Title) > label.h - 14)
            ctx.Font = ctx.Font with { Size = ctx.Font.Size - 1 };
        Txt(ctx, Title, -label.Centre.y, label.Centre.x, ctx.Font.Size, 800, Css.C("#27313b"));
    }

    /// <summary>It comes down seen through, so that the paste can be watched, and stays on a chip that is well covered.</summary>
    void DrawCooler(VCanvas ctx, Box plate)
    {
        // Stays 0 until the verdict is good, then rises with resultT, whose factor reaches 1 after
        // 0.4 seconds. DemoFinish leaves resultT at -1 with a good result, so the cooler is solid
        // at once.
        float on = result != Verdict.Good ? 0 : resultT < 0 ? 1 : Board.Out(2.5f * resultT);
        // Expects press from 0 to 1. Squaring slows the landing: at 0.5 it is 0.25, so the plate
        // is 10 up and 1.05 times its size.
        float above = (1 - press) * (1 - press);
        ctx.Save();
        ctx.Translate(plate.Centre.x, plate.Centre.y - 40 * above);
        ctx.Scale(1 + 0.2f * above, 1 + 0.2f * above);
        ctx.Translate(-plate.Centre.x, -plate.Centre.y);
        ctx.GlobalAlpha = Maths.Lerp(0.55f * MathF.Min(1, 1.3f * press), 1, on);
        Slab(ctx, plate with { x = plate.x + 4, y = plate.y + 8 }, 10, Shade(0.4f));
        Slab(ctx, plate, 8, Fins.Along(plate.x, plate.y, plate.Right, plate.Bottom));
        StrokeIn(ctx, INK, 2);
        ctx.BeginPath();
        for (float x = plate.x + 9; x < plate.Right - 4; x += 9)
            AddLine(ctx, x, plate.y + 4, 0, plate.h - 8);
        StrokeIn(ctx, Css.C("#5c6670"), 3);
        if (on > 0)
        {
            ctx.GlobalAlpha = on;
            float side = MathF.Min(plate.w, plate.h);
            // A plate of 200 by 100 gets two fans; a square one gets one, for which the division
            // by fans - 1 below must be skipped.
            int fans = (int)MathF.Round(MathF.Max(plate.w, plate.h) / side);
            var step = (Vector2)plate.Corner(3, side / 2) - plate.Corner(0, side / 2);
            for (int fan = 0; fan < fans; fan++)
                DrawFan(ctx, plate.Corner(0, side / 2) + (fans > 1 ? step * fan / (fans - 1) : default), side / 2 - 5);
        }
        ctx.Restore();
    }

    void DrawFan(VCanvas ctx, Pt at, float r)
    {
        const int Blades = 7;
        Slab(ctx, Box.Square(at, r), 0.22f * r, Css.C("#2a3038"));
        StrokeIn(ctx, INK, 2);
        for (int corner = 0; corner < 4; corner++)
            Disc(ctx, Box.Square(at, r).Corner(corner, 0.16f * r), 0.07f * r, Css.C("#aab3bc"));
        Disc(ctx, at, 0.92f * r, Css.C("#11151a"));
        ctx.Save();
        ctx.Translate(at.x, at.y);
        // Tick advances t0 even after the win, so the fan keeps turning, at 9 radians a second.
        ctx.Rotate(9 * t0);
        for (int blade = 0; blade < Blades; blade++)
        {
            // The turns add up, one seventh of a circle for each blade, until Restore drops them.
            ctx.Rotate(MathF.Tau / Blades);
            ctx.BeginPath();
            ctx.MoveTo(0.2f * r, 0);
            ctx.QuadraticCurveTo(0.5f * r, -0.34f * r, 0.86f * r, -0.12f * r);
            ctx.LineTo(0.8f * r, 0.3f * r);
            ctx.QuadraticCurveTo(0.5f * r, 0, 0.2f * r, 0.16f * r);
            ctx.ClosePath();
            ctx.FillPath(Css.C("#5b6672"));
        }
        ctx.Restore();
        // Drawn after the blades to cover their roots, which begin at 0.2 of the radius.
        Disc(ctx, at, 0.28f * r, Css.C("#e8742c"));
        StrokeIn(ctx, INK, 2);
    }
}
