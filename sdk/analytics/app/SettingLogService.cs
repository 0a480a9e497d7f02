/*
 * Remembers the player's switches and language and logs each change with the value before it. The
 * public methods that alter something go through Change, which runs a function on the shared state
 * under the lock, saves the state as JSON and logs only when the function returns a change whose
 * two sides differ. DeclareDefaults and Sync return null, so they update the memory silently. The
 * state is read from the pool once, at first use.
 */
using Newtonsoft.Json;

namespace Tarvik.Analytics;

/// <summary>The player's switches and language.</summary>
public sealed class ZSettingApi(SettingLogService service)
{
    public void DeclareDefaults(bool sound, bool music, bool haptic) => service.DeclareDefaults(sound, music, haptic);

    /// <summary>Tells the values as they stand, without a change by the player.</summary>
    public void Sync(bool? sound, bool? music, bool? haptic, string? language) => service.Sync(sound, music, haptic, language);

    public void Set(ZSetting setting, bool value, MuteReason? muteReason = null) => service.Set(setting, value, muteReason);

    public void SetLanguage(string? code) => service.SetLanguage(code);
}

/// <summary>Remembers the player's settings, to tell of each change what was before.</summary>
public sealed class SettingLogService(LogScheduleService schedule, IDataPool pool) : MySingleton<SettingLogService>
{
    const string STATE_KEY = "tarvik.bigdata.setting.state";

    readonly Lock _lock = new();

    /// <summary>
    /// Read it only while holding the lock: it is filled at first use, and the functions given to
    /// Change alter this one object.
    /// </summary>
    SettingState State => field ??= Stored();

    /// <summary>A copy.</summary>
    public SettingState Snapshot
    {
        get
        {
            // The round trip through JSON gives the caller an object of its own, so changing it
            // doesn't touch the remembered state.
            lock (_lock)
                return State.ToJson().JsonToObj<SettingState>()!;
        }
    }

    public void DeclareDefaults(bool sound, bool music, bool haptic) => Change(state =>
    {
        (state.defaultSound, state.defaultMusic, state.defaultHaptic) = (sound, music, haptic);
        return null;
    });

    /// <summary>
    /// A null switch or an empty language keeps what was known: Sync(true, null, null, "") changes
    /// the sound alone.
    /// </summary>
    public void Sync(bool? sound, bool? music, bool? haptic, string? language) => Change(state =>
    {
        (state.sound, state.music, state.haptic) = (sound ?? state.sound, music ?? state.music, haptic ?? state.haptic);
        state.language = string.IsNullOrEmpty(language) ? state.language : language;
        return null;
    });

    /// <summary>A reason goes only with a sound or music that is switched off.</summary>
    public void Set(ZSetting setting, bool value, MuteReason? muteReason)
    {
        // Language has no bool value, and without this return Switch would take it for haptic in
        // its last branch.
        if (setting == ZSetting.Language)
            return;
        bool isMuting = !value && setting != ZSetting.Haptic;
        // With neither a value nor a default known, the opposite is taken as the value before, so
        // the first change is told: Set(Sound, false) on an empty state logs true to false. The
        // same call again gives false to false and logs nothing.
        Change(state => new SettingChange(setting, Switch(state, setting, value) ?? !value, value), isMuting ? muteReason : null);
    }

    public void SetLanguage(string? code) => Change(state =>
    {
        // An empty code changes nothing and isn't logged. A first language has null before it,
        // which differs from the code and so is logged.
        if (string.IsNullOrEmpty(code))
            return null;
        var change = new SettingChange(ZSetting.Language, state.language, code);
        state.language = code;
        return change;
    });

    /// <summary>Gives what it was before.</summary>
    static bool? Switch(SettingState state, ZSetting setting, bool value)
    {
        // The right side of each tuple is read before anything is assigned, so this gets the old
        // value, or the default if the player never set one.
        bool? before;
        if (setting == ZSetting.Sound)
            (before, state.sound) = (state.CurrentSound, value);
        else if (setting == ZSetting.Music)
            (before, state.music) = (state.CurrentMusic, value);
        else
            (before, state.haptic) = (state.CurrentHaptic, value);
        return before;
    }

    void Change(Func<SettingState, SettingChange?> change, MuteReason? muteReason = null)
    {
        SettingChange? changed;
        string text;
        lock (_lock)
            (changed, text) = (change(State), State.ToJson());
        // Saves also when no change was returned, because defaults and synced values must outlast
        // the run too.
        pool.Save(STATE_KEY, text);
        // The sides are boxed objects, so Equals compares their values where == would compare
        // references.
        if (changed is { } made && !Equals(made.Before, made.After))
            schedule.Enqueue(new ZSettingChangeLog(made) { muteReason = muteReason });
    }

    SettingState Stored()
    {
        // Text that isn't valid JSON, or that gives null, starts an empty state. The remembered
        // values are lost then, but the caller's setting still goes through.
        try
        {
            return pool.GetOrDefault(STATE_KEY, "").JsonToObj<SettingState>() ?? new SettingState();
        }
        catch (JsonException)
        {
            return new SettingState();
        }
    }
}
