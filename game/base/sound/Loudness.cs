/*
 * Offers plain gain changes, a limiter and a low-pass for sample arrays. The scaling methods and
 * Limit write into the array they are given; LowPassed returns a new one. Limit works out the gain
 * each frame may have, takes the least of the coming window with LeastAhead, smooths it with
 * MeanBehind and lets an envelope follow the result. Nothing is kept between calls.
 */
namespace Velmora.Base;

/// <summary>Measures and changes the level of interleaved samples. Any thread may use it.</summary>
public static class Loudness
{
    const float LimitCeiling = 0.95f, LookAheadSeconds = 0.005f, ReleaseSeconds = 0.08f;

    public static float Peak(ReadOnlySpan<float> samples)
    {
        float peak = 0;
        foreach (float sample in samples)
        {
            if (MathF.Abs(sample) > peak)
                peak = MathF.Abs(sample);
        }
        return peak;
    }

    /// <summary>
    /// Gives 0 for an empty span, as the divisor is at least 1.
    /// </summary>
    public static double MeanSquare(ReadOnlySpan<float> samples)
    {
        double sum = 0;
        foreach (float sample in samples)
            sum += sample * sample;
        return sum / Math.Max(samples.Length, 1);
    }

    public static float Rms(ReadOnlySpan<float> samples) => (float)Math.Sqrt(MeanSquare(samples));

    public static float[] Scale(float[] samples, float gain)
    {
        for (int i = 0; i < samples.Length; i++)
            samples[i] *= gain;
        return samples;
    }

    /// <summary>By the gain, or by less where the peak would pass the ceiling.</summary>
    public static float[] ScaleUnder(float[] samples, float gain, float ceiling) =>
        Scale(samples, MathF.Min(gain, ceiling / MathF.Max(Peak(samples), 1e-6f)));

    /// <summary>
    /// The floor on the measured peak bounds the gain, so near silence is not blown up without end.
    /// </summary>
    public static float[] ToPeak(float[] samples, float peak) => Scale(samples, peak / MathF.Max(Peak(samples), 0.0001f));

    public static float[] ToRms(float[] samples, float rms) => ScaleUnder(samples, rms / MathF.Max(Rms(samples), 1e-5f), LimitCeiling);

    public static void ToFullScale(float[] samples)
    {
        float peak = Peak(samples);
        // Leaves near silence alone, and also samples whose peak is already within 0.0001 of 1.
        if (peak >= 1e-5f && MathF.Abs(peak - 1) >= 1e-4f)
            Scale(samples, 1 / peak);
    }

    /// <summary>Applies the gain under a limiter that looks ahead. It goes round the clip's end, so a loop stays seamless.</summary>
    public static void Limit(float[] d, int ch, float gain, int rate)
    {
        (ch, rate) = (Math.Max(ch, 1), Math.Max(rate, 1));
        int frames = d.Length / ch;
        if (frames == 0)
            return;
        if (Peak(d) * gain <= LimitCeiling)
        {
            Scale(d, gain);
            return;
        }

        int window = Math.Clamp(Maths.RoundEven(rate * LookAheadSeconds), 1, frames);
        float[] wanted = new float[frames];
        for (int i = 0; i < frames; i++)
            wanted[i] = LimitCeiling / MathF.Max(Peak(d.AsSpan(i * ch, ch)) * gain, LimitCeiling);
        // Each minimum averaged for a frame comes from a window that holds this frame, so the mean
        // can't exceed what the frame wants. With a window of 2, wanted 1, 0.5, 1, 1 becomes 0.5,
        // 0.5, 1, 1 and then 0.75, 0.5, 0.75, 1: the gain is down in time for the peak.
        float[] allowed = MeanBehind(LeastAhead(wanted, window), window);

        // The first round only settles the envelope, so that the start goes on from the end.
        double recovery = 1 - Math.Exp(-1 / (rate * ReleaseSeconds)), envelope = 1;
        for (int round = 0; round < 2; round++)
        {
            for (int i = 0; i < frames; i++)
            {
                // Drops at once but recovers gradually, and so never rises above the allowed gain.
                envelope = allowed[i] < envelope ? allowed[i] : envelope + recovery * (allowed[i] - envelope);
                for (int c = 0; round == 1 && c < ch; c++)
                    d[i * ch + c] *= (float)envelope * gain;
            }
        }
    }

    /// <summary>A copy that has passed a one-pole low-pass twice.</summary>
    public static float[] LowPassed(float[] d, int ch, int rate, float fc)
    {
        float[] copy = [.. d];
        for (int channel = 0; channel < ch; channel++)
        {
            // Each channel has filters of its own, since their state must not mix.
            Low first = new(fc, rate), second = new(fc, rate);
            for (int i = channel; i < copy.Length; i += ch)
                copy[i] = second.Run(first.Run(copy[i]));
        }
        return copy;
    }

    /// <summary>
    /// Least value of each frame and the window - 1 after it, going round the end. The queue holds
    /// candidates in rising order, so its head is the minimum. The window must not be longer than
    /// the array.
    /// </summary>
    static float[] LeastAhead(float[] values, int window)
    {
        int count = values.Length, head = 0, end = 0;
        float[] least = new float[count];
        var rising = new (int At, float Value)[count + window];
        for (int at = 0; at < count + window - 1; at++)
        {
            float value = values[at < count ? at : at - count];
            while (end > head && rising[end - 1].Value >= value)
                end--;
            rising[end++] = (at, value);
            if (rising[head].At <= at - window)
                head++;
            if (at >= window - 1)
                least[at - window + 1] = rising[head].Value;
        }
        return least;
    }

    static float[] MeanBehind(float[] values, int window)
    {
        float[] means = new float[values.Length];
        // Starts as the sum of the last window, as if the clip had just gone round; each step then
        // adds one value and drops the oldest.
        double sum = 0;
        foreach (float value in values.AsSpan(values.Length - window))
            sum += value;
        for (int i = 0; i < values.Length; i++)
        {
            sum += (double)values[i] - values[i < window ? i - window + values.Length : i - window];
            means[i] = (float)(sum / window);
        }
        return means;
    }
}
