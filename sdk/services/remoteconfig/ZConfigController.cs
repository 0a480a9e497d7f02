/*
 * Answers questions about the gateway's values by passing them on to services that read the stored
 * answer. Three of these keep something derived from it: the joined test string, the filled
 * records and the table of keys. Each is worked out on first use and dropped in OnConfigUpdated.
 * ZConfigUpdateReactCaller listens to the intake and has those caches dropped before it tells the
 * other services, so that these read new values.
 */
using System.Globalization;

namespace Tarvik.Services.RemoteConfig;

/// <summary>The gateway's values, as the container has them.</summary>
public sealed class ZConfigController(
    ZConfigService values,
    ZConfigInitService intake,
    ZConfigInstanceService records,
    ZConfigScanService keys) : MySingleton<ZConfigController>
{
    /// <summary>
    /// Handlers go straight onto the intake's event, outside the order that
    /// ZConfigUpdateReactCaller gives its services.
    /// </summary>
    public event Action? OnUpdateFromNet
    {
        add => intake.OnUpdateFromNet += value;
        remove => intake.OnUpdateFromNet -= value;
    }

    public ExecState InitState => intake.InitState;
    public Dictionary<string, object?> Configs => values.Configs;
    public Dictionary<string, object?> ConfigEntries => keys.ConfigEntries;
    public Dictionary<string, object?> NonTestConfigs => values.NonTestConfigs;
    public Dictionary<string, object?> TestingConfigs => values.TestingConfigs;
    public Dictionary<string, bool> CampaignMeta => values.CampaignMeta;
    public string AbTestingString => values.AbTestingString;
    public string? RunningAbTesting => values.RunningAbTesting;

    /// <summary>The same object for all callers, until new values arrive.</summary>
    public T Config<T>() where T : class, new() => records.GetInstance<T>();

    public Task<bool> TryFetch(CancellationToken cancellationToken) => intake.TryFetch(cancellationToken);
}

public sealed class ZConfigService : MySingleton<ZConfigService>, IConfigCacheReset, IConfigUpdatedReact
{
    readonly IZConfigRepository _configRepository;
    readonly LazyVal<string> _abTestingString;

    public ZConfigService(IZConfigRepository configRepository)
    {
        _configRepository = configRepository;
        // The invariant culture keeps 1.5 as "1.5" on every device. A key under test without a
        // value gives "c:", and no test at all gives an empty string.
        _abTestingString = new(() => string.Join('_', TestingConfigs.Select(pair => $"{pair.Key}:{Convert.ToString(pair.Value, CultureInfo.InvariantCulture)}")));
    }

    /// <summary>The values under test: "a:1_b:True".</summary>
    public string AbTestingString => _abTestingString.Value;

    public string? RunningAbTesting => _configRepository.RunningAbTesting;
    public Dictionary<string, object?> Configs => _configRepository.Configs;
    public Dictionary<string, object?> NonTestConfigs => _configRepository.NonTestConfigs;
    public Dictionary<string, object?> TestingConfigs => _configRepository.TestingConfigs;
    public Dictionary<string, bool> CampaignMeta => _configRepository.CampaignMeta;

    public void OnConfigUpdated() => _abTestingString.Reset();
}

public sealed class ZConfigInstanceService(ZConfigService values) : MySingleton<ZConfigInstanceService>, IConfigCacheReset, IConfigUpdatedReact
{
    /// <summary>
    /// The map is asked for through a lambda, as each save puts a new answer in place; a dictionary
    /// held here would stay the old one.
    /// </summary>
    readonly ConfigRecords records = new(() => values.Configs);

    public T GetInstance<T>() where T : class, new() => records.Get<T>();

    public void OnConfigUpdated() => records.Forget();
}

public sealed class ZConfigScanService(ZConfigService values) : MySingleton<ZConfigScanService>, IConfigCacheReset, IConfigUpdatedReact
{
    /// <summary>
    /// Building the table creates an object of each record type and takes it through JSON, so it is
    /// kept until the next update.
    /// </summary>
    readonly LazyVal<Dictionary<string, object?>> _configEntries = new(() => ConfigKeys.Table(typeof(ITarvikConfig), values.Configs));

    public Dictionary<string, object?> ConfigEntries => _configEntries.Value;

    public void OnConfigUpdated() => _configEntries.Reset();
}

/// <summary>Tells the services of new values, first those that must forget the old ones.</summary>
[NoLazy]
public sealed class ZConfigUpdateReactCaller : MySingleton<ZConfigUpdateReactCaller>
{
    public ZConfigUpdateReactCaller(ZConfigInitService intake, [SingletonSorting(SortingOrder.CREATING)] List<IConfigUpdatedReact> reacts)
    {
        // False sorts before true, so the services marked IConfigCacheReset come first. The sort
        // is stable: within both groups the order of the list holds.
        IConfigUpdatedReact[] ordered = [.. reacts.OrderBy(react => react is not IConfigCacheReset)];
        intake.OnUpdateFromNet += () => Array.ForEach(ordered, Tell);
    }

    static void Tell(IConfigUpdatedReact react)
    {
        // Caught for each service, as an exception would otherwise end the loop and leave later
        // services untold; the intake would swallow it without a log.
        try
        {
            react.OnConfigUpdated();
        }
        catch (Exception fault)
        {
            Log.Error($"[config] {react.GetType().Name} failed at an update", fault);
        }
    }
}
