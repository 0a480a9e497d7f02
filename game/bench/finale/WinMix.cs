namespace Velmora.Bench;

/// <summary>The sounds of a job's end, mixed into one clip beforehand so that they line up to the sample.</summary>
public static class WinMix
{
    public const string Name = "win_seq";

    /// <summary>Seconds by which the chime comes before the win sting.</summary>
    public const float ChimeLead = 0.04f;

    const float Loudest = 0.98f;

    public static int SeqRate => Math.Clamp(Mixer.Rate, 22050, 48000);

    /// <summary>For the exploded view of so many parts; none while one of its main sounds is missing.</summary>
    public static Clip? MixWinSeq(ExplodeCurves view, int parts, string key)
    {
        int rate = SeqRate;
        if (Mono("fin_swell", rate) is not { } swell || Mono("fin_burst", rate) is not { } burst
            || Mono("fin_gather", rate) is not { } gather || Mono("fin_lock", rate) is not { } locking)
            return null;
        var (tink, tinkMix) = (Mono("fin_tink", rate), GameAudio.MixOf("fin_tink"));
        float lockAt = MathF.Max(view.exSnapAt, view.exBackAt + 0.2f);
        float[] mix = new float[(int)MathF.Ceiling((lockAt + 0.1f) * rate) + locking.Length];
        Put(mix, rate, swell, 0, GameAudio.MixOf("fin_swell"));
        Put(mix, rate, tink, 0.21f, tinkMix, 0.7f);
        Put(mix, rate, burst, 0.3f, GameAudio.MixOf("fin_burst"));

        var dice = new Random(Convert.ToInt32(FinalePlans.Hash(key)[^7..], 16));
        var (leaving, outSpan) = (Math.Clamp(parts, 3, 8), MathF.Max(0.15f, view.exDmax + 0.18f));
        for (int i = 0; i < leaving; i++)
        {
            float at = 0.34f + outSpan * (i + 0.6f * dice.NextSingle()) / leaving;
            Put(mix, rate, tink, at, tinkMix * (0.55f + 0.25f * dice.NextSingle()), 0.85f + 0.4f * dice.NextSingle());
        }

        Put(mix, rate, gather, view.exBackAt, GameAudio.MixOf("fin_gather"));
        var (landing, homeSpan) = (Math.Clamp(parts, 4, 12), MathF.Max(0.2f, lockAt - view.exBackAt - 0.05f));
        for (int i = 0; i < landing; i++)
            Put(mix, rate, tink, view.exBackAt + 0.05f + homeSpan * (i + 0.5f) / landing, 0.8f * tinkMix, 0.9f + 0.035f * (i + 1));
        Put(mix, rate, locking, lockAt, GameAudio.MixOf("fin_lock"));
        return Finish(mix, rate);
    }

    /// <summary>For the beats: a swell and a riser that lead to the win sting at the given second; none without the sting.</summary>
    public static Clip? MixFinaleSeq(float stingAt)
    {
        int rate = SeqRate;
        if (Mono("win", rate) is not { } win)
            return null;
        float[] mix = new float[(int)MathF.Ceiling((stingAt + 0.3f) * rate) + win.Length];
        Add("fin_swell", 0);
        Riser(mix, rate, MathF.Max(stingAt - 1.6f, 0), stingAt, 0.1f * MathF.Max(GameAudio.MixOf("win"), 0.3f));
        Add("chime", MathF.Max(stingAt - ChimeLead, 0));
        Put(mix, rate, win, stingAt, GameAudio.MixOf("win"));
        Add("sparkle", stingAt + 0.06f);
        return Finish(mix, rate);

        void Add(string name, float at) => Put(mix, rate, Mono(name, rate), at, GameAudio.MixOf(name));
    }

    /// <summary>The voices are pooled: one that has played its mix out may be busy with another sound, or else still holds it.</summary>
    public static void Stop(Voice? voice)
    {
        if (voice?.Clip?.Name != Name)
            return;
        voice.Stop();
        voice.Clip = null;
    }

    /// <summary>Jumps to that second of the mix, unless it is past.</summary>
    public static void WindOn(Voice? voice, float seconds)
    {
        if (voice is { IsPlaying: true, Clip: { Name: Name } mix } && seconds * mix.Rate > voice.Position)
            voice.Position = (int)(seconds * mix.Rate);
    }

    /// <summary>The samples of a made sound, which must not be written to.</summary>
    public static float[]? Mono(string name, int rate)
    {
        if (GameAudio.MadeClip(name) is not { Frames: > 0 } clip)
            return null;
        float[] mono = clip.Channels == 1 ? clip.Samples : [.. clip.Samples.Chunk(clip.Channels).Select(frame => frame.Average())];
        if (clip.Rate == rate)
            return mono;
        float[] resampled = new float[Math.Max(1, Maths.RoundEven((double)rate * mono.Length / clip.Rate))];
        for (int i = 0; i < resampled.Length; i++)
        {
            double place = (double)i * clip.Rate / rate;
            int index = Math.Min((int)place, mono.Length - 1);
            resampled[i] = Maths.Lerp(mono[index], mono[Math.Min(index + 1, mono.Length - 1)], (float)(place - index));
        }
        return resampled;
    }

    public static void Put(float[] mix, int rate, float[]? sound, float at, float gain, float pitch = 1)
    {
        if (sound == null || gain <= 0)
            return;
        int start = Maths.RoundEven((double)rate * at);
        int count = Math.Min((int)(sound.Length / pitch), mix.Length - start);
        for (int i = Math.Max(0, -start); i < count; i++)
        {
            float place = i * pitch;
            int index = (int)place;
            if (index + 1 >= sound.Length)
                return;
            mix[start + i] += (sound[index] + (place - index) * (sound[index + 1] - sound[index])) * gain;
        }
    }

    /// <summary>Noise through a resonator that climbs from 700 Hz to 6 kHz as it swells.</summary>
    public static void Riser(float[] mix, int rate, float from, float to, float k)
    {
        var (first, end) = (Index(from), Index(to));
        if (end - first < 8)
            return;
        long seed = 7;
        float y1 = 0, y2 = 0;
        for (int i = first; i < end; i++)
        {
            seed = (seed * 9301 + 49297) % 233280;
            float along = (float)(i - first) / (end - first);
            float ring = MathF.Cos(MathF.Tau * (700 + 5300 * along * along) / rate);
            (y1, y2) = (1.97f * ring * y1 - 0.970225f * y2 + 0.015f * (2f * seed / 233280 - 1), y1);
            mix[i] += (1 - 0.6f * float.Lerp(0.94f, 1, Maths.Smooth(along))) * along * along * 6 * k * y1;
        }

        int Index(float seconds) => Math.Clamp(Maths.RoundEven((double)rate * seconds), 0, mix.Length);
    }

    public static Clip Finish(float[] mix, int rate)
    {
        if (Loudness.Peak(mix) is > Loudest and var peak)
        {
            foreach (ref float sample in mix.AsSpan())
                sample *= Loudest / peak;
        }
        return new Clip(Name, mix, rate: rate);
    }
}
