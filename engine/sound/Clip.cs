using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A sound as float samples, channels interleaved. Any thread may make one.</summary>
public sealed class Clip
{
    public static readonly Clip Silence = new("silence", []);

    readonly float[]? samples;

    /// <summary>In their place: whole steps of the loudest sample's 32,767th part.</summary>
    readonly short[]? steps;
    readonly float step;

    /// <summary>The clip keeps the array, it does not copy it.</summary>
    /// <param name="compact">
    /// For a long piece: it keeps half as many bytes of its own, at the fineness of a compact disc, and no longer the array.
    /// </param>
    public Clip(string name, float[] samples, int channels = 1, int rate = Mixer.Rate, bool compact = false)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(channels);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(rate);
        Name = name;
        Channels = channels;
        Rate = rate;
        Frames = samples.Length / channels;
        if (!compact)
        {
            this.samples = samples;
            return;
        }
        float peak = 1e-9f;
        foreach (float sample in samples)
            peak = MathF.Max(peak, MathF.Abs(sample));
        step = peak / short.MaxValue;
        steps = Array.ConvertAll(samples, sample => (short)MathF.Round(sample / step));
    }

    public string Name { get; }

    /// <summary>May be read and rewritten in place; of a compact clip, a copy.</summary>
    public float[] Samples => samples ?? Array.ConvertAll(steps!, value => value * step);

    /// <summary>Of more than two, the first two are heard.</summary>
    public int Channels { get; }

    /// <summary>Frames a second.</summary>
    public int Rate { get; }

    public int Frames { get; }

    public float Seconds => (float)Frames / Rate;

    /// <summary>One channel between two frames, on a cubic through the four frames around. Beyond its ends a loop wraps.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal float Read(double position, int channel, bool loop)
    {
        int frame = (int)position;
        float t = (float)(position - frame);
        if (t == 0)
            return At(frame, channel, loop);
        if (frame < 1 || frame + 2 >= Frames)
        {
            float before = At(frame - 1, channel, loop);
            return Cubic(before, At(frame, channel, loop), At(frame + 1, channel, loop), At(frame + 2, channel, loop), t);
        }

        int at = frame * Channels + channel;
        return Cubic(Sample(at - Channels), Sample(at), Sample(at + Channels), Sample(at + 2 * Channels), t);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    float Sample(int index) => steps == null ? samples![index] : steps[index] * step;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static float Cubic(float before, float from, float to, float after, float t)
    {
        float bend = 2 * before - 5 * from + 4 * to - after;
        return from + 0.5f * t * (to - before + t * (bend + t * (3 * (from - to) + after - before)));
    }

    float At(int frame, int channel, bool loop)
    {
        if ((uint)frame >= (uint)Frames)
            frame = loop ? (frame + Frames) % Frames : Math.Clamp(frame, 0, Frames - 1);
        return Sample(frame * Channels + channel);
    }
}
