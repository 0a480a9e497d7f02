/*
 * Brings advert scripts in, swaps them and puts them away. A text from the server or from the
 * cache goes through ApplyScriptOnMain, which checks it against its MD5 and then keeps, stores,
 * drops or loads it. Load builds the new host beside the old one and swaps them only if that
 * works; otherwise the old script goes on with its requests put back. The MD5 of the running
 * script and that of the stored one are tracked apart, since a script may run without being
 * stored, or be stored for the next run only.
 */
using Tarvik.Services;

namespace Tarvik.Ads;

// The script's coming and going.
public static partial class LuaAdMonetize
{
    const string _KEY_CACHE_SCRIPT = "TARVIK_LUA_AD_SCRIPT";
    const string _KEY_CACHE_MD5 = "TARVIK_LUA_AD_SCRIPT_MD5";
    const string _KEY_CACHE_ID = "TARVIK_LUA_AD_SCRIPT_ID";

    static readonly Bridge _bridge = new();

    static LuaScriptHost? _host;
    static LuaAdContext? _context;
    static string? _scriptText, _scriptMd5, _scriptId, _cachedMd5;
    static bool _responded;

    /// <summary>A script from the server, from any thread. A blank one switches the script off.</summary>
    public static void ApplyScript(string? luaScript, string? md5, string? scriptId) =>
        Post(() => ApplyScriptOnMain(luaScript, md5, scriptId, fromCache: false));

    /// <summary>
    /// Goes through the same checks as a script from the server, but is not saved again, and is
    /// cleared away if it doesn't fit or fails to start.
    /// </summary>
    static void LoadCachedScript() => Guarded(() =>
    {
        string? text = SaveLoadHandler.Load<string?>(_KEY_CACHE_SCRIPT, null);
        if (string.IsNullOrWhiteSpace(text))
            return;
        _cachedMd5 = SaveLoadHandler.Load<string?>(_KEY_CACHE_MD5, null);
        ApplyScriptOnMain(text, _cachedMd5, SaveLoadHandler.Load<string?>(_KEY_CACHE_ID, null), fromCache: true);
    });

    static void ApplyScriptOnMain(string? luaScript, string? md5, string? scriptId, bool fromCache)
    {
        // Stays true once the server has answered, even if its script is refused below.
        _responded |= !fromCache;
        md5 = IsBlankValue(md5) ? null : md5!.Trim();
        scriptId = IsBlankValue(scriptId) ? null : scriptId!.Trim();
        string? script = IsBlankValue(luaScript) ? null : luaScript;
        // Fits fills in a missing MD5, so from here on a script that isn't null has one. The code
        // below relies on that.
        if (script != null && !Fits(script, ref md5))
        {
            Log.Warn("[ads] an advert script was refused: its text and its MD5 don't fit");
            if (fromCache)
                ClearCache();
            return;
        }

        // The running script isn't started again, so whatever state it has built up survives. An
        // answer with the MD5 alone is enough to get here.
        if (IsRunning && Same(md5, _scriptMd5))
        {
            UpdateScriptIdIfChanged(scriptId, updateRunning: true, fromCache);
            // A blank one may have cleared it away since.
            if (script != null && !Same(md5, _cachedMd5))
                SaveCache(script, md5!, _scriptId);
            return;
        }
        // No text, but the MD5 of the stored script: the server confirms the copy. Without this
        // case the branch below would clear it away.
        if (script == null && Same(md5, _cachedMd5))
        {
            UpdateScriptIdIfChanged(scriptId, updateRunning: false, fromCache);
            return;
        }
        if (script == null)
        {
            if (!fromCache)
                ClearCache();
            // In Lua mode the running script goes on, and only the stored copy is gone.
            if (!IsLuaMode)
                DropHost();
        }
        else if (_luaMode == false)
        {
            // For the next run.
            if (!fromCache && ValidateScript(script))
                SaveCache(script, md5!, scriptId);
        }
        else
        {
            Load(script, md5!, scriptId, fromCache);
        }
    }

    static void Load(string script, string md5, string? scriptId, bool fromCache)
    {
        // Has to be read before the hosts are swapped, after which a first script would look like
        // a replacement.
        bool replaces = IsRunning;
        // The new script's body may ask for loads while its host is being created. With a mark of
        // 7, requests 8 and up are its own.
        long mark = _requestSeq;
        // Values, not just records, are copied, because the new body may overwrite or cancel a
        // request that the old script still waits for.
        var waiting = AllRecords.Where(record => record.status == LuaAdStatus.Waiting)
            .Select(record => (record, record.waitFromUtc, record.delaySeconds, record.pendingFloor, record.requestSeq)).ToArray();
        var context = new LuaAdContext(_bridge);
        var host = LuaScriptHost.Create(script, sandbox =>
        {
            context.Install(sandbox);
            context.Sync(_inter, _reward, IsOffline);
        }, out string? error);
        if (host == null)
        {
            Log.Warn($"[ads] an advert script failed: {error}");
            // The failed script's own wishes go first; only then are the old ones put back, as
            // both may concern the same record.
            CancelWaiting(record => record.requestSeq > mark);
            // The script before goes on, and still waits for what it has asked for.
            foreach (var (record, from, delay, floor, seq) in waiting)
            {
                record.status = LuaAdStatus.Waiting;
                (record.waitFromUtc, record.delaySeconds, record.pendingFloor, record.requestSeq) = (from, delay, floor, seq);
            }
            if (fromCache)
                ClearCache();
            return;
        }

        // A record that the new body has asked for again carries a higher number by now, so its
        // request survives.
        CancelWaiting(record => record.requestSeq <= mark);
        // The new script hears all that it needs below.
        _putOff.Clear();
        // The old host is given up only here, when the new one is known to work.
        _host?.Dispose();
        (_host, _context) = (host, context);
        (_scriptText, _scriptMd5, _scriptId) = (script, md5, scriptId);
        if (!fromCache)
            SaveCache(script, md5, scriptId);
        // Rows are passed over while no script runs, so they are taken in now that one does.
        SyncBidFloors();
        if (replaces)
        {
            // The script before has already had these calls; its replacement would otherwise never
            // learn of the init or of adverts that are ready.
            ReplayInitCalls();
            ReplayReadyAds();
        }
    }

    /// <summary>The body runs, and none of its wishes has an effect.</summary>
    static bool ValidateScript(string script)
    {
        // RejectBridge refuses each request, so the trial leaves the records alone, and the host
        // is disposed on return.
        using var host = LuaScriptHost.Create(script, new LuaAdContext(new RejectBridge()).Install, out string? error);
        if (host == null)
            Log.Warn($"[ads] an advert script for the next run failed: {error}");
        return host != null;
    }

    static void ReplayReadyAds()
    {
        // The same hook as after a fresh load, on a copy of the records, as the script may change
        // them in reply.
        foreach (var record in AllRecords.Where(record => record is { status: LuaAdStatus.Ready, isShowing: false }).ToArray())
            CallLoadHook(record, "LoadSuccess");
    }

    static void DropHost()
    {
        if (!IsRunning)
            return;
        // Only waiting requests are called off; a load under way still ends in its notice.
        CancelWaiting(_ => true);
        _putOff.Clear();
        _host?.Dispose();
        (_host, _context) = (null, null);
        (_scriptText, _scriptMd5, _scriptId) = (null, null, null);
    }

    static void UpdateScriptIdIfChanged(string? scriptId, bool updateRunning, bool fromCache)
    {
        // An answer without an id leaves the known one in place, here and in the cache.
        if (scriptId == null)
            return;
        if (updateRunning)
            _scriptId = scriptId;
        if (!fromCache)
            Guarded(() => SaveCachedScriptId(scriptId));
    }

    static void SaveCache(string script, string md5, string? scriptId) => Guarded(() =>
    {
        SaveLoadHandler.Save(_KEY_CACHE_SCRIPT, script);
        SaveLoadHandler.Save(_KEY_CACHE_MD5, md5);
        SaveCachedScriptId(scriptId);
        // Set after the writes, so if one of them throws the old value stays, and the same script
        // is stored when it comes again.
        _cachedMd5 = md5;
    });

    static void SaveCachedScriptId(string? scriptId)
    {
        // The id of the script before must not stay beside a new text.
        if (scriptId == null)
            SaveLoadHandler.DeleteKey(_KEY_CACHE_ID);
        else
            SaveLoadHandler.Save(_KEY_CACHE_ID, scriptId);
    }

    static void ClearCache() => Guarded(() =>
    {
        if (!SaveLoadHandler.ExistsKey(_KEY_CACHE_SCRIPT))
            return;
        SaveLoadHandler.DeleteKey(_KEY_CACHE_SCRIPT);
        SaveLoadHandler.DeleteKey(_KEY_CACHE_MD5);
        SaveLoadHandler.DeleteKey(_KEY_CACHE_ID);
        _cachedMd5 = null;
    });

    /// <summary>Whether the text is the one that the MD5 was made of. Without an MD5 it gets its own.</summary>
    static bool Fits(string script, ref string? md5)
    {
        string own = Encryption.MD5(script);
        md5 ??= own;
        return Same(md5, own);
    }

    /// <summary>
    /// Two missing MD5s don't count as the same, so a blank answer is never taken for the running
    /// script. Upper and lower case don't matter.
    /// </summary>
    static bool Same(string? md5, string? other) => md5 != null && md5.Equals(other, StringComparison.OrdinalIgnoreCase);

    /// <summary>Servers write "nothing" in many ways.</summary>
    static bool IsBlankValue(string? value) =>
        string.IsNullOrWhiteSpace(value) || value.Trim().Trim('"', '\'', '\\', ' ', '\t', '\r', '\n').ToLowerInvariant() is "" or "null" or "nil";

    /// <summary>
    /// Also forgets the stored MD5 and the server's answer, which DropHost keeps. The stored script
    /// itself stays for the next run.
    /// </summary>
    static void ForgetScript()
    {
        _putOff.Clear();
        _host?.Dispose();
        (_host, _context) = (null, null);
        (_scriptText, _scriptMd5, _scriptId, _cachedMd5) = (null, null, null, null);
        _responded = false;
    }

    sealed class Bridge : ILuaAdBridge
    {
        public bool Load(string mediation, AdType format, string? adUnitId, double floor, double delaySeconds, string? linkedAdUnitId) =>
            RequestLoad(mediation, format, adUnitId, floor, delaySeconds, linkedAdUnitId);

        public bool Cancel(string mediation, AdType format, string? adUnitId, string? linkedAdUnitId) =>
            CancelLoad(mediation, format, adUnitId, linkedAdUnitId);
    }
}
