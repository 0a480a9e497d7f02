namespace Engine;

/// <summary>The last few milliseconds of a voice that was cut: its wave goes on and fades, where breaking off would click.</summary>
struct Tail(Clip clip, double position, double step, bool loop, Vector2 levels)
{
    int framesLeft = Mixer.RampFrames;

    /// <summary>False once it is over.</summary>
    public bool AddTo(Span<float> stereo)
    {
        for (int i = 0; i < stereo.Length && framesLeft > 0; i += 2)
        {
            if (loop)
                position %= clip.Frames;
            else if (position >= clip.Frames)
                return false;
            float fade = (float)framesLeft-- / Mixer.RampFrames;
            float left = clip.Read(position, 0, loop);
            float right = clip.Channels > 1 ? clip.Read(position, 1, loop) : left;
            stereo[i] += left * levels.X * fade;
            stereo[i + 1] += right * levels.Y * fade;
            position += step;
        }
        return framesLeft > 0;
    }
}
