namespace Tarvik.Ads;

/// <summary>Counts the full-screen adverts in progress, so that no other comes on top or right after.</summary>
public static class AdFlowGuard
{
    /// <summary>A flow that was never ended stops counting after this.</summary>
    const float _MAX_AD_FLOW_SECONDS = 600;

    static int _adFlowDepth;
    static double _adFlowDepthSinceRealtime, _lastAdEndRealtime = -999;

    static AdFlowGuard() => App.Stopped += () => (_adFlowDepth, _adFlowDepthSinceRealtime, _lastAdEndRealtime) = (0, 0, -999);

    public static void BeginAdFlow()
    {
        if (_adFlowDepth++ == 0)
            _adFlowDepthSinceRealtime = Clock.Real;
    }

    public static void EndAdFlow()
    {
        _adFlowDepth = Math.Max(0, _adFlowDepth - 1);
        if (_adFlowDepth == 0)
            _lastAdEndRealtime = Clock.Real;
    }

    /// <summary>A full-screen advert is on, or was until just now.</summary>
    public static bool ShouldSuppressAppOpen(float guardSeconds)
    {
        bool isOn = _adFlowDepth > 0 && Clock.Real - _adFlowDepthSinceRealtime < _MAX_AD_FLOW_SECONDS;
        return isOn || Clock.Real - _lastAdEndRealtime < guardSeconds;
    }
}
