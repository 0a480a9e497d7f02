namespace Velmora.Base;

/// <summary>Start and length count sixteenths.</summary>
public readonly record struct PianoNote(float Start, int Midi, float Length, float Velocity);
