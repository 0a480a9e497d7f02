using System.Collections;

namespace Velmora.Tools;

/// <summary>Runs the <see cref="SharedTexelSweep"/>: over the levels that "-texeljobs" lists, or else of the job that comes up.</summary>
public sealed class TexelProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    /// <summary>Of a part's dirt, what may lie on texels that two places show. More of it goes away where nobody wiped.</summary>
    const float MostShared = 0.05f;

    protected override string Tag => "shared";
    protected override string ReportName => "shared_texels.txt";

    protected override IEnumerator Walk()
    {
        SharedTexelSweep.Folder = dir;
        var levels = JobsAfter("-texeljobs", []);
        yield return JobOnBench();
        if (levels.Count == 0)
            SharedTexelSweep.MeasureCurrent();
        else
            SharedTexelSweep.Begin(string.Join(',', levels));
        while (SharedTexelSweep.Running)
            yield return null;
        Log(SharedTexelSweep.Status);
        foreach (var row in SharedTexelSweep.Rows)
        {
            Log(row.ToString());
            // A layout that the model brings along shares its texels on purpose: a print on both sides of a sheet.
            if (row.f.m is { noRepack: "", dustShare: > MostShared })
                Fail($"FAIL: level {row.level} {row.key}: {row.f.m.dustShare:0%} of the dirt on {row.f.part} lies on shared texels");
        }
        if (SharedTexelSweep.Done < SharedTexelSweep.Total || levels.Except(SharedTexelSweep.Rows.Select(row => row.level)).Any())
            Fail("FAIL: not every level was measured");
    }
}
