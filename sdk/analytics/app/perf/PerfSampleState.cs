/*
 * Keeps running totals of frames under one lock, so that one thread may add while another takes
 * the summary. A frame must first pass the gate, so the one after a resume and those over two
 * seconds count nowhere. TakeAndReset reads and clears the totals in one step, which puts each
 * counted frame into exactly one summary.
 */
namespace Tarvik.Analytics;

/// <summary>Sums up frames until somebody takes the summary.</summary>
sealed class PerfSampleState
{
    /// <summary>A longer frame counts as dropped.</summary>
    internal const float FRAME_DROP_SEC = 0.1f;

    readonly Lock _lock = new();
    int _frames;
    float _elapsedSec;
    int _frameDropCount;
    int _memoryWarningCount;
    float _worstFrameSec;
    /// <summary>
    /// A mutable struct: were the field readonly, MarkResumed would change only a copy.
    /// </summary>
    FrameGate _gate;

    public void AddFrame(float dt)
    {
        lock (_lock)
        {
            if (!_gate.Passes(dt))
                return;
            _frames++;
            _elapsedSec += dt;
            _worstFrameSec = Math.Max(_worstFrameSec, dt);
            if (dt > FRAME_DROP_SEC)
                _frameDropCount++;
        }
    }

    public void AddMemoryWarning()
    {
        lock (_lock)
            _memoryWarningCount++;
    }

    public void MarkResumed()
    {
        lock (_lock)
            _gate.MarkResumed();
    }

    public PerfSummary TakeAndReset()
    {
        lock (_lock)
        {
            // 300 frames in 5 seconds give 60, and a worst frame of 0.0334 seconds gives 33 ms.
            // Without frames the division would be 0 by 0, so only warnings are told, if there
            // were any.
            var summary = _frames > 0
                ? new PerfSummary(_frames / _elapsedSec, _frameDropCount, _memoryWarningCount, (int)MathF.Round(_worstFrameSec * 1000))
                : new PerfSummary(null, null, _memoryWarningCount > 0 ? _memoryWarningCount : null, null);
            (_frames, _elapsedSec, _frameDropCount, _memoryWarningCount, _worstFrameSec) = (0, 0, 0, 0, 0);
            return summary;
        }
    }
}
