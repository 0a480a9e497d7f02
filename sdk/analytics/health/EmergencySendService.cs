using Newtonsoft.Json;

namespace Tarvik.Analytics;

/// <summary>Gets the records of a breakdown out: into a file first, and then over the network while there is time.</summary>
public sealed class EmergencySendService(LogScheduleService schedule, ITimeRepository time) : MySingleton<EmergencySendService>, IInit
{
    static readonly TimeSpan SEND_TIMEOUT = TimeSpan.FromSeconds(5);

    readonly EmergencyFileStore _store = new(Files.InData("tarvik_bigdata_emergency"));

    /// <summary>What an earlier run couldn't send goes the usual way.</summary>
    public Task Init(CancellationToken cancellationToken)
    {
        foreach (var (path, envelopes) in DataPlatform.IsSet ? _store.ReadAll() : [])
        {
            schedule.Restore(envelopes);
            _store.Delete(path);
        }
        return Task.CompletedTask;
    }

    /// <summary>True when the platform took them in that time. Otherwise they are on the disk. It never throws.</summary>
    public bool Dispatch(EmergencySnapshot snapshot, List<(string @event, FieldMap row)> rows, TimeSpan wait)
    {
        if (snapshot.SendDisabled || rows.Count == 0)
            return false;
        try
        {
            long now = time.CurrentTimeMillis;
            List<DataWrapper> envelopes =
                [.. rows.Select(row => DataWrapper.Quiet(row.row.ToJson(), now, row.@event, snapshot.PackageName, snapshot.Platform))];
            string? path = _store.Write(envelopes);
            var sending = Task.Run(async () =>
            {
                bool taken = await LogSendService.TrySendQuiet(envelopes, SEND_TIMEOUT).ConfigureAwait(false);
                if (taken)
                    _store.Delete(path);
                return taken;
            });
            return sending.Wait(wait) && sending.Result;
        }
        catch (Exception)
        {
            return false;
        }
    }
}

/// <summary>A file for each breakdown.</summary>
sealed class EmergencyFileStore(string folder)
{
    const string PREFIX = "emergency_";
    const string EXT = ".json";

    /// <summary>Null when the disk refused.</summary>
    public string? Write(List<DataWrapper> envelopes)
    {
        string path = Path.Join(folder, $"{PREFIX}{Guid.NewGuid():N}{EXT}");
        try
        {
            Files.Write(path, envelopes.ToJson());
            return path;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>One that holds no records is deleted; one that can't be opened is left for the next run.</summary>
    public IEnumerable<(string path, List<DataWrapper> envelopes)> ReadAll()
    {
        foreach (string path in Directory.Exists(folder) ? Directory.GetFiles(folder, PREFIX + "*" + EXT) : [])
        {
            List<DataWrapper>? envelopes = null;
            try
            {
                envelopes = File.ReadAllText(path).JsonToObj<List<DataWrapper?>>()?.OfType<DataWrapper>()
                    .Where(held => held.data is not null).ToList();
            }
            catch (JsonException)
            {
                // Torn.
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                continue;
            }
            if (envelopes is null or [])
                Delete(path);
            else
                yield return (path, envelopes);
        }
    }

    public void Delete(string? path)
    {
        try
        {
            if (path is not null)
                File.Delete(path);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // Then its records arrive twice, with the same ids.
        }
    }
}
