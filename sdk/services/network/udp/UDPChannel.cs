using System.Collections;
using System.Net;
using System.Net.Sockets;

namespace Tarvik.Services.Network;

/// <summary>Single datagrams to and from the server, for messages that may be lost. Each carries one message.</summary>
public sealed class UDPChannel
{
    const int MostInAFrame = 50;
    const float IdleSeconds = 0.02f;

    /// <summary>
    /// A datagram comes from whoever claims to be the server, so it may say only what changes nothing that is stored.
    /// </summary>
    static readonly Type?[] Accepted = [typeof(ZPong), typeof(ZTimePong), typeof(SCUdpInit), typeof(CSSCResponse)];

    readonly ZSession session;
    readonly IPEndPoint server;
    readonly Routine receiving;
    UdpClient client;

    public UDPChannel(IPAddress address, int port, ZSession session)
    {
        this.session = session;
        server = new IPEndPoint(address, port);
        client = Connect();
        receiving = CoroutineRunner.Instance.StartRoutine(ReceiveMessage());
    }

    /// <summary>On a new port of this machine.</summary>
    public void Reconnect()
    {
        client.Dispose();
        client = Connect();
    }

    public void Close()
    {
        receiving.Stop();
        client.Dispose();
    }

    public void Send(CSMessage message)
    {
        var writer = new ZBinaryWriter(1024);
        writer.WriteString(ZAMessageAttribute.GetEventName(message));
        writer.WriteString(session.GetSessionId());
        writer.WriteBool(message is ICSBinary);
        if (message is ICSBinary binary)
            writer.WriteBytes(binary.ToBytes());
        else
            writer.WriteString($"[{message.ToJson()}]");
        try
        {
            client.Send(writer.Buffer, writer.Position);
        }
        catch (Exception fault) when (fault is SocketException or ObjectDisposedException)
        {
            // One more that is lost: nobody listens there, or the channel is just being opened anew.
            Log.WarnOnce($"[net] a datagram can't be sent ({fault.GetType().Name})");
        }
    }

    public void ProcessContent(byte[] datagram)
    {
        var reader = new ZBinaryReader(datagram);
        string name = reader.ReadString();

        // Before it is read, as the reading of some messages already stores what they bring.
        if (!Accepted.Contains(ZNetManager.Instance.getSCMessageType(name)))
        {
            Log.WarnOnce("[net] a message came by the side channel that isn't taken there");
            return;
        }
        var message = reader.ReadBool() ? ZNetManager.Instance.Read(name, reader.ReadBytes()) : ZNetManager.Instance.Read(name, reader.ReadString());
        if (message != null)
            session.OnMessage(message);
    }

    IEnumerator ReceiveMessage()
    {
        while (true)
        {
            int read = 0;
            try
            {
                for (; client.Available > 0 && read < MostInAFrame; read++)
                {
                    IPEndPoint? sender = null;
                    ProcessContent(client.Receive(ref sender));
                }
            }
            catch (Exception fault)
            {
                Log.WarnOnce($"[net] a datagram can't be read ({fault.GetType().Name})");
            }
            yield return read == 0 ? Wait.RealSeconds(IdleSeconds) : null;
        }
    }

    UdpClient Connect()
    {
        var fresh = new UdpClient(server.AddressFamily);
        fresh.Connect(server);
        return fresh;
    }
}
