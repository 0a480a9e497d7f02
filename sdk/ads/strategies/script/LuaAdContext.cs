/*
 * Gives a Lua script its view of the adverts and its means to ask for loads. Install builds the
 * tables and functions and keeps registry references to the tables; it has to run first, since the
 * other methods work through those references and the sandbox it stores. Sync then copies the
 * records into the same tables, while SetParams and PushParams carry the values of a question.
 * Calls from the script run the other way: arguments are read off the Lua stack and handed to the
 * bridge, whose answer goes back as a boolean.
 */
using KeraLua;

namespace Tarvik.Ads;

/// <summary>
/// The global table "context", through which a script sees the adverts and asks for loads. Operators write scripts against these names.
/// </summary>
sealed class LuaAdContext(ILuaAdBridge bridge)
{
    const string GLOBAL_NAME = "context";
    const string PARAMS_NAME = "params";

    readonly ILuaAdBridge _bridge = bridge;
    LuaSandbox script = null!;

    // The script may take them out of the context or put others there.
    int _context;
    int _interList;
    int _rewardList;

    Lua Lua => script.Lua;

    public void Install(LuaSandbox script)
    {
        this.script = script;
        Lua.NewTable();
        _interList = NewList("listInterstitialAd");
        _rewardList = NewList("listRewardedAd");
        InstallMediation(LuaAdRecord.MEDIATION_MAX);
        InstallMediation(LuaAdRecord.MEDIATION_ADMOB);
        // Ref and SetGlobal each take one value off the stack, so the table has to be there twice.
        Lua.PushCopy(-1);
        _context = Lua.Ref(LuaRegistry.Index);
        Lua.SetGlobal(GLOBAL_NAME);
    }

    /// <summary>
    /// Only adds and overwrites: an entry whose record is no longer passed in stays in the script's
    /// list.
    /// </summary>
    public void Sync(IReadOnlyDictionary<string, LuaAdRecord> interstitials, IReadOnlyDictionary<string, LuaAdRecord> rewardeds, bool isOffline)
    {
        Fill(_interList, interstitials);
        Fill(_rewardList, rewardeds);
        Lua.RawGetInteger(LuaRegistry.Index, _context);
        Lua.Set("isOffline", isOffline);
        Lua.Pop(1);
    }

    /// <summary>What a question of the game's is about; none when it is answered.</summary>
    public void SetParams(FieldMap? values)
    {
        Lua.RawGetInteger(LuaRegistry.Index, _context);
        Lua.PushString(PARAMS_NAME);
        if (values == null)
        {
            // Setting nil removes the field, so the values of an earlier question don't linger.
            Lua.PushNil();
        }
        else
        {
            Lua.NewTable();
            foreach (var (key, value) in values)
            {
                if (key != "")
                    Lua.Set(key, value);
            }
        }
        Lua.RawSet(-3);
        Lua.Pop(1);
    }

    /// <summary>As the one argument of a call.</summary>
    public int PushParams(Lua lua)
    {
        lua.RawGetInteger(LuaRegistry.Index, _context);
        lua.Get(PARAMS_NAME);
        // Takes the context from under the value, so that one value is left, as the returned count
        // says.
        lua.Remove(-2);
        return 1;
    }

    /// <summary>
    /// Needs the parent table on top of the stack and leaves it there: Ref takes the copy, RawSet
    /// the name and the list.
    /// </summary>
    int NewList(string name)
    {
        Lua.PushString(name);
        Lua.NewTable();
        Lua.PushCopy(-1);
        int reference = Lua.Ref(LuaRegistry.Index);
        Lua.RawSet(-3);
        return reference;
    }

    void InstallMediation(string mediation)
    {
        Lua.PushString(mediation);
        Lua.NewTable();
        foreach (var (format, word) in new[] { (AdType.Interstitial, "Interstitial"), (AdType.Reward, "Rewarded") })
        {
            script.SetFunction($"Load{word}", lua => Load(lua, mediation, format));
            script.SetFunction($"Cancel{word}", lua => Cancel(lua, mediation, format));
        }
        Lua.RawSet(-3);
    }

    int Load(Lua lua, string mediation, AdType format)
    {
        // The order is unit id, floor, delay in seconds, linked id. They sit at 1 to 4 after a
        // call with a dot, and at 2 to 5 after one with a colon.
        int first = FirstArgument(lua);
        lua.PushBoolean(_bridge.Load(
            mediation, format, lua.Text(first), lua.Number(first + 1), lua.Number(first + 2), Linked(lua, mediation, first + 3)));
        return 1;
    }

    int Cancel(Lua lua, string mediation, AdType format)
    {
        int first = FirstArgument(lua);
        lua.PushBoolean(_bridge.Cancel(mediation, format, lua.Text(first), Linked(lua, mediation, first + 1)));
        return 1;
    }

    /// <summary>A call with a colon has the table before its arguments.</summary>
    static int FirstArgument(Lua lua) => lua.Type(1) == LuaType.Table ? 2 : 1;

    static string? Linked(Lua lua, string mediation, int index) => mediation == LuaAdRecord.MEDIATION_ADMOB ? lua.Text(index) : null;

    void Fill(int list, IReadOnlyDictionary<string, LuaAdRecord> records)
    {
        Lua.RawGetInteger(LuaRegistry.Index, list);
        foreach (var (key, record) in records)
        {
            // Whatever isn't a table under this key is replaced. At RawSet the stack holds list,
            // new table, key and copy, so -4 is the list, and the new table stays on top for
            // Write.
            if (Lua.Get(key) != LuaType.Table)
            {
                Lua.Pop(1);
                Lua.NewTable();
                Lua.PushString(key);
                Lua.PushCopy(-2);
                Lua.RawSet(-4);
            }
            Write(record);
            Lua.Pop(1);
        }
        Lua.Pop(1);
    }

    /// <summary>Into the table on top. What the script keeps there beside these stays.</summary>
    void Write(LuaAdRecord record)
    {
        Lua.Set("mediation", record.mediation);
        Lua.Set("adUnitType", record.adUnitType);
        Lua.Set("adUnitIdType", record.adUnitIdType);
        Lua.Set("multiplier", record.multiplier);
        Lua.Set("timeConfig", record.timeConfig);
        Lua.Set("adUnitName", record.adUnitId);
        Lua.Set("adUnitId", record.adUnitId);
        Lua.Set("linkedAdUnitId", record.linkedAdUnitId);
        Lua.Set("floor", record.floor);
        Lua.Set("eCpm", record.eCpm);
        Lua.Set("startLoadTime", record.startLoadUtc ?? (object)0);
        Lua.Set("loadingTime", record.loadingTime);
        Lua.Set("numRetry", record.numRetry);
        Lua.Set("networkName", record.networkName);
        // The flag wins over the status, so a Ready advert that is on screen reads as "Showing".
        Lua.Set("status", record.isShowing ? "Showing" : record.status.ToString());
        Lua.Set("lastError", record.lastError);
    }
}
