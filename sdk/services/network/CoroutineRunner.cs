using System.Collections;

namespace Tarvik.Services.Network;

/// <summary>Runs the network module's frame routines.</summary>
public sealed class CoroutineRunner : Component
{
    static CoroutineRunner? _instance;

    public static CoroutineRunner Instance => _instance = _instance.IfAlive() ?? new Node("Tarvik_Coroutine_Runner").Add<CoroutineRunner>();

    /// <summary>Now, and then after every second of scaled time.</summary>
    public Routine RunEverySecond(Action? action) => StartRoutine(EverySecond(action));

    static IEnumerator EverySecond(Action? action)
    {
        while (true)
        {
            action?.Invoke();
            yield return Wait.Seconds(1);
        }
    }
}

/// <summary>The base of the network module's components that last for the whole run.</summary>
public abstract class PersistentSingleton<T> : Core.PersistentSingleton<T> where T : PersistentSingleton<T>, new();
