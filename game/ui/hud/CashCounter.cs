/*
 * Shows an amount of money, at once through Set or by counting to it over 0.9 seconds. CountTo
 * only stores the two ends of the run; Tick then moves counted from 0 to 1 and shows the eased
 * amount between them.
 */
namespace Velmora.UI;

/// <summary>The cash display at the top left.</summary>
public sealed class CashCounter
{
    const float Width = 128, Height = 52, CountSeconds = 0.9f;

    public readonly Label digits;

    readonly CanvasRect display;
    /// <summary>
    /// The -1 differs from 0, so a first Show(0) still writes its digits.
    /// </summary>
    int from, to, shown = -1;
    float counted = 1;

    public CashCounter(UiLayer layer)
    {
        display = CashDisplay.Piece.Put("lcd", layer.stage, 0, 0, Width, Height);
        digits = UiKit.Txt("cash", display, 26, CashDisplay.Digits, TextAnchor.MiddleRight, 12, 0, Width - 28, Height);
        (digits.Weight, digits.ShrinkTo) = (TextKit.TitleWeight, 14);
    }

    public void Layout(float safeTop) => UiKit.Place(display, 12, safeTop + 14, Width, Height);

    public void Set(int amount)
    {
        (to, counted) = (amount, 1);
        Show(amount);
    }

    /// <summary>
    /// It starts from the amount on display, so a call in the middle of a count goes on without a
    /// jump.
    /// </summary>
    public void CountTo(int amount) => (from, to, counted) = (shown, amount, 0);

    public void Tick(float dt)
    {
        if (counted >= 1)
            return;
        counted = MathF.Min(1, counted + dt / CountSeconds);
        Show(Maths.RoundEven(from + (double)(to - from) * Ease.OutCubic(counted)));
    }

    void Show(int amount)
    {
        if (amount != shown)
            digits.Text = $"${shown = amount:#,0}";
    }
}
