/*
 * Turns what a player earns and spends into resource records on the schedule's queue. Single gains
 * and costs get their direction in LogSingle. An exchange goes through ResourceExchange.Combine,
 * which gives both sides one exchange id before they are queued together.
 */
namespace Tarvik.Analytics;

/// <summary>What the player gained and spent.</summary>
public sealed class ZResourceApi(ResourceExchangeService exchange)
{
    public void DeclareCurrency(string currency, string currencyClass) => CurrencyClassRegistry.Declare(currency, currencyClass);

    public void RegisterBooster(string boosterId) => ZBoosterRegistry.Register(boosterId);

    public void OnEarned(ResourceParam? param) => exchange.LogSingle(param, FlowType.Source);

    public void OnSpent(ResourceParam? param) => exchange.LogSingle(param, FlowType.Sink);

    public void OnExchange(IEnumerable<ResourceParam?>? sinks, IEnumerable<ResourceParam?>? sources) =>
        exchange.LogExchange(sinks, sources);

    public void OnExchange(ResourceParam? sink, ResourceParam? source) => exchange.LogExchange([sink], [source]);
}

public sealed class ResourceExchangeService(LogScheduleService schedule) : MySingleton<ResourceExchangeService>
{
    public void LogSingle(ResourceParam? param, FlowType flowType)
    {
        if (param is null)
            return;
        // Overwrites the direction in the caller's own param, so the method called decides and not
        // what was set before.
        param.flowType = flowType;
        schedule.Enqueue(new ZResourceLog(param));
    }

    public void LogExchange(IEnumerable<ResourceParam?>? sinks, IEnumerable<ResourceParam?>? sources) =>
        schedule.EnqueueAll(ResourceExchange.Combine(sinks, sources).Select(param => new ZResourceLog(param)));
}

/// <summary>What was paid and what was got for it, under one id.</summary>
public static class ResourceExchange
{
    public static List<ResourceParam> Combine(IEnumerable<ResourceParam?>? sinks, IEnumerable<ResourceParam?>? sources)
    {
        // Spreading into a list runs the lazy Flowing once, which sets each direction. Sinks come
        // first, so an id on that side wins.
        List<ResourceParam> all = [.. Flowing(sinks, FlowType.Sink), .. Flowing(sources, FlowType.Source)];
        // Takes the first id that isn't empty and writes it over all others. If only a source has
        // "x7", the sinks get "x7" too.
        string id = all.Find(param => !string.IsNullOrEmpty(param.exchangeId))?.exchangeId ?? Guid.NewGuid().ToString();
        all.ForEach(param => param.exchangeId = id);
        return all;
    }

    /// <summary>
    /// Skips null entries, and takes a null side as empty.
    /// </summary>
    static IEnumerable<ResourceParam> Flowing(IEnumerable<ResourceParam?>? side, FlowType flow)
    {
        foreach (var param in side ?? [])
        {
            if (param is null)
                continue;
            param.flowType = flow;
            yield return param;
        }
    }
}
