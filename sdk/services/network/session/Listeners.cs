namespace Tarvik.Services.Network;

/// <summary>Hears of the session. One of each class is made when the connection is first used.</summary>
public interface ISessionListener : IZReflection
{
    /// <summary>The first session of the run has opened.</summary>
    void OnFirstSession();

    /// <summary>It has opened again, after an interruption.</summary>
    void OnSessionReset();

    void OnChannelDisconnected(ZChannel channel);
}

public interface ISCMessageListener : IZReflection
{
    void OnMessage(SCMessage message);
}

public interface ISCMessageListener<in T> : ISCMessageListener where T : SCMessage
{
    void OnMessage(T message);
}

/// <summary>Hears every message of a class. One of each class is made when the connection is first used.</summary>
public abstract class SCMessageListener<T> : ISCMessageListener<T> where T : SCMessage
{
    public virtual void OnMessage(SCMessage message) => OnMessage((T)message);

    public abstract void OnMessage(T message);
}
