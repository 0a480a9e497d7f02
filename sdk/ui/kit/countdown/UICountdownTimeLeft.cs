using System.Collections;
using Tarvik.Services;
using Tarvik.Services.Network;

namespace Tarvik.UI;

/// <summary>Another clock or another text for a countdown.</summary>
public class UICountdownBehaviour : ITemplateSettings
{
    public UICountdownTimeLeft? owner;

    public void SetOwner(UICountdownTimeLeft countdown) => owner = countdown;

    public virtual void OnEnable()
    {
    }

    public virtual void OnDisable()
    {
    }

    /// <summary>The end is given in the same kind of time.</summary>
    public virtual DateTime Now() => Services.TimeUtils.Now;

    public virtual string? GetTimeText(TimeSpan time) => owner?.DefaultTimeText(time);
}

/// <summary>Shows the time left until an end, and calls an action once when it is up.</summary>
public sealed class UICountdownTimeLeft : Component
{
    /// <summary>Unless it is set, the first active one below.</summary>
    public Label? _timeLeftText;

    /// <summary>In scaled seconds.</summary>
    public float _updateFrequency = 1;

    /// <summary>Counts on while it is out of sight.</summary>
    public bool _keepRunOnDisable;

    public UICountdownBehaviour? _behaviour;

    DateTime _endTime = DateTime.MinValue;
    string _finishedText = "00:00:00";
    Routine? updating;

    public Action? OnTimeOut { get; set; }

    public UICountdownBehaviour? Behaviour
    {
        get
        {
            _behaviour?.SetOwner(this);
            return _behaviour;
        }
    }

    DateTime Now => Behaviour?.Now() ?? Services.TimeUtils.UTCNow;

    /// <summary>In universal time, unless its behaviour has a clock of its own.</summary>
    public void SetEndTime(DateTime endTime, Action? onTimeOut = null, bool keepRunOnDisable = false)
    {
        (_endTime, OnTimeOut, _keepRunOnDisable) = (endTime, onTimeOut, keepRunOnDisable);
        UpdateTimeLeft();
        StartUpdate();
    }

    public void SetFinishedText(string text) => _finishedText = text;

    public string DefaultTimeText(TimeSpan time)
    {
        if (time <= TimeSpan.Zero)
            return _finishedText;
        return time.Days >= 1 ? $"{time.Days}d {time.Hours}h" : $"{time.Hours:D2}:{time.Minutes:D2}:{time.Seconds:D2}";
    }

    public string GetTimeText(TimeSpan time) => Behaviour?.GetTimeText(time) ?? DefaultTimeText(time);

    /// <summary>On the host that all share: its own node may be inactive.</summary>
    public void StartUpdate()
    {
        if (updating is not { Done: false })
            updating = CoroutineRunner.Instance.StartRoutine(UpdateRegularly());
    }

    public void StopUpdate()
    {
        updating?.Stop();
        updating = null;
    }

    protected override void OnEnabled()
    {
        StartUpdate();
        Behaviour?.OnEnable();
    }

    protected override void OnDisabled()
    {
        if (!_keepRunOnDisable)
            StopUpdate();
        Behaviour?.OnDisable();
    }

    protected override void OnDestroyed() => StopUpdate();

    protected override void OnCopied() => (updating, OnTimeOut) = (null, null);

    IEnumerator UpdateRegularly()
    {
        do
        {
            UpdateTimeLeft();
            yield return Wait.Seconds(_updateFrequency);
        }
        while (OnTimeOut != null || _endTime >= Now);
        updating = null;
    }

    void UpdateTimeLeft()
    {
        var now = Now;
        var left = _endTime > now ? _endTime - now : TimeSpan.Zero;
        if (Active && (_timeLeftText.IfAlive() ?? Node.GetUnder<Label>()) is { } text)
            text.Text = GetTimeText(left);
        if (left > TimeSpan.Zero)
            return;
        // The action may start the next count.
        var timeOut = OnTimeOut;
        OnTimeOut = null;
        StopUpdate();
        timeOut?.Invoke();
    }
}
