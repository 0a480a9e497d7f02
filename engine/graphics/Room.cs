namespace Engine;

/// <summary>The light from all sides, and what shiny things mirror. The first active one counts; without one, these values do.</summary>
public sealed class Room : Component
{
    public Colour Above { get; set; } = Colour.Hex(0xE9EDF2);
    public Colour Level { get; set; } = Colour.Hex(0x6D5238);
    public Colour Below { get; set; } = Colour.Hex(0x686460);

    /// <summary>Of its light on matt surfaces. Unlike the colours, the strengths can change each frame at no cost.</summary>
    public float Intensity { get; set; } = 0.57f;

    /// <summary>Shiny things see a brighter room than the bench does.</summary>
    public float Reflections { get; set; } = 1;

    /// <summary>How far, in world units, one thing keeps the room's light from another.</summary>
    public float OcclusionReach { get; set; } = 1.1f;
}
