namespace Tarvik.Analytics;

/// <summary>The frames of the last five seconds, with their sum and the longest of them always at hand.</summary>
sealed class PerfWindowState
{
    const float WINDOW_SEC = 5;

    readonly Lock _lock = new();
    readonly Queue<float> _frames = new();

    // Never growing from the front on: a frame that a later one outlasts can't become the longest again.
    readonly List<float> _maxCandidates = [];
    int _longest;

    float _windowSum;
    int _dropsSinceLast;
    int _memWarningsSinceLast;
    FrameGate _gate;

    public void AddFrame(float dt)
    {
        lock (_lock)
        {
            if (!_gate.Passes(dt))
                return;
            if (dt > PerfSampleState.FRAME_DROP_SEC)
                _dropsSinceLast++;
            Append(dt);
            while (_frames.Count > 1 && _windowSum - _frames.Peek() >= WINDOW_SEC)
                ForgetOldest();
        }
    }

    public void AddMemoryWarning()
    {
        lock (_lock)
            _memWarningsSinceLast++;
    }

    public void MarkResumed()
    {
        lock (_lock)
            _gate.MarkResumed();
    }

    /// <summary>The counters start again.</summary>
    public PerfPack TakePack()
    {
        lock (_lock)
        {
            var pack = PeekPack();
            (_dropsSinceLast, _memWarningsSinceLast) = (0, 0);
            return pack;
        }
    }

    public PerfPack PeekPack()
    {
        lock (_lock)
        {
            return new PerfPack(
                _windowSum > 0 ? _frames.Count / _windowSum : null,
                _frames.Count > 0 ? (int)MathF.Round(_maxCandidates[_longest] * 1000) : null,
                _dropsSinceLast, _memWarningsSinceLast);
        }
    }

    void Append(float dt)
    {
        _frames.Enqueue(dt);
        _windowSum += dt;
        while (_maxCandidates.Count > _longest && _maxCandidates[^1] < dt)
            _maxCandidates.RemoveAt(_maxCandidates.Count - 1);
        _maxCandidates.Add(dt);
    }

    void ForgetOldest()
    {
        float oldest = _frames.Dequeue();
        _windowSum -= oldest;
        if (oldest != _maxCandidates[_longest])
            return;
        // The used-up front is cut off now and then, so that the list stays short.
        if (++_longest <= _maxCandidates.Count / 2)
            return;
        _maxCandidates.RemoveRange(0, _longest);
        _longest = 0;
    }
}
