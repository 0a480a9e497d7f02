using System.Collections.Concurrent;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>The data platform, which takes the game's records. In the folder they are readable, a line each, in records.jsonl.</summary>
public sealed class EventLogRoutes : HostRoutes
{
    public const string Thanks = "Request processed successfully.";

    readonly Lock writing = new();

    /// <summary>Lets a test refuse: a status and a body for the envelopes of one request, or none where they are taken.</summary>
    public Func<JObject[], (int status, string body)?> Refuse { get; set; } = _ => null;

    /// <summary>The envelopes that were taken, in their order.</summary>
    public ConcurrentQueue<JObject> Taken { get; } = new();

    /// <summary>The records in them, each with its "event".</summary>
    public JObject[] Records => [.. Taken.Select(RecordIn)];

    /// <summary>By the name of their event, without what all names begin with.</summary>
    public JObject[] Of(string kind) => Array.FindAll(Records, record => (string?)record["event"] == "z_sdk_" + kind);

    public override void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPost("/event-log-v2", request => Answer(request, isBatch: false, isCopy: false));
        routes.MapPost("/batch/event-log-v2", request => Answer(request, isBatch: true, isCopy: false));
        routes.MapPost("/fake/event-log-v2", request => Answer(request, isBatch: false, isCopy: true));
        routes.MapPost("/batch/fake/event-log-v2", request => Answer(request, isBatch: true, isCopy: true));
    }

    static JObject RecordIn(JObject envelope)
    {
        var record = Parsed((string)envelope["data"]!);
        record.AddFirst(new JProperty("event", envelope["event"]));
        return record;
    }

    // A text that looks like a date must stay as it came.
    static JObject Parsed(string text) => (JObject)Received.Parsed(text);

    async Task Answer(HttpContext context, bool isBatch, bool isCopy)
    {
        using var reader = new StreamReader(context.Request.Body);
        var body = Received.Parsed(await reader.ReadToEndAsync());
        // The live batch is an array of texts, the copy for testing one of objects.
        JObject[] envelopes = !isBatch ? [(JObject)body] : [.. body.Select(item => isCopy ? (JObject)item : Parsed((string)item!))];
        if (Refuse(envelopes) is var (status, reply))
        {
            context.Response.StatusCode = status;
            await context.Response.WriteAsync(reply);
            return;
        }
        if (!isCopy)
            Keep(envelopes);
        await context.Response.WriteAsync(isBatch ? $$"""{"successCount":{{envelopes.Length}},"failCount":0,"errors":null}""" : Thanks);
    }

    void Keep(JObject[] envelopes)
    {
        lock (writing)
        {
            Array.ForEach(envelopes, Taken.Enqueue);
            File.AppendAllLines(Server.InFolder("records.jsonl"),
                envelopes.Select(envelope => RecordIn(envelope).ToString(Formatting.None)));
        }
    }
}
