namespace Velmora.Look;

/// <summary>A rectangle on the stage, from its top left corner.</summary>
public record struct SRect(float x, float y, float w, float h);

/// <summary>A rectangle on the desk, in the world.</summary>
public record struct DeskRect(float minX, float maxX, float minZ, float maxZ);
