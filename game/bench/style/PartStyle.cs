namespace Velmora.Bench;

/// <summary>What the owner wants painted or stuck on a part, and how far that is.</summary>
public sealed class PartStyle
{
    public bool paintWant, painted;
    public bool stickerWant, stuck;
    public PaintCoat? coat;

    /// <summary>A sign and an axis letter, such as "+y".</summary>
    public string? paintFace, stickerFace;
    public int stickerCount;
}
