/*
 * Holds at most one responder for each request name and leaves calling it, and catching its
 * errors, to the request class that owns the registry. All names are dropped when App.Stopped
 * fires.
 */
namespace Tarvik.Core;

/// <summary>The one responder of each request name in one registry.</summary>
sealed class Responders<TFunc> where TFunc : Delegate
{
    readonly Dictionary<string, (TFunc responder, Component? listener)> byName = new();

    public Responders() => App.Stopped += byName.Clear;

    public void Add(string requestName, TFunc responder, Component? listener)
    {
        // TryAdd leaves an existing entry as it was, so the first responder stays in force and the
        // later one is only reported.
        if (!byName.TryAdd(requestName, (responder, listener)))
            Log.Warn($"Request [{requestName}] already has a responder registered.");
    }

    public void Remove(string requestName) => byName.Remove(requestName);

    public bool Has(string requestName) => byName.ContainsKey(requestName);

    public TFunc? FindOrWarn(string requestName)
    {
        if (byName.TryGetValue(requestName, out var entry))
            return entry.responder;
        Log.Warn($"No responder registered for request [{requestName}].");
        return null;
    }

    public string Failure(string requestName, Exception error) => $"Error invoking responder for [{requestName}]: {error.Message}";
}
