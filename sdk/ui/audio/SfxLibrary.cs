namespace Tarvik.UI;

/// <summary>A set of keys in a scene, for a control or an animation to play from.</summary>
public abstract class SfxLibrary : Component, ISfxPlayStrategy
{
    public virtual void Refresh() { }

    public abstract void PlaySfx(float volumeScale = ZAudioExtensions.UsualVolume);
}
