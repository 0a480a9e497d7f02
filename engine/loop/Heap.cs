using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The memory that the process holds.</summary>
public static class Heap
{
    const long Roomy = 400_000_000;
    const int MapThreshold = -3, LargeBlock = 128 * 1024;

    /// <summary>
    /// Lets the C library hand back every large block as soon as it is freed. Left alone it soon keeps them, and the graphics driver's
    /// textures leave holes.
    /// </summary>
    public static unsafe void ReturnLargeBlocks()
    {
        if (NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "mallopt", out nint set))
            ((delegate* unmanaged<int, int, int>)set)(MapThreshold, LargeBlock);
    }

    /// <summary>
    /// Hands the system what building a job left behind; the runtime and the graphics driver would keep it for later. It takes some
    /// hundredths of a second, so it is for a moment when nothing moves, and it does nothing while the process is small.
    /// </summary>
    public static void GiveBack()
    {
        if (Environment.WorkingSet < Roomy)
            return;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        if (NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "malloc_trim", out nint trim))
            Trim(trim);
    }

    static unsafe void Trim(nint trim) => ((delegate* unmanaged<nuint, int>)trim)(0);
}
