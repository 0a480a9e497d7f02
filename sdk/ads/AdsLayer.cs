namespace Tarvik.Ads;

/// <summary>The adverts' lines in the program's start-up list. Where the settings name no network, none of them does anything.</summary>
public static class AdsLayer
{
    /// <summary>Runs the given steps where there is a network.</summary>
    public static Action WithNetwork(params StartStep[] steps) => () =>
    {
        if (AdNetworks.Present)
            App.RunSteps(steps);
    };

    /// <summary>Before anything asks whether there is a network.</summary>
    public static StartStep[] Earliest =>
    [
        new("advert network", LocalAdNetwork.StartFromSettings),
    ];

    /// <summary>Once the services of the first scene are there.</summary>
    public static StartStep[] AfterScene =>
    [
        new("advert hub", MediationManager.AutoCreate),
        new("advert limits", () => MediationMOProvider.Instance.Initialize()),
        new("adverts without limits", () => MediationProvider.Instance.Initialize()),
        new("native adverts", KvnAdManager.AutoCreate),
        new("advert script", LuaAdMonetize.Bootstrap),
        new("advert pool", DFPoolMediation.Bootstrap),
    ];
}
