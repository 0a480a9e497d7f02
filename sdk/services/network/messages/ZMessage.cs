namespace Tarvik.Services.Network;

public enum TransportType { TCP, UDP }

/// <summary>
/// What the game and its server exchange: one event each, named by <see cref="ZAMessageAttribute"/>. On the wire it is a JSON object of its
/// public fields, under exactly these names.
/// </summary>
public abstract class ZMessage : IZReflection
{
    public string? sessionId;
    public string? messageId;
    public TransportType transport;

    /// <summary>The game's count of its messages in this session.</summary>
    public long csSequence;

    /// <summary>The highest count of the server's that the game has seen.</summary>
    public long scSequence;

    // Unix milliseconds.
    public long timeServer;
    public long timeClient;

    public int numberClone = -1;

    /// <summary>The sender wants to be told that the message has arrived, within so many seconds.</summary>
    public bool waiting4CameEvent;
    public int cameTimeout;

    /// <summary>The same, for when it has been dealt with.</summary>
    public bool waiting4DoneEvent;
    public int doneTimeout;

    /// <summary>The event that is awaited as the reply. The server expects this spelling.</summary>
    public string? watingSCMessage;
    public int scTimeout;

    public bool isCompressed;

    public ZMessage CopyAllProperties(ZMessage other)
    {
        (sessionId, messageId, transport) = (other.sessionId, other.messageId, other.transport);
        (csSequence, scSequence, timeServer, timeClient) = (other.csSequence, other.scSequence, other.timeServer, other.timeClient);
        (numberClone, isCompressed) = (other.numberClone, other.isCompressed);
        (waiting4CameEvent, cameTimeout) = (other.waiting4CameEvent, other.cameTimeout);
        (waiting4DoneEvent, doneTimeout) = (other.waiting4DoneEvent, other.doneTimeout);
        (watingSCMessage, scTimeout) = (other.watingSCMessage, other.scTimeout);
        return this;
    }

    /// <summary>The short form begins with the header, in the order of the fields. A message appends its body.</summary>
    protected ZBinaryWriter initWriter(int size)
    {
        var writer = new ZBinaryWriter(size);
        writer.WriteString(sessionId);
        writer.WriteString(messageId);
        writer.WriteInt((int)transport);
        writer.WriteLong(csSequence);
        writer.WriteLong(scSequence);
        writer.WriteLong(timeServer);
        writer.WriteLong(timeClient);
        writer.WriteInt(numberClone);
        writer.WriteBool(waiting4CameEvent);
        writer.WriteInt(cameTimeout);
        writer.WriteBool(waiting4DoneEvent);
        writer.WriteInt(doneTimeout);
        writer.WriteString(watingSCMessage);
        writer.WriteInt(scTimeout);
        writer.WriteBool(isCompressed);
        return writer;
    }

    /// <summary>Takes the header, and gives the reader of the body.</summary>
    protected ZBinaryReader initReader(byte[] bytes)
    {
        var reader = new ZBinaryReader(bytes);
        sessionId = reader.ReadString();
        messageId = reader.ReadString();
        transport = reader.ReadInt() == 0 ? TransportType.TCP : TransportType.UDP;
        csSequence = reader.ReadLong();
        scSequence = reader.ReadLong();
        timeServer = reader.ReadLong();
        timeClient = reader.ReadLong();
        numberClone = reader.ReadInt();
        waiting4CameEvent = reader.ReadBool();
        cameTimeout = reader.ReadInt();
        waiting4DoneEvent = reader.ReadBool();
        doneTimeout = reader.ReadInt();
        watingSCMessage = reader.ReadString();
        scTimeout = reader.ReadInt();
        isCompressed = reader.ReadBool();
        return reader;
    }
}

/// <summary>A message from the server.</summary>
public abstract class SCMessage : ZMessage
{
    /// <summary>What its arrival does, on the main thread.</summary>
    public abstract void OnData();
}

/// <summary>A message whose arrival means work that no frame should wait for.</summary>
public interface ISCPrepare
{
    /// <summary>Done on the thread that reads the message, before <see cref="SCMessage.OnData"/>.</summary>
    void Prepare();
}

/// <summary>A message to the server with a short form, for what is sent all the time.</summary>
public interface ICSBinary
{
    byte[] ToBytes();
}

/// <summary>A message from the server with a short form.</summary>
public interface ISCBinary
{
    void FromBytes(byte[] bytes);
}
