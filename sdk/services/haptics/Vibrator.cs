using System.Collections;
using Beat = (float At, Engine.Rumble.Pulse Pulse);

namespace Tarvik.Services;

/// <summary>What a phone's vibrator can do, played on a gamepad's rumble. Whatever is played replaces what was playing.</summary>
public static class Vibrator
{
    /// <summary>A gamepad's motors need about this long to be felt at all.</summary>
    const float TapSeconds = 0.05f;

    /// <summary>Gamepads are looked for once the launch is over.</summary>
    const int FramesBeforeLooking = 3;

    /// <summary>In the order of <see cref="HapticPatternType"/>.</summary>
    static readonly Beat[][] Presets =
    [
        [Tap(0, 0.3f, 0.8f)],
        [Tap(0, 0.4f, 0.6f), Tap(0.12f, 0.8f, 0.7f)],
        [Tap(0, 0.8f, 0.5f), Tap(0.18f, 0.45f, 0.4f)],
        [Tap(0, 0.6f, 0.3f), Tap(0.11f, 0.6f, 0.3f), Tap(0.22f, 0.9f, 0.2f)],
        [Tap(0, 0.25f, 0.5f)],
        [Tap(0, 0.55f, 0.5f)],
        [(0, new(1, 0.3f, 0.12f))],
        [Tap(0, 0.9f, 1)],
        [(0, new(0.3f, 0.1f, 0.12f))],
    ];

    static Routine? playing;

    static Vibrator() => App.Stopped += () => playing = null;

    public static void Init()
    {
        if (!App.Headless)
            Routines.Start(LookForPads());
    }

    public static void PlayPreset(int preset)
    {
        if ((uint)preset < Presets.Length)
            Play(Presets[preset]);
    }

    public static void PlayConstant(float amplitude, float frequency, float seconds)
    {
        playing?.Stop();
        Rumble.Play(new(amplitude, frequency, seconds));
    }

    public static void PlayEmphasis(float amplitude, float frequency) => PlayConstant(amplitude, frequency, TapSeconds);

    /// <summary>On at full strength from the first time to the second, off until the third, and so on.</summary>
    public static void PlayMaximumAmplitudePattern(IReadOnlyList<float> times)
    {
        var beats = new Beat[times.Count / 2];
        for (int i = 0; i < beats.Length; i++)
            beats[i] = (times[2 * i], new(1, 0.5f, times[2 * i + 1] - times[2 * i]));
        Play(beats);
    }

    static Beat Tap(float at, float strength, float sharpness) => (at, new(strength, sharpness, TapSeconds));

    static void Play(Beat[] beats)
    {
        playing?.Stop();
        playing = Routines.Start(Beats(beats, Clock.Real));
    }

    static IEnumerator Beats(Beat[] beats, double start)
    {
        foreach (var (at, pulse) in beats)
        {
            while (Clock.Real < start + at)
                yield return null;
            Rumble.Play(pulse);
        }
    }

    static IEnumerator LookForPads()
    {
        yield return Wait.Until(() => Clock.Frame >= FramesBeforeLooking);
        Rumble.Open();
    }
}
