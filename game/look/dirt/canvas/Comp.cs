namespace Velmora.Look;

/// <summary>How what is drawn meets what is there: the Porter-Duff operators of these names.</summary>
public enum Comp
{
    SourceOver,
    DestinationOut,
    DestinationIn,
    DestinationOver,
    Copy,
    SourceAtop,
    SourceIn,
}
