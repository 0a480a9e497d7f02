namespace Velmora.Bench;

/// <summary>The knobs of all stroke sounds, and what was last played with them, for whoever tunes them.</summary>
public static class Strokes
{
    const int MostRecent = 64;

    public static readonly StrokeKnobs[] All = [new("sponge"), new("brush"), new("wire"), new("scrape"), new("sand"), new("paint")];

    /// <summary>When the last grains were played.</summary>
    public static readonly Queue<double> Recent = new(MostRecent);

    public static string? Tool;
    public static float Speed, Sweep, Pitch, Len, Rise, K;

    static Strokes() => App.Stopped += () =>
    {
        ResetAll();
        Recent.Clear();
        (Tool, Speed, Sweep, Pitch, Len, Rise, K) = (null, 0, 0, 0, 0, 0, 0);
    };

    public static StrokeKnobs? Of(string? tool)
    {
        foreach (var knobs in All)
        {
            if (knobs.Tool == tool)
                return knobs;
        }
        return null;
    }

    public static void ResetAll() => Array.ForEach(All, knobs => knobs.Reset());

    /// <summary>Grains in the last second.</summary>
    public static int Rate()
    {
        while (Recent.TryPeek(out double at) && Clock.UnscaledTime - at > 1)
            Recent.Dequeue();
        return Recent.Count;
    }

    public static void NoteGrain()
    {
        if (Recent.Count == MostRecent)
            Recent.Dequeue();
        Recent.Enqueue(Clock.UnscaledTime);
    }
}
