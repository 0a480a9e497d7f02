/*
 * Plays a main clip on Source and lays one-shots over it on further voices, which stay in a list
 * for reuse. Both ways of playing go through Start, and stopping, pausing and continuing reach
 * Source and the layers alike.
 */
namespace Tarvik.UI;

/// <summary>One of the audio module's players: a voice, and the one-shots that were laid over it.</summary>
public sealed class AudioPlayer : Component
{
    readonly List<Voice> layers = [];

    public Voice Source { get; } = new();

    public bool IsPlaying => Source.IsPlaying || layers.Exists(static layer => layer.IsPlaying);

    public void Play(Clip clip, bool loop = false, float volume = 0.75f) => Start(Source, clip, loop, volume, 1);

    public void PlayOneShot(Clip clip, float volume = 0.75f, float pitch = 1)
    {
        // An idle Source is taken first, then an idle layer; a new voice is made only when neither
        // is found.
        var voice = Source.IsPlaying ? layers.Find(static layer => !layer.IsPlaying) : Source;
        if (voice == null)
            layers.Add(voice = new Voice());
        Start(voice, clip, loop: false, volume, pitch);
        voice.Gain = volume;
    }

    public void Stop() => Each(static voice => voice.Stop());

    public void Pause() => Each(static voice => voice.Pause());

    public void Continue() => Each(static voice => voice.Resume());

    protected override void OnDestroyed() => Stop();

    static void Start(Voice voice, Clip clip, bool loop, float volume, float pitch)
    {
        // A reused voice is stopped before its settings change, so they apply to the new clip
        // only.
        voice.Stop();
        (voice.Clip, voice.Loop, voice.Volume, voice.Gain, voice.Pitch) = (clip, loop, volume, 1, pitch);
        voice.Play();
    }

    void Each(Action<Voice> act)
    {
        act(Source);
        layers.ForEach(act);
    }
}
