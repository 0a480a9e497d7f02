using Newtonsoft.Json.Linq;

namespace Velmora.Flow;

/// <summary>Keeps the job in hand over the end of a run: its memory, and the cash paid for skips that the memory doesn't hold yet.</summary>
public sealed class JobKeeping(GameFlow flow)
{
    /// <summary>The part whose repair was last skipped for cash.</summary>
    Part? paidFor;

    /// <summary>The memory that was last handed over holds that repair: once it is on the disk, nothing is owed any more.</summary>
    bool settles;

    bool Remembers => flow is { OwnJob: true, noIntro: false, manual: false };

    internal void NewJob()
    {
        Finish();
        // Whatever is still unsettled was paid for a repair that went with the last run, or with the job before.
        SkipDeposit.PayBack();
        (paidFor, settles) = (null, false);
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

    internal void Tick()
    {
        if (!settles || JobMemory.OnItsWay)
            return;
        settles = false;
        SkipDeposit.Settle();
    }

    /// <summary>Waits for the disk: nobody may come back to an older memory, or to cash for a repair that the newest one holds.</summary>
    internal void Finish()
    {
        Saving.Finish();
        Tick();
    }

    internal bool PayForSkip(int price)
    {
        // Else the memory on its way would settle this payment, too.
        Finish();
        if (!SkipDeposit.Pay(price, flow.Level?.data.key))
            return false;
        (paidFor, settles) = (flow.Level?.RepairBench.benchPart, false);
        return true;
    }

    void Keep(Level level, int index, JObject kept)
    {
        LevelLog.Keep(kept);
        JobMemory.Write(index, level.data.key, level.Memory.Shape, kept);
        settles = paidFor is { broken: false };
    }
}
