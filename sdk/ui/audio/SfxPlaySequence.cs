namespace Tarvik.UI;

/// <summary>Plays the next key each time, and the last one again and again until it starts over.</summary>
public sealed class SfxPlaySequence : SfxLibrary
{
    public SfxKey[] _keys = [];
    public bool _autoReset;
    public float _autoResetTime = 5;

    int _currentIndex;
    float _timeCounter;

    public override void Refresh() => _currentIndex = 0;

    public override void PlaySfx(float volumeScale = ZAudioExtensions.UsualVolume)
    {
        if (_keys.Length == 0)
            return;
        _keys[Math.Clamp(_currentIndex, 0, _keys.Length - 1)].Play(volumeScale);
        _currentIndex++;
        _timeCounter = 0;
    }

    protected override void OnTick()
    {
        if (!_autoReset)
            return;
        _timeCounter += Clock.Delta;
        if (_timeCounter < _autoResetTime)
            return;
        Refresh();
        _timeCounter = 0;
    }
}
