using System.Text;
using Microsoft.AspNetCore.Http;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>One request or message of the game.</summary>
/// <param name="What">"POST /path?query", or "socket NAME".</param>
/// <param name="Body">A text where it is no JSON.</param>
public sealed record Arrival(string What, JToken Body);

/// <summary>Everything that the game sent, in memory and as a line each in a file. The file leaves out secrets.</summary>
public sealed class Received(string file) : IDisposable
{
    static readonly HashSet<string> Secrets = new(["token", "password", "key"], StringComparer.OrdinalIgnoreCase);

    readonly StreamWriter lines = new(file, append: true) { AutoFlush = true };
    readonly List<Arrival> all = [];

    public Arrival[] All
    {
        get
        {
            lock (all)
                return [.. all];
        }
    }

    /// <summary>The bodies of those whose name begins so.</summary>
    public JToken[] Of(string what) => [.. All.Where(arrival => arrival.What.StartsWith(what, StringComparison.Ordinal)).Select(arrival => arrival.Body)];

    public void Note(string what, JToken body)
    {
        var line = new JObject { ["at"] = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds(), ["what"] = what, ["body"] = WithoutSecrets(body) };
        lock (all)
        {
            all.Add(new(what, body));
            if (lines.BaseStream is { CanWrite: true })
                lines.WriteLine(line.ToString(Formatting.None));
        }
    }

    public void Dispose()
    {
        lock (all)
            lines.Dispose();
    }

    internal static JToken Parsed(string text)
    {
        try
        {
            // A text that looks like a date must stay as it came.
            using var reader = new JsonTextReader(new StringReader(text)) { DateParseHandling = DateParseHandling.None };
            return JToken.ReadFrom(reader);
        }
        catch (JsonException)
        {
            return text;
        }
    }

    internal async Task NoteRequest(HttpContext context, RequestDelegate next)
    {
        var request = context.Request;
        if (!context.WebSockets.IsWebSocketRequest && !request.Path.StartsWithSegments(ControlRoutes.Root))
        {
            request.EnableBuffering();
            using var reader = new StreamReader(request.Body, Encoding.UTF8, leaveOpen: true);
            Note($"{request.Method} {request.Path}{request.QueryString}", Parsed(await reader.ReadToEndAsync()));
            request.Body.Position = 0;
        }
        await next(context);
    }

    static JToken WithoutSecrets(JToken body)
    {
        var copy = body.DeepClone();
        foreach (var secret in (copy as JContainer)?.DescendantsAndSelf().OfType<JProperty>().Where(member => Secrets.Contains(member.Name)).ToArray() ?? [])
            secret.Value = "(left out)";
        return copy;
    }
}
