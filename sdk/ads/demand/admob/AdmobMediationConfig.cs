namespace Tarvik.Ads;

/// <summary>How the second network competes with the primary mediation.</summary>
public sealed record AdmobMediationConfig
{
    public bool enableBidding = true;

    /// <summary>The network announces prices in millionths of a dollar.</summary>
    public bool adValueInMicros;

    /// <summary>Asks the network for its notices on the main thread, where nobody has done so yet.</summary>
    public bool raiseAdEventsOnMainThread;

    /// <summary>Empty for the account that the ad units belong to.</summary>
    public string publisherId = "";

    public string ResolvePublisherId() => publisherId != "" ? publisherId : AdmobRemoteConfigStore.PublisherId;
}
