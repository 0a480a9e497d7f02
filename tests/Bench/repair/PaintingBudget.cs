/*
 * Measures the style step: making a coat, idling, brushing, the automatic fill and drawing sticker
 * packs. Paint goes through the first four in order within one run, because brushing needs the
 * coat just made and the fill finishes what the strokes began. Measure repeats that three times
 * and takes the least of each figure by itself, so the rows may stem from different rounds. Work
 * is timed by ProcessorMs, or by the wall clock where it spreads over the cores.
 */
using System.Diagnostics;
using GameTests;
using Testing;

namespace Bench;

/// <summary>The whole game's frame in the style step: at rest, under the brush and in the fill; and what stalls one.</summary>
sealed class PaintingBudget : Budget
{
    const int FramesAStroke = 20, Strokes = 6;

    public override IEnumerable<Row> Measure()
    {
        // The first round is the compiler's.
        var rounds = Enumerable.Range(0, 3).Select(_ => Paint()).ToList();
        // The rounds were put in a list because each row goes through them again; a lazy sequence
        // would paint anew for every row.
        yield return new Row("making a coat", 100, rounds.Min(round => round.Making));
        yield return new Row("an idle frame of the style step", 1, rounds.Min(round => round.Idle.Milliseconds),
            Bytes: rounds.Min(round => round.Idle.Bytes), MustNotAllocate: true);
        yield return new Row("a whole frame of painting", 8, rounds.Min(round => round.Brushing));
        yield return new Row("a whole frame of the fill that finishes a coat", 8, rounds.Min(round => round.Filling));
        // Best of three runs for each pack, then the slowest pack.
        yield return new Row("drawing a pack of stickers", 100,
            Cosmetics.Packs.Max(pack => Enumerable.Range(0, 3).Min(_ => DrawPack(pack.key))));
    }

    static double Spent(Action work)
    {
        double began = ProcessorMs();
        work();
        return ProcessorMs() - began;
    }

    /// <summary>By the wall clock, for what runs on all cores.</summary>
    static double Stall(Action work)
    {
        long began = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(began).TotalMilliseconds;
    }

    static double DrawPack(string key)
    {
        double milliseconds = 0;
        Rig.Run(() => milliseconds = Stall(() => StickerArt.PaintAhead(StickerArt.PackIds(key))));
        return milliseconds;
    }

    static (double Making, Cost Idle, double Brushing, double Filling) Paint()
    {
        (double Making, Cost Idle, double Brushing, double Filling) cost = default;
        Rig.Run(() =>
        {
            var level = StyleBench.Open(StyleBench.PaintJob);
            var part = level.Styling.stylePart!;
            // The coat the part came with is disposed of and cleared, so that MakeCoat has a whole
            // one to make.
            part.style.coat!.Dispose();
            part.style.coat = null;
            cost.Making = Stall(() => level.Styling.MakeCoat(part));

            cost.Idle = Time(static () => Rig.Frames(), callsInARound: 30);

            var hand = level.Dip();
            cost.Brushing = Spent(() =>
            {
                // The strokes zigzag downwards: x swaps between -0.7 and 0.7 while y falls from
                // 0.7 at stroke 0 to 0.7 - 0.28 * 5 = -0.7 at stroke 5. The sum is then shared
                // among 6 * 20 = 120 frames.
                for (int stroke = 0; stroke < Strokes; stroke++)
                    hand.Sweep(level.OnStylePart(stroke % 2 == 0 ? -0.7f : 0.7f, 0.7f - 0.28f * stroke), FramesAStroke);
            }) / (Strokes * FramesAStroke);
            hand.Release();
            level.Styling.AutoFinishPaint();
            cost.Filling = Spent(() => Rig.Frames(36)) / 36;
        });
        return cost;
    }
}
