namespace Velmora.Bench;

public enum Phase
{
    /// <summary>Taking apart, cleaning, mending and rebuilding.</summary>
    Work,

    /// <summary>Paint and stickers.</summary>
    Style,
    Done,
}
