using System.Collections;

namespace Velmora.Tools;

/// <summary>How the parts of a device come to rest on the mat: how high each one's lowest point lies above its surface.</summary>
public sealed class MatProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    /// <summary>The mat is soft: what sinks into it less than this looks as if it lay there.</summary>
    const float Give = 0.02f;

    const int MostVertices = 4000;

    protected override string Tag => "matprobe";
    protected override string ReportName => $"matprobe_job{flow.JobIndex + 1}.txt";

    protected override IEnumerator Walk()
    {
        yield return JobOnBench();
        yield return Frames(60);
        var level = Level;
        Gpu.Start();
        Log($"job {level.index + 1} {level.data.key}, {Gpu.Api}, quality {Quality.Tier}");
        LeaveNothingToMend(level);

        foreach (var part in level.Order.RemovalOrder())
        {
            if (!part.inDevice)
                continue;
            yield return Finished(level.Queries.AutoRemove(part), $"taking out {part}");
            yield return Frames(20);
            if (!part.screw)
                LogHeights(level, part);
        }

        yield return Frames(120);
        Shot($"matprobe_job{level.index + 1}");
    }

    void LogHeights(Level level, Part taken)
    {
        var lying = level.parts.FindAll(part => !part.inDevice && !part.screw);
        Log($"after {taken}: {string.Join(' ', lying.Select(part => $"{part}:{MinY(part)}"))}");
        if (Lowest(taken).vertex < -Give)
            Fail($"FAIL: {taken} lies {-Lowest(taken).vertex:0.000} deep in the mat");
    }

    static string MinY(Part part)
    {
        var (vertex, box) = Lowest(part);
        return $"{(vertex == float.PositiveInfinity ? "-" : $"{vertex:0.000}")}/b{box:0.000}";
    }

    /// <summary>Above the mat, by the part's vertices and by the boxes round its meshes.</summary>
    static (float vertex, float box) Lowest(Part part)
    {
        var (vertex, box) = (float.PositiveInfinity, float.PositiveInfinity);
        foreach (var renderer in part.obj.AllUnder<MeshRenderer>())
        {
            if (renderer.Mesh is not { } mesh)
                continue;
            box = MathF.Min(box, renderer.Bounds.Min.Y);
            var points = mesh.Positions;
            for (int i = 0, step = Math.Max(1, points.Length / MostVertices); i < points.Length; i += step)
                vertex = MathF.Min(vertex, Vector3.Transform(points[i], renderer.Node.LocalToWorld).Y);
        }
        return (vertex - BenchWorld.DeskTop, box - BenchWorld.DeskTop);
    }
}
