namespace Tarvik.Services.Network;

/// <summary>What a <see cref="ISocketClient"/> tells, always on the main thread and in the order in which it happened.</summary>
public interface ISocketListener
{
    /// <param name="connection">Counts the connections. It may be told more than once of one.</param>
    void OnConnected(int connection);

    void OnDisconnected();

    void OnReconnecting();

    void OnReconnected();

    void OnError(string message);

    void OnMessage(SCMessage message);
}

/// <summary>A connection to the game server that is made again whenever it breaks. Any thread may call.</summary>
public interface ISocketClient
{
    void Open();

    /// <summary>Without a connection it is dropped.</summary>
    /// <param name="json">The event's one argument.</param>
    void Emit(string name, string json);

    /// <inheritdoc cref="Emit(string, string)"/>
    void Emit(string name, byte[] bytes);

    /// <summary>For good. What was emitted before still goes out, if that takes no longer than a moment; then the task ends.</summary>
    Task Close();
}
