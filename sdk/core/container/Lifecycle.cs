namespace Tarvik.Core;

/// <summary>A service of the container. An interface that is injected by itself must extend this one.</summary>
[ZReflection]
public interface IMySingleton;

/// <summary>Called right after the service was made and its members were injected.</summary>
public interface IPostConstruct
{
    void OnPostConstruct();
}

/// <summary>Told once when the container is built, before any <see cref="IInit"/> runs.</summary>
public interface ISingletonServiceReady
{
    void OnSingletonServiceReady();
}

/// <summary>Start-up work. The token is cancelled after 30 seconds or when the app ends; later services wait for the task.</summary>
public interface IInit
{
    Task Init(CancellationToken cancellationToken);
}

/// <summary>Told when the app is minimised or quits, before the services that it needs. On a desktop, a lost focus is no stop.</summary>
public interface ITerminal
{
    void OnPostStop();
}

/// <summary>Told when the app comes back, after the services that it needs.</summary>
public interface IPioneer
{
    void OnPreContinue();
}

/// <summary>Told when the active scene changes. Scenes are known by name.</summary>
public interface ISceneSingleton
{
    void OnNewScene(string previousScene, string newScene);
}
