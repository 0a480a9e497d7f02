/*
 * Shows an amount at once through Set, or rolls the digits to it through CountTo. CountTo only
 * restarts two clocks, so nothing moves until Tick is called with the time that has passed. The
 * count and the blinks then run side by side, for 0.9 and 1.2 seconds, and a clock at its end is
 * at rest.
 */
namespace Velmora.Bench;

/// <summary>The cash display at the top left. It counts up to a new amount and blinks twice.</summary>
public sealed class CashCounter
{
    const float CountSeconds = 0.9f, BlinkSeconds = 0.6f;
    const int Blinks = 2;

    static readonly Colour LcdInk = Colour.Hex(0x2F4219), LcdBlink = Colour.Hex(0x4C6630);
    static readonly float[] BlinkSteps = [0, 0.5f, 1, 0.5f];

    public readonly Label Digits;

    readonly CanvasRect lcd;
    readonly HudLayout layout;
    /// <summary>
    /// No real amount, so that the constructor's Set(0) differs from it and writes the text.
    /// </summary>
    int from, to, shown = int.MinValue;
    float counting = CountSeconds, blinking = Blinks * BlinkSeconds;

    public CashCounter(UiLayer layer, HudLayout layout)
    {
        this.layout = layout;
        lcd = UiKit.Shot("lcd", layer.stage, UiKit.Load("Hud2d/lcd"), layout.Lcd).Rect;
        var (x, y, w, h) = layout.Cash;
        Digits = UiKit.Txt("cash", layer.stage, 23, LcdInk, TextAnchor.MiddleRight, x, y, w - 10, h);
        Digits.Weight = TextKit.TitleWeight;
        HudLayout.Calibrate(Digits, layout.Texts?["scr"], 23, 10);
        Set(0);
    }

    public void Layout(float safeTop)
    {
        lcd.Position = new Vector2(layout.Lcd.X, -layout.Lcd.Y - safeTop);
        Digits.Rect.Position = new Vector2(layout.Cash.X, -layout.Cash.Y - safeTop);
    }

    public void Set(int amount)
    {
        (to, counting) = (amount, CountSeconds);
        Show(amount);
    }

    /// <summary>
    /// Starts from the number on display, so a count that is cut short goes on without a jump.
    /// </summary>
    public void CountTo(int amount) => (from, to, counting, blinking) = (shown, amount, 0, 0);

    public void Tick(float dt)
    {
        if (counting < CountSeconds)
        {
            counting = MathF.Min(CountSeconds, counting + dt);
            Show((int)Math.Round(from + ((double)to - from) * Ease.OutCubic(counting / CountSeconds)));
        }
        if (blinking >= Blinks * BlinkSeconds)
            return;
        blinking += dt;
        // Each step lasts 0.15 seconds: at 0.8 the fifth wraps round to step 1, half bright. Past
        // the end it is step 0, the plain ink.
        int step = blinking < Blinks * BlinkSeconds ? (int)(blinking / BlinkSeconds * BlinkSteps.Length) % BlinkSteps.Length : 0;
        Digits.Colour = Colour.Lerp(LcdInk, LcdBlink, BlinkSteps[step]);
    }

    void Show(int amount)
    {
        if (amount == shown)
            return;
        shown = amount;
        Digits.Text = Hud.CashWords(amount);
    }
}
