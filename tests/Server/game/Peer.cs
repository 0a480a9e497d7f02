/*
 * Runs one connection from its opening frame to its end. Run starts two background loops, SendAll
 * and Ping, and reads in HearAll until the game leaves, the line breaks or the server stops.
 * Outgoing text passes through the outbox, so Send and SendFrame return at once and SendAll alone
 * writes to the socket. The token source "ended" ties the loops together: when reading ends or
 * Drop is called, the others stop too.
 */
using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>One game on the socket: Socket.IO's frames in the text and binary messages of a WebSocket.</summary>
public sealed class Peer(WebSocket socket)
{
    const string BinaryEvent = "451-";
    const string Event = "42";
    /// <summary>
    /// Must agree with the pingInterval of 25000 ms that Run announces in its first frame.
    /// </summary>
    static readonly TimeSpan PingEvery = TimeSpan.FromSeconds(25);

    readonly Channel<string> outbox = Channel.CreateUnbounded<string>();
    readonly CancellationTokenSource ended = new();
    long scSequence;

    public string SessionId { get; internal set; } = "";

    /// <summary>The account that is logged in here; none before that.</summary>
    public Account? Account { get; internal set; }

    /// <summary>Wraps every message that it sends, as a real server does with long ones.</summary>
    public bool Compresses { get; set; }

    public void Send(string name, JObject? body = null, JObject? replyTo = null, TimeSpan ahead = default)
    {
        // Cloned because the fields below are written into it, and Push gives the same body to
        // several peers.
        var message = body == null ? [] : (JObject)body.DeepClone();
        message["scSequence"] = ++scSequence;
        message["timeServer"] = (DateTimeOffset.UtcNow + ahead).ToUnixTimeMilliseconds();
        message["sessionId"] = SessionId;
        // Without a message to reply to, this and the next field are null but still present.
        message["messageId"] = replyTo?["messageId"];
        message["watingSCMessage"] = replyTo?["watingSCMessage"];
        // Wrapping comes last, so the sequence number, time and ids are inside the packed text and
        // the outer object has just two fields.
        if (Compresses)
            (name, message) = ("sc_compressed_message", new JObject { ["sc_event"] = name, ["sc_data"] = Packing.Pack(message) });
        SendFrame(Event + new JArray(name, message).ToString(Formatting.None));
    }

    /// <summary>
    /// The channel has no bound and is never completed, so TryWrite doesn't wait or refuse. Frames
    /// queued after the end stay unsent.
    /// </summary>
    public void SendFrame(string frame) => outbox.Writer.TryWrite(frame);

    /// <summary>The line goes dead, without a word.</summary>
    public void Drop()
    {
        ended.Cancel();
        socket.Abort();
    }

    internal async Task Run(Action<string, JToken> hear, CancellationToken stopping)
    {
        using var link = CancellationTokenSource.CreateLinkedTokenSource(stopping, ended.Token);
        SendFrame("""0{"sid":"a","upgrades":[],"pingInterval":25000,"pingTimeout":20000,"maxPayload":1000000}""");
        var sending = Task.WhenAll(SendAll(link.Token), Ping(link.Token));
        try
        {
            await HearAll(hear, link.Token);
        }
        catch (Exception end) when (end is WebSocketException or OperationCanceledException)
        {
            // The game has gone, or the server has.
        }
        // Needed before the wait: if the game has left by itself, nothing else would end Ping's
        // loop, and Run would hang.
        ended.Cancel();
        await sending;
    }

    async Task HearAll(Action<string, JToken> hear, CancellationToken token)
    {
        // A binary event comes in two messages: a text "451-" with the name, then the bytes. After
        // 451-["x",{}], the bytes 1 and 2 are heard as "x" with "AQI=".
        string? binaryEvent = null;
        // The pattern doesn't match null, which Next returns on a close message, so that ends the
        // loop.
        while (await Next(token) is var (type, bytes))
        {
            string text = Encoding.UTF8.GetString(bytes);
            if (type == WebSocketMessageType.Binary)
                hear(binaryEvent ?? "", Convert.ToBase64String(bytes));
            else if (text == "40")
                SendFrame("""40{"sid":"b"}""");
            else if (text == "41")
                return;
            else if (text.StartsWith(BinaryEvent, StringComparison.Ordinal))
                binaryEvent = (string?)JArray.Parse(text[BinaryEvent.Length..])[0];
            else if (text.StartsWith(Event, StringComparison.Ordinal) && Received.Parsed(text[Event.Length..]) is JArray { Count: > 0 } message)
                hear((string)message[0]!, message.Count > 1 ? message[1] : "");
        }
    }

    /// <summary>
    /// Joins the pieces of one message before anything is decoded, as a piece may end in the middle
    /// of a UTF-8 character. A message of 40,000 bytes takes at least three reads.
    /// </summary>
    async Task<(WebSocketMessageType Type, byte[] Bytes)?> Next(CancellationToken token)
    {
        using var whole = new MemoryStream();
        byte[] piece = new byte[16 * 1024];
        while (true)
        {
            var got = await socket.ReceiveAsync(piece, token);
            if (got.MessageType == WebSocketMessageType.Close)
                return null;
            whole.Write(piece, 0, got.Count);
            if (got.EndOfMessage)
                return (got.MessageType, whole.ToArray());
        }
    }

    async Task SendAll(CancellationToken token)
    {
        try
        {
            await foreach (string frame in outbox.Reader.ReadAllAsync(token))
                await socket.SendAsync(Encoding.UTF8.GetBytes(frame), WebSocketMessageType.Text, endOfMessage: true, token);
        }
        catch (Exception end) when (end is WebSocketException or OperationCanceledException or ObjectDisposedException)
        {
            // Whatever is left goes to nobody.
        }
    }

    async Task Ping(CancellationToken token)
    {
        while (!token.IsCancellationRequested)
        {
            // The empty continuation swallows the cancellation, so the loop ends by its condition
            // instead of an exception. One last "2" is then queued, which nobody sends.
            await Task.Delay(PingEvery, token).ContinueWith(_ => { }, CancellationToken.None);
            SendFrame("2");
        }
    }
}
