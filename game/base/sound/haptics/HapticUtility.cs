/*
 * Turns a haptic code into vibration. Play checks the player's switch, loads the catalogue on
 * first need and hands the definition to one of three players. An emphasis is sent as a tap at
 * once, with any repeats left to a routine; a pattern goes to the vibrator whole. A continuous
 * feel joins a list of voices, which one driver routine samples and mixes every 30 ms until the
 * list is empty. Taps and swells share the hold time, and StopAll ends both kinds of routine.
 */
using System.Collections;
using Tarvik.Services;
using Tarvik.Services.Network;

namespace Velmora.Base;

/// <summary>Every vibration of the game, by its code: one short tap, a swell that is mixed with the others, or a pattern.</summary>
public static class HapticUtility
{
    public const string CatalogResourcesPath = "HapticCatalogAndroid", ProfileResourcesPath = "HapticDeviceProfile";
    public const float ErrorRewardCapRatio = 0.8f, MixerTickSec = 0.03f, EmphasisHoldSec = 0.1f, PatternGuardMs = 0.25f;

    /// <summary>
    /// At or below this an intensity counts as silence and isn't sent.
    /// </summary>
    const float Faintest = 0.001f;

    static readonly List<HapticVoice> voices = [];
    static HapticCode lastPlayed;
    static bool initialised;
    static Routine? driver;

    /// <summary>Swells keep quiet until then, so that they don't cut a tap short.</summary>
    static double _emphasisHoldUntil;

    /// <summary>
    /// Raised by StopAll. Repeat routines aren't stored anywhere, so each remembers the number it
    /// began with and ends itself when it no longer matches.
    /// </summary>
    [Lasts(As.Count)] static int _stopGen;

    static HapticUtility()
    {
        Resources.AddPainter(ProfileResourcesPath, () => new HapticDeviceProfile());
        Resources.AddPainter(CatalogResourcesPath, () =>
        {
            var catalog = new HapticCatalog();
            catalog.EnsureAllCodes();
            return catalog;
        });
        // Clearing the initialised flag makes the next Play load the catalogue and profile again.
        App.Stopped += () =>
        {
            StopAll();
            (Catalog, Profile, initialised, lastPlayed, PlayCount) = (null, null, false, HapticCode.H0, 0);
        };
    }

    public static string CatalogName => CatalogResourcesPath;
    public static HapticCatalog? Catalog { get; private set; }
    public static HapticDeviceProfile? Profile { get; private set; }
    public static string LastPlayed => lastPlayed == HapticCode.H0 ? "" : lastPlayed.ToString();

    /// <summary>Requests that passed the player's switch, whether or not anything can vibrate.</summary>
    public static int PlayCount { get; private set; }

    static bool SwitchedOn => HapticHandler.Instance.IsActive();

    public static void Play(HapticCode code) => Play(code, HapticModifier.None);

    public static void Play(HapticCode code, HapticModifier modifier)
    {
        if (code == HapticCode.H0 || !SwitchedOn)
            return;
        // Set before the lookup, so a code the catalogue lacks still counts as played. H0 or a
        // closed switch changes neither value.
        lastPlayed = code;
        PlayCount++;
        EnsureInitialized();
        if (Catalog == null)
            Log.Warn($"[Haptic] No HapticCatalog found in Resources/{CatalogResourcesPath}");
        else if (Catalog.Get(code) is not { } def)
            Log.Warn($"[Haptic] HapticCode {code} not in catalog.");
        else if (def.playbackMode == HapticPlaybackMode.Pattern)
            PlayPattern(def, modifier);
        else if (def.playbackMode == HapticPlaybackMode.Emphasis)
            PlayEmphasis(def, modifier);
        else
            AddContinuousVoice(def, modifier);
    }

    /// <summary>What the vibrator has been handed already runs out.</summary>
    public static void StopAll()
    {
        _stopGen++;
        driver?.Stop();
        driver = null;
        voices.Clear();
        _emphasisHoldUntil = 0;
    }

    /// <summary>
    /// Loads once: the flag is set even if nothing was found, and after that Play just logs a
    /// warning.
    /// </summary>
    public static void EnsureInitialized()
    {
        if (initialised)
            return;
        Initialize(
            Catalog ?? Resources.Load<HapticCatalog>(CatalogResourcesPath),
            Profile ?? Resources.Load<HapticDeviceProfile>(ProfileResourcesPath));
    }

    public static void Initialize(HapticCatalog? catalog, HapticDeviceProfile? profile) =>
        (Catalog, Profile, initialised) = (catalog, profile, true);

    /// <summary>
    /// Also covers default(HapticModifier), whose multipliers are 0 because the initialisers don't
    /// run for it.
    /// </summary>
    public static float SafeMul(float v) => v > 0 ? v : 1;

    public static float GetProfileIntensityScale() => Profile?.androidAdvancedScale ?? 1;

    public static float GetPlatformIntensityScale() => GetProfileIntensityScale();

    public static float GetRemoteIntensityScale() => 1;

    public static float ApplyAndroidFloor(float x) => Maths.Clamp01(x);

    /// <summary>
    /// The error ratio is one more factor, not an upper limit: with all scales at 1, E1's opening
    /// 0.35 becomes 0.28. A user strength of 0.5 and a modifier of 0.5 would bring the factor to
    /// 0.5 * 0.5 * 0.8 = 0.2.
    /// </summary>
    public static (float iMul, float fMul) ComputeMuls(HapticClipDefinition def, HapticModifier mod)
    {
        float scale = (Profile?.userStrengthScale ?? 1) * GetPlatformIntensityScale() * GetRemoteIntensityScale();
        float cap = def.priority == HapticPriority.Error ? ErrorRewardCapRatio : 1;
        return (scale * SafeMul(mod.intensityMul) * cap, SafeMul(mod.frequencyMul));
    }

    public static void PlayEmphasis(HapticClipDefinition def, HapticModifier mod)
    {
        var (iMul, fMul) = ComputeMuls(def, mod);
        var (amplitude, frequency) = ComputeEmphasisPeak(def, mod, iMul, fMul);
        Tap(amplitude, frequency);
        if (Repeats(def, mod) is > 1 and var repeats)
            CoroutineRunner.Instance.StartRoutine(EmphasisRepeatRoutine(amplitude, frequency, repeats, GapSeconds(def, mod)));
    }

    /// <summary>
    /// Reduces the curves to the single strongest point. A feel of 200 ms with a step of 40 ms is
    /// sampled five times, at 0, 0.25, 0.5, 0.75 and 1; one sample looks at the middle. Of equal
    /// peaks the earliest gives the frequency. The duration serves just to set the number of
    /// samples.
    /// </summary>
    public static (float amplitude, float frequency) ComputeEmphasisPeak(
        HapticClipDefinition def, HapticModifier mod, float iMul, float fMul)
    {
        float step = MathF.Max(def.sampleStepMs / 1000, 0.02f);
        int count = Math.Max(Maths.RoundEven(MathF.Max(step, Seconds(def, mod)) / step), 1);
        var (peak, frequency) = (0f, 0.5f);
        for (int i = 0; i < count; i++)
        {
            float t = count < 2 ? 0.5f : (float)i / (count - 1);
            float intensity = IntensityAt(def, mod, t);
            if (intensity > peak)
                (peak, frequency) = (intensity, FrequencyAt(def, t));
        }
        return (ApplyAndroidFloor(peak * iMul), Maths.Clamp01(frequency * fMul));
    }

    /// <summary>The taps after the first.</summary>
    public static IEnumerator EmphasisRepeatRoutine(float amplitude, float freq, int repeat, float gapSec)
    {
        int generation = _stopGen;
        for (int played = 1; played < repeat; played++)
        {
            // The definition's usual gap of 80 ms is stretched to 100 ms here. StopAll may have
            // run during the wait, hence the check after it.
            yield return WaitRealtime(MathF.Max(gapSec, EmphasisHoldSec));
            if (generation != _stopGen)
                yield break;
            Tap(amplitude, freq);
        }
    }

    public static void PlayPattern(HapticClipDefinition def, HapticModifier mod)
    {
        // The modifier's pattern goes before the definition's, even when it is empty, and then
        // nothing plays. No intensity is passed on, so curves and strength scales have no effect.
        if ((mod.patternMs ?? ClipPatternMs(def, mod)) is [_, ..] segments)
            Vibrator.PlayMaximumAmplitudePattern(PatternTimes(segments));
    }

    public static int[] ClipPatternMs(HapticClipDefinition def, HapticModifier mod)
    {
        int on = Maths.RoundEven(Seconds(def, mod) * 1000);
        int off = Maths.RoundEven(GapMs(def, mod));
        // Always ends on a pulse: 120 ms on, 80 ms off and two repeats give 120, 80, 120.
        return on < 1 ? [] : [.. Enumerable.Range(0, 2 * Repeats(def, mod) - 1).Select(i => i % 2 == 0 ? on : off)];
    }

    /// <summary>The seconds at which the segments begin, and the last one's end.</summary>
    public static float[] PatternTimes(int[] ms)
    {
        float[] times = new float[ms.Length + 1];
        // Each segment is lengthened by the guard: 120, 80, 120 gives 0, 0.12025, 0.2005 and
        // 0.32075 s.
        for (int i = 0; i < ms.Length; i++)
            times[i + 1] = times[i] + (ms[i] + PatternGuardMs) / 1000;
        return times;
    }

    public static void AddContinuousVoice(HapticClipDefinition def, HapticModifier mod)
    {
        if (Seconds(def, mod) <= 0)
            return;
        // Worked out once, so a profile change reaches new voices but not those already playing.
        var (iMul, fMul) = ComputeMuls(def, mod);
        voices.Add(new HapticVoice(def, mod, Clock.Real, Seconds(def, mod), Repeats(def, mod), GapSeconds(def, mod), iMul, fMul));
        EnsureDriver();
    }

    /// <summary>
    /// Finds the place in the repetition from the clock alone. With 0.12 s on and a 0.08 s gap,
    /// 0.25 s after the start is 0.05 s into the second repetition, while 0.15 s falls in the gap
    /// and is silent.
    /// </summary>
    public static (bool sounding, float intensity, float frequency) SampleVoice(HapticVoice voice, double now)
    {
        float elapsed = (float)(now - voice.startRealtime);
        float period = voice.duration + voice.gapSec;
        int repetition = period > 0 ? (int)(elapsed / period) : 0;
        float within = elapsed - repetition * period;
        if (elapsed < 0 || repetition >= voice.repeat || within > voice.duration)
            return (false, 0, 0.5f);
        float t = voice.duration > 0 ? Maths.Clamp01(within / voice.duration) : 0.5f;
        float intensity = Maths.Clamp01(IntensityAt(voice.def, voice.mod, t) * voice.iMul);
        return (intensity > Faintest, intensity, Maths.Clamp01(FrequencyAt(voice.def, t) * voice.fMul));
    }

    public static void EnsureDriver()
    {
        // True for no driver and for a finished one, so there is at most one running.
        if (driver is not { Done: false })
            driver = CoroutineRunner.Instance.StartRoutine(MixerDriverRoutine());
    }

    public static IEnumerator MixerDriverRoutine()
    {
        while (true)
        {
            voices.RemoveAll(static voice => Clock.Real >= voice.totalEnd);
            if (voices.Count == 0)
                yield break;
            // Voices go on ageing during a tap's hold, so a swell comes back further along rather
            // than where it left off.
            if (Clock.Real >= _emphasisHoldUntil)
                MixVoices(Clock.Real);
            yield return WaitRealtime(MixerTickSec);
        }
    }

    public static Wait WaitRealtime(float seconds) => Wait.RealSeconds(seconds);

    static void MixVoices(double now)
    {
        float amplitude = 0, sum = 0, weighted = 0;
        foreach (var voice in voices)
        {
            var (sounding, intensity, frequency) = SampleVoice(voice, now);
            if (!sounding)
                continue;
            // Each voice fills a share of the room left, so two of 0.5 give 0.75 and the sum can't
            // pass 1.
            amplitude += (1 - amplitude) * intensity;
            sum += intensity;
            weighted += intensity * frequency;
        }
        // The switch is read again because it may be turned off in mid-swell. An audible amplitude
        // also means that the sum is above 0 for the division.
        if (SwitchedOn && amplitude > Faintest)
            HapticHandler.Instance.PlayWithDuration(MixerTickSec, amplitude, Maths.Clamp01(weighted / sum));
    }

    static void Tap(float amplitude, float frequency)
    {
        // A tap that is too faint returns before the hold is set, so it doesn't silence the
        // swells.
        if (!SwitchedOn || amplitude <= Faintest)
            return;
        HapticHandler.Instance.PlayEmphasis(amplitude, frequency);
        _emphasisHoldUntil = Clock.Real + EmphasisHoldSec;
    }

    static float IntensityAt(HapticClipDefinition def, HapticModifier mod, float t) =>
        (def.intensityCurve?.At(t) ?? 0.5f) * (mod.intensityEasing?.At(t) ?? 1);

    static float FrequencyAt(HapticClipDefinition def, float t) => def.frequencyCurve?.At(t) ?? 0.5f;

    static float Seconds(HapticClipDefinition def, HapticModifier mod) => def.durationSec * SafeMul(mod.durationMul);

    static int Repeats(HapticClipDefinition def, HapticModifier mod) =>
        mod.repeatOverride >= 1 ? mod.repeatOverride : Math.Max(def.repeatCount, 1);

    static float GapMs(HapticClipDefinition def, HapticModifier mod) =>
        mod.repeatGapMsOverride >= 0 ? mod.repeatGapMsOverride : def.repeatGapMs;

    /// <summary>
    /// An override of 0 means no gap; a negative gap in the definition is cut to 0.
    /// </summary>
    static float GapSeconds(HapticClipDefinition def, HapticModifier mod) => MathF.Max(GapMs(def, mod), 0) / 1000;

    /// <summary>One swell in play.</summary>
    public readonly record struct HapticVoice(
        HapticClipDefinition def, HapticModifier mod, double startRealtime, float duration, int repeat, float gapSec,
        float iMul, float fMul)
    {
        /// <summary>
        /// No gap follows the last repetition: two of 0.12 s with a 0.08 s gap end after 0.32 s.
        /// </summary>
        public double totalEnd => startRealtime + repeat * duration + (repeat - 1) * gapSec;
    }
}
