/*
 * Turns pause, quit and tick callbacks into ordered calls to the injected services. The stopped
 * flag pairs each stop with at most one return, so repeated callbacks tell nobody twice. On a stop
 * the event comes before the terminals; on a return the pioneers come before the event.
 */
namespace Tarvik.Core;

/// <summary>Tells the services when the app stops (minimised, quit), comes back, or changes scene.</summary>
[NoLazy]
public sealed class AppFlowService : MonoSingleton<AppFlowService>, IPostConstruct
{
    string? sceneName;

    // A minimised game can quit from there; it has stopped only once.
    bool stopped;

    [Inject, SingletonSorting(SortingOrder.CREATING)] List<IPioneer> pioneers = [];
    [Inject, SingletonSorting(SortingOrder.CREATING)] List<ISceneSingleton> sceneServices = [];
    [Inject, SingletonSorting(SortingOrder.DESTROYING)] List<ITerminal> terminals = [];

    public bool ApplicationRunning { get; private set; }

    /// <summary>Before the terminals, so what a listener changes is still stored.</summary>
    public event Action? OnGameStopped;

    /// <summary>After the pioneers.</summary>
    public event Action? OnGameContinued;

    public void OnPostConstruct() => ApplicationRunning = true;

    protected override void OnPause(bool paused)
    {
        if (paused)
            CheckGameStop();
        else
            CheckGameContinue();
    }

    protected override void OnQuit()
    {
        // Set first, so that listeners and terminals can tell a quit from a pause, which leaves it
        // true.
        ApplicationRunning = false;
        CheckGameStop();
    }

    protected override void OnTick()
    {
        // On the first tick there is no earlier name, so both are equal and no change is told.
        string previous = sceneName ?? Scene.Name;
        sceneName = Scene.Name;
        if (previous == sceneName)
            return;
        foreach (var service in sceneServices)
            service.OnNewScene(previous, sceneName);
    }

    /// <summary>
    /// Catches and logs a hook's failure, so that the services after it are still told.
    /// </summary>
    static void Tell(string who, Action? hook)
    {
        try
        {
            hook?.Invoke();
        }
        catch (Exception error)
        {
            Log.Warn($"[services] {who} failed while the app stopped or came back: {error}");
        }
    }

    void CheckGameStop()
    {
        if (stopped)
            return;
        stopped = true;
        Tell(nameof(OnGameStopped), OnGameStopped);
        foreach (var terminal in terminals)
            Tell(terminal.GetType().Name, terminal.OnPostStop);
    }

    void CheckGameContinue()
    {
        // An unpause without an earlier stop is ignored.
        if (!stopped)
            return;
        stopped = false;
        foreach (var pioneer in pioneers)
            Tell(pioneer.GetType().Name, pioneer.OnPreContinue);
        Tell(nameof(OnGameContinued), OnGameContinued);
    }
}
