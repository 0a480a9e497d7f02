/*
 * Puts an exit button over a running mini-game, on a canvas of its own, and takes it away again.
 * PlayMiniUse calls ShowMiniExit once a board is open; from then on ExitTap keeps the button in
 * place each tick and calls LeaveBoard on a tap. The canvas, the disc and MiniSession.ExtraRight
 * are set on showing and reset together in CloseMiniExit, which may be called when no button is
 * up.
 */
namespace Velmora.Tools;

using Velmora.MiniGames;

// The round button that leaves a board which was opened from the picker.
public sealed partial class Cheats
{
    const int ExitOrder = 30010, RingSide = 208;
    const float ExitSize = 52, ExitRoom = 60;

    static readonly Colour Cream = Colour.FromBytes(244, 236, 220);
    /// <summary>
    /// Painted on first use and kept; RingSprite paints it again if the kept one is no longer
    /// alive.
    /// </summary>
    static Sprite? ringSprite;

    Canvas? miniExit;
    CanvasRect? exitDisc;

    /// <summary>A thin white ring that fills its square.</summary>
    public static Sprite RingSprite => ringSprite.IfAlive() ?? (ringSprite = new Sprite(PaintRing()));

    public void ShowMiniExit()
    {
        CloseMiniExit();
        miniExit = Canvas.Create("Mini game exit", ExitOrder);
        var disc = Middle("Exit", miniExit, UiKit.Circle(), Cream.WithAlpha(0.08f), ExitSize);
        exitDisc = disc.Rect;
        exitDisc.AnchorMin = exitDisc.AnchorMax = Vector2.One;
        Middle("rim", disc, RingSprite, Cream.WithAlpha(0.35f), ExitSize);
        // Two bars of 19 by 3, turned by 45 and -45 degrees, cross to form an X.
        for (int k = 0; k < 2; k++)
        {
            var bar = Middle($"x{k}", disc, UiKit.Round(1.5f), Cream, 0);
            (bar.Sliced, bar.Rect.Size, bar.Rect.Rotation) = (true, new Vector2(19, 3), 45 - 90 * k);
        }
        disc.Node.Add(new ExitTap(exitDisc, PlaceExit, LeaveBoard));
        // Places the button now rather than at ExitTap's first tick. It needs both miniExit and
        // exitDisc to be set.
        PlaceExit();
        MiniSession.ExtraRight = ExitRoom;
    }

    public void CloseMiniExit()
    {
        if (miniExit == null)
            return;
        miniExit.Node.Active = false;
        miniExit.Node.Destroy();
        (miniExit, exitDisc, MiniSession.ExtraRight) = (null, null, 0);
    }

    /// <summary>Beside the game's own restart button.</summary>
    void PlaceExit()
    {
        var fit = StageFit.OfScreen;
        // The screen above the safe area, in canvas units, less what OffY already covers. With 120
        // pixels, a scale of 2 and an OffY of 20 it is 60 - 20 = 40, which puts the button at 20 +
        // 40 + 38 = 98 below the top.
        float notch = MathF.Max(0, (fit.Height - BenchWorld.SafeArea.YMax) / fit.Scale - fit.OffY);
        miniExit!.ScaleFactor = fit.Scale;
        exitDisc!.Position = new Vector2(-100 - (MiniGameView.Current?.Session.BarAside ?? 0), -(fit.OffY + notch + 38));
    }

    void LeaveBoard()
    {
        if (miniExit == null)
            return;
        GameAudio.Play("tap", 1);
        // If closing reports a result, Finished has already removed the button, and the call below
        // returns at once.
        MiniGames.Close();
        CloseMiniExit();
    }

    static Picture Middle(string name, CanvasPart parent, Sprite sprite, Colour colour, float size)
    {
        var rect = UiKit.NewRect(name, parent);
        rect.Size = new Vector2(size);
        return rect.Node.Add(new Picture { Sprite = sprite, Colour = colour });
    }

    static Texture PaintRing()
    {
        const float middle = (RingSide - 1) / 2f, radius = middle - 2;
        var texture = new Texture(RingSide, RingSide) { Name = "Ring", Wrap = TextureWrap.Clamp };
        for (int at = 0; at < RingSide * RingSide; at++)
        {
            var (y, x) = Math.DivRem(at, RingSide);
            // The distance from the ring's centre line, which fades the pixel out: opaque at 0,
            // half at 1.5, clear from 3 on.
            float off = MathF.Abs(Vector2.Distance(new Vector2(x, y), new Vector2(middle)) - radius);
            texture.SetPixel(x, y, Colour.White.WithAlpha(Maths.Clamp01(1 - off / 3)));
        }
        return texture;
    }

    /// <summary>Under an open mini-game nobody else reads presses for the host. A tap begins and ends on the button.</summary>
    public sealed class ExitTap(CanvasRect button, Action place, Action onTap) : Component
    {
        bool down, onIt;
        Vector2 last;

        protected override void OnTick()
        {
            place();
            var (position, pointer) = Input.Primary;
            // Kept only while pressed, so a release is judged by the last point that was touched.
            if (pointer.Pressed)
                last = position;
            bool inside = button.Covers(last);
            if (pointer.Pressed && !down)
                onIt = inside;
            // True only in the tick of the release. It must be worked out before down is
            // overwritten, as down still tells of the tick before.
            bool tapped = !pointer.Pressed && down && inside && onIt;
            down = pointer.Pressed;
            if (tapped)
                onTap();
        }
    }
}
