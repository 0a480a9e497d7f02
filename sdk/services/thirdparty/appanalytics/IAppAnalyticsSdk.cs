namespace Tarvik.Services;

/// <summary>The platform's own analytics and crash reports. Values are texts, longs or doubles.</summary>
public interface IAppAnalyticsSdk
{
    /// <summary>The answer comes on any thread; after a false one nothing is ever sent.</summary>
    void CheckDependencies(Action<bool> onAnswer);

    void SetUserId(string id);

    void CollectCrashes();

    void LogEvent(string name, params (string Name, object Value)[] parameters);
}

/// <summary>A desktop has none.</summary>
public sealed class NoAppAnalyticsSdk : IAppAnalyticsSdk
{
    public void CheckDependencies(Action<bool> onAnswer) => onAnswer(false);

    public void SetUserId(string id) { }

    public void CollectCrashes() { }

    public void LogEvent(string name, params (string Name, object Value)[] parameters) { }
}
