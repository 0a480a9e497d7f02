namespace Velmora.Bench;

/// <summary>The layer of paint on a part in the style step.</summary>
public sealed class PaintCoat
{
    /// <summary>Lifts the brush off the coat.</summary>
    public void Lift() { }
}
