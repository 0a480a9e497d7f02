namespace Tarvik.Core;

/// <summary>Named events between modules that don't know each other. Main thread only; whoever registers also unregisters.</summary>
public static class GameEvent
{
    static readonly EventListeners<Action> listeners = new();

    public static void Register(string eventName, Action action, Component? listener = null) => listeners.Add(eventName, action, listener);

    public static void Unregister(string eventName, Action action, Component? listener = null) => listeners.Remove(eventName, action);

    public static void UnregisterAll(string eventName) => listeners.RemoveAll(eventName);

    /// <summary>Calls every listener now. A listener's error is logged and never reaches the emitter.</summary>
    public static void Emit(string eventName)
    {
        foreach (var wrapper in listeners.Of(eventName))
        {
            try
            {
                wrapper.action();
            }
            catch (Exception error)
            {
                listeners.Report(eventName, error);
            }
        }
    }
}

/// <summary>Events with a payload. Every payload type is a bus of its own, base and derived types too.</summary>
public static class GameEvent<T>
{
    static readonly EventListeners<Action<T>> listeners = new();

    public static void Register(string eventName, Action<T> action, Component? listener = null) =>
        listeners.Add(eventName, action, listener);

    public static void Unregister(string eventName, Action<T> action, Component? listener = null) => listeners.Remove(eventName, action);

    public static void UnregisterAll(string eventName) => listeners.RemoveAll(eventName);

    public static void Emit(string eventName, T data)
    {
        foreach (var wrapper in listeners.Of(eventName))
        {
            try
            {
                wrapper.action(data);
            }
            catch (Exception error)
            {
                listeners.Report(eventName, error);
            }
        }
    }
}
