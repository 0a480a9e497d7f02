/*
 * Keeps the listeners of one event bus in arrays by name, which the bus reads through Of and calls
 * itself. Add and Remove put a new array in place of the old one, so a listener that registers or
 * unregisters during an emission affects only the next. All names are dropped when App.Stopped
 * fires.
 */
namespace Tarvik.Core;

/// <summary>Who listens to which event name on one bus, in the order of registration.</summary>
sealed class EventListeners<TAction> where TAction : Delegate
{
    public readonly record struct ListenerWrapper(TAction action, Component? listener);

    // An array is replaced, never changed, so an emission walks a snapshot without copying anything.
    readonly Dictionary<string, ListenerWrapper[]> byName = new();

    public EventListeners() => App.Stopped += byName.Clear;

    public ListenerWrapper[] Of(string eventName) => byName.TryGetValue(eventName, out var listeners) ? listeners : [];

    public void Add(string eventName, TAction action, Component? listener)
    {
        if (Holds(eventName, action))
            Log.Warn("This action has already registered for this event");
        else
            byName[eventName] = [.. Of(eventName), new(action, listener)];
    }

    public void Remove(string eventName, TAction action)
    {
        // Delegates are equal when target and method match. Removing the last one leaves an empty
        // array under the name, so a later RemoveAll still finds it and doesn't warn.
        if (Holds(eventName, action))
            byName[eventName] = Array.FindAll(Of(eventName), wrapper => !wrapper.action.Equals(action));
        else
            Log.Warn($"This event: {eventName} doesn't contain this action!");
    }

    public void RemoveAll(string eventName)
    {
        if (!byName.Remove(eventName))
            Log.Warn($"This event: {eventName} has no register yet!");
    }

    public void Report(string eventName, Exception error) => Log.Error($"Exception thrown while invoking event '{eventName}': {error}");

    bool Holds(string eventName, TAction action) => Array.Exists(Of(eventName), wrapper => wrapper.action.Equals(action));
}
