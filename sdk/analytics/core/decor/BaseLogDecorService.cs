/*
 * Works on a typed record at two moments. When the record is queued, LogDecorService calls Decor,
 * which stamps the local time, takes the next numbers and stores performance fields on the record.
 * When the record is turned into a dictionary, InjectDictionary adds the current user parameters
 * and then those stored fields. Counters are shared by all records with the same event name and
 * live in the data pool.
 */
using System.Collections.Concurrent;

namespace Tarvik.Analytics;

/// <summary>Numbers every typed record, and adds who plays, on what device and in which run.</summary>
public sealed class BaseLogDecorService(
    ZCentralUserParamService userParams, ITimeRepository time, IDataPool pool, PerfPackRepository perfPacks)
    : MySingleton<BaseLogDecorService>, ILogDecorator<ATarvikLog>
{
    /// <summary>Of a moment, so nothing that a period could have.</summary>
    static readonly HashSet<string> kMomentOnlyKeys = ["playTurnId"];

    readonly ConcurrentDictionary<string, BasicPoolData<int>> _counters = new();

    /// <summary>
    /// Below the default of 0, so the numbers and the date are set before decorators of default
    /// priority run.
    /// </summary>
    public int Priority => -100;

    public void Decor(ATarvikLog record)
    {
        record.createdDateLocal = MyTime.DateToString(time.LocalNow());
        if (record.preview)
        {
            // Peeks instead of putting, and returns before the counters, so a look leaves no gap
            // in the numbers.
            record.decorFields = [];
            if (record is IPerfPackCarrier)
                perfPacks.PeekPack(record.decorFields);
            else if (record is IPerfScreenCarrier)
                perfPacks.PutScreen(record.decorFields);
            return;
        }

        record.logTypeCreateId = GetCreateId(record);
        record.logTypeSendId = GetSendId(record);
        // Fields already there, for example from a preview, are kept.
        if (record.decorFields is not null || record.IsSpanRecord)
            return;
        if (record is IPerfPackCarrier)
            perfPacks.PutPack(record.decorFields = []);
        else if (record is IPerfScreenCarrier)
            perfPacks.PutScreen(record.decorFields = []);
    }

    /// <summary>Fills in what the record doesn't say itself.</summary>
    public void InjectDictionary(PlainLog record, FieldMap pairs)
    {
        // TryAdd makes the order a ranking: the record's own keys win, then user parameters, then
        // decorFields.
        foreach (var (key, value) in userParams.GetUserParams())
        {
            if (!record.IsSpanRecord || !kMomentOnlyKeys.Contains(key))
                pairs.TryAdd(key, value);
        }
        foreach (var (key, value) in (record as ATarvikLog)?.decorFields ?? [])
            pairs.TryAdd(key, value);
    }

    public int GetCreateId(IDataLog record) => Next(record.Event + "app_id");

    public int GetSendId(IDataLog record) => Next(record.Event + "_send_id");

    /// <summary>
    /// Counting starts from -1, so the first step gives 0. The key is the name in the pool too:
    /// another event name or suffix starts a new count.
    /// </summary>
    int Next(string key) => _counters.GetOrAdd(key, name => new(pool, name, -1)).Compute(last => last + 1);
}
