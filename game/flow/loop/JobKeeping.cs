using Newtonsoft.Json.Linq;

namespace Velmora.Flow;

/// <summary>Keeps the job in hand over the end of a run: its memory, and the cash paid for skips that the memory doesn't hold yet.</summary>
public sealed class JobKeeping(GameFlow flow)
{
    /// <summary>The part whose repair was last skipped for cash.</summary>
    Part? paidFor;

    bool Remembers => flow is { OwnJob: true, noIntro: false, manual: false };

    internal void NewJob()
    {
        // Whatever is still unsettled was paid for a repair that went with the last run, or with the job before.
        SkipDeposit.PayBack();
        paidFor = null;
    }

    /// <summary>The memory to resume this level from. Without one, that of any other job goes; a replay leaves it alone.</summary>
    internal JObject? Find(Level? lv, bool mayResume)
    {
        if (!flow.OwnJob)
            return null;
        // Asked now, while every seat and link is as the record has it.
        string? shape = lv?.Memory.Shape;
        bool resumes = mayResume && Remembers && flow.Job != null && lv != null;
        var kept = resumes ? JobMemory.Find(flow.JobIndex, lv!.data.key, shape) : null;
        if (kept == null)
            JobMemory.Clear();
        if (lv != null)
            LevelLog.Ready(kept, flow.PlayerRun);
        return kept;
    }

    internal void Arm()
    {
        int index = flow.JobIndex;
        if (Remembers && flow.Level is { } level)
            level.Memory.onRemember = kept => Keep(level, index, kept);
    }

    internal void Disarm() => flow.Level?.Memory.onRemember = null;

    internal bool PayForSkip(int price)
    {
        if (!SkipDeposit.Pay(price, flow.Level?.data.key))
            return false;
        paidFor = flow.Level?.RepairBench.benchPart;
        return true;
    }

    void Keep(Level level, int index, JObject kept)
    {
        LevelLog.Keep(kept);
        int writes = JobMemory.Writes;
        JobMemory.Write(index, level.data.key, level.Memory.Shape, kept);
        if (JobMemory.Writes > writes && paidFor is { broken: false })
            SkipDeposit.Settle();
    }
}
