namespace Velmora.Look;

/// <summary>The light at one hour of the day. Its colours are linear.</summary>
public record struct Daylight
{
    public float hour, sunPower;

    /// <summary>0 to 1; it counts only without a preset.</summary>
    public float sunHeight;

    /// <summary>Of the room's light and of what shiny things mirror.</summary>
    public float fillPower;

    /// <summary>How far the background has turned dark, 0 to 1.</summary>
    public float dusk;

    public Colour sun, fill;

    /// <summary>The colours are 0xRRGGBB.</summary>
    public Daylight(float hour, int sun, float power, float height, int fill, float fillPower, float dusk) =>
        (this.hour, this.sun, sunPower, sunHeight, this.fill, this.fillPower, this.dusk) =
        (hour, Colour.Hex(sun).Linear, power, height, Colour.Hex(fill).Linear, fillPower, dusk);

    /// <summary>At an hour between those of two keys.</summary>
    public static Daylight Between(Daylight early, Daylight late, float hour)
    {
        float t = Maths.InverseLerp(early.hour, late.hour, hour);
        return new Daylight
        {
            hour = hour,
            sunPower = Maths.Lerp(early.sunPower, late.sunPower, t),
            sunHeight = Maths.Lerp(early.sunHeight, late.sunHeight, t),
            fillPower = Maths.Lerp(early.fillPower, late.fillPower, t),
            dusk = Maths.Lerp(early.dusk, late.dusk, t),
            sun = Colour.Lerp(early.sun, late.sun, t),
            fill = Colour.Lerp(early.fill, late.fill, t),
        };
    }
}
