using System.Collections.Concurrent;

namespace Engine;

public enum LogLevel { Info, Warning, Error }

public readonly record struct LogLine(LogLevel Level, string Text, Exception? Fault = null)
{
    public override string ToString() => Fault == null ? Text : $"{Text}: {Fault}";
}

/// <summary>The one log stream. A line begins with its tag: "[save] ...". Any thread may write.</summary>
public static class Log
{
    static readonly ConcurrentDictionary<string, bool> said = new();

    /// <summary>The least level that is printed; none prints nothing. Listeners hear every line.</summary>
    public static LogLevel? Printed { get; set; } = LogLevel.Info;

    /// <summary>Raised on the thread that wrote the line.</summary>
    public static event Action<LogLine>? Written;

    /// <summary>The same for a fault that came again and wasn't written again, for those who count.</summary>
    public static event Action<LogLine>? Repeated;

    public static void Info(string text) => Write(new(LogLevel.Info, text));
    public static void Warn(string text) => Write(new(LogLevel.Warning, text));
    public static void Error(string text, Exception? fault = null) => Write(new(LogLevel.Error, text, fault));

    /// <summary>For what may happen every frame: the same text is written once in a run.</summary>
    public static void WarnOnce(string text)
    {
        if (said.TryAdd(text, true))
            Warn(text);
    }

    /// <inheritdoc cref="WarnOnce"/>
    public static void ErrorOnce(string text, Exception? fault = null)
    {
        if (said.TryAdd(text + fault?.GetType().Name, true))
            Error(text, fault);
        else if (fault != null)
            Repeated?.Invoke(new(LogLevel.Error, text, fault));
    }

    internal static void ForgetRepeats() => said.Clear();

    static void Write(LogLine line)
    {
        if (line.Level >= Printed)
            Print(line);
        Written?.Invoke(line);
    }

    /// <summary>A program that was started by a click may have no console, or one that goes into a file on a disk that is full.</summary>
    static void Print(LogLine line)
    {
        try
        {
            (line.Level == LogLevel.Info ? Console.Out : Console.Error).WriteLine(line.ToString());
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
        }
    }
}
