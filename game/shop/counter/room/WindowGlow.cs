/*
 * Lays four flat quads over the old room, three along the window's frame and one on the counter,
 * and colours them by the time of day. The constructor bakes two white textures whose alpha holds
 * the shape of the light, and Add builds a quad with its own material for each place. Tint later
 * changes just the colours of those materials, so it has to be called once before the light has
 * its hue.
 */
namespace Velmora.Shop;

/// <summary>Daylight on the frame of the old room's window, and a pool of it on the counter. Off unless it is switched on.</summary>
public sealed class WindowGlow
{
    public static bool WindowLightOn;

    readonly List<(Material Material, float Strength)> glows = [];
    readonly Node light;

    /// <summary>
    /// The switch is static and would otherwise keep its value after the app stops.
    /// </summary>
    static WindowGlow() => App.Stopped += () => WindowLightOn = false;

    internal WindowGlow(Node parent)
    {
        light = new Node("window light");
        light.SetParent(parent, keepWorldPose: true);
        // The frame's light is strongest at v = 0 and gone at v = 1; the pool runs the other way.
        var frame = GlowTex("frame glow", (u, v) => (1 - v) * (1 - v) * Soft(u, 0.06f));
        var pool = GlowTex("window pool", (u, v) => MathF.Pow(v, 1.5f) * Soft(u, 0.18f));

        Add("frame glow top", frame, 0.45f, new(-119.5f, 150, -13), new(119.5f, 150, -13), new(119.5f, 172, -13), new(-119.5f, 172, -13));
        foreach (var (name, side) in new[] { ("frame glow left", -1), ("frame glow right", 1) })
        {
            // The corners start at the inner edge, so u climbs the frame and v leads outwards: the
            // glow fades away from the opening.
            float inner = 97.5f * side, outer = 119.5f * side;
            Add(name, frame, 0.85f, new(inner, 18, -5), new(inner, 172, -5), new(outer, 172, -5), new(outer, 18, -5));
        }
        Add("window pool", pool, 0.5f, new(-97.5f, 20.7f, 5), new(97.5f, 20.7f, 5), new(97.5f, 20.7f, -21), new(-97.5f, 20.7f, -21));
    }

    static Colour WindowLightColour(string street) => street switch
    {
        "morning" => new Colour(1, 0.95f, 0.82f),
        "afternoon" => new Colour(1, 0.86f, 0.62f),
        "evening" => new Colour(1, 0.66f, 0.42f, 0.7f),
        "rain" => new Colour(0.72f, 0.84f, 1, 0.55f),
        _ => new Colour(1, 0.92f, 0.78f),
    };

    internal void Tint(string street)
    {
        var colour = WindowLightColour(street);
        // The street's alpha is scaled by each quad's strength: in the evening a side of the frame
        // gets 0.7 * 0.85 = 0.595.
        foreach (var (material, strength) in glows)
            material.Colour = colour.WithAlpha(colour.A * strength);
    }

    /// <summary>
    /// Fades both ends of u: with an edge of 0.06, u = 0.03 is half way in, and from 0.06 to 0.94
    /// it is full.
    /// </summary>
    static float Soft(float u, float edge) => Maths.Smooth(Maths.Clamp01(MathF.Min(u, 1 - u) / edge));

    static Texture GlowTex(string name, Func<float, float, float> strength)
    {
        var texture = new Texture(64, 32) { Name = name, Wrap = TextureWrap.Clamp, Filter = TextureFilter.Bilinear };
        for (int y = 0; y < texture.Height; y++)
        {
            for (int x = 0; x < texture.Width; x++)
                texture.SetPixel(x, y, Colour.White.WithAlpha(strength((x + 0.5f) / texture.Width, (y + 0.5f) / texture.Height)));
        }
        return texture;
    }

    /// <param name="corners">In room units, from the bottom left, anticlockwise.</param>
    void Add(string name, Texture picture, float strength, params Vector3[] corners)
    {
        var mesh = new Mesh("window light");
        mesh.SetPositions([.. corners.Select(corner => Counter.RoomPt(Counter.U(corner)))]);
        // These belong to the corners one by one, so Add needs exactly four.
        mesh.SetUvs(0, (Vector2[])[new(0, 0), new(1, 0), new(1, 1), new(0, 1)]);
        mesh.SetIndices([0, 1, 2, 0, 2, 3]);
        var material = new Material("Velmora/WindowGlow") { Name = name, Texture = picture };
        Counter.Flat(name, light, mesh, material);
        glows.Add((material, strength));
    }
}
