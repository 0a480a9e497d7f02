namespace Velmora.Look;

/// <summary>A face of a dirty side, and how squarely it looks along that side: 0 to 1.</summary>
readonly record struct SlantedFace(DirtSurface Surface, int Face, float Weight);
