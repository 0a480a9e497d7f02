using System.Diagnostics;
using System.Reflection;

namespace Tarvik.Devkit;

/// <summary>A component's diagnostic lines in its own colour. Without the build switch the calls vanish, arguments and all.</summary>
public abstract class MyLogger<T> : UtilSingleton<T> where T : MyLogger<T>, new()
{
    const string BuildSwitch = "TARVIK_LOG_DEBUG";

    public abstract string? GetColor();

    [Conditional(BuildSwitch)]
    public void Info(object? info) => Log.Info(Framed(info));

    [Conditional(BuildSwitch)]
    public void Warning(object? info)
    {
        if (info is not Exception error)
        {
            Log.Warn(Framed(info));
            return;
        }
        foreach (var cause in Unwrapped(error))
            Log.Warn(Framed(cause));
    }

    [Conditional(BuildSwitch)]
    public void Warning(string message, Exception? exception)
    {
        foreach (var cause in Unwrapped(exception))
            Log.Warn(new LogLine(LogLevel.Warning, Framed(message), cause).ToString());
    }

    [Conditional(BuildSwitch)]
    public void Error(object? info) => Log.Error(Framed(info));

    [Conditional(BuildSwitch)]
    public void Error(Exception? exception)
    {
        foreach (var cause in Unwrapped(exception))
            Log.Error(Framed(cause?.Message), cause);
    }

    [Conditional(BuildSwitch)]
    public void Error(string message, Exception? exception)
    {
        foreach (var cause in Unwrapped(exception))
            Log.Error(Framed(message), cause);
    }

    // An error that only wraps others says nothing by itself.
    static IEnumerable<Exception?> Unwrapped(Exception? error) => error switch
    {
        AggregateException several => several.InnerExceptions.SelectMany(Unwrapped),
        TargetInvocationException wrapper => Unwrapped(wrapper.InnerException),
        _ => [error],
    };

    string Framed(object? info) => GetColor() is { Length: > 0 } colour ? $"<color={colour}> {info} </color>" : $"{info}";
}

public sealed class BaseSystemLogger : MyLogger<BaseSystemLogger>
{
    public override string GetColor() => "#ecbd77";
}

public sealed class GameObjLogger : MyLogger<GameObjLogger>
{
    public override string GetColor() => "#35adcf";
}

public sealed class UtilLogger : MyLogger<UtilLogger>
{
    public override string GetColor() => "#067C48";
}

public sealed class SingletonLogger : MyLogger<SingletonLogger>
{
    public override string GetColor() => "#7cadf8";
}

public sealed class CdnLogger : MyLogger<CdnLogger>
{
    public override string GetColor() => "#95d3c3";
}

public sealed class AnalyticLogger : MyLogger<AnalyticLogger>
{
    public override string GetColor() => "#317F43";
}
