using Newtonsoft.Json.Linq;
using Tarvik.Services.Network;

namespace SdkTests;

/// <summary>The game server at the other end of the wire, for what depends on exact moments. Nothing happens until the test says so.</summary>
sealed class FakeServer : ISocketClient
{
    ISocketListener? game;
    int connections;

    /// <summary>The game is pointed here, and starts to connect.</summary>
    public FakeServer()
    {
        ZChannel.MakeSocket = (_, listener) =>
        {
            game = listener;
            return this;
        };
        ZNetManager.Instance.Start(new Uri("http://localhost:1/game/"));
    }

    public List<(string Name, JObject Body)> Received { get; } = [];

    /// <summary>How often the game has opened a connection, and closed it.</summary>
    public int Opened { get; private set; }
    public int Closed { get; private set; }

    public JObject[] Of(string name) => [.. Received.Where(message => message.Name == name).Select(message => message.Body)];

    public void Connect() => game!.OnConnected(++connections);

    public void ConnectAgainWithoutABreak() => game!.OnConnected(connections);

    public void Disconnect() => game!.OnDisconnected();

    public void Say(string name, string json = "{}") => game!.OnMessage(ZNetManager.Instance.Read(name, json)!);

    /// <summary>Answers the last message of that name, which must have asked for it.</summary>
    public void Answer(string name, string answer, string json = "{}")
    {
        var body = JObject.Parse(json);
        body["messageId"] = Of(name)[^1]["messageId"];
        body["watingSCMessage"] = Of(name)[^1]["watingSCMessage"];
        Say(answer, body.ToString());
    }

    /// <summary>Connects, opens the session, and knows the player.</summary>
    public void LogIn()
    {
        Connect();
        Say("z_sc_init_session");
        Say("sc_login");
    }

    void ISocketClient.Open() => Opened++;

    void ISocketClient.Emit(string name, string json) => Received.Add((name, JObject.Parse(json)));

    void ISocketClient.Emit(string name, byte[] bytes) => Received.Add((name, new JObject { ["bytes"] = bytes }));

    Task ISocketClient.Close()
    {
        Closed++;
        return Task.CompletedTask;
    }
}
