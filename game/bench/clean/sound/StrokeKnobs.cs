namespace Velmora.Bench;

/// <summary>How one stroke sound answers to the hand. Each pair is blended by the stroke's speed.</summary>
public sealed class StrokeKnobs
{
    public enum Kind
    {
        /// <summary>A bed that swells and rises with the stroke.</summary>
        Flow,

        /// <summary>Grains, paced by the way rubbed. Only the sponge can.</summary>
        Pieces,

        /// <summary>A bed that each contact tops up.</summary>
        Loop,

        /// <summary>A bed of one level and pitch.</summary>
        Steady,
    }

    public readonly string Tool;
    public Kind Mode;
    public float SteadyHold, SteadyRise, SteadyFall, SteadyLevel, SteadyPitch;

    /// <summary>Stage units between two grains, and a grain's seconds.</summary>
    public float StepSlow, StepFast, LenSlow, LenFast;

    public float RiseSlow, RiseFast, PitchSlow, PitchFast, LevelSlow, LevelFast;

    /// <summary>How far the sound dips at a reversal; 1 is silence.</summary>
    public float TurnSlow, TurnFast;

    /// <summary>Seconds at a stroke's beginning and end; 0 is no fade.</summary>
    public float FadeIn, FadeOut;

    public StrokeKnobs(string tool)
    {
        Tool = tool;
        Reset();
    }

    public bool Held => Mode is Kind.Flow or Kind.Steady;

    public void Reset()
    {
        bool soft = Tool is "brush" or "paint";
        Mode = Kind.Flow;
        (SteadyHold, SteadyRise, SteadyFall, SteadyLevel, SteadyPitch) = (0.2f, 0.01f, 0.03f, 0.6f, 1);
        (StepSlow, StepFast, LenSlow, LenFast) = (28, 70, 0.18f, 0.11f);
        (RiseSlow, RiseFast) = (0.07f, 0.02f);
        (PitchSlow, PitchFast) = (0.9f, soft ? 1.04f : 1.15f);
        (LevelSlow, LevelFast) = (0.7f, soft ? 0.9f : 1);
        (TurnSlow, TurnFast) = soft ? (0.55f, 0.25f) : (0.6f, 0.4f);
        (FadeIn, FadeOut) = soft ? (0.12f, 0.25f) : (0, 0);
    }
}
