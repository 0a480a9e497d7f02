namespace Velmora.Look;

/// <summary>Turns the day's light into the engine's sun, sky, room and lamp. The numbers that balance the picture are here.</summary>
/// <param name="bulb">The place in the lamp's model where its light comes from; it shines along its down axis.</param>
public sealed class DeskLighting(DeskLight light, Node? bulb)
{
    /// <summary>The daylight keys' sun and fill on a fair morning.</summary>
    const float UsualSun = 2.9f, UsualFill = 0.29f;

    /// <summary>The device's radius on the mat for which the window is measured.</summary>
    const float UsualRadius = 5.6f;

    static readonly Weather Fair = new(Sun: 2.2f, Sky: 0.52f, Room: 0.56f, Lamp: 0.95f, Colour.Hex(0xFFE2AE), Soft: 1, Shafts: 0.09f);
    static readonly Weather Rain = new(Sun: 1.55f, Sky: 0.6f, Room: 0.52f, Lamp: 0.95f, Colour.Hex(0xECEEF0), Soft: 3, Shafts: 0);
    static readonly Weather Night = new(Sun: 0.2f, Sky: 0.14f, Room: 0.34f, Lamp: 0.85f, Colour.Hex(0x9FB4F0), Soft: 2, Shafts: 0);

    /// <summary>From the device to where the lamp's light comes from at night, when it must reach the whole mat.</summary>
    static readonly Vector3 NightLamp = new(-2.6f, 7.8f, -1.3f);

    /// <summary>By the lamp's level.</summary>
    static readonly float[] LampStrengths = [0.6f, 1, 1.35f];

    static readonly Colour Haze = Colour.Hex(0xFFA842);

    Weather weather = Fair;
    (Vector3 Lit, float Scale) window = (default, 1);
    float dusk;

    public Light Sun => light.Sun;
    public Light Lamp => light.Lamp;

    /// <summary>0 dim, 1 mid, 2 bright.</summary>
    public int LampLevel { get; set; } = 1;

    public void Shine(Daylight day, Vector3 toSun, bool rain, bool night)
    {
        (weather, dusk) = (night ? Night : rain ? Rain : Fair, night ? 0 : day.dusk);
        // The keys differ little, so that no hour is hard to work in; the picture can bear a little more.
        float sun = MathF.Pow(day.sunPower / UsualSun, 1.5f), fill = MathF.Sqrt(day.fillPower / UsualFill) * (1 - dusk);

        Sun.Node.Rotation = Maths.LookRotation(-toSun, Vector3.Up);
        (Sun.Colour, Sun.Intensity) = (Colour.Lerp(day.sun.Srgb, weather.Cast, 0.45f), weather.Sun * sun * (1 - dusk));
        (Sun.SkyColour, Sun.SkyIntensity) = (Colour.Lerp(day.fill.Srgb, Colour.White, 0.4f), weather.Sky * fill);
        Sun.Size = LookPreset.SoftK * LookScene.ShadowRadius * weather.Soft;
        light.Room.Tint = Colour.Lerp(day.fill, Colour.White, 0.7f).Srgb;
        (light.Room.Intensity, light.Room.Reflections) = (weather.Room * fill, night ? 0.6f : 1 - dusk);
        Shader.Globals.Set("_LookShafts", weather.Shafts * sun);
        HangPanes();
    }

    /// <param name="lit">The point of the desk that the middle of the window shines on.</param>
    /// <param name="radius">How far the device reaches on the mat.</param>
    public void PlaceWindow(Vector3 lit, float radius)
    {
        window = (lit, radius / UsualRadius);
        HangPanes();
    }

    /// <summary>Follows the lamp's head, and the height at which the stage holds the device.</summary>
    public void Follow(BenchWorld world)
    {
        (light.Room.HeldHeight, light.Room.LyingHeight) = (world.anchor.Y - 0.45f, 0.3f);
        if (!bulb.Exists() || new Ray(bulb.Position, -bulb.Up) is var beam && !beam.HitsPlane(Vector3.Zero, Vector3.Up, out float distance))
            return;

        // The shade would keep the light to the corner; it is let out towards the work.
        bool night = weather == Night;
        float strength = weather.Lamp * LampStrengths[LampLevel] * (1 + 2 * dusk);
        Vector3 aim = Vector3.Lerp(beam.At(distance), world.anchorOnMat, night ? 1 : 0.35f);
        light.PlaceLamp(night ? aim + NightLamp : beam.Origin, aim, strength);
        (Lamp.Cone, Lamp.Colour) = night ? (114, Colour.Hex(0xFFD29E)) : (100, Colour.Hex(0xFFBD78));
        Shader.Globals.Set("_LookHaze", Haze.Rgb * 0.22f * strength);
        Shader.Globals.Set("_LookHazeAt", new Vector4(Vector3.Lerp(beam.Origin, aim, 0.35f), 2.2f));
    }

    /// <summary>The bars' crosses fall beside the device, not over it.</summary>
    void HangPanes()
    {
        Sun.Node.Position = window.Lit + (Sun.Node.Right * -0.3f + Sun.Node.Up * -1.9f) * window.Scale;
        Sun.Range = 19;
        bool open = weather == Night || !LookScene.WindowInShader;
        var panes = new WindowPanes(3, 2, new Vector2(25, 14) * window.Scale, Bar: 0.72f, Blur: 0.9f * weather.Soft);
        Sun.Panes = open ? null : panes with { Pool = new Vector3(0.9f, 1.9f, 9.6f) * window.Scale };
    }

    /// <summary>The strengths of the lights, the colour that the sun leans to, and how soft and how visible the sunbeams are.</summary>
    sealed record Weather(float Sun, float Sky, float Room, float Lamp, Colour Cast, float Soft, float Shafts);
}
