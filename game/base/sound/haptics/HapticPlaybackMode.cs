/*
 * Decides which of HapticUtility's three players gets a feel; Continuous is the default.
 */
namespace Velmora.Base;

public enum HapticPlaybackMode { Continuous, Emphasis, Pattern }
