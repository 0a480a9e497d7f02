namespace Velmora.Base;

/// <summary>Factors on every intensity. Playback reads <see cref="androidAdvancedScale"/> and <see cref="userStrengthScale"/>.</summary>
public sealed class HapticDeviceProfile
{
    public float iosScale = 1, androidAdvancedScale = 1, editorScale = 1, userStrengthScale = 1;
}
