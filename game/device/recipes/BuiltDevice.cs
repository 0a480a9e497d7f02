using System.Diagnostics;

namespace Velmora.Device;

/// <summary>A device that was built from its recipe. It owns all that the building made.</summary>
public sealed class BuiltDevice
{
    public required Recipe recipe;

    /// <summary>The hidden tree that a level copies.</summary>
    public Node template = null!;

    /// <summary>The node in it whose children are the parts.</summary>
    public Node keyNode = null!;

    /// <summary>The parts that are just as the base device has them.</summary>
    public readonly HashSet<string> asBase = [];

    /// <summary>Something has another place or shape than in the base device.</summary>
    public bool geometryEdited;

    /// <summary>The material slots that the recipe changed, as "lid.m0".</summary>
    public readonly List<string> overridden = [];

    public readonly List<Material> made = [];

    /// <summary>The kit's shapes on it, which the kit keeps as long as the device is loaded.</summary>
    public readonly HashSet<KitShape> shapes = [];

    public readonly List<string> warnings = [];

    /// <summary>When the building began.</summary>
    public readonly long started = Stopwatch.GetTimestamp();
}
