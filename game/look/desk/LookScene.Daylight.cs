namespace Velmora.Look;

// The hours of a job, its weather, and the light that follows from them.
public sealed partial class LookScene
{
    public const float DeskTop = DeskLight.DeskTop;

    /// <summary>The seconds of play in which the hour moves from a job's start to its end.</summary>
    public const float ShiftSeconds = 120;

    public const float ShadowRadius = 57 / 1024f, DeskFill = 1.35f, ExposureK = 1;

    /// <summary>The window stands this many degrees left of straight ahead: light comes from the upper left, as in all drawn art.</summary>
    public const float WindowBearing = 36;

    const float FlickerSeconds = 0.7f;

    /// <summary>The keys of the base look.</summary>
    public static readonly Daylight[] Keys =
    [
        new(7, 0xFFC28A, 2.4f, 0.25f, 0xE8D8C8, 0.32f, 0.15f),
        new(10, 0xFFDCB0, 2.5f, 0.6f, 0xEEE4D8, 0.36f, 0),
        new(13, 0xFFE4C0, 2.3f, 0.85f, 0xF0E8DE, 0.38f, 0),
        new(16, 0xFFCB8C, 2.7f, 0.55f, 0xECD8C0, 0.36f, 0.03f),
        new(18, 0xFFB878, 2.6f, 0.42f, 0xE2C4A6, 0.35f, 0.18f),
        new(20, 0xFFA468, 1.8f, 0.3f, 0xB8A8B8, 0.3f, 0.5f),
    ];

    static readonly (float exposure, float warmth)[] Lamp = [(0.8f, 0.55f), (1, 0), (1.04f, 0.08f)];
    static readonly Vector3 FirstSun = new(-14, 22, -26);

    float lightT, dayExposure = LookPost.UsualExposure;

    /// <summary>Seconds since the lamp was switched on; -1 once it has stopped flickering.</summary>
    float lampAnim = -1;

    /// <summary>From 1.</summary>
    public int job { get; private set; } = 1;

    public bool rain { get; private set; }
    public float dayHour { get; private set; } = 8;
    public bool nightNow { get; private set; }

    /// <summary>The sun as seen from the desk, in mirrored x. A job keeps the one that it began with.</summary>
    public Vector3 sunPos3 { get; private set; } = FirstSun;

    float Night => nightNow ? 1 : 0;
    Vector3 ToSun => Maths.Mirror(sunPos3).Normalised;

    public static Colour HexLin(int rgb) => Colour.Hex(rgb).Linear;

    public static Daylight DaylightAt(float hour)
    {
        var keys = LookPreset.Keys ?? Keys;
        // Evening lasts until the lamp's hour, and then it is night at once.
        if (LookPreset.On && hour < LookPreset.LampHour)
            hour = MathF.Min(hour, Array.FindLast(keys, static key => key.hour < LookPreset.LampHour).hour);
        hour = Math.Clamp(hour, keys[0].hour, keys[^1].hour);
        int i = 0;
        while (i < keys.Length - 2 && hour > keys[i + 1].hour)
            i++;
        return Daylight.Between(keys[i], keys[i + 1], hour);
    }

    /// <summary>A day has two jobs, which count from 1.</summary>
    public static bool IsRainy(int job) => (job + 1) / 2 is var day && (day % 4 == 3 || (day % 7 == 5 && job % 2 == 0));

    public static Daylight Rainy(Daylight light) => light with
    {
        sunPower = light.sunPower * 0.75f,
        sun = Colour.Lerp(light.sun, HexLin(0xD8DEE6), 0.4f),
        fillPower = light.fillPower * 1.3f,
        fill = Colour.Lerp(light.fill, HexLin(0xC4CCD6), 0.35f),
        dusk = MathF.Max(light.dusk, 0.12f),
    };

    public static (float start, float end) ShiftHours(int job) =>
        LookPreset.On ? LookPreset.Hours(job) : job % 2 == 1 ? (8, 12) : (12, 18.5f);

    /// <summary>The lamp's brightness so many seconds after it was switched on.</summary>
    public static float LampFlicker(float seconds) => seconds switch
    {
        < 0 => 1,
        < 0.12f => 0.3f,
        < 0.18f => 0.95f,
        < 0.26f => 0.45f,
        < 0.32f => 1.02f,
        < 0.38f => 0.8f,
        _ => 0.85f + 0.15f * Maths.Clamp01((seconds - 0.38f) / 0.3f),
    };

    /// <summary>Gives the look's shaders the sun and the room.</summary>
    public static void ApplyLights(Daylight light, Vector3 sunPosition)
    {
        var globals = Shader.Globals;
        globals.Set("_LookSunDir", Maths.Mirror(sunPosition).Normalised);
        globals.Set("_LookSunColor", light.sun.Rgba * float.Lerp(light.sunPower, 2.5f, 0.75f) * 2.2f);
        globals.Set("_LookRoomDir", new Vector3(-1, 15, 3).Normalised);
        globals.Set("_LookRoomColor", Vector4.Lerp(light.fill.Rgba, Vector4.One, 0.35f) * (light.fillPower * 0.5f + 0.52f));
        globals.Set("_LookEnvIntensity", light.fillPower * 0.75f + 0.36f);
        globals.Set("_LookDeskFill", DeskFill);
    }

    public Daylight Today(float hour) => rain ? Rainy(DaylightAt(hour)) : DaylightAt(hour);

    /// <param name="holdSun">Sun and window stay where they are.</param>
    public void SetDaylight(Daylight light, bool holdSun)
    {
        if (!holdSun)
            sunPos3 = SunPosition(light);
        dayExposure = LookPost.UsualExposure - 0.03f * Maths.Clamp01((light.hour - 12) / 6.5f);
        bool nightChanges = LookPreset.IsNight(light.hour) != nightNow;
        if (nightChanges)
        {
            nightNow = !nightNow;
            lampAnim = holdSun && nightNow ? 0 : -1;
            if (lampAnim == 0)
                GameAudio.Play("tick");
        }

        ApplyLamp();
        ApplyPreset(light.hour);
        ApplyLights(light, sunPos3);
        lighting?.Shine(light, ToSun, rain, nightNow);
        game?.Camera.Background = Colour.Lerp(HexLin(0x24170F), HexLin(0x120D14), light.dusk * 0.6f).Srgb;
        if (!holdSun || nightChanges)
            PlaceWindow();
    }

    /// <summary>The base look's values are the neutral ones, and so is a tint of all zeros.</summary>
    public void ApplyPreset(float hour)
    {
        var globals = Shader.Globals;
        globals.Set("_LookShadeTint", LookPreset.ShadeTintAt(hour));
        globals.Set("_LookShadowRadius", LookPreset.SoftK * ShadowRadius);
        globals.Set("_LookGradeTint", LookPreset.On ? new Vector4(LookPreset.GradeTint(Night).Rgb, LookPreset.Saturation) : Vector4.Zero);
        globals.Set("_LookVig", LookPreset.Vignette(Night));
    }

    public void ApplyLamp()
    {
        var (exposure, warmth) = Lamp[lampLevel];
        float ofPreset = LookPreset.On ? LookPreset.Exposure(Night) * LampFlicker(lampAnim) : 1;
        (LookPost.Exposure, LookPost.Warm) = (exposure * dayExposure * ExposureK * ofPreset, warmth);
        lighting?.LampLevel = lampLevel;
    }

    /// <summary>With a preset the sun stands as at ten o'clock all day.</summary>
    static Vector3 SunPosition(Daylight light)
    {
        float across = (Maths.Clamp01(((LookPreset.On ? 10 : light.hour) - 7) / 13) * 2 - 1) * 0.55f * 18;
        float elevation = LookPreset.On ? 0.78f : Maths.Clamp01(light.sunHeight) * 0.6f + 0.42f;
        var bearing = Maths.AngleAxis(WindowBearing, Vector3.Up) * new Vector3(across, 0, -26).Normalised;
        return 2.5f * (bearing * 34 + Vector3.Up * (MathF.Tan(elevation) * 26 + 6));
    }
}
