namespace Velmora.Bench;

/// <summary>
/// One removable piece of the device in a running job: a part or a screw. Positions and directions are in the frame of the level's
/// inner node unless said otherwise.
/// </summary>
public sealed class Part(PartData def, Node obj)
{
    public readonly PartData def = def;
    public readonly Node obj = obj;

    /// <summary>What this job changes of the record, if anything.</summary>
    public LivePart? live;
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

    /// <summary>A motion owns the part; input and other motions leave it alone.</summary>
    public bool busy;

    /// <summary>The base part, released where it stands; the repair bench puts it back on its stand.</summary>
    public bool kept;

    /// <summary>It has been fitted back at least once.</summary>
    public bool fitted;

    /// <summary>The player has been pointed at it.</summary>
    public bool told;

    /// <summary>The last answer of the screw visibility test, and the unscaled time until which it holds.</summary>
    public bool seen;
    public float seenUntil;

    /// <summary>The kind of dirt; null for none.</summary>
    public string? dirt;
    public bool dirtClean;
    public bool broken, wasBroken;
    public bool refinish, refinished;

    public bool paintWant, painted;
    public bool stickerWant, stuck;
    public PaintCoat? coat;

    /// <summary>A sign and an axis letter, such as "+y".</summary>
    public string? paintFace, stickerFace;
    public int stickerCount;

    public readonly List<MeshRenderer> renderers = [];
    public readonly List<MeshCollider> colliders = [];

    /// <summary>Its place on the mat or in the dish; null while it lies nowhere.</summary>
    public Spot? spot;

    /// <summary>The turn in which it rests on the mat and its box in that turn; null until worked out.</summary>
    public (Quaternion q, Bounds box)? lay;

    /// <summary>The turn in which it lands before it tips to rest, and the point that it tips over.</summary>
    public Quaternion? layPre;
    public Vector3 layPivot;

    /// <summary>Its vertices as it sits in its seat; null until the mat needs them.</summary>
    public List<Vector3>? verts;

    public string Id => def.id;
    public bool HasDirt => dirt != null && !dirtClean;
    public bool HasRefinish => refinish && !refinished;

    public override string ToString() => def.id;
}
