namespace MiniGameTests;

static class SteadyFrames
{
    /// <summary>After five frames to warm up, at most two of twenty-five may allocate.</summary>
    public static void AllocateNothing(MiniSession session, VCanvas ctx)
    {
        long[] bytes = [.. Enumerable.Range(0, 30).Select(_ => Frame()).ToArray().Skip(5).Order()];
        Assert.Equal(0, bytes[^3]);

        long Frame()
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            session.Update(1f / 60, 1f / 60, 1);
            ctx.Reset();
            session.Draw(ctx);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }
}
