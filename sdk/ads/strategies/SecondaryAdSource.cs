namespace Tarvik.Ads;

/// <summary>The extra sources of full-screen adverts. One that fails counts as having none.</summary>
public static class SecondaryAdSource
{
    const double NO_AD = -1;

    static readonly List<ISecondaryAdSource> _extra = [];

    static SecondaryAdSource() => App.Stopped += () =>
    {
        Current = null;
        _extra.Clear();
    };

    /// <summary>The second network's bidding puts itself here. It comes before the registered ones.</summary>
    public static ISecondaryAdSource? Current { get; set; }

    public static bool HasSource => Current != null || _extra.Count > 0;

    public static void Register(ISecondaryAdSource? source)
    {
        if (source != null && !_extra.Contains(source))
            _extra.Add(source);
    }

    public static void Unregister(ISecondaryAdSource? source) => _extra.Remove(source!);

    /// <summary>Each once.</summary>
    public static IEnumerable<ISecondaryAdSource> All() =>
        Current == null ? _extra : _extra.Where(source => source != Current).Prepend(Current);

    public static double SafeRevenue(ISecondaryAdSource source, AdType type) => Ask(source, NO_AD, one => one.BestRevenue(type));

    /// <summary>The source whose advert would earn most; the earlier of equal ones.</summary>
    public static ISecondaryAdSource? Best(AdType type) => Best(type, []);

    public static bool IsReady(AdType type) => All().Any(source => Ask(source, false, one => one.IsReady(type)));

    /// <summary>-1 without an advert.</summary>
    public static double BestRevenue(AdType type) => Best(type) is { } best ? SafeRevenue(best, type) : NO_AD;

    public static string? BestAdUnitId(AdType type) => Best(type) is { } best ? Ask(best, null, one => one.BestAdUnitId(type)) : null;

    public static string? BestNetwork(AdType type) => Best(type) is { } best ? Ask(best, null, one => one.BestNetwork(type)) : null;

    /// <summary>Tries the sources, the one that would earn most first, until a show starts.</summary>
    public static bool Show(AdType type, string where, Action? onReward, Action? onHidden, Action? onFail, SecondaryAdPaid? onPaid)
    {
        List<ISecondaryAdSource> tried = [];
        while (Best(type, tried) is { } source)
        {
            tried.Add(source);
            if (Ask(source, false, one => one.Show(type, where, onReward, onHidden, onFail, onPaid)))
                return true;
        }
        return false;
    }

    static ISecondaryAdSource? Best(AdType type, List<ISecondaryAdSource> except)
    {
        ISecondaryAdSource? best = null;
        double most = NO_AD;
        foreach (var source in All())
        {
            if (!except.Contains(source) && SafeRevenue(source, type) is var revenue and >= 0 && revenue > most)
                (best, most) = (source, revenue);
        }
        return best;
    }

    static T Ask<T>(ISecondaryAdSource source, T otherwise, Func<ISecondaryAdSource, T> question)
    {
        try
        {
            return question(source);
        }
        catch (Exception fault)
        {
            Log.ErrorOnce($"[ads] {source.GetType().Name} failed", fault);
            return otherwise;
        }
    }
}
