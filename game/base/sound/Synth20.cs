namespace Velmora.Base;

/// <summary>
/// The synthesiser of the devices' shows. Each sound starts on its own sample of the sound clock, but is made and given a voice only
/// shortly before, so that a whole tune costs neither one long frame nor all of the mixer's voices.
/// </summary>
public static class Synth20
{
    public const int Rate = 44100;
    public const float Lift = 1 / 0.22f;
    public const string Name = "synth20";

    const float Silence = 0.0001f, Ahead = 0.25f;

    static readonly List<(double start, float seconds, Func<float[]> make)> waiting = [];
    static readonly List<(Voice voice, double end)> sounding = [];
    static Host? host;
    static double tuneEnds;

    static Synth20() => App.Stopped += () =>
    {
        waiting.Clear();
        sounding.Clear();
        tuneEnds = 0;
    };

    /// <summary>A melody; the click of a key or a hum is none. Before the first one, asking for the time would open the sound device.</summary>
    public static bool TunePlays => tuneEnds > 0 && Mixer.Time < tuneEnds;

    /// <param name="type">"sine", "triangle", "square" or "sawtooth".</param>
    /// <param name="at">Seconds from now.</param>
    /// <param name="to">Above 0, the pitch glides there.</param>
    /// <param name="cutoff">Above 0, of a low-pass filter.</param>
    public static void Tone(
        float f, float d, string type = "sine", float vol = 0.2f, float at = 0, float to = 0, float attack = 0.005f, float cutoff = 0)
    {
        if (f > 0)
            Schedule(at, d, vol, () => ToneSamples(f, d, type, vol, to, attack, cutoff));
    }

    /// <summary>White noise through a band-pass filter.</summary>
    public static void Noise(float d, float freq = 2000, float q = 1.2f, float vol = 0.2f, float at = 0, float to = 0, float attack = 0) =>
        Schedule(at, d, vol, () => NoiseSamples(d, freq, q, vol, to, attack));

    /// <param name="notes">MIDI notes and their beats; a negative note is a rest.</param>
    /// <returns>Its seconds.</returns>
    public static float Tune(float beat, string type, float vol, float hold, float at, params ReadOnlySpan<(int note, float beats)> notes)
    {
        float played = 0;
        foreach (var (note, beats) in notes)
        {
            if (note >= 0)
                Tone(Synth.Hz(note), MathF.Max(beats * beat * hold, 0.1f), type, vol, at + played);
            played += beats * beat;
        }
        if (!GameAudio.Muted)
            tuneEnds = Math.Max(tuneEnds, Mixer.Time + at + played);
        return played;
    }

    public static void Play(float[] data, float at, float vol) => Schedule(at, (float)data.Length / Rate, vol, () => data);

    public static bool Live(out float volume, out float left)
    {
        double end = sounding.Select(sound => sound.end).Concat(waiting.Select(sound => sound.start + sound.seconds)).DefaultIfEmpty().Max();
        left = (float)Math.Max(0, end - Mixer.Time);
        volume = left > 0 ? GameAudio.OutOf(Name) : 0;
        return left > 0;
    }

    public static void StopAll()
    {
        sounding.ForEach(sound => sound.voice.Stop());
        sounding.Clear();
        waiting.Clear();
        tuneEnds = 0;
    }

    public static float[] ToneSamples(float f, float d, string type, float vol, float to, float attack, float cutoff)
    {
        float[] samples = new float[(int)Math.Ceiling(Math.Round((d + 0.05) * Rate, 2))];
        var filter = new Biquad();
        filter.Lowpass(cutoff, 0.7071f);
        double phase = 0;
        for (int i = 0; i < d * Rate; i++)
        {
            float t = (float)i / Rate;
            float step = Glide(f, to, t / d) / Rate;
            phase = (phase + step) % 1;
            float wave = Wave(type, (float)phase, step);
            samples[i] = Out(cutoff > 0 ? filter.Run(wave) : wave, Gain(t, d, vol, attack, noise: false));
        }
        return samples;
    }

    public static float[] NoiseSamples(float d, float freq, float q, float vol, float to, float attack)
    {
        float[] samples = new float[(int)Math.Ceiling(Math.Round((d + 0.02) * Rate, 2))];
        var filter = new Biquad();
        for (int i = 0; i < d * Rate; i++)
        {
            float t = (float)i / Rate;
            if (i % 32 == 0)
                filter.Bandpass(Glide(freq, to, t / d), q);
            samples[i] = Out(filter.Run(GameAudio.Between(-1, 1)), Gain(t, d, vol, attack, noise: true));
        }
        return samples;
    }

    /// <summary>The jumps of square and sawtooth are rounded off, or their high notes would whistle.</summary>
    public static float Wave(string type, float ph, float dt) => type switch
    {
        "square" => (ph < 0.5f ? 1 : -1) + Blep(ph, dt) - Blep((ph + 0.5f) % 1, dt),
        "sawtooth" => 2 * ph - 1 - Blep(ph, dt),
        "triangle" => 1 - 4 * MathF.Abs(ph - 0.5f),
        _ => MathF.Sin(MathF.Tau * ph),
    };

    public static float Blep(float t, float dt) =>
        dt <= 0 ? 0 : t < dt ? -MathF.Pow(t / dt - 1, 2) : t > 1 - dt ? MathF.Pow((t - 1) / dt + 1, 2) : 0;

    public static float Gain(float t, float d, float vol, float attack, bool noise)
    {
        if (t >= d || vol <= 0)
            return 0;
        if (t < attack)
            return noise ? Silence * MathF.Pow(vol / Silence, t / attack) : vol * t / attack;
        float from = MathF.Min(attack, 0.99f * d);
        return vol * MathF.Pow(Silence / vol, (t - from) / MathF.Max(d - from, 0.0001f));
    }

    static float Glide(float from, float to, float share) => to > 0 && from > 0 ? from * MathF.Pow(to / from, share) : from;

    static float Out(float wave, float gain) => Math.Clamp(wave * gain * Lift, -1, 1);

    static void Schedule(float at, float seconds, float vol, Func<float[]> make)
    {
        if (seconds <= 0 || vol <= 0 || GameAudio.Muted)
            return;
        host = host.IfAlive() ?? new Node("Synth20").Add<Host>();
        GameAudio.Report(Name, "show", Maths.Clamp01(vol * Lift), GameAudio.MixOf(Name));
        waiting.Add((Mixer.Time + MathF.Max(at, 0), seconds, make));
        StartWhatIsDue();
    }

    static void StartWhatIsDue()
    {
        for (int i = 0; i < waiting.Count; i++)
        {
            var (start, _, make) = waiting[i];
            if (start > Mixer.Time + Ahead)
                continue;
            waiting.RemoveAt(i--);
            var voice = new Voice { Clip = new Clip("synth", make(), rate: Rate) };
            GameAudio.SetLevel(voice, GameAudio.OutOf(Name));
            voice.PlayAt(start);
            sounding.Add((voice, start + voice.Clip.Seconds));
        }
    }

    sealed class Host : Component
    {
        protected override void OnTick()
        {
            if (GameAudio.Muted)
                StopAll();
            StartWhatIsDue();
            sounding.RemoveAll(static sound => sound.end + 0.5 < Mixer.Time);
        }
    }
}
