using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A sound as float samples, channels interleaved. Any thread may make one.</summary>
public sealed class Clip
{
    public static readonly Clip Silence = new("silence", []);

    /// <summary>The clip keeps the array, it does not copy it.</summary>
    public Clip(string name, float[] samples, int channels = 1, int rate = Mixer.Rate)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(channels);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(rate);
        Name = name;
        Samples = samples;
        Channels = channels;
        Rate = rate;
        Frames = samples.Length / channels;
    }

    public string Name { get; }

    /// <summary>May be read and rewritten in place.</summary>
    public float[] Samples { get; }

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
        return Cubic(Samples[at - Channels], Samples[at], Samples[at + Channels], Samples[at + 2 * Channels], t);
    }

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
        return Samples[frame * Channels + channel];
    }
}
