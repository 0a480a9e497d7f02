/*
 * Sums up what the steps of a stroke cost and logs it while the player scrubs. A caller takes
 * ProfNow before a step and hands it to Picked, Scrubbed or WipedMarks after it, while
 * TickCleanProf counts the frames and decides when to log. Without the switch the clock isn't read
 * and nothing is logged.
 */
using System.Diagnostics;

namespace Velmora.Bench;

/// <summary>Where the time of a stroke goes, as a line in the log each second. For developers: "-cleanprof".</summary>
public sealed class CleanProfile(Level level) : CleaningTopic(level)
{
    readonly bool on = Switches.Has("-cleanprof");
    double profPick, profScrub, profMarks, profFrameMs, profWorstMs;
    /// <summary>
    /// UpdateMs and WrapMs run on across reports, so their values at the last report are
    /// subtracted.
    /// </summary>
    double profUpd0 = Dirt.UpdateMs, profWrap0 = Dirt.WrapMs;
    int profStamps, profFrames;
    float profFor;

    public long ProfNow => on ? Stopwatch.GetTimestamp() : 0;

    public void Picked(long began)
    {
        profPick += ProfSince(began);
        profStamps++;
    }

    public void Scrubbed(long began) => profScrub += ProfSince(began);

    public void WipedMarks(long began) => profMarks += ProfSince(began);

    public void TickCleanProf()
    {
        if (!on)
            return;
        if (level.Hands.scrubMode)
        {
            profFrames++;
            profFrameMs += Clock.UnscaledDelta * 1000;
            profWorstMs = Math.Max(profWorstMs, Clock.UnscaledDelta * 1000);
            profFor += Clock.UnscaledDelta;
        }
        // A stroke that ends after 0.5 s is logged at once. One of 0.2 s isn't, and its sums go
        // into the next report.
        if (level.Hands.scrubMode ? profFor >= 1 : profFor > 0.3f)
            LogCleanProf();
    }

    double ProfSince(long began) => on ? Stopwatch.GetElapsedTime(began).TotalMilliseconds : 0;

    void LogCleanProf()
    {
        Log.Info($"[cleanprof] {level.data.key} {Tool} {level.RepairBench.benchPart?.Id}: {profFrames} frames in {profFor:0.0} s "
            + $"(avg {profFrameMs / Math.Max(1, profFrames):0.0} ms, worst {profWorstMs:0.0}), "
            + $"{profStamps} stamps: pick {profPick:0.0} ms, scrub {profScrub:0.0} ms (wrap {Math.Max(0, Dirt.WrapMs - profWrap0):0.0}), "
            + $"prints {profMarks:0.0} ms, dirt redo+upload {Math.Max(0, Dirt.UpdateMs - profUpd0):0.0} ms");
        // The ints must stay last: the 0 passes from right to left and widens from int to float to
        // double.
        profPick = profScrub = profMarks = profFrameMs = profWorstMs = profFor = profStamps = profFrames = 0;
        (profUpd0, profWrap0) = (Dirt.UpdateMs, Dirt.WrapMs);
    }
}
