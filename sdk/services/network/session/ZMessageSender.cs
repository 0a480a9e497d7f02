namespace Tarvik.Services.Network;

/// <summary>Sends one message a frame, for those who have many.</summary>
public sealed class ZMessageSender : PersistentSingleton<ZMessageSender>
{
    readonly Queue<CSMessage> queue = new();

    public void AddQueue(CSMessage message) => queue.Enqueue(message);

    protected override void OnTick()
    {
        if (queue.TryDequeue(out var message))
            message.Send();
    }
}
