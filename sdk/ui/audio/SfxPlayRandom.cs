namespace Tarvik.UI;

/// <summary>Plays any one of its keys, always at the module's own volume.</summary>
public sealed class SfxPlayRandom : SfxLibrary
{
    public SfxKey[] _keys = [];

    public override void PlaySfx(float volumeScale = ZAudioExtensions.UsualVolume) => ZAudioExtensions.PlayRandom(_keys);
}
