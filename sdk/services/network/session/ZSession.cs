/*
 * Runs the session on top of ZChannel. A new connection leads to RestartSession, which asks for a
 * session with CSInitSession; the server's SCInitSession then leads to OnOpened, which tells the
 * listeners. Send stamps and numbers what goes out, and OnMessage either handles a session message
 * itself or leaves it to Dispatch. Two routines run from Start to Close: one pings, the other
 * restarts the connection after too long a silence. The Connected flag they and the channel's
 * events rely on is held by ZNetManager.
 */
using System.Collections;

namespace Tarvik.Services.Network;

/// <summary>
/// The talk with the game server over a channel that may break: it opens the session again after each interruption, counts the messages
/// both ways, and hands every arriving one to those it concerns.
/// </summary>
public sealed class ZSession(ZChannel zChannel)
{
    /// <summary>In milliseconds: after such a silence the connection counts as dead.</summary>
    public const long TIMEOUT = 300_000;

    const float PingSeconds = 5;
    const long Never = -1;

    static readonly LazyVal<string> id = new(UUIDUtil.UUID16);

    public long maxCSSequence;
    public long maxSCSequence;

    UDPChannel? udpChannel;
    Routine? pinging, watching;
    /// <summary>
    /// Set when the server closes the session and not cleared again in this class; from then on
    /// OnTimeout and Restart do nothing.
    /// </summary>
    bool forceDisconnected;
    int sessionNumber;
    /// <summary>
    /// Never until the first message arrives, and again after a timeout; the watch is off for that
    /// time.
    /// </summary>
    long lastMessageTime = Never;

    static ZSession() => App.Stopped += id.Reset;

    /// <summary>One for the run, whatever happens to the connection.</summary>
    public static string SESSION_ID => id.Value;

    /// <summary>The server has a side channel, and nothing speaks against using it.</summary>
    internal bool OffersUdp { get; private set; }

    internal bool HasUdp => udpChannel != null;

    public string GetSessionId() => SESSION_ID;

    public ZChannel GetChannel() => zChannel;

    public void Start()
    {
        // The channel drops its events while it has no session, so this comes before the start.
        zChannel.SetSession(this);
        zChannel.Start();
        pinging = CoroutineRunner.Instance.StartRoutine(Ping());
        watching = CoroutineRunner.Instance.StartRoutine(WatchForSilence());
    }

    /// <summary>Any thread may call.</summary>
    public void Send(CSMessage message)
    {
        message.timeClient = TimeUtils.CurrentTimeMillis();
        message.sessionId = GetSessionId();
        // Interlocked, as several threads may send at once and no two messages may get the same
        // number.
        message.csSequence = Interlocked.Increment(ref maxCSSequence);
        message.scSequence = Interlocked.Read(ref maxSCSequence);
        message.messageId = UUIDUtil.UUID16();
        // Registered before it is sent, or a quick answer could find nobody waiting. It is the
        // caller's own message that is kept, not the compressed one, so the callbacks reach the
        // object the caller knows.
        if (message.waiting4CameEvent || message.waiting4DoneEvent || !string.IsNullOrEmpty(message.watingSCMessage))
            ZCallbackManager.Instance.AddMessage2Queue(message);

        var sent = message.isCompressed ? ZNetManager.Instance.GetCompressor().Compress(message) : message;
        if (message.transport == TransportType.TCP)
            zChannel.Send(sent);
        else if (udpChannel != null)
            udpChannel.Send(sent);
        else
            LogUtil.Error("Server does not support UDP!");
    }

    public void OnMessage(SCMessage message)
    {
        ZNetManager.Instance.Connected = true;
        lastMessageTime = TimeUtils.CurrentTimeMillis();
        switch (message)
        {
            case SCRestartSession:
                RestartSession();
                break;
            case SCInitSession opened:
                OnOpened(opened);
                break;
            case SCCloseSession:
                // The order matters: with the flag set first, a listener that answers the break
                // with Restart achieves nothing, and the break is told while the channel still
                // exists.
                forceDisconnected = true;
                TellOfTheBreak();
                Close();
                break;
            default:
                Dispatch(message);
                break;
        }
    }

    public void OnChannelConnected()
    {
        LogUtil.Log("SESSION: OnChannelConnected");
        ZNetManager.Instance.Connected = true;
        RestartSession();
    }

    public void OnChannelDisconnected()
    {
        LogUtil.Log("SESSION: OnChannelDisconnected");
        ZNetManager.Instance.Connected = false;
        foreach (var listener in ZNetManager.Instance.GetListeners())
            listener.OnChannelDisconnected(zChannel);
    }

    public void OnChannelReconnecting() => LogUtil.Log("SESSION: OnChannelReconnecting");

    public void OnChannelReconnected()
    {
        // SocketClient tells this right after OnConnected, which has already asked for the
        // session, so nothing is sent here.
        LogUtil.Log("SESSION: OnChannelReconnected");
        ZNetManager.Instance.Connected = true;
    }

    public void OnTimeout()
    {
        if (forceDisconnected)
            return;
        LogUtil.Log("SESSION: OnTimeout");
        Restart();
    }

    /// <summary>Connects anew, unless the server has closed the session for good.</summary>
    public void Restart()
    {
        if (forceDisconnected)
            return;
        // Must precede the restart: it clears Connected, which holds back the pings until the new
        // connection is up.
        TellOfTheBreak();
        zChannel.Restart();
    }

    public void RestartSession()
    {
        // The next message through Send gets csSequence 1 and reports scSequence 0.
        maxCSSequence = maxSCSequence = 0;
        new CSInitSession().Send();
    }

    internal Task Close()
    {
        pinging?.Stop();
        watching?.Stop();
        udpChannel?.Close();
        return zChannel.Close();
    }

    /// <summary>A channel that is closed from this side doesn't report it, and until the next login nothing must be sent into the void.</summary>
    void TellOfTheBreak()
    {
        // OnChannelDisconnected clears the flag, so listeners aren't told twice of the same break.
        if (ZNetManager.Instance.Connected)
            OnChannelDisconnected();
    }

    void OnOpened(SCInitSession opened)
    {
        // Provisional: a port above 0 counts as an offer until OpenSideChannel has tried it and
        // corrects the value.
        OffersUdp = opened.udpPort > 0;
        if (OffersUdp)
            OpenSideChannel(opened.udpPort);
        ZNetManager.Instance.OnSessionStartedCallback();
        // The first SCInitSession finds 0 and gives OnFirstSession; the later ones give
        // OnSessionReset.
        bool first = sessionNumber++ == 0;
        foreach (var listener in ZNetManager.Instance.GetListeners())
        {
            if (first)
                listener.OnFirstSession();
            else
                listener.OnSessionReset();
        }
    }

    /// <summary>The session doesn't wait for it, and does without when it can't be had.</summary>
    async void OpenSideChannel(int port)
    {
        try
        {
            // A channel from an earlier session is used again. While the address is being looked
            // up, another opening may have made one, which ??= then keeps.
            if (udpChannel != null)
                udpChannel.Reconnect();
            else if (await zChannel.GetServerIp() is { } address)
                udpChannel ??= new UDPChannel(address, port, this);
            OffersUdp = udpChannel != null;
        }
        catch (Exception fault)
        {
            // Nothing can await an async void method, so a fault has to end here instead of
            // escaping to the caller.
            OffersUdp = false;
            LogUtil.Warning("[net] the side channel can't be opened: " + fault.Message);
        }
    }

    void Dispatch(SCMessage message)
    {
        // A message that arrives out of order doesn't lower the count: after 7, a 5 leaves it at
        // 7.
        maxSCSequence = Math.Max(maxSCSequence, message.scSequence);
        if (!string.IsNullOrEmpty(message.watingSCMessage))
            ZCallbackManager.Instance.OnSCResponse(message);
        // The message that waited for this reply has had its callback by now; listeners come last
        // and so see what OnData has changed.
        message.OnData();
        // Looked up by the exact class, so a listener for a base class isn't called. A class
        // without listeners gives null, hence the empty list.
        foreach (var listener in ZNetManager.Instance.GetSCMessageListeners(message.GetType()) ?? [])
            listener.OnMessage(message);
    }

    IEnumerator Ping()
    {
        while (true)
        {
            // Without a connection the round is skipped but the loop goes on, so pinging resumes
            // by itself.
            if (ZNetManager.Instance.Connected)
                Send(new ZPing());
            yield return Wait.RealSeconds(PingSeconds);
        }
    }

    IEnumerator WatchForSilence()
    {
        while (true)
        {
            if (lastMessageTime != Never && TimeUtils.CurrentTimeMillis() - lastMessageTime > TIMEOUT)
            {
                // Disarmed first, or the restart would be repeated every second until a message
                // came. The next message arms it again.
                lastMessageTime = Never;
                OnTimeout();
            }
            yield return Wait.RealSeconds(1);
        }
    }
}
