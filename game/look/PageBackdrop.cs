namespace Velmora.Look;

/// <summary>What lies beside the stage in a wide window: for now a plain dark brown.</summary>
public sealed class PageBackdrop : Component
{
    protected override void OnCreated() =>
        Node.Add(new Camera { Layers = 0, DrawOrder = -100, Background = Colour.Hex(0x2A1F18), Grade = null, DrawsShadows = false });
}
