/*
 * Turns a place along a gradient into a colour. A subclass's At works out the place and passes it
 * to Eval, which finds the two stops around it. Stop drops the cached arrays, and the next Eval
 * rebuilds them through ReadStops.
 */
namespace Velmora.Look;

/// <summary>Colours blended between stops. They blend premultiplied, so a clear stop takes the colour out with the alpha.</summary>
public abstract class GradientPaint : CanvasPaint
{
    const float SamePlace = 0.000001f;

    readonly List<(float T, Colour Colour)> stops = [];
    float[]? st;
    Vector4[] pms = [];

    /// <summary>Stops are given in ascending order.</summary>
    public GradientPaint Stop(float t, Colour c)
    {
        stops.Add((t, c));
        st = null;
        return this;
    }

    protected Vector4 Eval(float t)
    {
        if (st == null || Canvas2D.OldPaths)
            ReadStops();
        var (places, colours) = (st!, pms);
        if (places.Length == 0)
            return default;
        t = Maths.Clamp01(t);
        if (t <= places[0])
            return colours[0];
        for (int i = 1; i < places.Length; i++)
        {
            if (places[i] < t)
                continue;
            float width = places[i] - places[i - 1];
            // Stops at 0 and 0.5 with t 0.4 give 0.8. Stops almost at one place make a hard edge
            // instead of a division by nearly nothing.
            float share = width > SamePlace ? (t - places[i - 1]) / width : 1;
            return colours[i - 1] + (colours[i] - colours[i - 1]) * share;
        }
        // Past the last stop its colour goes on.
        return colours[^1];
    }

    void ReadStops()
    {
        if (st == null)
            (st, pms) = (new float[stops.Count], new Vector4[stops.Count]);
        for (int i = 0; i < st.Length; i++)
            (st[i], pms[i]) = (stops[i].T, Pm(stops[i].Colour));
    }
}
