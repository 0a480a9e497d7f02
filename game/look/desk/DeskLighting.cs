namespace Velmora.Look;

/// <summary>Turns the day's light into the engine's sun, sky, room and lamp.</summary>
/// <param name="bulb">The place in the lamp's model where its light comes from; it shines along its down axis.</param>
public sealed class DeskLighting(DeskLight light, Node? bulb)
{
    /// <summary>The daylight keys' sun and fill on a fair morning.</summary>
    const float UsualSun = 2.9f, UsualFill = 0.29f;

    /// <summary>The device's radius on the mat for which the window is measured.</summary>
    const float UsualRadius = 5.6f;

    /// <summary>So much wider than the true sun's light, the shadows of high things melt away instead of ending in a line.</summary>
    const float Spread = 2.5f;

    /// <summary>From the device to where the lamp's light comes from at night, when it must reach the whole mat.</summary>
    static readonly Vector3 NightLamp = new(-2.6f, 7.8f, -1.3f);

    /// <summary>By the lamp's level.</summary>
    static readonly float[] LampStrengths = [0.6f, 1, 1.35f];

    static readonly Colour Haze = Colour.Hex(0xFFA842), NightLight = Colour.Hex(0xFFD29E);

    Weather weather = Weather.Fair(hour: 8);
    (Daylight day, Vector3 toSun, bool rain, bool night)? shone;
    (Vector3 Lit, float Scale) window = (default, 1);
    float dusk;
    bool night;

    public Light Sun => light.Sun;
    public Light Lamp => light.Lamp;

    /// <summary>0 dim, 1 mid, 2 bright.</summary>
    public int LampLevel { get; set; } = 1;

    public bool LampLit
    {
        get;
        set
        {
            field = value;
            foreach (var glass in bulb?.AllUnder<MeshRenderer>() ?? [])
                glass.Overrides.Set(LookIds.EmissionColor, value ? glass.Material!.GetColour(LookIds.EmissionColor) : Colour.Black);
        }
    } = true;

    /// <summary>From 0 to 1: the room is dimmed, whatever the hour.</summary>
    public float Evening
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (shone is var (day, toSun, rain, night))
                Shine(day, toSun, rain, night);
        }
    }

    public void Shine(Daylight day, Vector3 toSun, bool rain, bool night)
    {
        shone = (day, toSun, rain, night);
        weather = (night ? Weather.Night : rain ? Weather.Rain : Weather.Fair(day.hour)).Dimmed(Evening);
        (this.night, dusk) = (night, night ? 0 : day.dusk);
        // The keys differ little, so that no hour is hard to work in; the picture can bear a little more.
        float sun = MathF.Pow(day.sunPower / UsualSun, 1.5f), fill = MathF.Sqrt(day.fillPower / UsualFill) * (1 - dusk);

        Sun.Node.Rotation = Maths.LookRotation(-toSun, Vector3.Up);
        (Sun.Colour, Sun.Intensity) = (Weather.Leaning(day.sun.Srgb, weather.Cast), weather.Sun * sun * (1 - dusk));
        light.Room.Tint = Sun.SkyColour = Weather.Leaning(day.fill.Srgb, weather.Shade);
        Sun.SkyIntensity = weather.Sky * fill;
        Sun.Size = Spread * LookPreset.SoftK * LookScene.ShadowRadius * weather.Soft;
        (light.Room.Intensity, light.Room.Reflections, light.Room.Sheen) = (weather.Room * fill, night ? 0.6f : 1 - dusk, 1);
        Shader.Globals.Set("_LookShafts", weather.Shafts * sun);
        Shader.Globals.Set("_LookDeskSheen", weather.Sheen);
        Shader.Globals.Set("_LookCooler", Cooler(weather.Sheen * (night ? NightLight : Sun.Colour).Linear.Rgb));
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
        float strength = weather.Lamp * LampStrengths[LampLevel] * (1 + 2 * dusk) * (LampLit ? 1 : 0);
        var aim = Vector3.Lerp(beam.At(distance), world.anchorOnMat, night ? 1 : 0.35f);
        light.PlaceLamp(night ? aim + NightLamp : beam.Origin, aim, strength);
        (Lamp.Cone, Lamp.Colour) = night ? (114, NightLight) : (100, Colour.Hex(0xFFBD78));
        Shader.Globals.Set("_LookHaze", Haze.Rgb * 0.22f * strength);
        Shader.Globals.Set("_LookHazeAt", new Vector4(Vector3.Lerp(beam.Origin, aim, 0.35f), 2.2f));
    }

    /// <summary>What turns the warm light that the desk mirrors into a slightly cool grey, less one.</summary>
    static Vector3 Cooler(Vector3 mirrored)
    {
        const float MadeUpFor = 1.4f;
        return MadeUpFor * (new Vector3(Vector3.Dot(mirrored, new Vector3(0.2126f, 0.7152f, 0.0722f))) / mirrored - Vector3.One);
    }

    /// <summary>The window's sides cross the mat's far and near end, which stay in the shade.</summary>
    void HangPanes()
    {
        Sun.Node.Position = window.Lit + (Sun.Node.Right * 0.9f + Sun.Node.Up * -1.2f) * window.Scale;
        Sun.Range = 19;
        bool open = night || !LookScene.WindowInShader;
        var panes = new WindowPanes(2, 3, new Vector2(12.6f, 12.5f) * window.Scale, Bar: 0.56f * window.Scale, Blur: 0.4f * weather.Soft);
        Sun.Panes = open ? null : panes with { Pool = new Vector3(0, -0.5f, 10.5f) * window.Scale };
    }
}
