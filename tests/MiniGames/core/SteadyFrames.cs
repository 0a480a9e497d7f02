namespace MiniGameTests;

static class SteadyFrames
{
    /// <summary>After five frames to warm up, only so many of twenty-five may allocate.</summary>
    /// <param name="before">Comes before each frame, and its bytes don't count.</param>
    public static void AllocateNothing(MiniSession session, VCanvas ctx, string when = "", int mayAllocate = 2, Action? before = null)
    {
        long[] bytes = [.. Enumerable.Range(0, 30).Select(_ => Frame()).ToArray().Skip(5).Order()];
        Assert.True(bytes[^(mayAllocate + 1)] == 0, $"{bytes[^(mayAllocate + 1)]} bytes {when}");

        long Frame()
        {
            before?.Invoke();
            long start = GC.GetAllocatedBytesForCurrentThread();
            session.Update(1f / 60, 1f / 60, 1);
            ctx.Reset();
            session.Draw(ctx);
            return GC.GetAllocatedBytesForCurrentThread() - start;
        }
    }
}
