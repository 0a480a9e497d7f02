using Tarvik.Services;
using Tarvik.Services.Network;

namespace SdkTests;

sealed class FakeServer : IGameServer
{
    public FakeServer() => GameServer.Current = this;

    public event Action? SessionStarted;

    public List<(int Sequence, object Sent)> Received { get; } = [];

    /// <summary>Null for a server that doesn't answer.</summary>
    public long? Millis { get; set; }

    public void Connect() => SessionStarted?.Invoke();

    public void SendGameData(int sequence, ZGameData record, bool isCompressed) => Received.Add((sequence, record));

    public void SendClientData(ClientData clientData) => Received.Add((clientData.sequence, clientData));

    public void AskTime(float timeOutSeconds, Action<long> onAnswer)
    {
        if (Millis is { } millis)
            onAnswer(millis);
    }
}
