namespace Tarvik.Ads;

/// <summary>What all slots of a format share.</summary>
public sealed class AdmobBidSettings(AdmobAdFormat format, AdmobMediationConfig config, AdmobBidSettings.LostResponses lost)
{
    /// <summary>Adds the responses whose loss wasn't reported yet; with a time, only those that were there by then.</summary>
    public delegate void LostResponses(List<string> into, double? loadedBefore);

    public AdmobAdFormat Format => format;
    public bool AdValueInMicros => config.adValueInMicros;
    public string PublisherId => config.ResolvePublisherId();

    public void CollectLostResponseIds(List<string> into, double? loadedBefore) => lost(into, loadedBefore);
}
