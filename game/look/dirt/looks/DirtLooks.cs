using System.Diagnostics;

namespace Velmora.Look;

/// <summary>Paints a look's recipe on a rectangle of a canvas. The same dice paint the same dirt, on any thread.</summary>
public static class DirtLooks
{
    [ThreadStatic] static float paintDensity;
    [Lasts(As.Count)] static long paintTicks;
    [Lasts(As.Count)] static int paintCalls;

    /// <summary>How many times more grains a layer of this size takes. Each thread has its own; unset, it is 1.</summary>
    public static float PaintDensity
    {
        get => paintDensity > 0 ? paintDensity : 1;
        set => paintDensity = value;
    }

    /// <summary>Stopwatch ticks spent painting, on all threads together.</summary>
    public static long PaintTicks => Interlocked.Read(ref paintTicks);

    public static int PaintCalls => paintCalls;

    /// <param name="k">The amount. Below 1 the look has no film, no fingerprints and no extra.</param>
    public static void Paint(DirtLook look, Canvas2D c, Func<float> r, Rect q, float k)
    {
        long began = Stopwatch.GetTimestamp();
        PaintLookOnce(look, c, r, q, k);
        Interlocked.Add(ref paintTicks, Stopwatch.GetTimestamp() - began);
        Interlocked.Increment(ref paintCalls);
    }

    public static void PaintLookOnce(DirtLook look, Canvas2D c, Func<float> r, Rect q, float k)
    {
        if (look is >= DirtLook.Dust and <= DirtLook.Debris)
            new Recipes(c, r, q, k).Paint(look);
        else
            WebDirtLooks.Paint(look, c, r, q, k);
    }
}
