/*
 * Stands between ZSession and a replaceable ISocketClient: messages go down through Send, while
 * the client's events come up through ISocketListener and are mostly passed to the session.
 * SetSession has to come before Start, as events are dropped while there is no session. Start
 * makes a new client for the address, Close lets go of it, and Restart does both.
 */
using System.Net;
using System.Net.Sockets;

namespace Tarvik.Services.Network;

/// <summary>The socket below the session: it puts messages on the wire, and reports what becomes of the connection.</summary>
public sealed class ZChannel(Uri uri) : ISocketListener
{
    ISocketClient? socket;
    ZSession? zSession;
    int lastConnection;

    /// <summary>Makes the client of an address. A test may put its own here; it lasts for the run.</summary>
    internal static Func<Uri, ISocketListener, ISocketClient> MakeSocket { get; set; } = SocketClient.For;

    static ZChannel() => App.Stopped += () => MakeSocket = SocketClient.For;

    public Uri Uri => uri;

    public void SetSession(ZSession session) => zSession = session;

    /// <summary>The address for the side channel; none when the name can't be resolved.</summary>
    public async Task<IPAddress?> GetServerIp()
    {
        if (uri.IsLoopback)
            return IPAddress.Loopback;
        try
        {
            return (await Dns.GetHostAddressesAsync(uri.DnsSafeHost)).FirstOrDefault();
        }
        catch (Exception fault)
        {
            LogUtil.Warning((fault is SocketException ? "DNS resolution failed: " : "Unexpected error: ") + fault.Message);
            return null;
        }
    }

    public void Start()
    {
        LogUtil.Log("ZChannelX start");
        // A new SocketClient counts from 1 again. With the old number kept, its first connection
        // could pass for a repeat, and no session would be asked for.
        lastConnection = 0;
        socket = MakeSocket(uri, this);
        socket.Open();
    }

    public void Send(CSMessage message)
    {
        string name = ZAMessageAttribute.GetEventName(message);
        // The prefix tells the short form from JSON; SocketClient.Hear looks for the same one on
        // what arrives.
        if (message is ICSBinary binary)
            socket?.Emit("zbi_" + name, binary.ToBytes());
        else
            socket?.Emit(name, message.ToJson());
    }

    public Task Close()
    {
        var closing = socket?.Close() ?? Task.CompletedTask;
        // From here on Send drops its messages, until Start sets another client.
        socket = null;
        return closing;
    }

    public void Restart()
    {
        // Not awaited: the old client may still be sending its last messages while the new one
        // connects. SocketClient tells nothing after Close, so its late events don't reach the
        // session.
        Close();
        Start();
    }

    void ISocketListener.OnConnected(int connection)
    {
        if (connection == lastConnection)
            return;
        lastConnection = connection;
        LogUtil.Log("ZChannelX connected " + connection);
        zSession?.OnChannelConnected();
    }

    void ISocketListener.OnDisconnected()
    {
        LogUtil.Log("ZChannelX disconnected");
        zSession?.OnChannelDisconnected();
    }

    void ISocketListener.OnReconnecting()
    {
        LogUtil.Log("ZChannelX reconnecting");
        zSession?.OnChannelReconnecting();
    }

    void ISocketListener.OnReconnected()
    {
        LogUtil.Log("ZChannelX reconnected");
        zSession?.OnChannelReconnected();
    }

    void ISocketListener.OnError(string message) => LogUtil.Log("ZChannel error " + message);

    void ISocketListener.OnMessage(SCMessage message) => zSession?.OnMessage(message);
}
