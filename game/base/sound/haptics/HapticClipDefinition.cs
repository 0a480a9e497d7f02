namespace Velmora.Base;

/// <summary>How one code feels. The curves run over one repetition.</summary>
public sealed class HapticClipDefinition
{
    public HapticCode code;
    public string displayName = "", note = "";
    public HapticCurve? intensityCurve = HapticCurve.Constant(0.5f), frequencyCurve = HapticCurve.Constant(0.5f);
    public float durationSec = 0.08f;
    public int repeatCount = 1;
    public float repeatGapMs = 80;
    public HapticPriority priority;

    /// <summary>The step in which an emphasis looks for its curve's peak.</summary>
    public float sampleStepMs = 40;

    public HapticPlaybackMode playbackMode;
}
