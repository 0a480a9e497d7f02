using Tarvik.Services.Network;

namespace Tarvik.Services;

/// <summary>Logs in whenever a session opens.</summary>
public sealed class ConnectionListener : ISessionListener
{
    public void OnFirstSession() => AccountManager.Instance.LogIn();

    public void OnSessionReset() => AccountManager.Instance.LogIn();

    // What is sent before the next login would be lost, so it is held from now on.
    public void OnChannelDisconnected(ZChannel channel) => AccountManager.Instance.Disconnected();
}
