namespace Velmora.MiniGames.Paste;

// The teaching hand of the first chip. It holds until the gauge is green, which the gauge pretends with it, and then presses the button.
public sealed partial class PasteGame
{
    /// <summary>How long the hand holds on the button.</summary>
    const float HandTap = 0.15f;

    TouchPause pause;
    bool teach, handOn;
    float handT;

    /// <summary>Where to squeeze next, and how much paste that dab has already; null when the button is next.</summary>
    (Pt At, float Has)? HandDab
    {
        get
        {
            for (int cell = 0; cell < Cells; cell++)
            {
                if (DabIn(cell) is not { } dab)
                    return (CellCentre(cell), 0);
                if (dab.m < needCover)
                    return (dab.At, dab.m);
            }
            return CanPress ? null : (CellCentre(BarestCell), 0);
        }
    }

    /// <summary>Where dabs that are big enough lie on each other, the cell of the largest strip that they have left.</summary>
    int BarestCell
    {
        get
        {
            Box barest = default;
            foreach (var strip in bare)
                barest = strip.w * strip.h > barest.w * barest.h ? strip : barest;
            var at = ((Vector2)barest.Centre - Chip.Corner(0, 0)) / Spec.cell;
            return Math.Clamp((int)at.X + Spec.cols * (int)at.Y, 0, Cells - 1);
        }
    }

    /// <summary>What the gauge shows while the hand holds.</summary>
    float HandAmount => handOn && press < 0 && HandDab is var (_, has) ? AmountUnder(HoldOn(has), has) : 0;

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
        if (HandDab is not var (at, has))
        {
            HandMotion.At(handT, HandTap).Show(BUTTON.Centre);
            return;
        }
        var hand = HoldOn(has);
        float amount = AmountUnder(hand, has), half = MathF.Sqrt(amount) * Spec.cell / 2;
        if (half > 2)
        {
            ctx.RoundRect(at.x - half, at.y - half, 2 * half, 2 * half, 0);
            ctx.LineDashOffset = -20 * t;
            Pen.StrokeIn(ctx, Enough(amount).WithAlpha(hand.Alpha), 2.5f, Crawling);
        }
        hand.Show(at);
    }

    /// <summary>It holds for as long as the dab takes to cover a cell.</summary>
    HandMotion HoldOn(float has) => HandMotion.At(handT, (1 - has) / RATE);

    static float AmountUnder(HandMotion hand, float has) => hand.Press > 0 ? has + hand.Travel * (1 - has) : 0;
}
