namespace Velmora.Look;

/// <summary>The passes of the look's shader, in its order.</summary>
public enum LookPass
{
    Grade,
    OutlineMask,
    OutlineDown,
    OutlineEdge,
    Blur,
    OutlineOverlay,
    BloomHighPass,
    BloomGauss,
    BloomComposite,
    BloomAdd,
    PlanarCaster,
    BloomPrefilter,
    BloomDown,
    BloomUp,
}
