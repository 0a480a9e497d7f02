using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>The marks of screw holes and mounts, and the polish of a part that goes back. None of them shows yet.</summary>
public sealed class Marks(Level level) : Topic(level)
{
    /// <summary>The trace that a part leaves on the one that it sat on; <c>px</c> goes to <c>tex</c> when <c>dirty</c>.</summary>
    public sealed class MountMark(Part part, Part host)
    {
        public readonly Part part = part, host = host;

        /// <summary>Its corner and its two edges, in the host's frame.</summary>
        public Vector3 o, a, b;
        public Node? go;
        public bool gone, dirty;
        public Texture? tex;
        public byte[]? px;

        /// <summary>Rubs out a round spot, given in the host's frame: all of its middle, and a tenth at its rim.</summary>
        public void Wipe(Vector3 at, float radius)
        {
            var (aa, bb, ab) = (a.LengthSquared(), b.LengthSquared(), Vector3.Dot(a, b));
            var (pa, pb, det) = (Vector3.Dot(a, at - o), Vector3.Dot(b, at - o), aa * bb - ab * ab);
            if (tex is not { Alive: true, Width: var side } || MathF.Abs(det) < 1e-12f)
                return;
            var middle = new Vector2(bb * pa - ab * pb, aa * pb - ab * pa) / det * side;
            var half = new Vector2(radius / a.Length(), radius / b.Length()) * side;
            var from = Vector2.Clamp(middle - half, Vector2.Zero, new Vector2(side));
            var to = Vector2.Clamp(middle + half, Vector2.Zero, new Vector2(side));
            for (var row = (int)from.Y; row < to.Y; row++)
            {
                for (var column = (int)from.X; column < to.X; column++)
                {
                    var far = ((new Vector2(column + 0.5f, row + 0.5f) - middle) / half).LengthSquared();
                    ref var alpha = ref (px ??= tex.Pixels.ToArray())[4 * (row * side + column) + 3];
                    if (far <= 1 && alpha > 0)
                        (alpha, dirty) = ((byte)(0.9f * far * alpha), true);
                }
            }
        }
    }

    public static readonly Colour HoleRimDefault = new(0.3f, 0.28f, 0.27f, 0.9f), HoleCoreDefault = new(0.24f, 0.21f, 0.19f);
    public static bool MountMarksOn = true;
    public static bool MountMarks;
    readonly List<MountMark> mountMarks = [];

    /// <summary>The first part back has had its polish.</summary>
    public bool oldFirstBack { get; private set; }

    bool mountMarksBuilt;
    public bool holesBuilt { get; private set; }

    public void RefreshHoles() { }

    public void RefreshMounts() { }

    void BuildMountMarks() { }

    /// <summary>The same work in steps, for the dirt's preparation to run after its own.</summary>
    public IEnumerable<int> MountMarkSteps() => [];

    /// <summary>A cleaning tool passes over a point of the world.</summary>
    public void WipeMarks(Part host, Vector3 at, float radius)
    {
        foreach (var mark in mountMarks)
        {
            if (mark.host == host && !mark.gone && mark.go.Exists())
                mark.Wipe(host.obj.PointToLocal(at), host.obj.VectorToLocal(new Vector3(radius)).Length() / MathF.Sqrt(3));
        }
    }

    /// <summary>The part is clean: what was printed on it is gone.</summary>
    public void ClearMarks(Part host)
    {
        foreach (var mark in mountMarks.Where(mark => mark.host == host))
        {
            mark.gone = true;
            mark.go.IfAlive()?.Active = false;
        }
    }

    void BuildSlots() { }

    public static Colour? SurfaceColour(MeshCollider collider, Part host, Vector2? uv) =>
        collider.Node.Get<MeshRenderer>()?.Material?.Colour;

    public void OldPolish(Part part) { }

    public void OldSeated(Part part) { }

    public void TickMountMarks()
    {
        if (!MountMarksOn)
            return;
        if (!mountMarksBuilt && level.time >= 0.3f && level.phase == Phase.Work && !level.Cleaning.Preparation.Pending
            && level.AllHomeStill)
        {
            mountMarksBuilt = true;
            TryBuild("marks", BuildMountMarks);
            TryBuild("slots", BuildSlots);
        }
        foreach (var mark in mountMarks)
        {
            if (!mark.go.Exists())
                continue;
            mark.go.Active = (!mark.part.inDevice || mark.part.busy) && !mark.gone;
            if (mark is not { dirty: true, tex: { } texture, px: { } pixels })
                continue;
            texture.Write<byte>(pixels);
            mark.dirty = false;
        }
    }

    /// <summary>For decoration that a job can do without.</summary>
    void TryBuild(string tag, Action build)
    {
        try
        {
            build();
        }
        catch (Exception fault)
        {
            Log.Warn($"[{tag}] {level.data.key}: {fault.Message}");
        }
    }

    public void BuildBeforeRecall()
    {
        if (!MountMarksOn || mountMarksBuilt)
            return;
        mountMarksBuilt = true;
        TryBuild("marks", BuildMountMarks);
    }

    public void LoadJob(JToken job) => oldFirstBack = (bool?)job["oldFirstBack"] ?? false;
}
