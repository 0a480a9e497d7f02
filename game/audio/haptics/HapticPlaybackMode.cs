/*
 * Names three ways to play a haptic; Continuous, the first, is the default value.
 */
namespace Velmora.Audio;

public enum HapticPlaybackMode { Continuous, Emphasis, Pattern }
