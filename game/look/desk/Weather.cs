namespace Velmora.Look;

/// <summary>How the picture is balanced under one sky, on top of the daylight keys.</summary>
/// <param name="Cast">The colour that the sun leans to; the further, the higher its alpha.</param>
/// <param name="Shade">The same for the sky and the room, which light what the sun doesn't reach.</param>
/// <param name="Soft">Scales the edges of shadows and panes.</param>
/// <param name="Shafts">How visible the sunbeams are.</param>
/// <param name="Sheen">What the desk mirrors of sun and lamp, in linear light.</param>
readonly record struct Weather(
    float Sun, float Sky, float Room, float Lamp, Colour Cast, Colour Shade, float Soft, float Shafts, Vector3 Sheen)
{
    public static readonly Weather Rain = new(
        Sun: 1.75f, Sky: 0.62f, Room: 0.54f, Lamp: 0.95f, Lean(0xECEEF0, 0.5f), Lean(0xFFFFFF, 0.55f),
        Soft: 3.4f, Shafts: 0, Sheen: new(0.038f, 0.035f, 0.03f));

    public static readonly Weather Night = new(
        Sun: 0.2f, Sky: 0.14f, Room: 0.34f, Lamp: 0.85f, Lean(0x9FB4F0, 0.45f), Lean(0xFFFFFF, 0.55f),
        Soft: 2, Shafts: 0, Sheen: new(0.033f));

    static readonly Weather Morning = new(
        Sun: 2.75f, Sky: 0.47f, Room: 0.56f, Lamp: 0.75f, Lean(0xFFDFAC, 0.5f), Lean(0xFFFFFF, 0.55f),
        Soft: 1, Shafts: 0.09f, Sheen: new(0.042f, 0.043f, 0.032f));

    static readonly Weather Afternoon = new(
        Sun: 3.3f, Sky: 0.47f, Room: 0.56f, Lamp: 0.75f, Lean(0xFFDCA8, 0.66f), Lean(0xFFFFFF, 0.7f),
        Soft: 1.1f, Shafts: 0.13f, Sheen: new(0.042f, 0.052f, 0.038f));

    static readonly Weather Evening = new(
        Sun: 3.2f, Sky: 0.42f, Room: 0.5f, Lamp: 0.85f, Lean(0xFFC896, 0.85f), Lean(0xD2D0FF, 0.75f),
        Soft: 1.5f, Shafts: 0.12f, Sheen: new(0.07f, 0.06f, 0.03f));

    /// <summary>A fair day: clear until noon, golden in the afternoon, and then an amber sun in a blue room.</summary>
    public static Weather Fair(float hour) =>
        Between(Between(Morning, Afternoon, Maths.InverseLerp(13.5f, 16, hour)), Evening, Maths.InverseLerp(17, 18.3f, hour));

    /// <summary>Towards a blue dusk with the lamp off. The shadows stay as they were.</summary>
    public Weather Dimmed(float by) => Between(this, this with
    {
        Sun = 0.07f * Sun,
        Sky = 0.25f * Sky,
        Room = 0.25f * Room,
        Lamp = 0,
        Shade = Lean(0x9FB4F0, 0.7f),
        Shafts = 0,
        Sheen = new(0.11f, 0.07f, 0.01f),
    }, by);

    /// <summary>Both colours are sRGB.</summary>
    public static Colour Leaning(Colour colour, Colour to) => Colour.Lerp(colour, to, to.A).WithAlpha(1);

    static Colour Lean(int rgb, float by) => Colour.Hex(rgb).WithAlpha(by);

    static Weather Between(Weather from, Weather to, float t) => new(
        Maths.Lerp(from.Sun, to.Sun, t), Maths.Lerp(from.Sky, to.Sky, t), Maths.Lerp(from.Room, to.Room, t),
        Maths.Lerp(from.Lamp, to.Lamp, t), Colour.Lerp(from.Cast, to.Cast, t), Colour.Lerp(from.Shade, to.Shade, t),
        Maths.Lerp(from.Soft, to.Soft, t), Maths.Lerp(from.Shafts, to.Shafts, t), Maths.Lerp(from.Sheen, to.Sheen, t));
}
