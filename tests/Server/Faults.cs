using System.Collections.Concurrent;
using Microsoft.AspNetCore.Http;

namespace Server;

public enum Fault
{
    /// <summary>Status 500. A socket closes its connection.</summary>
    Error,

    /// <summary>No answer, for as long as the game waits.</summary>
    Silence,

    /// <summary>The connection ends in the middle of the answer.</summary>
    Cut,

    /// <summary>The right answer, after <see cref="Faults.SlowTime"/>.</summary>
    Slow,

    /// <summary>An answer that is no answer: a web page where data is due.</summary>
    Rubbish,

    /// <summary>The right answer with one byte in its middle changed.</summary>
    Lie,
}

/// <summary>What goes wrong, by the beginning of a request's path, or by the name of a message on the socket.</summary>
public sealed class Faults
{
    const string Page = "<html><body>Sign in to this network</body></html>";

    readonly ConcurrentDictionary<string, (Fault Fault, int Times)> set = new();

    public TimeSpan SlowTime { get; set; } = TimeSpan.FromSeconds(2);

    /// <summary>From now on, for so many requests or messages.</summary>
    public void Set(string where, Fault fault, int times = int.MaxValue) => set[where] = (fault, times);

    public void Clear() => set.Clear();

    /// <summary>The fault that is due at this place, which is thereby used once.</summary>
    public Fault? Take(string place)
    {
        foreach (var (where, due) in set)
        {
            if (!place.StartsWith(where, StringComparison.Ordinal))
                continue;
            if (due.Times <= 1)
                set.TryRemove(where, out _);
            else
                set[where] = due with { Times = due.Times - 1 };
            return due.Fault;
        }
        return null;
    }

    internal async Task Answer(HttpContext context, RequestDelegate next)
    {
        var response = context.Response;
        switch (Take(context.Request.Path))
        {
            case null:
                await next(context);
                break;
            case Fault.Error:
                response.StatusCode = 500;
                await response.WriteAsync("Out of order");
                break;
            case Fault.Silence:
                await Task.Delay(Timeout.Infinite, context.RequestAborted).ContinueWith(_ => context.Abort());
                break;
            case Fault.Slow:
                await Task.Delay(SlowTime, context.RequestAborted);
                await next(context);
                break;
            case Fault.Rubbish:
                response.ContentType = "text/html";
                await response.WriteAsync(Page);
                break;
            case Fault.Cut:
                byte[] whole = await RightAnswer(context, next);
                // Kestrel ends the connection when less comes than was announced.
                response.ContentLength = whole.Length + 1;
                await response.Body.WriteAsync(whole.AsMemory(0, whole.Length / 2));
                break;
            case Fault.Lie:
                byte[] changed = await RightAnswer(context, next);
                if (changed.Length > 0)
                    changed[changed.Length / 2] ^= 1;
                await response.Body.WriteAsync(changed);
                break;
        }
    }

    static async Task<byte[]> RightAnswer(HttpContext context, RequestDelegate next)
    {
        var real = context.Response.Body;
        using var kept = new MemoryStream();
        context.Response.Body = kept;
        await next(context);
        context.Response.Body = real;
        return kept.ToArray();
    }
}
