namespace Tarvik.UI;

/// <summary>Plays the chosen key, or the nearest that the list has.</summary>
public sealed class SfxPlayIndex : SfxLibrary
{
    public SfxKey[] _keys = [];

    int _index = -1;

    public void SetIndex(int index) => _index = index;

    public override void PlaySfx(float volumeScale = ZAudioExtensions.UsualVolume)
    {
        if (_keys.Length > 0)
            _keys[Math.Clamp(_index, 0, _keys.Length - 1)].Play(volumeScale);
    }
}
