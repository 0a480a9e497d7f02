namespace Tarvik.UI;

/// <summary>The clips that the audio module plays, each under its name. Clips that are made at run time may join it late.</summary>
public sealed class AudioCollection
{
    public const string ResourcePath = "AudioCollection";

    public readonly List<Clip?> sfxClips = [];
    public readonly List<Clip?> musicClips = [];

    /// <summary>Keys whose clips are still being made: they aren't missing, so asking for one is no fault.</summary>
    public readonly HashSet<string> Coming = [];

    public event Action? Grew;

    public void Deliver(IEnumerable<Clip> clips, bool music)
    {
        foreach (var clip in clips)
        {
            (music ? musicClips : sfxClips).Add(clip);
            Coming.Remove(clip.Name);
        }
        Grew?.Invoke();
    }
}
