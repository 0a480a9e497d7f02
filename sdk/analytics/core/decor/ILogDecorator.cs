namespace Tarvik.Analytics;

/// <summary>Completes records of one type, and of those derived from it, when they are queued.</summary>
public interface ILogDecorator : IMySingleton
{
    Type DecorLogType { get; }

    /// <summary>Lower runs earlier.</summary>
    int Priority => 0;

    void Decor(PlainLog record);
}

public interface ILogDecorator<in T> : ILogDecorator where T : PlainLog
{
    Type ILogDecorator.DecorLogType => typeof(T);

    void ILogDecorator.Decor(PlainLog record) => Decor((T)record);

    void Decor(T record);
}

/// <summary>Asked for its pending records when the app stops.</summary>
public interface IAppPauseLogGenerator : IMySingleton
{
    IEnumerable<IDataLog> GetLogsOnAppPause();
}
