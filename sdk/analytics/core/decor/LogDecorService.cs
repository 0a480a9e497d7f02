using System.Collections.Concurrent;

namespace Tarvik.Analytics;

/// <summary>Has each record completed once, by every decorator of its type.</summary>
public sealed class LogDecorService(ILogDecorator[] decorators) : MySingleton<LogDecorService>
{
    readonly ILogDecorator[] _sorted = [.. decorators.OrderBy(decorator => decorator.Priority)];
    readonly ConcurrentDictionary<Type, ILogDecorator[]> _byType = new();

    public void Decor(IDataLog record)
    {
        if (record is not PlainLog { decorated: false } log)
            return;
        (log.decorated, log.preview) = (true, false);
        Run(log);
    }

    /// <summary>Completes a record that is only looked at: it takes no number, and nothing is counted.</summary>
    public void DecorPreview(PlainLog record)
    {
        record.preview = true;
        Run(record);
    }

    void Run(PlainLog record)
    {
        foreach (var decorator in _byType.GetOrAdd(record.GetType(), DecoratorsOf))
            decorator.Decor(record);
    }

    ILogDecorator[] DecoratorsOf(Type type) => Array.FindAll(_sorted, decorator => type.IsAssignableTo(decorator.DecorLogType));
}
