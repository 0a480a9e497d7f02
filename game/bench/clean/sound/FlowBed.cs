/*
 * Turns repeated requests from a rubbing tool into one looping sound with a smoothed level.
 * StrokeFlow only records the latest request and looks for reversals; TickFlow then works out
 * level and pitch, passes them to GameAudio and mirrors them in Strokes. No call marks a stroke's
 * end: once requests lapse, TickFlow lets the sound die away and calls Stop. Ticks must therefore
 * go on after the last request, or Stop must be called directly.
 */
namespace Velmora.Bench;

/// <summary>The looping sound of a stroke: it follows the hand's speed, and catches its breath at every reversal.</summary>
public sealed class FlowBed(Level level) : CleaningTopic(level)
{
    /// <summary>Below this level a bed is stopped.</summary>
    public const float Silent = 0.003f;

    const float FLOW_ASK = 0.1f, FLOW_FALL = 0.13f, TURN_HOLD = 0.04f, TURN_FALL = 0.03f;
    const float ShortestRise = 0.005f;

    static readonly string[] PaintLayers = ["paint_wet", "paint_roll"];

    string? flowTool, flowBed;
    float flowAskAt = -99, flowTurnAt = -99;
    float flowK, flowSweep, flowCur, flowGate;
    Vector2 flowTip, flowDir;
    bool flowOn;

    /// <summary>Keeps the bed going for a moment more.</summary>
    /// <param name="tool">Names the knobs.</param>
    /// <param name="sweep">The stroke's speed, 0 to 1.</param>
    public void StrokeFlow(string tool, string bed, float k, float sweep, Vector2 tip)
    {
        // Must come before flowBed is overwritten, since Stop silences the bed named there. It
        // also resets flowAskAt, so the new bed starts with no direction and its first step can't
        // count as a reversal.
        if (bed != flowBed)
            Stop();
        if (Now - flowAskAt > ToolFeel.Pause)
        {
            (flowTip, flowDir) = (tip, Vector2.Zero);
        }
        else if (Vector2.Distance(tip, flowTip) >= ToolFeel.FEEL_STEP)
        {
            var way = (tip - flowTip).Normalised;
            if (ToolFeel.Turn(flowDir, way) > ToolFeel.Reversal)
                flowTurnAt = Now;
            (flowTip, flowDir) = (tip, way);
        }
        (flowTool, flowBed, flowK, flowSweep, flowAskAt) = (tool, bed, k, sweep, Now);
    }

    public void TickFlow(float dt)
    {
        if (Strokes.Of(flowTool) is not { } knobs)
        {
            Stop();
            return;
        }
        bool steady = knobs.Mode == StrokeKnobs.Kind.Steady;
        bool asked = knobs.Held && Now - flowAskAt < (steady ? knobs.SteadyHold : FLOW_ASK);
        if (!asked && !flowOn)
            return;

        // The floor keeps Approach from dividing by zero when a knob is 0.
        float rise = MathF.Max(ShortestRise, steady ? knobs.SteadyRise : Maths.Lerp(knobs.RiseSlow, knobs.RiseFast, flowSweep));
        if (steady)
            Steady(knobs, asked, rise, dt);
        else
            Flow(knobs, asked, rise, dt);
        float loudness = flowCur * Maths.Smooth(flowGate);
        float pitch = steady ? knobs.SteadyPitch : Maths.Lerp(knobs.PitchSlow, knobs.PitchFast, flowSweep);
        Strokes.Speed = flowTool == "paint" ? level.Styling.paintSwishSpeed : Cleaning.Feel.sweepSpeed;
        (Strokes.Tool, Strokes.Sweep, Strokes.Pitch, Strokes.Rise, Strokes.K) = (flowTool, flowSweep, pitch, rise, loudness);
        if (!asked && loudness < Silent)
        {
            Stop();
            return;
        }
        flowOn = true;
        // flowBed is set here, because StrokeFlow stores it together with the tool that passed the
        // check above.
        GameAudio.Bed(flowBed!, loudness, pitch, GameAudio.HeldStroke(flowBed!));
        FlowLayer(loudness, pitch);
    }

    public void Stop()
    {
        // Comes before the early return, so a request that no tick has played yet is dropped too.
        flowAskAt = -99;
        if (!flowOn)
            return;
        GameAudio.Bed(flowBed!, 0, 1, false);
        FlowLayer(0, 1);
        (flowOn, flowCur, flowGate, Strokes.K) = (false, 0, 0, 0);
    }

    void Steady(StrokeKnobs knobs, bool asked, float rise, float dt)
    {
        Approach(asked ? knobs.SteadyLevel : 0, rise, MathF.Max(ShortestRise, knobs.SteadyFall), dt);
        flowGate = 1;
    }

    void Flow(StrokeKnobs knobs, bool asked, float rise, float dt)
    {
        bool turning = Now - flowTurnAt < TURN_HOLD;
        float target = asked ? Maths.Lerp(knobs.LevelSlow, knobs.LevelFast, flowSweep) * flowK : 0;
        // With TurnFast at 0.4, a full-speed reversal cuts the target to 0.6 of itself until
        // TURN_HOLD has passed.
        if (turning)
            target *= 1 - Maths.Clamp01(Maths.Lerp(knobs.TurnSlow, knobs.TurnFast, flowSweep));

        // Where there is a fade, it alone brings the sound in and takes it out.
        float fade = asked ? knobs.FadeIn : knobs.FadeOut;
        // Level and gate are multiplied in TickFlow, so moving both would fade the sound twice.
        if (fade > 0 && !asked)
            target = flowCur;
        else if (fade > 0 && flowGate <= 0 && flowCur < Silent)
            flowCur = target;
        Approach(target, rise, turning ? TURN_FALL : FLOW_FALL, dt);
        // A FadeOut of 0.25 closes a full gate in a quarter of a second; a new request midway
        // reopens it from where it stands.
        flowGate = fade > 0 ? Maths.Clamp01(flowGate + (asked ? dt : -dt) / fade) : 1;
    }

    /// <summary>
    /// A shorter time gives a higher rate: 0.02 gives 150, 0.13 about 23.
    /// </summary>
    void Approach(float target, float rise, float fall, float dt) =>
        flowCur += (target - flowCur) * Closing(3 / (flowCur < target ? rise : fall), dt);

    void FlowLayer(float k, float pitch)
    {
        if (flowBed != "paint_bed")
            return;
        foreach (string layer in PaintLayers)
        {
            if (GameAudio.Has(layer))
                GameAudio.Bed(layer, k, pitch, false);
        }
    }
}
