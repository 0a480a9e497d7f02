namespace Tarvik.Ads;

/// <summary>
/// Units of the primary mediation that modules beside the ladders load by themselves. The mediation wants to know all units before it
/// starts, so they are collected once, and nobody can register after that.
/// </summary>
public static class MaxPreInitAdUnits
{
    /// <summary>Adds the module's units to both lists.</summary>
    public delegate void Collector(ICollection<string> interstitial, ICollection<string> rewarded);

    static readonly List<(string Owner, Func<bool>? IsReady, Collector Collect)> _providers = [];
    static readonly HashSet<string> _interstitial = [], _rewarded = [];

    static MaxPreInitAdUnits() => App.Stopped += () =>
    {
        _providers.Clear();
        _interstitial.Clear();
        _rewarded.Clear();
        IsLocked = IsAfterInitDone = false;
    };

    /// <summary>The units were handed to the mediation.</summary>
    public static bool IsLocked { get; private set; }

    /// <summary>The mediation has started, and its units have their settings.</summary>
    public static bool IsAfterInitDone { get; private set; }

    /// <summary>No module still has to find out its units.</summary>
    public static bool IsReady => _providers.TrueForAll(provider => IsProviderReady(provider.Owner, provider.IsReady));

    public static IReadOnlyCollection<string> Interstitial => _interstitial;
    public static IReadOnlyCollection<string> Rewarded => _rewarded;
    public static string[] All => [.. _interstitial.Union(_rewarded)];
    public static bool HasAny => _interstitial.Count + _rewarded.Count > 0;

    public static void Register(string owner, Func<bool>? isReady, Collector? collect)
    {
        if (collect != null && !IsLocked)
            _providers.Add((owner, isReady, collect));
    }

    public static void Lock()
    {
        if (IsLocked)
            return;
        IsLocked = true;
        foreach (var (owner, _, collect) in _providers)
        {
            List<string> interstitial = [], rewarded = [];
            try
            {
                collect(interstitial, rewarded);
            }
            catch (Exception fault)
            {
                Log.Error($"[ads] {owner} couldn't tell its units", fault);
                continue;
            }
            _interstitial.UnionWith(interstitial.Where(Valid).Select(id => id.Trim()));
            _rewarded.UnionWith(rewarded.Where(Valid).Select(id => id.Trim()));
        }
    }

    public static bool IsRegistered(string? adUnitId, bool rewarded) =>
        Valid(adUnitId) && (rewarded ? _rewarded : _interstitial).Contains(adUnitId!.Trim());

    public static bool Valid(string? id) => !string.IsNullOrWhiteSpace(id);

    public static void MarkAfterInitDone() => IsAfterInitDone = true;

    /// <summary>One that fails holds nobody up.</summary>
    static bool IsProviderReady(string owner, Func<bool>? isReady)
    {
        try
        {
            return isReady?.Invoke() ?? true;
        }
        catch (Exception fault)
        {
            Log.Error($"[ads] {owner} couldn't tell whether it is ready", fault);
            return true;
        }
    }
}
