using Newtonsoft.Json.Linq;

namespace Server;

// Opening a session, its clock, and what a message may ask to be told.
public sealed partial class GameHost
{
    const int New = 0, Old = 1;

    /// <summary>The server's clock minus this machine's.</summary>
    public TimeSpan Ahead { get; set; }

    /// <summary>The side channel that sessions are offered; none by default.</summary>
    public UdpSide? Udp { get; set; }

    void AnswerSession()
    {
        answers["z_cs_init_session"] = (peer, message) =>
        {
            peer.SessionId = (string?)message["sessionId"] ?? "";
            int state = sessions.TryAdd(peer.SessionId, true) ? New : Old;
            peer.Send("z_sc_init_session", new() { ["state"] = state, ["udpPort"] = Udp?.Port ?? 0 });
        };
        answers["zbi_z_ping"] = (peer, _) => peer.Send("z_pong");
        answers["z_time_ping"] = (peer, message) => peer.Send("z_time_pong", replyTo: message, ahead: Ahead);
    }

    /// <summary>"Received" and "processed" are told to those who wait for it.</summary>
    static void Acknowledge(Peer peer, JObject message, string flag)
    {
        if ((bool?)message[flag] == true)
            peer.Send("cs_sc_response", new() { ["success"] = true, ["message"] = flag, [flag] = true }, message);
    }
}
