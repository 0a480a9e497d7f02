namespace Velmora.Bench;

/// <summary>
/// A part in the hands of one sequence or finger. In a using block it is given back however the sequence ends; where play goes on
/// with the part, <see cref="Return"/> gives it back before. Whoever takes the part over meanwhile keeps it.
/// </summary>
public sealed class Lease(Part part) : IDisposable
{
    public void Return() => part.GiveBack(this, stranded: false);

    /// <summary>A sequence that got this far without returning its part has failed, and left it wherever it was.</summary>
    public void Dispose() => part.GiveBack(this, stranded: true);
}
