/*
 * Works out which screen is visible and cuts a new segment whenever that changes. Enter, Exit and
 * SetAdOverlay alter the base, the popup stack or the advert flag and then call Follow, which
 * closes the running segment if CurrentScreen is no longer the same. Closed segments wait until
 * DrainClosed takes them. There is no lock around the stack and the list, so the caller must hold
 * one.
 */
namespace Tarvik.Analytics;

/// <summary>The screen that the player sees: a base, the popups over it, or an advert over all. Each stretch on one is a segment.</summary>
sealed class SurfaceState
{
    const string POPUP_PREFIX = "popup:";
    const string AD = "ad";

    readonly Stack<(string name, PopupKind kind)> _popups = new();
    readonly PerfSampleState _segment = new();
    List<SurfaceSegment> _closed = [];
    string? _base;
    bool _adOverlay;
    string? _segmentScreen;
    int? _thermal;
    int? _segThermalMax;
    bool? _lowPower;
    bool? _segLowPower;

    public string? CurrentScreen => _adOverlay ? AD : _popups.TryPeek(out var top) ? top.name : _base;
    public PopupKind? CurrentPopupKind => !_adOverlay && _popups.TryPeek(out var top) ? top.kind : null;

    public void AddFrame(float dt) => _segment.AddFrame(dt);

    public void AddMemoryWarning() => _segment.AddMemoryWarning();

    public void Enter(string name, PopupKind? kind)
    {
        // "popup:x" goes on top of the stack, with its kind worked out from "x" if none is given.
        // Any other name is a new base and drops all popups.
        if (name.StartsWith(POPUP_PREFIX, StringComparison.Ordinal))
        {
            _popups.Push((name, kind ?? KindOf(name[POPUP_PREFIX.Length..])));
        }
        else
        {
            _popups.Clear();
            _base = name;
        }
        Follow();
    }

    public void Exit()
    {
        // The top popup goes first; only when none is open is the base itself left, and then there
        // is no current screen.
        if (!_popups.TryPop(out _))
            _base = null;
        Follow();
    }

    public void SetAdOverlay(bool showing)
    {
        _adOverlay = showing;
        Follow();
    }

    public void MarkResumed()
    {
        // A resume also ends an advert, which closes the advert's segment and returns to the
        // screen below.
        SetAdOverlay(false);
        _segment.MarkResumed();
    }

    /// <summary>While an advert lies on top, the stop is the advert's.</summary>
    public void CloseForBackground()
    {
        if (!_adOverlay)
            CloseSegment();
    }

    public List<SurfaceSegment> DrainClosed()
    {
        var closed = _closed;
        // A list with segments is handed over and replaced, so later ones don't land in it.
        if (closed.Count > 0)
            _closed = [];
        return closed;
    }

    public void NoteDevice(int? thermal, bool? lowPower)
    {
        (_thermal, _lowPower) = (thermal, lowPower);
        // Keeps the segment's highest reading: 1, 3, 2 gives 3. Low power likewise stays true once
        // it was seen.
        if (thermal is not null)
            _segThermalMax = Math.Max(_segThermalMax ?? 0, thermal.Value);
        if (lowPower is not null)
            _segLowPower = _segLowPower == true || lowPower.Value;
    }

    static PopupKind KindOf(string popup) =>
        popup is ZUiSurface.ReviveOffer or ZUiSurface.BoosterOffer ? PopupKind.Offer : PopupKind.Other;

    void Follow()
    {
        if (CurrentScreen == _segmentScreen)
            return;
        CloseSegment();
        _segmentScreen = CurrentScreen;
    }

    /// <summary>
    /// Time before any screen has a name is taken from the totals but yields no segment. The next
    /// segment starts with the latest device readings, so it has them even if no new one arrives.
    /// </summary>
    void CloseSegment()
    {
        var summary = _segment.TakeAndReset();
        if (_segmentScreen is not null)
            _closed.Add(new SurfaceSegment(_segmentScreen, summary, _segThermalMax, _segLowPower));
        (_segThermalMax, _segLowPower) = (_thermal, _lowPower);
    }
}
