using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Newtonsoft.Json.Linq;

namespace SdkTests;

/// <summary>A data platform on this machine, to which the settings point while it stands.</summary>
sealed class FakePlatform : IDisposable
{
    public const string Thanks = "Request processed successfully.";

    readonly HttpListener listener = new();
    readonly ConcurrentQueue<(string path, string body)> requests = new();

    public FakePlatform()
    {
        int port = FreePort();
        listener.Prefixes.Add($"http://127.0.0.1:{port}/");
        listener.Start();
        SdkSettings.Current.dataPlatformHost = $"http://127.0.0.1:{port}";
        Task.Run(Serve);
    }

    /// <summary>Says what becomes of the records of one request; null leaves it without an answer.</summary>
    public Func<JObject[], (int status, string body)?> Answer { get; set; } = _ => (200, Thanks);

    public (string path, string body)[] Requests => [.. requests];

    /// <summary>The envelopes that were accepted, in order.</summary>
    public ConcurrentQueue<JObject> Taken { get; } = new();

    /// <summary>The records in them, each with its "event".</summary>
    public JObject[] Records => [.. Taken.Select(RecordIn)];

    public string[] Events => [.. Taken.Select(envelope => (string)envelope["event"]!)];

    public static JObject RecordIn(JObject envelope)
    {
        var record = JObject.Parse((string)envelope["data"]!);
        record["event"] = envelope["event"];
        return record;
    }

    public JObject[] Of(string kind) => Array.FindAll(Records, record => (string?)record["event"] == "z_sdk_" + kind);

    public void Dispose() => listener.Close();

    static int FreePort()
    {
        using var socket = new TcpListener(IPAddress.Loopback, 0);
        socket.Start();
        return ((IPEndPoint)socket.LocalEndpoint).Port;
    }

    static JObject[] EnvelopesIn(string body) => JToken.Parse(body) switch
    {
        JArray { First: JObject } copies => [.. copies.Cast<JObject>()],
        JArray texts => [.. texts.Select(text => JObject.Parse((string)text!))],
        var one => [(JObject)one],
    };

    async Task Serve()
    {
        while (true)
        {
            try
            {
                await Reply(await listener.GetContextAsync());
            }
            catch (Exception) when (!listener.IsListening)
            {
                return;
            }
            catch (HttpListenerException)
            {
                // The client has gone.
            }
        }
    }

    async Task Reply(HttpListenerContext context)
    {
        string path = context.Request.Url!.AbsolutePath;
        string body = await new StreamReader(context.Request.InputStream).ReadToEndAsync();
        (int status, string text) answer = (200, MyTime.CurrentTimeMillis.ToString());
        if (path != "/time/millis")
        {
            requests.Enqueue((path, body));
            var envelopes = EnvelopesIn(body);
            if (Answer(envelopes) is not { } given)
                return;
            answer = given;
            if (given == (200, Thanks) && !path.Contains("fake"))
                Array.ForEach(envelopes, Taken.Enqueue);
            if (given == (200, Thanks) && path.Contains("batch"))
                answer = (200, $$"""{"successCount":{{envelopes.Length}},"failCount":0,"errors":null}""");
        }
        context.Response.StatusCode = answer.status;
        context.Response.Close(Encoding.UTF8.GetBytes(answer.text), willBlock: false);
    }
}
