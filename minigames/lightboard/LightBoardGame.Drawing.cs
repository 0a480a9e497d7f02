/*
 * Paints the board from back to front and works out where its moving parts are. Clocks such as
 * heldT, keyT, flipT and demoT drive the motion. KeyDepth and ShakeOf feed LedPos, and the rings,
 * halos, tutorial hand and demo finger are placed by LedPos, so they follow a switch as it sinks
 * or shakes. Draw shifts the canvas by DY first, so the drawing methods work in unshifted board
 * coordinates.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.LightBoard;

// The order of the layers, how a switch moves, the plate, and the lights that play over the switches.
public sealed partial class LightBoardGame
{
    const float ShakeLasts = 0.4f;
    /// <summary>
    /// Release is cut to 0 here, where its swing has shrunk to about 0.002, so no jump shows. Its
    /// highest point above rest is near 0.13 seconds, at a depth of about -0.16.
    /// </summary>
    const float SpringLasts = 0.45f;

    /// <summary>A cracked switch sits lower than a pressed one.</summary>
    const float CrackedDepth = 1.2f;

    static readonly Gradient PlateGreen = new Gradient().Stop(0, "#1b6447").Stop(0.6f, "#134d35").Stop(1, "#0b3324");

    /// <summary>Filled anew for each halo.</summary>
    [Lasts(As.Scratch)] static readonly Gradient Halo = new();

    public override void Draw(VCanvas ctx, float t)
    {
        ctx.Save();
        ctx.Translate(0, DY);
        (ctx.LineCap, ctx.LineJoin) = (LineCap.Round, LineJoin.Round);
        DrawPlate(ctx);
        (int previewed, float strength) =
            Held >= 0 && hover && !Busy ? (Held, Maths.Clamp01(heldT / PreviewComes))
            : demoOn ? (demoList[demoI], Maths.Clamp01((demoT - 0.35f) / 0.2f))
            : (HandNow, TutorialPreview);
        // One switch at most is previewed: the held one while the pointer is on it, else the
        // demo's, else the tutorial hand's. The demo's preview grows from 0.35 to 0.55 seconds.
        // Without a hand the number is negative and matches no cell.
        for (int cell = 0; cell < lit.Length; cell++)
            DrawKey(ctx, cell, cell == previewed ? strength : 0);
        // These lights reach past their own cells, so they wait until the switches are drawn;
        // otherwise a later switch would cover them.
        DrawPulses(ctx);
        if (previewed >= 0 && strength > 0)
            DrawPreview(ctx, previewed, strength);
        DrawWinWave(ctx);
        DrawPanel(ctx);
        if (HandNow >= 0)
            ShowHand();
        if (demoOn)
            DrawDemoFinger(ctx);
        note.Draw(ctx);
        ctx.Restore();
    }

    static Colour HL(float a) => Css.Rgba(255, 233, 138, a);

    /// <summary>The depth of a switch so many seconds after it was let go: it springs up, overshoots and settles.</summary>
    static float Release(float t) => t > SpringLasts ? 0 : MathF.Exp(-14 * t) * MathF.Cos(24 * t);

    /// <summary>Light that is added to what lies under it, and fades outwards.</summary>
    static void Glow(VCanvas ctx, Pt at, float inner, float r, Colour colour, float alpha, Colour outer = default)
    {
        // The saved state keeps the additive mode and the alpha from leaking into later drawing.
        ctx.Save();
        (ctx.Lighter, ctx.GlobalAlpha) = (true, alpha);
        Disc(ctx, at, r, Halo.ClearStops().Stop(0, colour).Stop(1, outer).Between(at.x, at.y, inner, at.x, at.y, r));
        ctx.Restore();
    }

    /// <summary>
    /// 0 is at rest and 1 is fully pressed. The first case that fits wins, so a cracked switch
    /// doesn't move even under the demo's finger. A held switch springs up when the pointer slides
    /// off it. One that nobody is pressing plays out Release from its own keyT.
    /// </summary>
    float KeyDepth(int i) =>
        Leds.IsDead(B, i) ? CrackedDepth
        : i == Held ? hover ? Board.Out(heldT / 0.05f) : Release(heldT)
        : i == HandNow ? TutorialPress
        : demoOn && i == demoList[demoI] && demoT > DemoPushes ? Board.Out((demoT - DemoPushes) / 0.2f)
        : Release(keyT[i]);

    /// <summary>
    /// Swings up to 3 units to each side, shrinking evenly to nothing at ShakeLasts: halfway, at
    /// 0.2 seconds, the most is 1.5.
    /// </summary>
    float ShakeOf(int i) => Shaking(i) ? 3 * MathF.Sin(60 * shake[i]) * (1 - shake[i] / ShakeLasts) : 0;

    Pt LedPos(int i) => KeySize.CapAt(CellCenter(i), KeyDepth(i)).Centre.Moved(ShakeOf(i), 0);

    /// <summary>
    /// lit already holds the new state, so flipT fades towards it: with faded at 0.75, a lamp going
    /// on shows 0.75 and one going off 0.25. The var pattern only names the value.
    /// </summary>
    float LedLevel(int i) => Board.Out(flipT[i] / 0.22f) is var faded && lit[i] == 1 ? faded : 1 - faded;

    /// <summary>Where a fingertip lies on a switch, beside its lamp.</summary>
    Pt TipOn(Pt led) => led.Moved(0.95f * KeySize.LedR + 4, 0.95f * KeySize.LedR + 5);

    void DrawPlate(VCanvas ctx)
    {
        Board.DrawCase(ctx, FRAME, PLATE, PlateGreen);
        StrokeIn(ctx, Css.C("#06200f"), 2.5f);
        var copper = Css.C("rgba(214,170,92,0.16)");
        // The first cell of a row gives the height of its line, and below, the top cell of a
        // column gives its place across.
        for (int row = 0; row < B.Rows; row++)
            Line(ctx, CellCenter(row * B.Cols) with { x = PLATE.x + 6 }, CellCenter(row * B.Cols) with { x = PLATE.Right - 6 }, copper, 2);
        for (int column = 0; column < B.Cols; column++)
            Line(ctx, CellCenter(column) with { y = gridCorner.y - 8 }, CellCenter(column) with { y = PLATE.Bottom - 6 }, copper, 2);
        for (int corner = 0; corner < 4; corner++)
        {
            Disc(ctx, PLATE.Corner(corner, 15), 6.5f, Css.C("#c9a85a"));
            Disc(ctx, PLATE.Corner(corner, 15), 3.4f, Css.C("#0b1a12"));
        }
    }

    void DrawPulses(VCanvas ctx)
    {
        for (int cell = 0; cell < lit.Length; cell++)
        {
            // Half a second after a lamp flips, age reaches 1 and its ring ends. On the way the
            // ring widens from 1.1 to 2.3 lamp radii while it thins and fades.
            if (2 * flipT[cell] is < 1 and var age)
                Ring(ctx, LedPos(cell), KeySize.LedR * (1.1f + 1.2f * age), HL(0.55f * (1 - age)), 0.4f + 2.6f * (1 - age));
        }
    }

    void DrawPreview(VCanvas ctx, int i, float a)
    {
        var size = KeySize;
        foreach (int cell in flipsOf[i])
        {
            // The rim is placed by the cell and not by LedPos, so it stays still while the switch
            // moves.
            var rim = size.BaseAt(CellCenter(cell)).Grown(1.6f);
            ctx.RoundRect(rim.x, rim.y, rim.w, rim.h, size.Brad + 1.6f);
            StrokeIn(ctx, HL(0.5f * a), 2);
            Glow(ctx, LedPos(cell), 0.9f * size.LedR, 2.3f * size.LedR, HL(0.42f), a, HL(0));
            Ring(ctx, LedPos(cell), (1 + 0.05f * MathF.Sin(7 * clock)) * (size.LedR + 4.5f), HL(a), 2.4f);
        }
    }

    /// <summary>It runs outwards from the last press, at five cells a second.</summary>
    void DrawWinWave(VCanvas ctx)
    {
        for (int cell = 0; winT >= 0 && cell < lit.Length; cell++)
        {
            // The flare is 1 as the front passes a lamp and 0 at one cell before or behind it. A
            // lamp two cells from the last press glows from 0.2 to 0.6 seconds, brightest at 0.4.
            // A negative winT means no wave.
            if (1 - MathF.Abs(5 * winT - LedPos(cell).DistanceTo(CellCenter(lastPress)) / Pitch) is > 0 and var flare)
                Glow(ctx, LedPos(cell), 1, 3 * KeySize.LedR, Css.Rgba(220, 255, 230, 0.7f), flare);
        }
    }

    void ShowHand()
    {
        float away = 1 - Board.Out(TutK / 0.22f);
        var at = TipOn(LedPos(HandNow)).Moved(16 * away, 24 * away + DY);
        // ShowTutHand isn't given the shifted canvas, so DY was added to the point above. The hand
        // fades in over the first 0.08 of TutK and out over the last 0.12.
        ShowTutHand(at.x, at.y, TutorialPress, MathF.Min(TutK / 0.08f, (1 - TutK) / 0.12f));
    }

    void DrawDemoFinger(VCanvas ctx)
    {
        // The finger glides from the lamp pressed before; the first time, from the middle of the
        // panel's top edge.
        var from = demoI > 0 ? LedPos(demoList[demoI - 1]) : new(PANEL.Centre.x, PANEL.y);
        Pt led = Vector2.Lerp(from, LedPos(demoList[demoI]), Board.Out(demoT / 0.6f));
        // The press has the same timing as in KeyDepth, so finger and switch go down together.
        Finger.Draw(ctx, TipOn(led), size: 16, press: Board.Out((demoT - DemoPushes) / 0.2f), alpha: 0.95f, turn: -0.55f);
    }
}
