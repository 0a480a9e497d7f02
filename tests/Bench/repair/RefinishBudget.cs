/*
 * Measures whole frames of sanding, spraying and cleaning, and the making of a refinish coat.
 * Frames does the first three alike: it takes a function that opens a level with the right part
 * fetched, sweeps the tool over it, and keeps the best round. The coat is timed apart from them,
 * on a shell of its own.
 */
using System.Diagnostics;
using GameTests;
using Testing;

namespace Bench;

/// <summary>The whole game's frame while a part is sanded, sprayed, or cleaned with the busiest skins; and the making of a coat.</summary>
sealed class RefinishBudget : Budget
{
    const int FramesAStroke = 20, Strokes = 6, Rounds = 2;

    public override IEnumerable<Row> Measure()
    {
        yield return Frames("sanding", () => Worn(0, "cover", chipped: true));
        yield return Frames("spraying", () => Worn(1, "shell", chipped: false));
        foreach (string skin in (string[])["washgrinder", "washgun", "vs2steam"])
            yield return Frames($"cleaning with the skin {skin}", () => Dirty(skin));

        double making = double.MaxValue;
        Rig.Run(() =>
        {
            var shell = CleanBench.Open(1).byId["shell"];
            List<Material> targets = [];
            for (int round = 0; round < Rounds; round++)
            {
                long began = Stopwatch.GetTimestamp();
                RefinishCoat.Suits(shell.obj, shell.def, out var kind, out bool sand, out var tint, targets);
                // The coat is disposed of at the end of each round, after the time has been read,
                // so its disposal isn't counted.
                using var coat = new RefinishCoat(shell.obj, kind, sand, tint, targets, shell.colliders, round);
                making = Math.Min(making, Stopwatch.GetElapsedTime(began).TotalMilliseconds);
            }
        });
        yield return new Row("making the coat of a refinish", 100, making);
    }

    static Level Worn(int job, string part, bool chipped)
    {
        // The chipping comes before the level is opened with its refinish.
        if (chipped)
            FinishBench.Chip(job, part);
        var level = FinishBench.WithRefinish(job, part);
        level.Fetch(part);
        return level;
    }

    static Level Dirty(string skin)
    {
        var level = FinishBench.WithSkin(0, skin);
        level.Fetch();
        return level;
    }

    /// <summary>The first round is the compiler's.</summary>
    static Row Frames(string work, Func<Level> open)
    {
        var (milliseconds, bytes) = (double.MaxValue, long.MaxValue);
        for (int round = 0; round < Rounds; round++)
        {
            Rig.Run(() =>
            {
                var level = open();
                var hand = level.TakeTool();
                // An untimed sweep of 60 frames brings the tool to the part and gets first-time
                // work over with.
                hand.Sweep(level.OnPart(0.6f, 0.4f), 3 * FramesAStroke);
                // The goals are worked out before the clock starts, in an array, so that finding
                // them costs the measured frames neither time nor memory.
                Vector2[] way = [.. Enumerable.Range(0, Strokes).Select(i => level.OnPart(i % 2 == 0 ? -0.6f : 0.6f, 0.3f - 0.12f * i))];
                long began = Stopwatch.GetTimestamp();
                foreach (var tip in way)
                {
                    long before = GC.GetAllocatedBytesForCurrentThread();
                    hand.Sweep(tip, FramesAStroke);
                    // Counted per stroke of 20 frames, on this thread only. The least of all
                    // strokes is kept, so something allocated once in a while doesn't show, but
                    // anything allocated in every stroke does.
                    bytes = Math.Min(bytes, GC.GetAllocatedBytesForCurrentThread() - before);
                }
                milliseconds = Math.Min(milliseconds, Stopwatch.GetElapsedTime(began).TotalMilliseconds / (FramesAStroke * Strokes));
            });
        }
        return new Row($"a whole frame of {work}", 8, milliseconds, Bytes: bytes, MustNotAllocate: true);
    }
}
