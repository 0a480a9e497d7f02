namespace Velmora.Look;

/// <summary>
/// The mood of desk and counter, and the time of day at which jobs are played; a developer picks both. Preset 0 is the base look, in
/// which every value is neutral. Wherever a value asks for night, that runs from 0 to 1.
/// </summary>
public static class LookPreset
{
    public const string PresetKey = "velmora.lookPreset", SlotKey = "velmora.lookSlot";
    public const int DefaultPreset = 7, DefaultSlot = 0;

    /// <summary>From this hour on it is night, and the lamp is the light.</summary>
    public const float LampHour = 19.2f;

    public const float PartSat = 0, PlasticGloss = 0.72f, DepthRim = 0.16f, DepthShade = 0.07f;

    /// <summary>The one preset whose shade follows the hour.</summary>
    const int Hourly = 7;

    const string Morning = "morning";

    public static readonly IReadOnlyList<string> Names = [.. Mood.All.Select(mood => mood.Name)];
    public static readonly IReadOnlyList<string> ShortNames = [.. Mood.All.Select(mood => mood.ShortName)];
    public static readonly IReadOnlyList<string> SlotNames = ["Tự động", "Sáng", "Trưa", "Chiều", "Tối", "Đêm (đèn)"];

    static readonly (float Hour, Vector3 Tint)[] ShadeKeys =
    [
        (7, new(0.2f, 0.19f, 0.3f)), (12, new(0.22f, 0.2f, 0.24f)), (15.5f, new(0.36f, 0.24f, 0.16f)),
        (18.5f, new(0.33f, 0.21f, 0.19f)), (20.5f, new(0.24f, 0.22f, 0.27f)),
    ];

    static LookPreset() => App.Stopped += () => (Current, Slot, AtCounter, CounterStreet) = (-1, -1, false, Morning);

    /// <summary>Listeners stay for the life of the process.</summary>
    public static event Action? Changed;

    /// <summary>-1 until loaded; <see cref="Pick"/> loads.</summary>
    public static int Current { get; set; } = -1;

    /// <summary>-1 until loaded; <see cref="TimeSlot"/> loads.</summary>
    public static int Slot { get; set; } = -1;

    public static bool AtCounter { get; set; }

    /// <summary>The street picture that the counter shows.</summary>
    public static string CounterStreet { get; set; } = Morning;

    public static int Pick => Load().preset;
    public static int TimeSlot => Load().slot;
    public static bool On => Pick > 0;

    /// <summary>Null in the base look.</summary>
    public static Daylight[]? Keys => Picked.Keys;

    public static Vector4 ShadeTint => Picked.Shade;
    public static float SoftK => Picked.Soft;
    public static float Saturation => Picked.Sat;

    /// <summary>Not while a developer has picked the time of day.</summary>
    public static bool DuskAtCounter => On && TimeSlot == 0 && AtCounter && CounterStreet == "evening";

    public static float CounterSat => 1;
    public static float CounterExp => 1;
    public static float CounterStreetK => 1;
    public static Colour CounterGrade => Colour.White;
    public static float CounterLampK => CounterInMorningLight ? 1 : Picked.LampK;
    public static Colour CounterLampTint => CounterInMorningLight ? Colour.White : Picked.LampTint;
    public static float StreetK => Picked.StreetK;
    public static float CounterCastK => On && CounterStreet != Morning ? 0.97f : 230 / 255f;

    public static Colour CounterWallTint => (On ? CounterStreet : Morning) switch
    {
        "afternoon" => new Colour(1.25f, 1.11f, 1.04f),
        "evening" => new Colour(0.9f, 0.88f, 0.9f),
        "rain" => new Colour(1.3f, 1.16f, 1.1f),
        _ => Colour.White,
    };

    public static Colour CounterRoomTint => (On ? CounterStreet : Morning) switch
    {
        "afternoon" => new Colour(1.12f, 1.05f, 0.98f),
        "evening" => new Colour(0.95f, 0.93f, 0.95f),
        "rain" => new Colour(1.08f, 1.03f, 1),
        _ => Colour.White,
    };

    static Mood Picked => Mood.All[Pick];
    static bool CounterInMorningLight => Pick == Hourly && CounterStreet == Morning;

    public static (int preset, int slot) Load()
    {
        if (Current < 0)
            Current = Math.Clamp(Preferences.GetInt(PresetKey, DefaultPreset), 0, Names.Count - 1);
        if (Slot < 0)
            Slot = Math.Clamp(Preferences.GetInt(SlotKey, DefaultSlot), 0, SlotNames.Count - 1);
        return (Current, Slot);
    }

    public static void Set(int preset) => Store(PresetKey, Current = Math.Clamp(preset, 0, Names.Count - 1));
    public static void SetSlot(int slot) => Store(SlotKey, Slot = Math.Clamp(slot, 0, SlotNames.Count - 1));

    /// <summary>The hours that a job spans; jobs count from 1, and the odd ones are the morning's.</summary>
    public static (float start, float end) Hours(int job) => TimeSlot switch
    {
        1 => (8.5f, 8.5f),
        2 => (12.5f, 12.5f),
        3 => (15.5f, 15.5f),
        4 => (18.3f, 18.3f),
        5 => (20.5f, 20.5f),
        _ => job % 2 == 1 ? (8, 13) : (14, 17),
    };

    public static Vector4 ShadeTintAt(float hour)
    {
        if (Pick != Hourly)
            return ShadeTint;
        int i = 0;
        while (i < ShadeKeys.Length - 2 && hour > ShadeKeys[i + 1].Hour)
            i++;
        var (early, late) = (ShadeKeys[i], ShadeKeys[i + 1]);
        return new Vector4(Maths.Lerp(early.Tint, late.Tint, Maths.Smooth(Maths.InverseLerp(early.Hour, late.Hour, hour))), ShadeTint.W);
    }

    public static bool IsNight(float hour) => On && hour >= LampHour;
    public static Colour GradeTint(float night) => Colour.Lerp(Picked.TintDay, Picked.TintNight, night);
    public static float Exposure(float night) => Maths.Lerp(Picked.ExpDay, Picked.ExpNight, night);
    public static float Vignette(float night) => On ? 0.04f + Maths.Clamp01(night) * (Pick == Hourly ? 0.18f : 0.38f) : 0;

    public static void SetPartSat()
    {
        Shader.Globals.Set("_LookPartSat", PartSat);
        Shader.Globals.Set("_LookDepth", new Vector2(DepthRim, DepthShade));
        Shader.Globals.Set("_LookPlasticGloss", PlasticGloss);
    }

    static void Store(string key, int value)
    {
        Preferences.Set(key, value);
        Changed?.Invoke();
    }
}
