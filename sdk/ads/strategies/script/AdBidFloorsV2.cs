using Tarvik.Services;

namespace Tarvik.Ads;

/// <summary>The server's rows for the advert script, kept for the next runs. Any thread may ask.</summary>
public static class AdBidFloorsV2
{
    const string _KEY_CACHE = "TARVIK_LIST_AD_BID_FLOORS_V2";

    static readonly Lock _lock = new();
    static List<AdBidFloorV2>? _list;
    static volatile bool _responded;

    static AdBidFloorsV2() => App.Stopped += () => (_list, _responded) = (null, false);

    /// <summary>The server has answered in this run.</summary>
    public static bool HasResponded => _responded;

    /// <summary>To be read only: newer rows come as another list.</summary>
    public static List<AdBidFloorV2> List
    {
        get
        {
            lock (_lock)
                return _list ??= Stored();
        }
    }

    public static void Set(List<AdBidFloorV2>? list)
    {
        list ??= [];
        lock (_lock)
            _list = list;
        _responded = true;
        try
        {
            SaveLoadHandler.Save(_KEY_CACHE, list);
        }
        catch (Exception fault)
        {
            Log.Error("[ads] the bid floors can't be kept for the next run", fault);
        }
    }

    public static void MarkResponded() => _responded = true;

    static List<AdBidFloorV2> Stored()
    {
        try
        {
            return SaveLoadHandler.Load<List<AdBidFloorV2>?>(_KEY_CACHE, []) ?? [];
        }
        catch (Exception fault)
        {
            Log.Error("[ads] the stored bid floors can't be read", fault);
            return [];
        }
    }
}
