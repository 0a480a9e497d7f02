using Newtonsoft.Json;

namespace Tarvik.Analytics;

/// <summary>Which measures the game feeds to the ledger.</summary>
public sealed class TurnCaps
{
    public bool busy;
    public bool actions;
    public bool ineffectiveTap;
    public bool speed;
    public bool screen;
}

/// <summary>Splits the open turn's time into what it was spent on. Any thread may tell and ask.</summary>
public sealed class TurnLedgerService(FullscreenAdPresence adPresence, IDataPool pool) : MySingleton<TurnLedgerService>, ITerminal, IPioneer
{
    const string CAPS_KEY = "tarvik.bigdata.level.turn_caps";

    readonly Lock _lock = new();
    TurnLedgerState _state = TurnLedgerState.Begin(null, 1, 0);
    TurnCaps? _caps;
    bool _capsLoaded;
    long? _backgroundAtWallMs;
    long _backgroundAtMonoMs;
    int _version;

    /// <summary>Null when the game never declared any.</summary>
    public TurnCaps? Caps
    {
        get
        {
            lock (_lock)
                return LoadCaps();
        }
    }

    /// <summary>Another number after each change.</summary>
    public int Version => Volatile.Read(ref _version);

    static long Now => MonotonicClock.ElapsedMillis;

    public void Declare(TurnCaps? caps)
    {
        if (caps is null)
            return;
        Change(_ => (_caps, _capsLoaded) = (caps, true));
        pool.Save(CAPS_KEY, caps.ToJson());
    }

    public void Begin(string? turnId, int segmentNo) => Change(_ => _state = TurnLedgerState.Begin(turnId, segmentNo, Now));

    public void End() => Change(_ => _state = TurnLedgerState.Begin(null, 1, Now));

    public void OnPlayerAction() => Change(state => state.Action(Now));

    public void SetBusy(bool busy) => Change(state =>
    {
        if (LoadCaps() is { busy: true })
            state.SetBusy(Now, busy);
    });

    public void OnIneffectiveTap() => Change(state => state.IneffectiveTap(Now));

    public void SetSpeed(bool on) => Change(state => state.SetSpeed(Now, on));

    public void OnFullscreenAdShown(string? adWhen, string? triggerTurnId) => Change(state =>
    {
        bool counted = IsCountedAd(adWhen, triggerTurnId, state.TurnId);
        state.SetAd(Now, counted, !counted);
    });

    public void OnFullscreenAdEnded() => Change(state => state.SetAd(Now, counted: false, excluded: false));

    public void OnPopupChanged(PopupKind? kind) => Change(state => state.SetPopup(Now, LoadCaps() is { screen: true } ? kind : null));

    public void OnOfferShown() => Change(state => state.OfferShown());

    public void OnPostStop()
    {
        // The stop is the advert's, which counts by itself.
        if (adPresence.IsAdOnset())
            return;
        Change(state =>
        {
            state.SetBackground(Now, true);
            (_backgroundAtWallMs, _backgroundAtMonoMs) = (MyTime.CurrentTimeMillis, Now);
        });
    }

    public void OnPreContinue() => Change(state =>
    {
        state.SetBackground(Now, false);
        if (_backgroundAtWallMs is { } since)
            state.AddFrozen(MyTime.CurrentTimeMillis - since - (Now - _backgroundAtMonoMs));
        _backgroundAtWallMs = null;
        state.SetAd(Now, counted: false, excluded: false);
    });

    /// <summary>The figures of that turn; null when it isn't the open one.</summary>
    public FieldMap? WireFor(string? turnId) => SnapshotFor(turnId)?.wire;

    /// <summary>The same with what time is spent on now, so that the figures can be carried on later.</summary>
    public (FieldMap wire, string? runningKey, bool speedRunning)? SnapshotFor(string? turnId)
    {
        lock (_lock)
        {
            if (turnId is null || !_state.IsOpen || _state.TurnId != turnId)
                return null;
            return (_state.ToWire(Now, LoadCaps()), _state.RunningKey, _state.SpeedRunning);
        }
    }

    /// <summary>Whether an advert belongs to playing the level; one between levels doesn't.</summary>
    static bool IsCountedAd(string? adWhen, string? triggerTurnId, string? turnId) =>
        adWhen is null or "" or ZAdWhen.Revive or ZAdWhen.Booster or ZAdWhen.Unknown
        && (string.IsNullOrEmpty(triggerTurnId) || triggerTurnId == turnId);

    void Change(Action<TurnLedgerState> change)
    {
        Interlocked.Increment(ref _version);
        lock (_lock)
            change(_state);
    }

    TurnCaps? LoadCaps()
    {
        if (_capsLoaded)
            return _caps;
        _capsLoaded = true;
        try
        {
            return _caps = pool.GetOrDefault(CAPS_KEY, "").JsonToObj<TurnCaps>();
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
