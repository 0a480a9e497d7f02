namespace Velmora.Bench;

/// <summary>The layer of paint on a part in the style step.</summary>
public sealed class PaintCoat
{
    static PaintCoat() => App.Stopped += () => Legacy = false;

    /// <summary>The older way: paint and stickers go on a side of the device, not on a part.</summary>
    public static bool Legacy { get; set; }

    /// <summary>Lifts the brush off the coat.</summary>
    public void Lift() { }
}
