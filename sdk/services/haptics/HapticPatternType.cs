/*
 * Numbers the patterns by their place in Vibrator's preset table; None, at -1, falls outside it
 * and plays nothing.
 */
namespace Tarvik.Services;

public enum HapticPatternType
{
    None = -1,
    Selection,
    Success,
    Warning,
    Failure,
    LightImpact,
    MediumImpact,
    HeavyImpact,
    RigidImpact,
    SoftImpact,
}
