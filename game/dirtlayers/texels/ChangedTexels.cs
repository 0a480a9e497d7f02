/*
 * Gathers changed texels into one box through Add, for MarkOn to report to the canvas in a single
 * call.
 */
namespace Velmora.DirtLayers;

/// <summary>The box round the texels that a pass has changed.</summary>
struct ChangedTexels()
{
    /// <summary>
    /// The box starts inside out, so right stays below left until the first Add. Only the
    /// constructor does this; a default value would already hold texel (0, 0).
    /// </summary>
    int left = int.MaxValue, top = int.MaxValue, right = int.MinValue, bottom = int.MinValue;

    public void Add(int x, int y) =>
        (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x), Math.Max(bottom, y));

    public readonly void MarkOn(Canvas2D canvas)
    {
        if (right < left)
            return;
        // The far sides go one past the last texel: (3, 5) alone gives 3, 5, 4, 6.
        canvas.Touch(left, top, right + 1, bottom + 1);
        canvas.changed = true;
    }
}
