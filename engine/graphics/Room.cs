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
    /// above this height moves by the same factor, and so keeps its shadows on the thing held below it; what is carried clear of that
    /// comes down until it is just above it, or above the floor beside it. 0 lights everything where it is.
    /// </summary>
    public float HeldHeight { get; set; }

    public float LyingHeight { get; set; }

    internal bool IsHeld(Bounds thing) => HeldHeight > LyingHeight && thing.Centre.Y > HeldHeight / 2;

    /// <summary>The factor on the distance from the eye.</summary>
    /// <param name="held">The largest thing that is held.</param>
    internal float LoweringOf(Bounds thing, Bounds held, Vector3 eye)
    {
        const float Clear = 0.5f;
        var middle = thing.Centre;
        if (thing.IsEmpty || middle.Y <= LyingHeight || HeldHeight <= LyingHeight || eye.Y <= MathF.Max(HeldHeight, thing.Max.Y))
            return 1;
        float asHeld = FactorTo(LyingHeight, MathF.Min(middle.Y, HeldHeight));
        if (thing == held || middle.Y <= HeldHeight)
            return asHeld;

        // Little of what is held is as high as its highest point.
        float ofHeld = FactorTo(LyingHeight, MathF.Min(held.Centre.Y, HeldHeight)), top = eye.Y - (eye.Y - held.Max.Y) * ofHeld;
        float above = MathF.Max(asHeld, FactorTo(float.Lerp(LyingHeight, top, 0.5f) + Clear, thing.Min.Y));
        float beside = MathF.Max(asHeld, FactorTo(LyingHeight + Clear, middle.Y));

        // How far it shows beside what is held, over half its own width.
        var apart = Vector2.Abs((middle - eye).XZ * beside - (held.Centre - eye).XZ * ofHeld) - held.Extents.XZ * ofHeld;
        float width = MathF.Min(thing.Extents.X, thing.Extents.Z) * beside;
        return float.Lerp(above, beside, Maths.Clamp01(Vector2.Max(apart, Vector2.Zero).Length() / MathF.Max(width, 0.1f)));

        float FactorTo(float height, float from) => (eye.Y - height) / (eye.Y - from);
    }
}
