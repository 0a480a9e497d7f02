/*
 * Keeps sent messages by their messageId until the answers they ask for have come or timed out. A
 * message can wait for three: word that it came, word that it was done, and a reply of a named
 * event. ZSession adds it before sending; OnResponse settles the first two, OnSCResponse the
 * third, and ScanQueue whatever runs out of time. These paths end in a callback on the message,
 * and drop the entry once nothing more is awaited.
 */
using System.Collections.Concurrent;

namespace Tarvik.Services.Network;

/// <summary>Finds the message that an answer belongs to, and tells those who waited too long.</summary>
public sealed class ZCallbackManager
{
    static readonly LazyVal<ZCallbackManager> instance = new(() => new ZCallbackManager());

    readonly ConcurrentDictionary<string, Waiting> waiting = new();

    static ZCallbackManager() => App.Stopped += instance.Reset;

    /// <summary>
    /// The instance may be made on any thread that sends, so starting the routine is left to the
    /// main thread.
    /// </summary>
    ZCallbackManager() => MainThread.Post(() => CoroutineRunner.Instance.RunEverySecond(ScanQueue));

    public static ZCallbackManager Instance => instance.Value;

    /// <summary>Any thread may call.</summary>
    public void AddMessage2Queue(CSMessage message) => waiting.TryAdd(message.messageId!, new Waiting(message));

    public void OnResponse(CSSCResponse response)
    {
        if (!waiting.TryGetValue(response.messageId ?? "", out var found))
            return;
        string text = response.message ?? "";
        if (response.waiting4CameEvent)
            found.EndCame(text, late: false);
        if (response.waiting4DoneEvent)
            found.EndDone(text, late: false);
        ForgetIfAnswered(response.messageId!, found);
    }

    public void OnSCResponse(SCMessage message)
    {
        if (!waiting.TryGetValue(message.messageId ?? "", out var found))
            return;
        found.EndReply(message, late: false);
        ForgetIfAnswered(message.messageId!, found);
    }

    /// <summary>Once a second of scaled time. A wait of 0 seconds or less never ends.</summary>
    public void ScanQueue()
    {
        foreach (var (id, found) in waiting)
        {
            // A timeout of 3 goes 2, 1, 0 and ends at the third scan. One of 0 goes straight to -1
            // and misses the test.
            if (--found.Came == 0)
                found.EndCame("", late: true);
            if (--found.Done == 0)
                found.EndDone("", late: true);
            if (--found.Reply == 0)
                found.EndReply(null, late: true);
            // A ConcurrentDictionary may be changed while it is enumerated, so entries can go
            // during the scan.
            ForgetIfAnswered(id, found);
        }
    }

    void ForgetIfAnswered(string id, Waiting found)
    {
        if (found.Answered)
            waiting.TryRemove(id, out _);
    }

    /// <summary>A message with the seconds that are left for each of its answers. The flags of the message say which it still waits for.</summary>
    sealed class Waiting(CSMessage message)
    {
        public int Came = message.cameTimeout, Done = message.doneTimeout, Reply = message.scTimeout;

        public bool Answered => !message.waiting4CameEvent && !message.waiting4DoneEvent && string.IsNullOrEmpty(message.watingSCMessage);

        public void EndCame(string text, bool late)
        {
            if (!message.waiting4CameEvent)
                return;
            // Cleared before the callback, so that a second answer or a later scan finds nothing
            // left to end.
            message.waiting4CameEvent = false;
            message.OnMessageCameCallback(text, late, !late);
        }

        public void EndDone(string text, bool late)
        {
            if (!message.waiting4DoneEvent)
                return;
            message.waiting4DoneEvent = false;
            message.OnMessageDoneCallback(text, late, !late);
        }

        public void EndReply(SCMessage? reply, bool late)
        {
            // A timeout comes with null and skips the comparison; a reply of another event leaves
            // the wait as it is.
            if (string.IsNullOrEmpty(message.watingSCMessage) || (reply != null && ZAMessageAttribute.GetEventName(reply) != message.watingSCMessage))
                return;
            message.watingSCMessage = null;
            message.OnSCResponse(reply, late, !late);
        }
    }
}
