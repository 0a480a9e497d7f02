using Tarvik.Services.RemoteConfig;

namespace Tarvik.Services.RemoteConfigCms;

/// <summary>The values that the game server pushes. It never waits and never fails: without values, the defaults hold.</summary>
public static class ZConfig
{
    static ZConfig() => App.Stopped += () => OnUpdateFromNet = null;

    /// <summary>Listeners are dropped when the run ends.</summary>
    public static event Action? OnUpdateFromNet;

    public static ExecState InitState => Ask(controller => controller.InitState, ExecState.NotStarted);
    public static Dictionary<string, object?> Configs => Ask(controller => controller.Configs, []);
    public static Dictionary<string, object?> ConfigEntries => Ask(controller => controller.ConfigEntries, []);

    public static T Config<T>() where T : class, new() => Ask(controller => controller.Config<T>(), null) ?? new T();

    static T Ask<T>(Func<ZConfigControllerCms, T> question, T otherwise) =>
        ConfigQuestion.Ask(question, otherwise);

    public sealed class ConfigUpdateCallback : IConfigUpdatedReact
    {
        public void OnConfigUpdated() => OnUpdateFromNet?.Invoke();
    }
}
