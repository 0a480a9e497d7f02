namespace Tarvik.Analytics;

/// <summary>What the player gained and spent.</summary>
public sealed class ZResourceApi(ResourceExchangeService exchange)
{
    public void DeclareCurrency(string currency, string currencyClass) => CurrencyClassRegistry.Declare(currency, currencyClass);

    public void RegisterBooster(string boosterId) => ZBoosterRegistry.Register(boosterId);

    public void OnEarned(ResourceParam? param) => exchange.LogSingle(param, FlowType.Source);

    public void OnSpent(ResourceParam? param) => exchange.LogSingle(param, FlowType.Sink);

    public void OnExchange(IEnumerable<ResourceParam?>? sinks, IEnumerable<ResourceParam?>? sources) => exchange.LogExchange(sinks, sources);

    public void OnExchange(ResourceParam? sink, ResourceParam? source) => exchange.LogExchange([sink], [source]);
}

public sealed class ResourceExchangeService : MySingleton<ResourceExchangeService>
{
    public void LogSingle(ResourceParam? param, FlowType flowType) { }

    public void LogExchange(IEnumerable<ResourceParam?>? sinks, IEnumerable<ResourceParam?>? sources) { }
}
