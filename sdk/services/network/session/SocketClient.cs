using System.Text.Json;
using System.Threading.Channels;
using SocketIOClient;
using SocketIOClient.JsonSerializer;
using SocketIOClient.Transport;

namespace Tarvik.Services.Network;

/// <summary>The real connection: Socket.IO over a WebSocket. It works on the thread pool; the main thread never waits for it.</summary>
sealed class SocketClient : ISocketClient
{
    static readonly TimeSpan ConnectionTimeOut = TimeSpan.FromMilliseconds(300_000);
    static readonly TimeSpan FirstRetry = TimeSpan.FromSeconds(1);
    static readonly TimeSpan LastRetry = TimeSpan.FromMinutes(1);
    static readonly TimeSpan WatchEvery = TimeSpan.FromSeconds(1);

    /// <summary>How long a closing game waits for its last messages to leave.</summary>
    static readonly TimeSpan Farewell = TimeSpan.FromMilliseconds(500);

    readonly Uri host;
    readonly string path;
    readonly ISocketListener listener;
    readonly CancellationTokenSource closing = new();
    Channel<object[]>? outbox;
    Task running = Task.CompletedTask;
    int connection;
    volatile bool closed;

    SocketClient(Uri address, ISocketListener listener)
    {
        // In the address itself, a path would be taken for one of the server's rooms.
        host = new Uri(address.GetLeftPart(UriPartial.Authority));
        path = address.AbsolutePath.TrimEnd('/');
        this.listener = listener;
    }

    public static ISocketClient For(Uri address, ISocketListener listener) => new SocketClient(address, listener);

    /// <summary>The wait before another try: doubled with each failure, and never quite the same, lest all games come back at once.</summary>
    internal static TimeSpan RetryAfter(int failures) =>
        Math.Min(LastRetry.TotalSeconds, FirstRetry.TotalSeconds * Math.Pow(2, failures)) * (0.5 + Random.Shared.NextDouble() / 2) is var seconds
            ? TimeSpan.FromSeconds(seconds)
            : default;

    public void Open() => running = Task.Run(KeepConnected);

    public void Emit(string name, string json) => outbox?.Writer.TryWrite([name, new Json(json)]);

    public void Emit(string name, byte[] bytes) => outbox?.Writer.TryWrite([name, bytes]);

    public Task Close()
    {
        closed = true;
        if (outbox == null || !outbox.Writer.TryComplete())
            closing.Cancel();
        else
            closing.CancelAfter(Farewell);
        return running;
    }

    async Task KeepConnected()
    {
        for (int failures = 0; !closed; failures++)
        {
            long began = Environment.TickCount64;
            try
            {
                await ConnectOnce();
            }
            catch (Exception fault)
            {
                Tell(() => listener.OnError(fault.GetBaseException().Message));
            }
            // A server that takes a connection only to drop it is as good as dead.
            if (Environment.TickCount64 - began > LastRetry.TotalMilliseconds)
                failures = 0;
            if (!closed)
                await Task.Delay(RetryAfter(failures), closing.Token).ContinueWith(_ => { }, TaskScheduler.Default);
            Tell(listener.OnReconnecting);
        }
    }

    async Task ConnectOnce()
    {
        using var socket = new SocketIO(host, new SocketIOOptions
        {
            Path = path,
            Transport = TransportProtocol.WebSocket,
            ConnectionTimeout = ConnectionTimeOut,
            Reconnection = false,
        });
        var greeted = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        using var lost = CancellationTokenSource.CreateLinkedTokenSource(closing.Token);
        socket.JsonSerializer = new AsWritten();
        socket.OnConnected += (_, _) => greeted.TrySetResult();
        socket.OnDisconnected += (_, _) => lost.Cancel();
        socket.OnError += (_, message) => Tell(() => listener.OnError(message));
        socket.OnAny(Hear);

        await socket.ConnectAsync().WaitAsync(ConnectionTimeOut, lost.Token);
        await greeted.Task.WaitAsync(ConnectionTimeOut, lost.Token);
        var mine = outbox = Channel.CreateUnbounded<object[]>(new() { SingleReader = true });
        int number = ++connection;
        Tell(() =>
        {
            listener.OnConnected(number);
            if (number > 1)
                listener.OnReconnected();
        });
        try
        {
            await SendAll(socket, mine.Reader, lost.Token);
        }
        finally
        {
            outbox = null;
            Tell(listener.OnDisconnected);
        }
    }

    /// <summary>Until the connection breaks or is closed. The client doesn't report every break, so it is also asked.</summary>
    static async Task SendAll(SocketIO socket, ChannelReader<object[]> messages, CancellationToken lost)
    {
        var waiting = messages.WaitToReadAsync(lost).AsTask();
        while (socket.Connected)
        {
            if (await Task.WhenAny(waiting, Task.Delay(WatchEvery, lost)) != waiting)
                continue;
            if (!await waiting)
                return;
            while (messages.TryRead(out object[]? message))
                await socket.EmitAsync((string)message[0], lost, message[1]);
            waiting = messages.WaitToReadAsync(lost).AsTask();
        }
    }

    /// <summary>Reads the message here, so that a long one costs no frame anything.</summary>
    void Hear(string name, SocketIOResponse response)
    {
        const string Binary = "zbi_";
        if (response.Count == 0)
            return;
        try
        {
            var argument = response.GetValue(0);
            bool binary = name.StartsWith(Binary, StringComparison.Ordinal);
            var message = binary
                ? ZNetManager.Instance.Read(name[Binary.Length..], argument.GetBytesFromBase64())
                : ZNetManager.Instance.Read(name, argument.ValueKind == JsonValueKind.String ? argument.GetString()! : argument.GetRawText());
            if (message != null)
                Tell(() => listener.OnMessage(message));
        }
        catch (Exception fault)
        {
            // Only the kind of fault: a parser's message quotes what it read, and that may be a token.
            Log.WarnOnce($"[net] a message '{name}' can't be read ({fault.GetType().Name})");
        }
    }

    void Tell(Action what) => MainThread.Post(() =>
    {
        if (!closed)
            what();
    });

    readonly record struct Json(string Text);

    /// <summary>The messages come written already; only bytes travel beside the text.</summary>
    sealed class AsWritten : IJsonSerializer
    {
        public JsonSerializeResult Serialize(object[] data) => data[0] is byte[] bytes
            ? new() { Json = """[{"_placeholder":true,"num":0}]""", Bytes = [bytes] }
            : new() { Json = $"[{((Json)data[0]).Text}]", Bytes = [] };

        public T Deserialize<T>(string json) => throw new NotSupportedException();

        public T Deserialize<T>(string json, IList<byte[]> bytes) => throw new NotSupportedException();
    }
}
