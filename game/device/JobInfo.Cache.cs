/*
 * FromLevels supplies JobInfo.All, taking each story from the cache file where the level's
 * fingerprint matches and leaving the others to GameLevels.Jobs. TakeCached removes what it hands
 * out, so whatever remains in the cache afterwards is outdated and calls for a rewrite. Writes run
 * in the background, chained on cacheWrites, which the App.Stopped handler waits for.
 */
using System.Diagnostics;
using System.Text;
using Newtonsoft.Json;

namespace Velmora.Device;

// The stories are kept in one file, so that a start with unchanged levels decodes none of them.
public sealed partial class JobInfo
{
    /// <summary>
    /// ReadCache discards a file with another number. Raise it when the stored form of a story
    /// changes, because stories from recipes are otherwise reused across builds.
    /// </summary>
    const int CacheVer = 2;

    static readonly JsonSerializerSettings WithoutNulls = new() { NullValueHandling = NullValueHandling.Ignore };

    // Each write waits for the one before it: they all pass through the same temporary file.
    [Lasts(As.Process)] static Task cacheWrites = Task.CompletedTask;

    sealed class StoryCache
    {
        public int ver;
        public string? app;

        /// <summary>By the level's fingerprint.</summary>
        public Dictionary<string, CachedStory?>? levels;
    }

    sealed class CachedStory
    {
        /// <summary>It came from the shipped table, which another build may have changed without touching the level.</summary>
        public bool web;

        public JobInfo? job;
    }

    public static string CachePath => Files.InData("job_stories.json");

    /// <summary>
    /// The module id tells apart builds of differing code that carry the same version number.
    /// </summary>
    static string AppBuild => $"{typeof(JobInfo).Assembly.GetName().Version}/{typeof(JobInfo).Module.ModuleVersionId:N}";

    public static List<JobInfo> FromLevels()
    {
        var watch = Stopwatch.StartNew();
        int count = GameLevels.Count;
        string[] fingerprints = [.. Enumerable.Range(0, count).Select(GameLevels.Fingerprint)];
        bool[] web = new bool[count];
        var cache = ReadCache();
        int hits = 0;

        var jobs = GameLevels.Jobs(TakeCached, web);
        long readMs = watch.ElapsedMilliseconds;
        // Rewritten when a story had to be read, when entries are left over, or when the build
        // stamp is old. One changed level among 100 gives 99 hits and so a new file.
        if (hits < count || cache is not { levels.Count: 0 } || cache.app != AppBuild)
            WriteCache(fingerprints, jobs, web);
        Log.Info($"[flow] the jobs' stories: {hits} from the cache, {count - hits} read from their level, "
            + $"in {readMs} ms ({watch.ElapsedMilliseconds} ms with the cache's text)");
        return jobs;

        JobInfo? TakeCached(int i)
        {
            if (cache?.levels!.GetValueOrDefault(fingerprints[i]) is not { job: { } info } entry)
                return null;
            if (entry.web && cache.app != AppBuild)
                return null;
            // Each entry serves one index only: Jobs writes the number and day into the object, so
            // two levels with equal fingerprints must not share it.
            cache.levels!.Remove(fingerprints[i]);
            // Jobs fills this in only for levels it reads itself, so a hit must carry its flag
            // over for the next write.
            web[i] = entry.web;
            info.UseDevice(info.wordsDev);
            hits++;
            return info;
        }
    }

    static StoryCache? ReadCache()
    {
        var cache = Files.Read(CachePath, static bytes => JsonConvert.DeserializeObject<StoryCache>(Encoding.UTF8.GetString(bytes)));
        return cache is { ver: CacheVer, levels: not null } ? cache : null;
    }

    static void WriteCache(string[] fingerprints, List<JobInfo> jobs, bool[] web) => WarnIfNotWritten(() =>
    {
        var cache = new StoryCache { ver = CacheVer, app = AppBuild, levels = [] };
        for (int i = 0; i < jobs.Count; i++)
            cache.levels[fingerprints[i]] = new CachedStory { web = web[i], job = jobs[i] };
        // Serialized before queueing, so the background write holds finished text and later
        // changes to the jobs cannot reach it.
        string text = JsonConvert.SerializeObject(cache, WithoutNulls);
        string path = CachePath;
        cacheWrites = cacheWrites.ContinueWith(_ => Saving.Try("the jobs' stories", () => Files.Write(path, text)), TaskScheduler.Default);
    });

    /// <summary>
    /// Covers building and queueing the text; the queued write runs later, under Saving.Try.
    /// </summary>
    static void WarnIfNotWritten(Action write)
    {
        try
        {
            write();
        }
        catch (Exception fault)
        {
            Log.Warn("[flow] the jobs' story cache not written: " + fault.Message);
        }
    }
}
