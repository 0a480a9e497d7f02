namespace Velmora.Bench;

/// <summary>
/// One removable piece of the device in a running job: a part or a screw. Positions and directions are in the frame of the level's
/// inner node unless said otherwise.
/// </summary>
public sealed class Part(PartData def, Node obj, LivePart? live = null)
{
    public readonly PartData def = def;
    public readonly Node obj = obj;

    /// <summary>What this job changes of the record, if anything.</summary>
    public readonly LivePart? live = live;
    public bool screw;

    /// <summary>The seat. It changes only when twins swap seats.</summary>
    public Vector3 homePos;
    public Quaternion homeQuat = Quaternion.Identity;

    /// <summary>The size in the seat against the size in the data; other than 1 only for screws.</summary>
    public float scale = 1;

    /// <summary>The shape's box about the pivot, as the part sits in its seat.</summary>
    public Bounds box;

    /// <summary>For parts that turn as they come out: the middle of the meshes in the node's own frame.</summary>
    public Vector3 mid;

    /// <summary>The way out of the seat (zero when the data gives none), and how far the part travels along it.</summary>
    public Vector3 outDir;
    public float dist;

    /// <summary>The part opens on a hinge instead of sliding out.</summary>
    public bool swings;
    public Quaternion swingQ = Quaternion.Identity;
    public Vector3 swingPivot;

    public bool inDevice = true;

    Lease? lease;

    /// <summary>A motion owns the part; input and other motions leave it alone.</summary>
    public bool busy => lease != null;

    /// <summary>A sequence that failed has let go of it in mid-air; the watchdog brings it home.</summary>
    public bool Stranded { get; private set; }

    /// <summary>The base part, released where it stands; the repair bench puts it back on its stand.</summary>
    public bool kept;

    /// <summary>It has been fitted back at least once.</summary>
    public bool fitted;

    /// <summary>The player has been pointed at it.</summary>
    public bool told;

    /// <summary>The kind of dirt; null for none. Written by <see cref="Cleaning"/> alone.</summary>
    public string? dirt = string.IsNullOrEmpty(live?.dirt) ? null : live.dirt;
    public bool dirtClean;

    /// <summary>Written by <see cref="RepairBench"/> alone.</summary>
    public bool broken = live?.broken ?? false, wasBroken = live?.broken ?? false;

    /// <summary>Written by <see cref="Refinishing"/> alone.</summary>
    public bool refinish, refinished;

    public readonly PartStyle style = new();
    public readonly PartRest rest = new();

    public readonly List<MeshRenderer> renderers = [];
    public readonly List<MeshCollider> colliders = [];

    /// <summary>Its place on the mat or in the dish; null while it lies nowhere. Written by <see cref="Mat"/> alone.</summary>
    public Spot? spot;

    public string Id => def.id;
    public bool HasDirt => dirt != null && !dirtClean;
    public bool HasRefinish => refinish && !refinished;

    public override string ToString() => def.id;

    /// <summary>Takes the part over from whoever has it.</summary>
    public Lease Take()
    {
        Stranded = false;
        return lease = new Lease(this);
    }

    public void GiveBack(Lease from, bool stranded)
    {
        if (lease == from)
            (lease, Stranded) = (null, stranded);
    }

    /// <summary>Whoever has it loses it.</summary>
    public void Free() => (lease, Stranded) = (null, false);
}
