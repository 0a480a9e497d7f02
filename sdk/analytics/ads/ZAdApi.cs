namespace Tarvik.Analytics;

/// <summary>Every step in an advert's life.</summary>
public sealed class ZAdApi(AdRequestService requests, LabelLogService labels)
{
    public void OnRequested(AdViewParam? param) => requests.RequestAd(param);

    public void OnLoadResult(AdLoadResultParam param) => requests.LogLoadResult(param);

    public void OnLoadFailed(AdType type, string errorCode) => labels.LabelAdView(type, ZAdViewLabelKey.LOAD_ERROR, errorCode);

    public void OnShown(AdShowParam? param) => requests.ShowAd(param);

    public void OnImpression(AdParam? param) => requests.LogImpression(param);

    public void OnClosed(AdCloseParam? param) => requests.CloseAd(param);
}

public sealed class AdRequestService : MySingleton<AdRequestService>
{
    public void RequestAd(AdViewParam? param) { }

    public void LogLoadResult(AdLoadResultParam param) { }

    public void ShowAd(AdShowParam? param) { }

    public void LogImpression(AdParam? param) { }

    public void CloseAd(AdCloseParam? param) { }
}
