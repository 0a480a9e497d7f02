/*
 * Sends CSUdpInit from a coroutine every five seconds, started for a first or a reset session that
 * offers UDP, until setupUdpSuccess is true or the session stops offering it.
 */
using System.Collections;

namespace Tarvik.Services.Network;

/// <summary>Knocks at the side channel until the server has heard it.</summary>
public sealed class SessionListener4Udp : ISessionListener
{
    const float KnockSeconds = 5;

    static SessionListener4Udp() => App.Stopped += () => setupUdpSuccess = false;

    public static bool setupUdpSuccess { get; internal set; }

    public void OnFirstSession() => Start();

    public void OnSessionReset() => Start();

    public void OnChannelDisconnected(ZChannel channel) { }

    static void Start()
    {
        if (ZNetManager.Instance.GetSession() is not { OffersUdp: true } session)
            return;
        LogUtil.Log("START SETTING UP UDP!!!");
        CoroutineRunner.Instance.StartRoutine(SetupUdp(session));
    }

    static IEnumerator SetupUdp(ZSession session)
    {
        // Both conditions are read again after each wait, so once the flag turns true no further
        // knock goes out, though the coroutine may linger for up to five seconds.
        while (!setupUdpSuccess && session.OffersUdp)
        {
            // The server's name may still be looked up.
            if (session.HasUdp)
                new CSUdpInit().UDP().Send();
            yield return Wait.RealSeconds(KnockSeconds);
        }
    }
}
