namespace Tarvik.Services.Network;

/// <summary>What the local half of the service layer asks of the game server. Main thread only.</summary>
public interface IGameServer
{
    /// <summary>At the first connection and at every reconnection.</summary>
    event Action? SessionStarted;

    /// <summary>Sends one record that was just saved; it is held until the account is logged in.</summary>
    void SendGameData(int sequence, ZGameData record, bool isCompressed);

    void SendClientData(ClientData clientData);

    /// <summary>Hands the server's Unix milliseconds to <paramref name="onAnswer"/>; without an answer in time nothing happens.</summary>
    void AskTime(float timeOutSeconds, Action<long> onAnswer);
}

public static class GameServer
{
    static GameServer() => App.Stopped += () => Current = new Offline();

    /// <summary>Set it before <see cref="ServiceLayer.AfterScene"/>; it lasts for the run.</summary>
    public static IGameServer Current { get; set; } = new Offline();

    sealed class Offline : IGameServer
    {
        public event Action? SessionStarted
        {
            add { }
            remove { }
        }

        public void SendGameData(int sequence, ZGameData record, bool isCompressed) { }

        public void SendClientData(ClientData clientData) { }

        public void AskTime(float timeOutSeconds, Action<long> onAnswer) { }
    }
}
