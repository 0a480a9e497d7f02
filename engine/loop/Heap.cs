using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The memory that the process holds.</summary>
public static class Heap
{
    const long Roomy = 400_000_000;
    const int TrimThreshold = -1, MapThreshold = -3;
    const int LargeBlock = 2 * 1024 * 1024, SpareTop = 8 * 1024 * 1024;

    static readonly TimeSpan TimeToCollect = TimeSpan.FromSeconds(1);

    /// <summary>
    /// Lets the C library hand back every large block as soon as it is freed. Left alone it soon keeps them, and the graphics driver's
    /// textures leave holes. What a software driver needs for the vertices of each draw is smaller: it must find its memory again, or
    /// half of a frame goes into having the system clear new pages.
    /// </summary>
    public static unsafe void ReturnLargeBlocks()
    {
        if (NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "mallopt", out nint set))
        {
            var option = (delegate* unmanaged<int, int, int>)set;
            option(MapThreshold, LargeBlock);
            option(TrimThreshold, SpareTop);
        }
    }

    /// <summary>
    /// The next <see cref="GiveBack"/> lets go of the shaders that nothing is drawn with from now on: those of the last job's puzzles and
    /// finale hold 40 MB, and what the next job has warmed up must stay.
    /// </summary>
    public static void CountShadersAnew()
    {
        if (!App.Unseen)
            Gpu.DropUnusedShaders();
    }

    /// <summary>
    /// Hands the system what building a job left behind; the runtime and the graphics driver would keep it for later. It takes some
    /// hundredths of a second, so it is for a moment when nothing moves, and it does nothing while the process is small, nor in a run for
    /// the rules alone: the next one would ask for all of it again.
    /// </summary>
    public static void GiveBack()
    {
        if (App.Unseen || Environment.WorkingSet < Roomy)
            return;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        // What the driver held for things that are gone goes only now.
        GC.WaitForPendingFinalizers();
        Gpu.DeleteFreed();
        Gpu.DropUnusedShaders();
        TrimLibrary();
    }

    /// <summary>
    /// Makes room in the memory that the process holds already, while the game goes on: what is made next goes there. Less comes back
    /// to the system than from <see cref="GiveBack"/>.
    /// </summary>
    public static void Tidy()
    {
        if (App.Unseen || Environment.WorkingSet < Roomy)
            return;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        // Until the collection is over, the driver keeps what it holds for things that are gone.
        Task.Delay(TimeToCollect).ContinueWith(static _ => MainThread.Post(static () =>
        {
            Gpu.DeleteFreed();
            Task.Run(TrimLibrary);
        }));
    }

    static unsafe void TrimLibrary()
    {
        if (NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "malloc_trim", out nint trim))
            ((delegate* unmanaged<nuint, int>)trim)(0);
    }
}
