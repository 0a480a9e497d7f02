namespace Engine;

/// <summary>The light from all sides, and what shiny things mirror. The first active one counts; without one, these values do.</summary>
public sealed class Room : Component
{
    public Colour Above { get; set; } = Colour.Hex(0xE9EDF2);
    public Colour Level { get; set; } = Colour.Hex(0x6D5238);
    public Colour Below { get; set; } = Colour.Hex(0x686460);

    /// <summary>Of its light on matt surfaces. Unlike the three colours, strengths and tint can change each frame at no cost.</summary>
    public float Intensity { get; set; } = 0.57f;

    public Colour Tint { get; set; } = Colour.White;

    /// <summary>Shiny things see a brighter room than the bench does.</summary>
    public float Reflections { get; set; } = 1;

    /// <summary>
    /// The strength of the bands of light on glossy things. A flat face mirrors one spot of the room all over, and would be one plain
    /// colour without them.
    /// </summary>
    public float Sheen { get; set; }

    /// <summary>How far, in world units, one thing keeps the room's light from another.</summary>
    public float OcclusionReach { get; set; } = 1.1f;

    /// <summary>
    /// A thing held up towards the camera would throw its shadow far away, and seem to hover. So for light and shadow it is moved away
    /// along the line of sight, which keeps its place in the picture, until its middle is at <see cref="LyingHeight"/>. Whatever is
    /// above this height moves by the same factor, as one. 0 lights everything where it is.
    /// </summary>
    public float HeldHeight { get; set; }

    public float LyingHeight { get; set; }

    /// <summary>The factor on the distance from the eye for a thing whose middle is at this height.</summary>
    internal float LoweringAt(float height, float eyeHeight) =>
        height <= LyingHeight || HeldHeight <= LyingHeight || eyeHeight <= HeldHeight
            ? 1
            : (eyeHeight - LyingHeight) / (eyeHeight - Math.Min(height, HeldHeight));
}
