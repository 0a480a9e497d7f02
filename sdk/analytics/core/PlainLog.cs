namespace Tarvik.Analytics;

/// <summary>Anything that can be sent to the data platform.</summary>
public interface IDataLog
{
    /// <summary>Unix milliseconds.</summary>
    long CreatedTime { get; }

    string Event { get; }

    FieldMap ToDictionary();
}

/// <summary>One record. It belongs to the thread that sends it.</summary>
public abstract class PlainLog : IDataLog
{
    static readonly LazyVal<ITimeRepository> clock = new(MySingletonService.Instance<ITimeRepository>);

    [ZKey(Ignore = true)] public long clientCreateDate = clock.Value.CurrentTimeMillis;

    internal bool decorated;

    /// <summary>A look ahead at what the record would say: it takes no number and changes nothing.</summary>
    internal bool preview;

    static PlainLog() => App.Stopped += clock.Reset;

    public long CreatedTime => clientCreateDate;

    /// <summary>It covers a period and not a moment.</summary>
    public virtual bool IsSpanRecord => false;

    public virtual bool IsSendable => true;
    public virtual string Event => GetType().Name;

    public virtual FieldMap ToDictionary() => ZKeyService.Encode(this);

    /// <summary>With the next batch.</summary>
    public virtual void Send() => LogScheduleService.Instance.Enqueue(this);

    /// <summary>At once; with a later batch when that fails.</summary>
    public virtual void SendNow() => LogScheduleService.Instance.SendNow(this);
}

/// <summary>The base of every typed record: its public fields are its keys, and the user parameters come with it.</summary>
public abstract class ATarvikLog : PlainLog
{
    public int logTypeCreateId;
    public int logTypeSendId;
    public string uuid = Guid.NewGuid().ToString();
    public string? createdDateLocal;

    /// <summary>What the decorators add.</summary>
    internal FieldMap? decorFields;

    public override FieldMap ToDictionary()
    {
        var pairs = base.ToDictionary();
        BaseLogDecorService.Instance.InjectDictionary(this, pairs);
        return pairs;
    }

    /// <summary>Puts the entries of the parameter object in its place. What the record says itself wins.</summary>
    protected static FieldMap Flatten(FieldMap pairs, ZParam? param)
    {
        pairs.Remove("param");
        foreach (var (key, value) in param?.ToDictionary() ?? [])
            pairs.PutIfAbsentAndNotNull(key, value);
        return pairs;
    }
}

/// <summary>Gets the figures of the last seconds' frames, the screen and the device's state with it.</summary>
public interface IPerfPackCarrier;

/// <summary>Gets the screen's name with it.</summary>
public interface IPerfScreenCarrier;

/// <summary>What a record's own check found.</summary>
public readonly record struct DecorInfo(bool valid, string error);
