using Tarvik.Services.Network;

namespace Tarvik.Services;

/// <summary>A message that makes sense only for a known player: it is held until the account is logged in.</summary>
public abstract class CSMessageWaitLoginSuccess : CSMessage
{
    public override void Send()
    {
        if (AccountManager.Instance.IsLogin)
            base.Send();
        else if (ZNetManager.Session != null)
            SendMessageWorker.Instance.AddQueue(this);
    }

    public void SendNow() => base.Send();
}

/// <summary>Holds those messages, and lets one go a frame.</summary>
public sealed class SendMessageWorker : Core.PersistentSingleton<SendMessageWorker>
{
    Queue<CSMessageWaitLoginSuccess> queue = new();

    public bool IsEmpty => queue.Count == 0;

    public void AddQueue(CSMessageWaitLoginSuccess message) => queue.Enqueue(message);

    /// <summary>What the server's own data is about to replace needn't go up.</summary>
    public void RemoveUpdateGameDataMessages() => queue = new(queue.Where(message => message is not CSUpdateGameData));

    protected override void OnTick()
    {
        if (queue.Count > 0 && AccountManager.Instance.IsLogin)
            queue.Dequeue().SendNow();
    }
}
