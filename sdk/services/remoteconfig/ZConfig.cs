namespace Tarvik.Services.RemoteConfig;

/// <summary>The values of the remote-config gateway. It never waits and never fails: without values, the defaults hold.</summary>
public static class ZConfig
{
    static ZConfig() => App.Stopped += () => OnUpdateFromNet = null;

    /// <summary>On the thread that brought the values. Listeners are dropped when the run ends.</summary>
    public static event Action? OnUpdateFromNet;

    public static ExecState InitState => Ask(controller => controller.InitState, ExecState.NotStarted);
    public static Dictionary<string, object?> Configs => Ask(controller => controller.Configs, []);
    public static Dictionary<string, object?> ConfigEntries => Ask(controller => controller.ConfigEntries, []);
    public static Dictionary<string, object?> NonTestConfigs => Ask(controller => controller.NonTestConfigs, []);
    public static Dictionary<string, object?> TestingConfigs => Ask(controller => controller.TestingConfigs, []);
    public static Dictionary<string, bool> CampaignMeta => Ask(controller => controller.CampaignMeta, []);
    public static string? AbTestingString => Ask(controller => controller.AbTestingString, null);
    public static string? RunningAbTesting => Ask(controller => controller.RunningAbTesting, null);

    public static T Config<T>() where T : class, new() => Ask(controller => controller.Config<T>(), null) ?? new T();

    /// <summary>False also when a fetch is under way.</summary>
    public static Task<bool> TryFetch() => Ask(controller => controller.TryFetch(CancellationToken.None), Task.FromResult(false));

    static T Ask<T>(Func<ZConfigController, T> question, T otherwise) =>
        ConfigQuestion.Ask(question, otherwise);

    public sealed class ConfigUpdateCallback : IConfigUpdatedReact
    {
        public void OnConfigUpdated() => OnUpdateFromNet?.Invoke();
    }
}
