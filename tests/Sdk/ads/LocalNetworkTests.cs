using Tarvik.Ads;

namespace SdkTests;

public class LocalNetworkTests
{
    [Fact]
    public void AMediationLoadsShowsAndRewards() => Rig.Run(() =>
    {
        var mediation = LocalAdNetwork.Start(new LocalAdScript()).Mediation;
        List<string> heard = [];
        mediation.Initialized += () => heard.Add("initialized");
        mediation.Loaded += (_, unit, _) => heard.Add("loaded " + unit);
        mediation.Displayed += (_, _, _) => heard.Add("displayed");
        mediation.RevenuePaid += (_, _, _) => heard.Add("paid");
        mediation.RewardReceived += (_, _, _) => heard.Add("reward");
        mediation.Hidden += (_, _, _) => heard.Add("hidden");
        mediation.Initialize(null);
        Rig.Seconds(1);
        mediation.Load(AdType.Reward, "a");
        Assert.False(mediation.IsReady(AdType.Reward, "a"));
        Rig.Seconds(2);
        Assert.True(mediation.IsReady(AdType.Reward, "a"));
        mediation.Show(AdType.Reward, "a", "hint");
        Rig.Seconds(6);
        Assert.Equal(["initialized", "loaded a", "displayed", "paid", "reward", "hidden"], heard);
    });
}
