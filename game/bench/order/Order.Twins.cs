namespace Velmora.Bench;

// Like parts that may take each other's seat, and the poles of batteries.
public sealed partial class Order
{
    /// <summary>Of a battery's length. A short plus end stands out by so little that a thicker slice takes in the can behind it.</summary>
    const float EndSlice = 0.01f;

    readonly Dictionary<Part, (int axis, int sign)> battPole = [];

    /// <summary>Every swap so far, in order; the job's memory plays them again.</summary>
    public readonly List<(Part a, Part b)> SeatSwaps = [];

    public bool AnyTwins => level.plan?.twins ?? false;

    public static bool IsBattery(Part? part) =>
        part is { screw: false }
        && (part.def.name?.Contains("battery", StringComparison.OrdinalIgnoreCase) == true
            || part.def.nameVi?.StartsWith("Pin", StringComparison.Ordinal) == true);

    /// <summary>The smallest side of the part's box.</summary>
    static float Thin(Part part) => part.box.Size.Smallest;

    public bool Twins(Part a, Part b)
    {
        if (a == b || a.screw || b.screw || a.def.name != b.def.name)
            return false;

        float slack = 0.03f * a.box.Size.Length();
        if (IsBattery(a) && IsBattery(b))
            return (a.box.Size - b.box.Size).Length() <= slack && SameWaits(a.def.after, b.def.after);
        return AnyTwins
            && MathF.Abs(a.box.Size.Length() - b.box.Size.Length()) <= slack
            && MathF.Abs(Thin(a) - Thin(b)) <= 0.05f * Thin(a) + 0.0001f;
    }

    static bool SameWaits(List<string> a, List<string> b) => a.Count == b.Count && a.TrueForAll(b.Contains);

    /// <summary>The long axis of the part's own frame (0 to 2), and the side of it where the narrow plus end lies; 0 when alike.</summary>
    public (int axis, int sign) PoleOf(Part part)
    {
        if (!battPole.TryGetValue(part, out var pole))
            battPole[part] = pole = ReadPole(Level.OwnVertices(part.obj, withHidden: true, _ => 1));
        return pole;
    }

    static (int axis, int sign) ReadPole(List<Vector3> points)
    {
        if (points.Count == 0)
            return (2, 0);

        var (min, max) = (points.Aggregate(Vector3.Min), points.Aggregate(Vector3.Max));
        var size = max - min;
        int axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        float length = size[axis];
        float lowEnd = 0, highEnd = 0;
        foreach (var point in points)
        {
            var across = point - (min + max) / 2;
            across[axis] = 0;
            if (point[axis] < min[axis] + EndSlice * length)
                lowEnd = MathF.Max(lowEnd, across.Length());
            if (point[axis] > max[axis] - EndSlice * length)
                highEnd = MathF.Max(highEnd, across.Length());
        }
        return (axis, MathF.Abs(lowEnd - highEnd) < 0.02f * length ? 0 : lowEnd > highEnd ? 1 : -1);
    }

    /// <summary>Batteries keep the poles of their new seats; other twins take their places in the order of parts with them.</summary>
    public void SwapSeats(Part a, Part b)
    {
        SeatSwaps.Add((a, b));
        (a.homePos, b.homePos) = (b.homePos, a.homePos);
        var turnOfA = a.homeQuat;
        RestPoses.Rehome(a, b.homeQuat);
        RestPoses.Rehome(b, turnOfA);
        if (IsBattery(a) && IsBattery(b))
        {
            var (poleA, poleB) = (PoleOf(a), PoleOf(b));
            bool opposed = poleA.axis == poleB.axis && poleA.sign * poleB.sign < 0;
            Flip(a, poleA, opposed);
            Flip(b, poleB, opposed);
        }
        else
        {
            SwapLinks(a, b);
        }
        Log.Info($"[twins] {a.Id} <-> {b.Id} seats");
    }

    /// <summary>Turns a battery end for end about its middle, so that its seat stays where it was.</summary>
    static void Flip(Part part, (int axis, int sign) pole, bool flip)
    {
        if (!flip || pole.sign == 0)
            return;
        var halfTurn = Quaternion.CreateFromAxisAngle(pole.axis == 1 ? Vector3.UnitX : Vector3.UnitY, MathF.PI);
        var middle = part.mid * part.scale;
        part.homePos += part.homeQuat * (middle - halfTurn * middle);
        RestPoses.Rehome(part, part.homeQuat * halfTurn);
    }

    void SwapLinks(Part a, Part b)
    {
        foreach (var part in needs.Keys.ToList())
            needs[part] = needs[part].ConvertAll(other => other == a ? b : other == b ? a : other);
        if (needs.TryGetValue(a, out var ofA) && needs.TryGetValue(b, out var ofB))
            (needs[a], needs[b]) = (ofB, ofA);
        LinkBelow();
    }
}
