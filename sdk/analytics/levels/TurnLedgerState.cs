/*
 * Splits the time of one turn segment into kinds that don't overlap (background, advert, popup,
 * busy, ready) and counts actions and taps beside them. Each setter first calls Accrue, which
 * books the time since the last call to the state that held until now, and only then changes its
 * flag; the other order would book past time under the new state. Begin makes a fresh ledger, and
 * ToWire books up to the given moment and returns the figures in seconds. Without a turn id the
 * ledger stays closed and counts nothing.
 */
namespace Tarvik.Analytics;

/// <summary>One segment of a turn, its time split into what it was spent on. Times are milliseconds of the monotonic clock.</summary>
sealed class TurnLedgerState
{
    /// <summary>
    /// A wait counts only when it is longer than the limit, and then with its full length. One of
    /// 45 s adds 45 s to the 10 and 30 sums and nothing to the 120 sum; one of exactly 10,000 ms
    /// adds nothing.
    /// </summary>
    const long GAP10_MS = 10_000;
    const long GAP30_MS = 30_000;
    const long GAP120_MS = 120_000;

    int _segmentNo;
    long _last;
    bool _background;
    bool _adCounted;
    bool _adExcluded;
    PopupKind? _popup;
    bool _busy;
    bool _speed;

    long _bg;
    long _ad;
    long _popupOffer;
    long _popupTutorial;
    long _popupOther;
    long _busyMs;
    long _ready;
    /// <summary>
    /// Overlaps busy and ready time, so it must stay out of Counted.
    /// </summary>
    long _speedOn;

    // How long the player let the ready game wait between two actions: the sums of the long waits.
    long _gap10;
    long _gap30;
    long _gap120;
    /// <summary>
    /// Grows with ready time alone: busy, popup, advert and background time pause the wait without
    /// ending it. Action sets it back to zero.
    /// </summary>
    long _readySinceLastAction;

    /// <summary>
    /// Ready time spent before the segment's first action; while null, its key is left out of the
    /// record.
    /// </summary>
    long? _firstActionReady;
    long _countedAtLastAction;
    int _actions;
    int _tapsWhileBusy;
    int _ineffectiveTaps;
    int _offersShown;

    public bool IsOpen { get; private init; }
    public string? TurnId { get; private init; }

    /// <summary>The wire key of what time is spent on now; null for an advert that isn't the turn's.</summary>
    public string? RunningKey => !IsOpen ? null
        : _background ? "t_background_sec"
        : _adExcluded ? null
        : _adCounted ? "t_ad_sec"
        : _popup is { } kind ? $"t_popup_{WireText.Of(kind)}_sec"
        : _busy ? "t_busy_sec" : "t_ready_sec";

    /// <summary>
    /// The pattern covers both keys, so this means speed is on and play is busy or ready. Under a
    /// popup or advert it is false, just as Accrue then adds no speed time.
    /// </summary>
    public bool SpeedRunning => _speed && RunningKey is "t_busy_sec" or "t_ready_sec";

    long Counted => _bg + _ad + _popupOffer + _popupTutorial + _popupOther + _busyMs + _ready;

    public static TurnLedgerState Begin(string? turnId, int segmentNo, long now) =>
        new() { TurnId = turnId, IsOpen = !string.IsNullOrEmpty(turnId), _segmentNo = Math.Max(1, segmentNo), _last = now };

    /// <summary>
    /// The branches must keep the order of RunningKey, or the key told and the sum that grows would
    /// differ. _last moves before any return, so the time of an excluded advert is dropped and not
    /// booked to the state after it.
    /// </summary>
    public void Accrue(long now)
    {
        long elapsed = now - _last;
        _last = now;
        if (!IsOpen || elapsed < 1)
            return;
        if (_background)
            _bg += elapsed;
        else if (_adExcluded)
            return;
        else if (_adCounted)
            _ad += elapsed;
        else if (_popup is { } kind)
            AddPopup(kind, elapsed);
        else
            AddPlay(elapsed);
    }

    public void SetBackground(long now, bool background)
    {
        Accrue(now);
        _background = background;
    }

    /// <summary>Time in which the process was frozen.</summary>
    public void AddFrozen(long milliseconds) => _bg += IsOpen ? Math.Max(0, milliseconds) : 0;

    public void SetAd(long now, bool counted, bool excluded)
    {
        Accrue(now);
        (_adCounted, _adExcluded) = (counted, excluded);
    }

    public void SetPopup(long now, PopupKind? kind)
    {
        Accrue(now);
        _popup = kind;
    }

    public void SetBusy(long now, bool busy)
    {
        Accrue(now);
        _busy = busy;
    }

    public void SetSpeed(long now, bool on)
    {
        Accrue(now);
        _speed = on;
    }

    /// <summary>
    /// Accrue completes the wait that ends here. The sums are taken before the wait is zeroed, or
    /// it would be lost.
    /// </summary>
    public void Action(long now)
    {
        Accrue(now);
        if (!IsOpen)
            return;
        _actions++;
        _firstActionReady ??= _ready;
        (_gap10, _gap30, _gap120) = GapsWithOpenOne();
        _readySinceLastAction = 0;
        _countedAtLastAction = Counted;
    }

    public void IneffectiveTap(long now)
    {
        Accrue(now);
        if (!IsOpen)
            return;
        // With a popup open a tap is ineffective even if _busy is set, since RunningKey puts the
        // popup first. The tap is no action, so the wait goes on.
        if (RunningKey == "t_busy_sec")
            _tapsWhileBusy++;
        else
            _ineffectiveTaps++;
    }

    public void OfferShown() => _offersShown += IsOpen ? 1 : 0;

    /// <summary>The figures under their wire names. Those of a measure go only when the game feeds it.</summary>
    public FieldMap ToWire(long now, TurnCaps? caps)
    {
        Accrue(now);
        var pairs = new FieldMap
        {
            ["turn_segment_no"] = _segmentNo,
            ["t_total_sec"] = Sec(Counted),
            ["t_background_sec"] = Sec(_bg),
            ["t_ad_sec"] = Sec(_ad),
            ["t_ready_sec"] = Sec(_ready),
        };
        if (caps is null)
            return pairs;

        pairs.Put("cap_busy", caps.busy).Put("cap_actions", caps.actions).Put("cap_ineffective_tap", caps.ineffectiveTap)
            .Put("cap_speed", caps.speed).Put("cap_screen", caps.screen);
        // Busy time is part of t_total_sec even when this key is left out.
        if (caps.busy)
            pairs["t_busy_sec"] = Sec(_busyMs);
        if (caps.screen)
        {
            pairs.Put("t_popup_offer_sec", Sec(_popupOffer)).Put("t_popup_tutorial_sec", Sec(_popupTutorial))
                .Put("t_popup_other_sec", Sec(_popupOther)).Put("n_offer_shown", _offersShown);
        }
        if (caps.actions)
            PutActions(pairs);
        if (caps.ineffectiveTap)
            pairs.Put("n_taps_while_busy", _tapsWhileBusy).Put("n_ineffective_taps", _ineffectiveTaps);
        if (caps.speed)
            pairs["t_speed_on_sec"] = Sec(_speedOn);
        return pairs;
    }

    /// <summary>
    /// Rounds to hundredths, halves to the even one: 125 ms gives 0.12. Parts are rounded singly
    /// and may not add up to the total: 4 ms and 4 ms give 0 and 0, their sum 0.01.
    /// </summary>
    static double Sec(long milliseconds) => Math.Round(milliseconds / 1000.0 * 100) / 100;

    void PutActions(FieldMap pairs)
    {
        // The open wait is added to what is sent but not stored, so a later call doesn't count it
        // twice.
        var (gap10, gap30, gap120) = GapsWithOpenOne();
        pairs.Put("n_actions", _actions)
            .Put("t_ready_gap10_sec", Sec(gap10)).Put("t_ready_gap30_sec", Sec(gap30)).Put("t_ready_gap120_sec", Sec(gap120));
        if (_firstActionReady is { } first)
            pairs["first_action_sec"] = Sec(first);
        // Runs over all counted time, adverts and background included, unlike the gaps.
        if (_actions > 0)
            pairs["sec_since_last_action"] = Sec(Counted - _countedAtLastAction);
    }

    (long, long, long) GapsWithOpenOne()
    {
        long gap = _readySinceLastAction;
        return (_gap10 + (gap > GAP10_MS ? gap : 0), _gap30 + (gap > GAP30_MS ? gap : 0), _gap120 + (gap > GAP120_MS ? gap : 0));
    }

    void AddPopup(PopupKind kind, long elapsed)
    {
        if (kind == PopupKind.Offer)
            _popupOffer += elapsed;
        else if (kind == PopupKind.Tutorial)
            _popupTutorial += elapsed;
        else
            _popupOther += elapsed;
    }

    void AddPlay(long elapsed)
    {
        if (_busy)
        {
            _busyMs += elapsed;
        }
        else
        {
            _ready += elapsed;
            _readySinceLastAction += elapsed;
        }
        if (_speed)
            _speedOn += elapsed;
    }
}
