namespace Velmora.Look;

/// <summary>A colour in four bytes, laid out as a texture holds it.</summary>
public record struct Colour32(byte R, byte G, byte B, byte A);
