using Tarvik.Services.Network;

namespace Tarvik.Services.RemoteConfigCms;

/// <summary>The whole flat map of values, whenever the server chooses to send it. What it lacks is back at its default.</summary>
[ZAMessage("sc_remote_configs")]
public sealed class SCRemoteConfigs : SCMessage
{
    public Dictionary<string, object?>? configs;

    public override void OnData()
    {
        if (configs != null && MySingletonService.TryGetInstance<ZConfigInitService>(out var intake))
            intake.Init(configs);
    }
}

/// <summary>Takes in what the server pushes.</summary>
public sealed class ZConfigInitService(IZConfigRepository configRepository) : MySingleton<ZConfigInitService>
{
    /// <summary>After new values were stored.</summary>
    public event Action? OnUpdateFromNet;

    /// <summary>It has not started until the first push of the run.</summary>
    public ExecState InitState { get; private set; }

    public void Init(Dictionary<string, object?> configs)
    {
        InitState = ExecState.Processing;
        if (ZNetManager.Session != null && !Reachability.Of(ZNetManager.Instance.uri))
        {
            InitState = ExecState.Failed;
            return;
        }
        try
        {
            configRepository.Save(configs);
        }
        catch (Exception)
        {
            InitState = ExecState.Failed;
            return;
        }
        InitState = ExecState.Succeed;
        try
        {
            OnUpdateFromNet?.Invoke();
        }
        catch (Exception)
        {
            // The values are stored all the same.
        }
    }
}

[NoLazy]
public sealed class ZConfigUpdateReactCaller : MySingleton<ZConfigUpdateReactCaller>
{
    public ZConfigUpdateReactCaller(ZConfigInitService intake, [SingletonSorting(SortingOrder.CREATING)] List<IConfigUpdatedReact> reacts) =>
        intake.OnUpdateFromNet += () => reacts.ForEach(react => react.OnConfigUpdated());
}
