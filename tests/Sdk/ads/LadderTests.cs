using Tarvik.Ads;

namespace SdkTests;

public class LadderTests
{
    [Fact]
    public void TheRetryLadderAsksForAllAtOnceAndWaitsLongerEachTime() => Rig.Run(() =>
    {
        var ladders = Ladders.Start(0, rewarded: [0, 1.5f]);
        Assert.Equal("r0@0.0, r1@0.0", ladders.LoadsIn(1));
        ladders.Fill("r0", 0.01);
        foreach (string delay in new[] { "r1@5.0", "r1@10.0", "r1@30.0", "r1@30.0" })
        {
            ladders.Refuse("r1");
            Assert.Equal(delay, ladders.LoadsIn(31));
        }
    });
}
