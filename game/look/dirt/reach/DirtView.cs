namespace Velmora.Look;

/// <summary>One of the fourteen ways from which a part is looked at: along its axes, and from its corners.</summary>
readonly record struct DirtView(Vector3 Way, bool Diagonal)
{
    public static readonly DirtView[] Views =
    [
        .. DirtCells.CellWay3.Select(way => new DirtView(way, false)),
        .. Enumerable.Range(0, 8)
            .Select(bits => new DirtView(new Vector3(Sign(bits & 4), Sign(bits & 2), Sign(bits & 1)).Normalised, true)),
    ];

    /// <summary>A view from a corner must show more to be chosen.</summary>
    public float Weight => Diagonal ? 0.8f : 1;

    /// <summary>Right and up for whoever looks against a direction.</summary>
    public static (Vector3 Right, Vector3 Up) Basis(Vector3 towardsEye)
    {
        var right = Vector3.Cross(MathF.Abs(towardsEye.Y) > 0.9f ? Vector3.Forward : Vector3.Up, towardsEye).Normalised;
        return (right, Vector3.Cross(towardsEye, right));
    }

    static int Sign(int bit) => bit == 0 ? -1 : 1;
}
