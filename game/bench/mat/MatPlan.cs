namespace Velmora.Bench;

/// <summary>Places for parts that are still to be laid down, found by laying them out on trial.</summary>
/// <param name="notch">By how many notches the longest are shortened.</param>
/// <param name="kept">The places with which the trial begins.</param>
public sealed class MatPlan(int notch, MatPlan.Way packing, IEnumerable<MatPlan.Place> kept)
{
    /// <summary>Where room is short, parts may lie half in the tool strip: when nothing else is free, or before anywhere else.</summary>
    public enum Way { Roomy, StripLast, StripFirst }

    /// <param name="Notch">The plan's, or a lower one for a part that has grown into the room left over.</param>
    public readonly record struct Place(Part Part, Spot Spot, string Stage, int Notch);

    public int Notch => notch;
    public Way Packing => packing;
    public List<Place> Places { get; } = [.. kept];

    /// <summary>Every part has found one.</summary>
    public bool Whole { get; set; }

    public Place PlaceOf(Part part) => Places.Find(place => place.Part == part);

    public Spot? SpotOf(Part part) => PlaceOf(part).Spot;
}
