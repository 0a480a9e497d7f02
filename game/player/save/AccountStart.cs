using Tarvik.Services;

namespace Velmora.Player;

public static class AccountStart
{
    /// <summary>The start-up hook: connects to the game server, if there is one.</summary>
    public static void Login() => AccountManager.Instance.Init();
}
