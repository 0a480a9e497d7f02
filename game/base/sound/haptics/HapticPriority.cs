namespace Velmora.Base;

/// <summary>Only <see cref="Error"/> changes how a feel is played: it stays lighter than a reward.</summary>
public enum HapticPriority { Tick, Error, Impact, Reward, Celebration }
