/*
 * Hands out the values that the server pushed in three shapes: the raw dictionary, typed records,
 * and a table by key. The controller only forwards to the services behind it, and the raw values
 * are read from the repository on each call. The records and the table are cached, so both of
 * their services are told through OnConfigUpdated to drop what they hold. The scan service then
 * also builds, fills and runs a new record of each ZConfigCms class.
 */
using System.Globalization;
using System.Reflection;
using Tarvik.Services.RemoteConfig;

namespace Tarvik.Services.RemoteConfigCms;

/// <summary>The game server's values, as the container has them.</summary>
public sealed class ZConfigControllerCms(
    ZConfigService values,
    ZConfigInitService intake,
    ZConfigInstanceService records,
    ZConfigScanService keys) : MySingleton<ZConfigControllerCms>
{
    public event Action? OnUpdateFromNet
    {
        add => intake.OnUpdateFromNet += value;
        remove => intake.OnUpdateFromNet -= value;
    }

    public ExecState InitState => intake.InitState;
    public Dictionary<string, object?> Configs => values.Configs;
    public Dictionary<string, object?> ConfigEntries => keys.ConfigEntries;

    /// <summary>The same object for all callers, until new values arrive.</summary>
    public T Config<T>() where T : class, new() => records.GetInstance<T>();
}

public sealed class ZConfigService(IZConfigRepository configRepository) : MySingleton<ZConfigService>
{
    public Dictionary<string, object?> Configs => configRepository.Configs;
}

public sealed class ZConfigInstanceService(ZConfigService values) : MySingleton<ZConfigInstanceService>, IConfigUpdatedReact
{
    /// <summary>
    /// Takes a function rather than the dictionary, so a read through it gets whatever dictionary
    /// the repository has at that moment.
    /// </summary>
    readonly ConfigRecords records = new(() => values.Configs);

    public T GetInstance<T>() where T : class, new() => records.Get<T>();

    public void OnConfigUpdated() => records.Forget();
}

public sealed class ZConfigScanService(ZConfigService values) : MySingleton<ZConfigScanService>, IConfigUpdatedReact
{
    readonly LazyVal<Dictionary<string, object?>> _configEntries = new(() => ConfigKeys.Table(typeof(ITarvikConfigCms), values.Configs));

    public Dictionary<string, object?> ConfigEntries => _configEntries.Value;

    /// <summary>Has every record act on the new values, with a fresh object of its own.</summary>
    public void OnConfigUpdated()
    {
        // Must come before the loop: Fill reads ConfigEntries, which would otherwise still be the
        // table built from the old values.
        _configEntries.Reset();
        foreach (var type in ZReflection.Instance.GetConcreteTypes(typeof(ZConfigCms)))
        {
            try
            {
                // Needs a public parameterless constructor. A class without one throws here and is
                // passed over like any other failing record.
                var record = (ZConfigCms)Activator.CreateInstance(type)!;
                foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Instance))
                    Fill(record, field);
                record.OnData();
            }
            catch (Exception)
            {
                // The others still hear of it.
            }
        }
    }

    void Fill(ZConfigCms record, FieldInfo field)
    {
        try
        {
            // A missing or null value leaves the constructor's default. The invariant culture
            // makes "1.5" the same float on every device, while "abc" for an int field throws
            // FormatException and keeps the default. An exception of a kind not caught below ends
            // the whole record before its OnData.
            if (ConfigEntries.GetValueOrDefault(field.Name) is { } value)
                field.SetValue(record, Convert.ChangeType(value, field.FieldType, CultureInfo.InvariantCulture));
        }
        catch (Exception fault) when (fault is InvalidCastException or FormatException or OverflowException)
        {
            // This one field keeps its default.
        }
    }
}
