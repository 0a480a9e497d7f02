namespace Tarvik.UI;

/// <summary>The room between a container's edges and what lies in it.</summary>
public readonly record struct Padding(int Left, int Right, int Top, int Bottom)
{
    /// <summary>Before the first thing along an axis: 0 is across from the left, 1 is down from the top.</summary>
    public int Before(int axis) => axis == 0 ? Left : Top;

    public int Both(int axis) => axis == 0 ? Left + Right : Top + Bottom;
}
