namespace Velmora.MiniGames.Paste;

// The teaching hand of the first chip. It holds until the gauge is green, which the gauge pretends with it, and then presses the button.
public sealed partial class PasteGame
{
    /// <summary>How long the hand holds on the button; and on the chip, which is as long as a dab takes to cover a cell.</summary>
    const float HandTap = 0.15f, HandHold = 1 / RATE;

    TouchPause pause;
    bool teach, handOn;
    float handT;

    /// <summary>The next cell to squeeze on; -1 when the button is next.</summary>
    int HandCell
    {
        get
        {
            for (int cell = 0; cell < Cells; cell++)
            {
                if (!Served(cell))
                    return cell;
            }
            return -1;
        }
    }

    bool HandHolds => handOn && press < 0 && HandCell >= 0;

    /// <summary>What the gauge shows while the hand holds.</summary>
    float HandAmount => HandMotion.At(handT, HandHold) is { Press: > 0 } hand ? hand.Travel : 0;

    void StartHand(bool teaching) => (teach, handOn, handT, pause) = (teaching, teaching, 0, default);

    void DropHand()
    {
        handOn = false;
        pause.Press(Headway);
    }

    void TickHand(float dt)
    {
        handT += dt;
        if (teach && !demoOn && press < 0 && pause.BringsHand(dt, Headway))
            (handOn, handT) = (true, 0);
    }

    void DrawHand(VCanvas ctx, float t)
    {
        if (demoOn || press >= 0)
            return;
        int cell = HandCell;
        if (cell < 0 && !CanPress)
            return;
        var hand = HandMotion.At(handT, cell < 0 ? HandTap : HandHold);
        if (cell < 0)
        {
            hand.Show(BUTTON.Centre);
            return;
        }
        var at = CellCentre(cell);
        float half = MathF.Sqrt(HandAmount) * Spec.cell / 2;
        if (half > 2)
        {
            ctx.RoundRect(at.x - half, at.y - half, 2 * half, 2 * half, 0);
            ctx.LineDashOffset = -20 * t;
            Pen.StrokeIn(ctx, Enough(HandAmount).WithAlpha(hand.Alpha), 2.5f, Crawling);
        }
        hand.Show(at);
    }
}
