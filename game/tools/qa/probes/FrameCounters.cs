namespace Velmora.Tools;

/// <summary>Numbers of the last whole frame, by name. What this platform can't tell has no value, which is not the same as 0.</summary>
public sealed class FrameCounters
{
    /// <summary>Wanted in reports, but counted by nobody here.</summary>
    public static readonly IReadOnlyList<string> Missing =
        ["GC Allocation In Frame Count", "Batches Count", "Shadow Casters Count", "render thread"];

    (long allocated, long draws, long shaders, long triangles) before = Read();

    /// <summary>By the main thread, in bytes.</summary>
    public long Allocated { get; private set; }
    public long Draws { get; private set; }
    public long ShaderChanges { get; private set; }
    public long Triangles { get; private set; }

    /// <summary>Counts first, then times in milliseconds.</summary>
    public IEnumerable<(string Name, double Value)> All =>
    [
        ("GC Allocated In Frame", Allocated), ("SetPass Calls Count", ShaderChanges), ("Draw Calls Count", Draws),
        ("Triangles Count", Triangles),
        .. from part in Enum.GetValues<FramePart>() where FrameCost.Ms(part) != null select (part.ToString(), FrameCost.Ms(part)!.Value),
    ];

    /// <summary>Once a frame.</summary>
    public void Sample()
    {
        var now = Read();
        (Allocated, Draws) = (now.allocated - before.allocated, now.draws - before.draws);
        (ShaderChanges, Triangles) = (now.shaders - before.shaders, now.triangles - before.triangles);
        before = now;
    }

    static (long allocated, long draws, long shaders, long triangles) Read() =>
        (GC.GetAllocatedBytesForCurrentThread(), Gpu.DrawCount, Gpu.ShaderChanges, Gpu.TriangleCount);
}
