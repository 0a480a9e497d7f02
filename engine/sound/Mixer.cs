namespace Engine;

/// <summary>
/// Adds all playing voices into one stereo stream. It opens the sound device with the first sound of a run, or as soon as there is
/// one. Until then, and when it is pulled out, it mixes into nothing at the pace of the frames, so that sounds still take their time
/// and end.
/// </summary>
public static class Mixer
{
    /// <summary>Frames a second of the mix, whatever the device makes of it.</summary>
    public const int Rate = 44100;

    /// <summary>One more than this ends the oldest, sparing loops.</summary>
    public const int MostVoices = 64;

    const int BlockFrames = 256;
    const int FiveMilliseconds = Rate / 200;

    /// <summary>Seconds that are made up for at most: after a night's sleep, all of them would hold up the first frame.</summary>
    const int LongestGap = 60;

    /// <summary>Up to here the mix is left as it is; above, it is bent so that it never reaches 1.</summary>
    const float Knee = 0.9f;

    /// <summary>Held by the sound thread for one block at a time. The device must never be called while it is held.</summary>
    internal static readonly Lock Gate = new();

    static readonly List<Voice> voices = new(MostVoices);
    static readonly Tail[] tails = new Tail[MostVoices];
    static int tailCount;
    static int framesHushed;
    static SoundDevice? device;
    static bool awake;
    static long framesMixed;
    static double framesOwed;

    static Mixer() => App.Stopped += Close;

    /// <summary>The sound clock: seconds mixed so far. It stands still while paused.</summary>
    public static double Time
    {
        get
        {
            Wake();
            return (double)Volatile.Read(ref framesMixed) / Rate;
        }
    }

    /// <summary>Silence, with every voice waiting where it is.</summary>
    public static bool Paused { get; set; }

    /// <summary>Gets the sum of all voices, before the soft clip.</summary>
    public static SoundFilter? Filter { get; set; }

    /// <summary>Gets what goes out. Without a device and without this or a filter, voices only count their time.</summary>
    public static SoundFilter? Tap { get; set; }

    /// <summary>How long a wave takes to die away where it is cut, and to rise where it starts in mid-clip.</summary>
    internal static int RampFrames { get; set; } = FiveMilliseconds;

    public static ListView<Voice> Playing => new(voices);

    /// <summary>Plays a clip once on a voice of its own. A volume above 1 becomes gain.</summary>
    public static Voice Play(Clip clip, float volume = 1, float pitch = 1, float pan = 0)
    {
        var voice = new Voice { Clip = clip, Volume = volume, Gain = volume, Pitch = pitch, Pan = pan };
        voice.Play();
        return voice;
    }

    /// <summary>Plays the clip that a painter makes for a resource path; a missing one is logged once and stays silent.</summary>
    public static Voice Play(string path, float volume = 1, float pitch = 1, float pan = 0) =>
        Play(Resources.Need(path, Clip.Silence), volume, pitch, pan);

    internal static void Wake()
    {
        if (awake || !App.Running)
            return;
        if (App.Headless)
            Log.Info("[sound] no window, so no sound device: sounds play into nothing");
        Use(App.Headless ? null : new SoundDevice());
    }

    /// <summary>An output was plugged in or switched on.</summary>
    internal static void OutputAdded() => device?.Added();

    internal static void OutputRemoved() => device?.Removed();

    internal static void Use(SoundDevice? output)
    {
        (awake, device) = (true, output);
        App.FrameBegan += MixIntoNothing;
    }

    internal static void LetDie(in Tail tail)
    {
        if (tailCount < tails.Length && RampFrames > 0 && framesHushed < RampFrames)
            tails[tailCount++] = tail;
    }

    internal static void Add(Voice voice)
    {
        if (voices.Count == MostVoices)
            (voices.Find(static old => !old.Loop) ?? voices[0]).Stop();
        voices.Add(voice);
    }

    internal static void Remove(Voice voice) => voices.Remove(voice);

    /// <summary>Mixes the next stretch of sound: left and right interleaved.</summary>
    internal static void Render(Span<float> stereo, bool heard = true)
    {
        for (int at = 0; at < stereo.Length; at += BlockFrames * 2)
        {
            var block = stereo.Slice(at, Math.Min(BlockFrames * 2, stereo.Length - at));
            block.Clear();
            lock (Gate)
            {
                bool paused = Paused;
                if (!paused || framesHushed < RampFrames)
                {
                    MixBlock(block, heard);
                    Hush(block, paused);
                }
                if (Tap is { } tap && !TryFilter(tap, block))
                    Tap = null;
            }
        }
    }

    /// <summary>False when the filter threw; its owner then drops it, since it would throw again for every block.</summary>
    internal static bool TryFilter(SoundFilter filter, Span<float> stereo)
    {
        try
        {
            filter(stereo);
            return true;
        }
        catch (Exception fault)
        {
            Log.ErrorOnce("[sound] a filter threw and is dropped", fault);
            return false;
        }
    }

    static void MixBlock(Span<float> block, bool heard)
    {
        Span<float> own = stackalloc float[block.Length];

        // From the back, because a voice that ends takes itself off the list.
        for (int v = voices.Count - 1; v >= 0; v--)
        {
            if (v >= voices.Count || !voices[v].Render(own, framesMixed, heard))
                continue;
            for (int i = 0; i < block.Length; i++)
                block[i] += own[i];
        }

        for (int t = tailCount - 1; t >= 0; t--)
        {
            if (!tails[t].AddTo(block))
                tails[t] = tails[--tailCount];
        }

        Volatile.Write(ref framesMixed, framesMixed + block.Length / 2);
        if (!heard)
            return;
        if (Filter is { } filter && !TryFilter(filter, block))
            Filter = null;
        foreach (ref float sample in block)
            sample = SoftClip(sample);
    }

    /// <summary>Takes the whole mix down into a pause, and up out of it.</summary>
    static void Hush(Span<float> block, bool paused)
    {
        for (int i = 0; i < block.Length && (paused || framesHushed > 0); i += 2)
        {
            framesHushed = Math.Clamp(framesHushed + (paused ? 1 : -1), 0, RampFrames);
            float level = 1 - (float)framesHushed / RampFrames;
            block[i] *= level;
            block[i + 1] *= level;
        }
    }

    static float SoftClip(float sample)
    {
        const float Room = 1 - Knee;
        if (!float.IsFinite(sample))
            return 0;
        float over = (MathF.Abs(sample) - Knee) / Room;
        return over <= 0 ? sample : MathF.CopySign(Knee + Room * over / (over + 1), sample);
    }

    static void MixIntoNothing()
    {
        device?.Tick();
        if (device is { Pulling: true })
            return;
        Span<float> nothing = stackalloc float[BlockFrames * 2];
        framesOwed = Math.Min(framesOwed + (double)Clock.UnscaledDelta * Rate, LongestGap * Rate);
        while (framesOwed >= 1)
        {
            int frames = (int)Math.Min(framesOwed, BlockFrames);
            Render(nothing[..(frames * 2)], heard: Tap != null || Filter != null);
            framesOwed -= frames;
        }
    }

    static void Close()
    {
        device?.Dispose();
        device = null;
        while (voices.Count > 0)
            voices[^1].Stop();
        Array.Clear(tails);
        (awake, Paused, Filter, Tap, framesMixed, framesOwed) = (false, false, null, null, 0, 0);
        (tailCount, framesHushed, RampFrames) = (0, 0, FiveMilliseconds);
    }
}
