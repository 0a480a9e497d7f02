namespace Engine;

/// <summary>Rewrites a block of sound in place, left and right interleaved. It runs on the sound thread and touches no voice.</summary>
public delegate void SoundFilter(Span<float> stereo);

/// <summary>Plays one clip at a time. Everything about it may be changed while it plays, and it may be played again.</summary>
public sealed class Voice
{
    /// <summary>+30 dB.</summary>
    public const float MostGain = 31.6228f;

    const float MostPitch = 16;

    Clip? clip;
    double position;
    long startsAt;
    bool sounding;
    int framesToRise;
    Vector2 lastLevels;
    Limiter limiter;
    volatile State state;

    enum State { Stopped, Playing, Paused }

    /// <summary>Swapping it keeps the position.</summary>
    public Clip? Clip
    {
        get => clip;
        set
        {
            lock (Mixer.Gate)
            {
                if (value != clip)
                    Cut();
                clip = value;
            }
        }
    }

    /// <summary>0 to 1. A change glides over one block, so it may be set every frame without a crackle.</summary>
    public float Volume { get; set => field = Within(value, 0, 1); } = 1;

    /// <summary>1 to <see cref="MostGain"/>: loudness beyond full volume, under a limiter.</summary>
    public float Gain { get; set => field = Within(value, 1, MostGain); } = 1;

    /// <summary>Factor on speed and so on pitch.</summary>
    public float Pitch { get; set => field = Within(value, 0, MostPitch); } = 1;

    /// <summary>-1 is left only, 1 right only.</summary>
    public float Pan { get; set => field = float.IsNaN(value) ? 0 : Math.Clamp(value, -1, 1); }

    public bool Loop { get; set; }

    /// <summary>Gets this voice's sound after volume and pan, before the gain.</summary>
    public SoundFilter? Filter { get; set; }

    /// <summary>Also true while it waits for its starting time or the whole mixer is paused.</summary>
    public bool IsPlaying => state == State.Playing;

    /// <summary>In frames of the clip. Set on a stopped voice, it says where the next start is.</summary>
    public int Position
    {
        get => (int)Volatile.Read(ref position);
        set
        {
            lock (Mixer.Gate)
            {
                Cut();
                position = Math.Max(value, 0);
            }
        }
    }

    /// <summary>Starts now; a voice that is under way starts over.</summary>
    public void Play() => PlayAt(0);

    /// <summary>Starts on the very sample at which <see cref="Mixer.Time"/> reaches the given seconds.</summary>
    public void PlayAt(double time)
    {
        Mixer.Wake();
        lock (Mixer.Gate)
        {
            Stop(rewind: state != State.Stopped);
            if (clip == null)
                return;
            startsAt = (long)Math.Round(time * Mixer.Rate);
            limiter = default;
            Enter();
        }
    }

    public void Stop() => Stop(rewind: true);

    public void Pause()
    {
        lock (Mixer.Gate)
        {
            if (state != State.Playing)
                return;
            Cut();
            Mixer.Remove(this);
            state = State.Paused;
        }
    }

    public void Resume()
    {
        lock (Mixer.Gate)
        {
            if (state == State.Paused)
                Enter();
        }
    }

    /// <summary>Fills a block that begins at the mixer's frame <paramref name="now"/>; false when there is nothing to add.</summary>
    internal bool Render(Span<float> stereo, long now, bool heard)
    {
        long wait = Math.Max(startsAt - now, 0);
        if (wait >= stereo.Length / 2)
            return false;

        if (Filter == null && (!heard || (Volume == 0 && lastLevels == Vector2.Zero)))
        {
            Skip(stereo.Length / 2 - (int)wait);
            return false;
        }

        stereo.Clear();
        bool goesOn = clip is { Frames: > 0 } && Resample(clip, stereo[((int)wait * 2)..]);
        if (Filter is { } filter && !Mixer.TryFilter(filter, stereo))
            Filter = null;
        limiter.Amplify(stereo, Gain);
        if (!goesOn)
            End();
        return true;
    }

    double StepIn(Clip source) => (double)Pitch * source.Rate / Mixer.Rate;

    void Skip(int frames)
    {
        (sounding, lastLevels) = (true, Vector2.Zero);
        if (clip is not { Frames: > 0 })
        {
            End();
            return;
        }
        position += StepIn(clip) * frames;
        if (Loop)
            position %= clip.Frames;
        else if (position >= clip.Frames)
            End();
    }

    /// <summary>The wave is about to break off: the mixer lets it die away, and what follows rises from silence.</summary>
    void Cut()
    {
        if (sounding && lastLevels != Vector2.Zero && Filter == null && clip is { Frames: > 0 })
            Mixer.LetDie(new Tail(clip, position, StepIn(clip), Loop, lastLevels * limiter.Passed(Gain)));
        sounding = false;
    }

    void End()
    {
        sounding = false;
        Stop();
    }

    bool Resample(Clip source, Span<float> stereo)
    {
        bool loop = Loop;
        double step = StepIn(source);
        var goal = Volume * new Vector2(MathF.Min(1 - Pan, 1), MathF.Min(1 + Pan, 1));
        var levels = sounding ? lastLevels : goal;
        var glide = (goal - levels) / (stereo.Length / 2);
        // A clip played once from its first frame has an attack of its own.
        if (!sounding)
            framesToRise = loop || position > 0 ? Mixer.RampFrames : 0;
        lastLevels = goal;
        sounding = true;

        for (int i = 0; i < stereo.Length; i += 2)
        {
            if (position >= source.Frames)
            {
                if (!loop)
                    return false;
                position %= source.Frames;
            }
            float left = source.Read(position, 0, loop);
            float right = source.Channels > 1 ? source.Read(position, 1, loop) : left;
            levels += glide;
            float risen = framesToRise > 0 ? 1 - (float)framesToRise-- / Mixer.RampFrames : 1;
            stereo[i] = left * levels.X * risen;
            stereo[i + 1] = right * levels.Y * risen;
            position += step;
        }

        if (loop)
            position %= source.Frames;
        return position < source.Frames;
    }

    void Enter()
    {
        Mixer.Add(this);
        state = State.Playing;
    }

    void Stop(bool rewind)
    {
        lock (Mixer.Gate)
        {
            Cut();
            Mixer.Remove(this);
            state = State.Stopped;
            if (rewind)
                position = 0;
        }
    }

    static float Within(float value, float least, float most) => value > least ? MathF.Min(value, most) : least;
}
