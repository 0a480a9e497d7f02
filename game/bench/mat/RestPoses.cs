using System.Runtime.CompilerServices;

namespace Velmora.Bench;

/// <summary>
/// Each part's lay: the turn in which it rests on the mat. It is worked out ahead, by a worker, while the player leaves the bench alone.
/// A lay applies to the part's home frame: its own frame, turned as it sits in its seat.
/// </summary>
public sealed class RestPoses(Level level) : Topic(level)
{
    const float QuietBeforeLaying = 0.3f;

    /// <summary>About how many vertices are enough to square a part up, and the fewest that each of its meshes gives.</summary>
    const int SquareUpSample = 1500, LeastSample = 200;

    /// <summary>The one lay that a worker has in hand.</summary>
    public LayJob? layJob;

    int layNext;
    float layQuiet;

    public (Quaternion q, Bounds box) Lay(Part part)
    {
        if (part.rest.lay == null && layJob?.p == part)
            TakeLay(wait: true);
        return part.rest.lay ?? ApplyLay(part, ComputeLay(GatherLay(part)));
    }

    public Bounds LayBox(Part part, Quaternion turn) => Places.LayBoxOf(VertsOf(part), part.box, turn);

    public Quaternion SquareUp(Part part) => Places.SquareUpOf(HomeVerts(part, SquareUpSample));

    public Quaternion Rest(Part part, Quaternion turn) => Rest(part, out _, turn);

    public Quaternion Rest(Part part, out Vector3 pivot, Quaternion turn) => Places.RestOf(VertsOf(part), out pivot, turn);

    public Quaternion Settle(Part part, Quaternion turn) => Places.SettleOf(VertsOf(part), part.box, turn);

    /// <summary>Gives the part another turn in its seat, without changing how it lies on the mat.</summary>
    public static void Rehome(Part part, Quaternion homeQuat)
    {
        var back = part.homeQuat * homeQuat.Inverted;
        if (part.rest.lay is var (turn, box))
            part.rest.lay = (turn * back, box);
        part.rest.layPre *= back;
        (part.homeQuat, part.rest.verts, part.rest.sample) = (homeQuat, null, null);
    }

    public static List<Vector3> VertsOf(Part part) => part.rest.verts ??= HomeVerts(part, 0);

    /// <summary>The part's vertices in its home frame: about <paramref name="cap"/> of each mesh, or with 0 all.</summary>
    public static List<Vector3> HomeVerts(Part part, int cap)
    {
        var meshes = Level.MeshesUnder(part.obj, withHidden: true).ToList();
        var points = new List<Vector3>(cap == 0 ? meshes.Sum(each => each.mesh.VertexCount) : cap);
        foreach (var (node, mesh) in meshes)
            AddSample(points, mesh.Positions, ToHomeFrame(part, node), cap);
        return points;
    }

    public static List<Vector3> HomeVertsOf(LayJob job, int cap)
    {
        var points = new List<Vector3>(cap == 0 ? job.meshes.Sum(mesh => mesh.vertices.Length) : cap);
        foreach (var (toHome, vertices) in job.meshes)
            AddSample(points, vertices, toHome, cap);
        return points;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void AddSample(List<Vector3> points, ReadOnlySpan<Vector3> vertices, Matrix4x4 matrix, int cap)
    {
        int stride = cap < 1 ? 1 : Math.Max(1, vertices.Length / cap);
        points.EnsureCapacity(points.Count + (vertices.Length + stride - 1) / stride);
        for (int i = 0; i < vertices.Length; i += stride)
            points.Add(Vector3.Transform(vertices[i], matrix));
    }

    /// <summary>Not by way of the world, whose rounding would make a lay depend on where the part was when it was asked for.</summary>
    static Matrix4x4 ToHomeFrame(Part part, Node piece)
    {
        var matrix = Matrix4x4.Identity;
        for (var node = piece; node != part.obj; node = node.Parent!)
            matrix *= node.LocalToParent;
        return matrix * Matrix4x4.CreateFromQuaternion(part.homeQuat);
    }

    public static bool Named(List<string>? list, string id) => list?.Contains(id) == true;

    public static bool Prefixed(List<string>? list, string id) =>
        list?.Exists(entry => entry?.StartsWith(id + ":", StringComparison.Ordinal) == true) == true;

    public LayJob GatherLay(Part part)
    {
        var job = new LayJob(part)
        {
            rolled = level.Mat.rolledOnMat.Contains(part),
            upright = Named(level.plan?.upright, part.Id),
            settle = Named(level.plan?.settle, part.Id),
            layTurn = PlannedVectors(level.plan?.Lines.LayTurn, part.Id),
            faceUp = PlannedVectors(level.plan?.Lines.FaceUp, part.Id),
        };
        job.physical = Mat.PhysicalRest && !job.screw && !job.upright && !Prefixed(level.plan?.faceUp, job.id)
            && !Prefixed(level.plan?.layTurn, job.id);
        foreach (var (node, mesh) in Level.MeshesUnder(part.obj, withHidden: true))
            job.meshes.Add((ToHomeFrame(part, node), mesh.Positions.ToArray()));
        return job;
    }

    /// <summary>Safe on any thread.</summary>
    public static LayDone ComputeLay(LayJob job)
    {
        var verts = HomeVertsOf(job, 0);
        var turn = job.screw ? Quaternion.Identity : FlatSideDown(job, verts);
        foreach (var face in job.faceUp)
        {
            if ((turn * (job.homeQuat * face)).Y < 0)
                turn = Maths.AngleAxis(180, Vector3.UnitX) * turn;
        }

        Quaternion? pre = null;
        var pivot = Vector3.Zero;
        if (job.settle)
            turn = Places.SettleOf(verts, job.box, turn);
        else if (job.physical)
            (pre, turn) = (turn, Places.RestOf(verts, out pivot, turn));
        return new LayDone(turn, Places.LayBoxOf(verts, job.box, turn), pre, pivot);
    }

    static Quaternion FlatSideDown(LayJob job, List<Vector3> verts)
    {
        var sample = HomeVertsOf(job, Math.Max(LeastSample, SquareUpSample / Math.Max(1, job.meshes.Count)));
        var turn = Places.SquareUpOf(sample);
        if (!job.upright)
            turn = ThinSideUp(Places.LayBoxOf(verts, job.box, turn).Size) * turn;
        // A part that was slanted in two ways now lies flat, but askew.
        turn = Places.Squarest(sample, turn, Vector3.UnitY);
        foreach (var angles in job.layTurn)
            turn = Maths.Euler(angles) * turn;
        if (!job.rolled)
            return turn;
        var size = Places.LayBoxOf(verts, job.box, turn).Size;
        return Maths.AngleAxis(180, size.X >= size.Z ? Vector3.UnitX : Vector3.UnitZ) * turn;
    }

    static Quaternion ThinSideUp(Vector3 size) =>
        size.X < size.Y && size.X <= size.Z ? Maths.AngleAxis(-90, Vector3.UnitZ)
        : size.Z < size.Y && size.Z < size.X ? Maths.AngleAxis(90, Vector3.UnitX)
        : Quaternion.Identity;

    static Vector3[] PlannedVectors((string Id, Vector3 Value)[]? lines, string partId) =>
        [.. (lines ?? []).Where(line => line.Id == partId).Select(line => line.Value)];

    public static (Quaternion q, Bounds box) ApplyLay(Part part, LayDone done)
    {
        part.rest.layPre = done.pre;
        if (done.pre != null)
            part.rest.layPivot = done.pivot;
        part.rest.verts = null;
        part.rest.lay = (done.q, done.box);
        return (done.q, done.box);
    }

    /// <summary>Takes the worker's result; false when there is none yet, or when it no longer holds.</summary>
    public bool TakeLay(bool wait)
    {
        if (layJob is not { task: { } task } job || !(wait || task.IsCompleted))
            return false;
        layJob = null;

        LayDone done;
        try
        {
            done = task.Result;
        }
        catch (AggregateException fault)
        {
            Log.Warn($"[lay] {job.id}: the worker thread failed ({fault.GetBaseException().Message}), worked out again on the main thread");
            return false;
        }

        if (job.p.rest.lay != null || level.Mat.rolledOnMat.Contains(job.p) != job.rolled || job.p.homeQuat != job.homeQuat)
            return false;
        ApplyLay(job.p, done);
        return true;
    }

    public void PrepareLay(float dt, bool busy)
    {
        if (layJob == null && layNext >= level.parts.Count)
            return;
        layQuiet = busy || BenchInUse ? 0 : layQuiet + dt;
        TakeLay(wait: false);
        if (layJob != null || layNext >= level.parts.Count || layQuiet < QuietBeforeLaying)
            return;
        if (level.parts[layNext++] is { screw: false, rest.lay: null } part)
            StartLayJob(part);
    }

    bool BenchInUse =>
        level.Hands.ptrs.Count > 0 || level.Carrying.dragging != null || level.Unscrewing.hold != null || level.Screwdriver.DriverOn
        || level.RepairBench.benchPart != null
        || level.Lock.InputLocked;

    void StartLayJob(Part part)
    {
        var job = layJob = GatherLay(part);
        job.task = Task.Run(() => ComputeLay(job));
    }
}
