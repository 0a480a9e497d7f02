namespace Tarvik.Ads;

/// <summary>A module may take a full-screen format over from the second network's bidding, and others wait for its decision.</summary>
public static class AdmobTakeover
{
    static bool _expected, _resolved, _interstitial, _rewarded;

    static AdmobTakeover() => App.Stopped += () =>
    {
        _expected = _resolved = _interstitial = _rewarded = false;
        OnChanged = null;
    };

    public static event Action? OnChanged;

    public static bool IsDecided => !_expected || _resolved;

    /// <summary>A decision will come.</summary>
    public static void Expect() => _expected = true;

    public static bool IsClaimed(bool rewarded) => rewarded ? _rewarded : _interstitial;

    public static void Resolve(bool interstitial, bool rewarded)
    {
        if (_resolved && (interstitial, rewarded) == (_interstitial, _rewarded))
            return;
        (_resolved, _interstitial, _rewarded) = (true, interstitial, rewarded);
        try
        {
            OnChanged?.Invoke();
        }
        catch (Exception fault)
        {
            Log.Error("[ads] a listener failed at the takeover of a format", fault);
        }
    }
}
