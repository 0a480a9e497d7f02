using System.Collections;

namespace Tarvik.Services.Network;

/// <summary>The server's word on a message: its text, or that none came in time.</summary>
public delegate void MessageCallback(string response, bool timeout, bool success);

/// <summary>The reply; none when it didn't come in time.</summary>
public delegate void MessageSC<in T>(T? message, bool timeout, bool success) where T : SCMessage;

/// <inheritdoc cref="MessageSC{T}"/>
public delegate void MessageSCExt<in T>(CSMessage request, T? message, bool timeout, bool success) where T : SCMessage;

/// <summary>
/// A message to the server: <c>new ZTimePing().AddSCListener&lt;ZTimePong&gt;(OnTime, 5).Send()</c>. Without a connection it is dropped, and
/// whoever waits for an answer hears that none came.
/// </summary>
public abstract class CSMessage : ZMessage
{
    Action<SCMessage?, bool, bool>? onReply;
    MessageCallback? onCame;
    MessageCallback? onDone;

    public virtual void Send() => ZNetManager.Session?.Send(this);

    /// <summary>On a worker, for a message that is long to write.</summary>
    public virtual void SendAsync() => Task.Run(() => ZNetManager.Session?.Send(this));

    /// <summary>After so many seconds of real time.</summary>
    public virtual void SendAfter(float delay) => CoroutineRunner.Instance.StartRoutine(After(delay, Send));

    /// <inheritdoc cref="SendAfter"/>
    public virtual void SendAsyncAfter(float delay) => CoroutineRunner.Instance.StartRoutine(After(delay, SendAsync));

    /// <summary>By the side channel, where a message may be lost.</summary>
    public CSMessage UDP()
    {
        transport = TransportType.UDP;
        return this;
    }

    public CSMessage Compress()
    {
        isCompressed = true;
        return this;
    }

    /// <summary>Hears, once, that the message has arrived, or that nothing was heard for so many seconds.</summary>
    public CSMessage AddMessageCameCallback(MessageCallback callback, int timeout)
    {
        if (onCame != null)
        {
            Log.Error("Cannot Add More Than One Received Callback!!! ");
            return this;
        }
        (onCame, cameTimeout, waiting4CameEvent) = (callback, timeout, true);
        return this;
    }

    /// <summary>The same, for when the server has dealt with it.</summary>
    public CSMessage AddMessageDoneCallback(MessageCallback callback, int timeout)
    {
        if (onDone != null)
        {
            Log.Error("Cannot Add More Than One Processed Callback!!! ");
            return this;
        }
        (onDone, doneTimeout, waiting4DoneEvent) = (callback, timeout, true);
        return this;
    }

    /// <summary>Hears the reply. There is one such listener: the last that was added.</summary>
    public CSMessage AddSCListener<T>(MessageSC<T> callback, int timeout) where T : SCMessage =>
        Await<T>(timeout, (reply, late, success) => callback((T?)reply, late, success));

    /// <inheritdoc cref="AddSCListener"/>
    public CSMessage AddSCListenerExt<T>(MessageSCExt<T> callback, int timeout) where T : SCMessage =>
        Await<T>(timeout, (reply, late, success) => callback(this, (T?)reply, late, success));

    public void OnSCResponse(SCMessage? message, bool timeout, bool success) => onReply?.Invoke(message, timeout, success);

    public void OnMessageCameCallback(string response, bool timeout, bool success) => onCame?.Invoke(response, timeout, success);

    public void OnMessageDoneCallback(string response, bool timeout, bool success) => onDone?.Invoke(response, timeout, success);

    static IEnumerator After(float delay, Action send)
    {
        yield return Wait.RealSeconds(delay);
        send();
    }

    CSMessage Await<T>(int timeout, Action<SCMessage?, bool, bool> listener) where T : SCMessage
    {
        (scTimeout, watingSCMessage, onReply) = (timeout, ZNetManager.Instance.GetSCEventName(typeof(T)), listener);
        return this;
    }
}
