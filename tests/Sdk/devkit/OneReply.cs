/*
 * Listens on a free local port, where a pool task takes one connection, reads the request, writes
 * a fixed reply and completes Request with what it read. Without a status no task starts, so a
 * client can connect but waits until its own timeout.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace SdkTests;

/// <summary>A web server on this machine that answers one request.</summary>
sealed class OneReply : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);

    /// <summary>Without a status it never answers.</summary>
    public OneReply(int? status, string body = "") : this(status, Encoding.UTF8.GetBytes(body))
    {
    }

    public OneReply(int? status, byte[] body)
    {
        // The port is chosen only here, so Address is valid once the constructor has returned.
        listener.Start();
        Request = status is null ? Task.FromResult("") : Task.Run(() => Serve(status.Value, body));
    }

    public string Address => $"http://{listener.LocalEndpoint}";

    /// <summary>The request as it came over the wire.</summary>
    public Task<string> Request { get; }

    public void Dispose() => listener.Stop();

    string Serve(int status, byte[] body)
    {
        using var client = listener.AcceptTcpClient();
        using var reader = new StreamReader(client.GetStream());
        var head = new List<string>();
        // The empty line ends the head; a request without Content-Length has an empty body.
        while (reader.ReadLine() is { Length: > 0 } line)
            head.Add(line);
        char[] content = new char[int.Parse(head.Find(line => line.StartsWith("Content-Length:"))?.Split(':')[1] ?? "0")];
        if (content.Length > 0)
            reader.ReadBlock(content);

        string reply = $"HTTP/1.1 {status} X\r\nConnection: close\r\nContent-Length: {body.Length}\r\n\r\n";
        client.GetStream().Write([.. Encoding.UTF8.GetBytes(reply), .. body]);
        // The body always forms the last element, even when empty, so tests can find it at the
        // end.
        return string.Join('\n', [.. head, new string(content)]);
    }
}
