/*
 * Starts the keys of its list in one call, all at the given volume.
 */
namespace Tarvik.UI;

public sealed class SfxPlaySametime : SfxLibrary
{
    public SfxKey[] _sfxKeys = [];

    public override void PlaySfx(float volumeScale = ZAudioExtensions.UsualVolume)
    {
        foreach (var key in _sfxKeys)
            key.Play(volumeScale);
    }
}
