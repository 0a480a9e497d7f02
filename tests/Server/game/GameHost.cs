/*
 * Accepts games over WebSocket and answers their messages from a table of handlers that the
 * constructor fills. Map has to run before a game can connect, as it creates Accounts and the
 * route to Connect. Connect keeps a Peer in peers while its socket runs and passes what it reads
 * to Hear, which logs the message, applies a planned fault and then calls the handler under a lock
 * shared by the connections. Push goes the other way, to the games connected at that moment.
 */
using System.Collections.Concurrent;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Newtonsoft.Json.Linq;

namespace Server;

/// <summary>The game server: a Socket.IO server over WebSocket. Its messages are in the files beside this one, by topic.</summary>
public sealed partial class GameHost : HostRoutes
{
    const string Context = "tarvik_puzzle";

    /// <summary>
    /// Used as a set, so the bool means nothing. It is concurrent because connections come and go
    /// while Push takes the keys.
    /// </summary>
    readonly ConcurrentDictionary<Peer, bool> peers = new();
    readonly ConcurrentDictionary<string, bool> sessions = new();
    readonly Dictionary<string, Action<Peer, JObject>> answers = [];
    readonly Lock turn = new();

    public GameHost()
    {
        AnswerSession();
        AnswerAccount();
        AnswerSaveProgress();
        AnswerAdverts();
    }

    public Accounts Accounts { get; private set; } = null!;

    /// <summary>The games that are connected now.</summary>
    public Peer[] Peers => [.. peers.Keys];

    public override void Map(IEndpointRouteBuilder routes)
    {
        Accounts = new Accounts(Server.InFolder("accounts"));
        routes.Map($"/{Context}/", Connect);
        routes.MapPost(ControlRoutes.Root + "/push/{name}", async (string name, HttpRequest request) =>
        {
            using var body = new StreamReader(request.Body);
            // A body that isn't a JSON object becomes null, and Send then makes a message of
            // nothing but its own fields.
            Push(name, Received.Parsed(await body.ReadToEndAsync()) as JObject);
        });
    }

    public override void PointGame(JObject settings)
    {
        var network = Of(settings, "NetworkSettings");
        (network["serverIp"], network["port"], network["context"]) = (Server.Address.Host, Server.Address.Port, Context);
        Of(settings, "SO_GooglePlayGames_Config")["localPlayerId"] = "player-1";
        PointAtAdverts(settings);
    }

    /// <summary>Sends a message that nobody asked for to every connected game.</summary>
    public void Push(string name, JObject? body = null)
    {
        foreach (var peer in Peers)
            peer.Send(name, body);
    }

    async Task Connect(HttpContext context)
    {
        if (!context.WebSockets.IsWebSocketRequest)
        {
            context.Response.StatusCode = StatusCodes.Status400BadRequest;
            return;
        }
        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        var peer = new Peer(socket);
        peers[peer] = true;
        await peer.Run((name, body) => Hear(peer, name, body), Server.Stopping);
        peers.TryRemove(peer, out _);
    }

    void Hear(Peer peer, string name, JToken body)
    {
        Server.Received.Note("socket " + name, body);
        // A wrapped message is noted twice, as it came and unpacked. From here on the inner name
        // counts, for faults as well as for handlers.
        if (name == "cs_compressed_message")
        {
            (name, body) = ((string)body["cs_event"]!, Packing.Unpack((string)body["cs_data"]!));
            Server.Received.Note("socket " + name, body);
        }
        // This stands before the lock, so a Slow fault holds up the reading of this one peer and
        // not the other games.
        switch (Server.Faults.Take("socket " + name))
        {
            case Fault.Error or Fault.Cut:
                peer.Drop();
                return;
            case Fault.Silence:
                return;
            case Fault.Slow:
                Thread.Sleep(Server.Faults.SlowTime);
                break;
            case Fault.Rubbish or Fault.Lie:
                AnswerRubbish(peer);
                return;
        }
        // One at a time, as two games may change one account.
        lock (turn)
        {
            // A body that is no object, such as the Base64 text of a binary event, becomes an
            // empty one, so handlers can look up fields without a check.
            var message = body as JObject ?? [];
            Acknowledge(peer, message, "waiting4CameEvent");
            // A name without a handler is passed over, but both acknowledgements are still sent if
            // asked for.
            answers.GetValueOrDefault(name)?.Invoke(peer, message);
            Acknowledge(peer, message, "waiting4DoneEvent");
        }
    }

    /// <summary>Frames, events, wrappers and bodies that no server should send.</summary>
    static void AnswerRubbish(Peer peer)
    {
        // The empty body stands for an event without an argument: 42["sc_login"], where "7" gives
        // 42["sc_login",7]. Seven names with eight bodies make 56 frames.
        string[] bodies = ["", "null", "7", "[]", "\"{\"", "{\"login_status\":\"x\"}", "{\"clientData\":7}", "{\"gameData\":{\"__type\":\"none\"}}"];
        string[] names = ["sc_login", "sc_update_data", "sc_update_game_data", "sc_new_account", "z_sc_init_session", "zbi_z_pong", "nobody"];
        foreach (string name in names)
        {
            foreach (string body in bodies)
                peer.SendFrame($"42[\"{name}\"{(body == "" ? "" : "," + body)}]");
        }
        peer.SendFrame("""42["sc_compressed_message",{"sc_event":"sc_login","sc_data":"H4sIAAAA"}]""");
        peer.SendFrame("""42["sc_compressed_message",{"sc_event":"none","sc_data":"?"}]""");
    }
}
