namespace Velmora.Bench;

/// <summary>A thing that was found in a device.</summary>
/// <param name="Face">Which way its better side looks, by its own axes: the one that was seen first.</param>
public readonly record struct Keepsake(Node Thing, Vector3 Face);
