/*
 * Listens for datagrams from the moment it is constructed, logs them and remembers the sender,
 * which is where Send and SendRaw deliver. A datagram must therefore have arrived before anything
 * can be sent. Dispose closes the socket, and that ends the loop in Hear.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Server;

/// <summary>The game server's side channel of single datagrams.</summary>
public sealed class UdpSide : IDisposable
{
    /// <summary>
    /// Port 0 lets the system choose a free port, which Port then reads back.
    /// </summary>
    readonly UdpClient socket = new(new IPEndPoint(IPAddress.Loopback, 0));
    IPEndPoint? game;

    public UdpSide(GameHost host) => _ = Hear(host);

    public int Port => ((IPEndPoint)socket.Client.LocalEndPoint!).Port;

    /// <summary>To the game that was heard last.</summary>
    public void Send(string name, string json) => SendRaw([.. Text(name), 0, .. Text(json)]);

    public void SendRaw(byte[] datagram) => socket.Send(datagram, game);

    public void Dispose() => socket.Dispose();

    /// <summary>
    /// The length goes first, low byte first: "ab" becomes 2, 0, 97, 98. Two bytes hold lengths up
    /// to 65535.
    /// </summary>
    static byte[] Text(string text) => [(byte)text.Length, (byte)(text.Length >> 8), .. Encoding.ASCII.GetBytes(text)];

    static string ReadText(BinaryReader reader) => Encoding.UTF8.GetString(reader.ReadBytes(reader.ReadUInt16()));

    async Task Hear(GameHost host)
    {
        try
        {
            while (true)
            {
                var datagram = await socket.ReceiveAsync();
                game = datagram.RemoteEndPoint;
                var reader = new BinaryReader(new MemoryStream(datagram.Buffer));
                // The tuple is evaluated from left to right, which is the order of the fields in
                // the datagram.
                var (name, _, binary) = (ReadText(reader), ReadText(reader), reader.ReadBoolean());
                host.Server.Received.Note("udp " + name, binary ? "" : Received.Parsed(ReadText(reader)));
                // The reply goes through the WebSocket, to all connected games, and not back as a
                // datagram.
                if (name == "cs_udp_init")
                    host.Push("sc_udp_init");
            }
        }
        catch (Exception end) when (end is ObjectDisposedException or SocketException)
        {
            // Closed.
        }
    }
}
