namespace Tarvik.Core;

/// <summary>Named questions that one module answers. Main thread only; every answer type is a registry of its own.</summary>
public static class GameRequest<T>
{
    static readonly Responders<Func<T>> responders = new();

    /// <summary>Never replaces a responder: to take a name over, unregister it first.</summary>
    public static void Register(string requestName, Func<T> responder, Component? listener = null) =>
        responders.Add(requestName, responder, listener);

    public static void Unregister(string requestName) => responders.Remove(requestName);

    /// <summary>For those to whom a missing responder is no reason for a warning.</summary>
    public static bool HasResponder(string requestName) => responders.Has(requestName);

    /// <summary>The responder's answer; the default when there is none or it fails.</summary>
    public static T? Request(string requestName)
    {
        if (responders.FindOrWarn(requestName) is not { } responder)
            return default;
        try
        {
            return responder();
        }
        catch (Exception error)
        {
            Log.Error(responders.Failure(requestName, error));
            return default;
        }
    }
}

/// <summary>Named questions with one argument.</summary>
public static class GameRequest<TP, T>
{
    static readonly Responders<Func<TP, T>> responders = new();

    public static void Register(string requestName, Func<TP, T> responder, Component? listener = null) =>
        responders.Add(requestName, responder, listener);

    public static void Unregister(string requestName) => responders.Remove(requestName);

    public static T? Request(string requestName, TP param)
    {
        if (responders.FindOrWarn(requestName) is not { } responder)
            return default;
        try
        {
            return responder(param);
        }
        catch (Exception error)
        {
            Log.Warn(responders.Failure(requestName, error));
            return default;
        }
    }
}
