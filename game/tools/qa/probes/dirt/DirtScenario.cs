namespace Velmora.Tools;

/// <summary>One way of wiping one shape; the size is the layer's, in texels.</summary>
sealed record DirtScenario(string Name, string Shape, string Kind, string Tool, int Size, int TouchesAFrame)
{
    /// <summary>Dirt on every face.</summary>
    public bool All { get; init; }
}
