using System.Collections.Concurrent;

namespace Tarvik.Services.Network;

public delegate void SessionStarted();

/// <summary>
/// The one connection to the game server, with all that is known of its messages. Until <see cref="Start"/>, nothing is connected, sent or
/// waited for.
/// </summary>
public sealed class ZNetManager
{
    static readonly TimeSpan Farewell = TimeSpan.FromSeconds(1);
    static readonly LazyVal<ZNetManager> instance = new(() => new ZNetManager());
    static ZSession? running;

    readonly ConcurrentDictionary<string, Type> scEvt2Type = new();
    readonly Dictionary<string, Type> csEvt2Type = [];
    readonly ConcurrentDictionary<Type, string> scClass2EventName = new();
    readonly List<ISessionListener> listeners;
    readonly Dictionary<Type, List<ISCMessageListener>> dicScMessage2Listeners = [];

    static ZNetManager() => App.Stopped += () =>
    {
        // The last of the player's progress may just be leaving.
        running?.Close().Wait(Farewell);
        running = null;
        instance.Reset();
        OnSessionStartedEvent = null;
    };

    ZNetManager()
    {
        var types = ZReflection.Instance;
        foreach (var type in types.GetConcreteTypes(typeof(SCMessage)))
            Know(type);
        foreach (var type in types.GetConcreteTypes(typeof(CSMessage)))
            csEvt2Type[ZAMessageAttribute.GetEventName(type)] = type;
        foreach (var type in types.GetConcreteTypes(typeof(ISCMessageListener)))
            AddMessageListener(type);
        listeners = [.. types.GetConcreteTypes(typeof(ISessionListener)).Select(type => (ISessionListener)Activator.CreateInstance(type)!)];
    }

    /// <summary>Whenever a session opens: at the first connection and after each interruption. Dropped when the run ends.</summary>
    public static event SessionStarted? OnSessionStartedEvent;

    public static ZNetManager Instance => instance.Value;

    /// <summary>None before <see cref="Start"/>, and when there is no server.</summary>
    public static ZSession? Session => running;

    public Uri? uri { get; private set; }

    public bool Connected { get; internal set; }

    IMessageCompressor Compressor { get; set; } = new GzipCompressor();

    /// <summary>Connects, and keeps connected for the run.</summary>
    public void Start(Uri address)
    {
        uri = address;
        running?.Close();
        running = new ZSession(new ZChannel(address));
        running.Start();
    }

    /// <summary>Connects anew, so that the account logs in again.</summary>
    public void Restart() => running?.Restart();

    public ZSession? GetSession() => Session;

    public string GetSCEventName(Type type) =>
        scClass2EventName.TryGetValue(type, out string? name) ? name : throw new ArgumentException($"{type.Name} is no known message.");

    public Type? getSCMessageType(string eventName) => scEvt2Type.GetValueOrDefault(eventName);

    public Type? getCSMessageType(string eventName) => csEvt2Type.GetValueOrDefault(eventName);

    public ICollection<Type> GetSCClasses() => scClass2EventName.Keys;

    public IReadOnlyList<ISessionListener> GetListeners() => listeners;

    public IReadOnlyList<ISCMessageListener>? GetSCMessageListeners(Type type) => dicScMessage2Listeners.GetValueOrDefault(type);

    public void OnSessionStarted(SessionStarted callback) => OnSessionStartedEvent += callback;

    public void OnSessionStartedCallback() => OnSessionStartedEvent?.Invoke();

    public void SetCompressor(IMessageCompressor compressor) => Compressor = compressor;

    public IMessageCompressor GetCompressor() => Compressor;

    /// <summary>Makes one more class of messages from the server known.</summary>
    public void AddSCType(Type type)
    {
        if (type.IsSubclassOf(typeof(SCMessage)))
            Know(type);
    }

    /// <summary>Makes the message of an event, unpacked. None for an event that nobody knows; throws for what can't be read. Any thread may ask.</summary>
    internal SCMessage? Read(string eventName, string json)
    {
        if (getSCMessageType(eventName) is not { } type)
            return null;
        var message = (SCMessage?)json.JsonToObj(type);
        if (message is SCCompressedMessage packed)
            message = GetCompressor().Decompress(packed);
        (message as ISCPrepare)?.Prepare();
        return message;
    }

    /// <summary>The same for the short form.</summary>
    internal SCMessage? Read(string eventName, byte[] bytes)
    {
        if (getSCMessageType(eventName) is not { } type || !type.IsAssignableTo(typeof(ISCBinary)))
            return null;
        var message = (SCMessage)Activator.CreateInstance(type)!;
        ((ISCBinary)message).FromBytes(bytes);
        return message;
    }

    void Know(Type type)
    {
        string name = ZAMessageAttribute.GetEventName(type);
        scEvt2Type[name] = type;
        scClass2EventName[type] = name;
    }

    void AddMessageListener(Type type)
    {
        ISCMessageListener listener;
        try
        {
            listener = (ISCMessageListener)Activator.CreateInstance(type)!;
        }
        catch (Exception fault)
        {
            LogUtil.Warning($"[net] {type.Name} can't be made, and hears nothing: {fault.GetBaseException().Message}");
            return;
        }
        foreach (var typed in type.GetInterfaces())
        {
            if (!typed.IsGenericType || typed.GetGenericTypeDefinition() != typeof(ISCMessageListener<>))
                continue;
            var message = typed.GenericTypeArguments[0];
            if (!dicScMessage2Listeners.TryGetValue(message, out var all))
                dicScMessage2Listeners[message] = all = [];
            all.Add(listener);
        }
    }
}
