/*
 * Turns typed keys into the names by which AudioHandler plays, so renaming an enum member changes
 * what is asked of the handler. The methods that play a single sound ignore SfxKey.None, while
 * MusicKey.None stops the music. Cooldown times are shared by all callers in the program and are
 * forgotten when the app stops.
 */
using System.Collections;

namespace Tarvik.UI;

/// <summary>The audio module by typed key.</summary>
public static class ZAudioExtensions
{
    public const float UsualVolume = 0.625f;

    static readonly Dictionary<SfxKey, double> _cooldownTimestamps = [];

    /// <summary>
    /// A static constructor runs once, so the clearing is subscribed a single time.
    /// </summary>
    static ZAudioExtensions() => App.Stopped += _cooldownTimestamps.Clear;

    public static void Play(this SfxKey key, float volumeScale = UsualVolume, bool allowOverlap = false)
    {
        if (key != SfxKey.None)
            AudioHandler.Instance.PlaySfx(key.ToString(), volumeScale, 1, allowOverlap);
    }

    public static void PlayWithCooldown(this SfxKey key, float volumeScale = UsualVolume, float cooldown = 0.15f)
    {
        // With the default cooldown, a key played at 10.00 is dropped at 10.10 and plays again at
        // 10.20. A dropped call leaves the stored time alone, so rapid calls thin the sound out
        // rather than silence it.
        if (key == SfxKey.None || (_cooldownTimestamps.TryGetValue(key, out double last) && Clock.UnscaledTime - last < cooldown))
            return;
        _cooldownTimestamps[key] = Clock.UnscaledTime;
        key.Play(volumeScale);
    }

    public static void PlayLoop(this SfxKey key, float volumeScale = UsualVolume)
    {
        if (key != SfxKey.None)
            AudioHandler.Instance.PlaySfxLoop(key.ToString(), volumeScale);
    }

    public static void DelayPlay(this SfxKey key, float delayTime = 0, float volumeScale = 0.25f, bool allowOverlap = false)
    {
        // The key is checked before the routine starts, so None doesn't start one.
        if (key != SfxKey.None)
            Routines.Start(Later());

        IEnumerator Later()
        {
            yield return Wait.RealSeconds(delayTime);
            key.Play(volumeScale, allowOverlap);
        }
    }

    public static void PlayBackground(this MusicKey key)
    {
        if (key == MusicKey.None)
            AudioHandler.Instance.StopMusic();
        else
            AudioHandler.Instance.PlayMusic(key.ToString());
    }

    public static void PlayWithRandomPitch(this SfxKey key, float minPitch = 0.9f, float maxPitch = 1.1f)
    {
        if (key != SfxKey.None)
            AudioHandler.Instance.PlaySfxWithRandomPitch(key.ToString(), minPitch, maxPitch);
    }

    public static void PlaySequence(params SfxKey[]? keys)
    {
        // The pattern fails for null as well as for an empty array, so the handler gets at least
        // one name.
        if (keys is [_, ..])
            AudioHandler.Instance.PlaySfxSequence(Names(keys));
    }

    public static void PlayRandom(params SfxKey[]? keys)
    {
        if (keys is [_, ..])
            AudioHandler.Instance.PlayRandomSfx(Names(keys));
    }

    public static void PauseMusic() => AudioHandler.Instance.PauseMusic();

    public static void ContinueMusic() => AudioHandler.Instance.ContinueMusic();

    public static void StopSfx(string sfxName, bool stopAll = true) => AudioHandler.Instance.StopSfx(sfxName, stopAll);

    public static void StopSfx(this SfxKey key, bool stopAll = true) => StopSfx(key.ToString(), stopAll);

    static string[] Names(SfxKey[] keys) => Array.ConvertAll(keys, key => key.ToString());
}
