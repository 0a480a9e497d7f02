using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>
/// What parts leave behind on one another: screw holes, prints in the dirt, slots and plates. Also the polish of a part that goes back.
/// </summary>
public sealed class Marks : Topic
{
    public readonly List<MountMark> mountMarks = [];
    bool mountMarksBuilt, marksMade;

    static Marks() => App.Stopped += () => (MountMarksOn, MountMarks, MarkDebug) = (true, false, null);

    public Marks(Level level) : base(level)
    {
        Ghosts = new HoleGhosts(level);
        Holes = new Holes(level);
        Slots = new Slots(level);
        Plates = new MountPlates(level);
    }

    public static bool MountMarksOn { get; set; } = true;

    /// <summary>Mounting plates show where parts sat.</summary>
    public static bool MountMarks { get; set; }

    /// <summary>The id of a part whose probes are counted and logged.</summary>
    public static string? MarkDebug { get; set; }

    public HoleGhosts Ghosts { get; }
    public Holes Holes { get; }
    public Slots Slots { get; }
    public MountPlates Plates { get; }

    /// <summary>The first part back has had its polish.</summary>
    public bool oldFirstBack { get; private set; }

    public static bool IsMark(Node node) => node.Get<Decal>() != null;

    /// <summary>A child of the parent that shows a mesh without shadows, and that no ray meets.</summary>
    public static Node Lay(string name, Node parent, Mesh mesh, Material material)
    {
        var node = new Node(name, parent) { Layer = parent.Layer };
        node.Add<Decal>();
        node.Add(new MeshRenderer(mesh, material) { Shadows = ShadowCasting.Off, ReceivesShadows = false });
        return node;
    }

    /// <summary>The whole of a picture on four corners.</summary>
    public static Mesh QuadMesh(string name, ReadOnlySpan<Vector3> corners)
    {
        var mesh = new Mesh(name);
        mesh.SetPositions(corners);
        mesh.SetUvs(0, [Vector2.Zero, Vector2.UnitX, Vector2.One, Vector2.UnitY]);
        mesh.SetIndices([0, 1, 2, 0, 2, 3]);
        return mesh;
    }

    public void BuildMountMarks()
    {
        foreach (int _ in MountMarkSteps())
        {
        }
    }

    /// <summary>A mesh that was rewritten for its look or its dirt needs its ray tree anew, which is too much for one step.</summary>
    public Task PrepareRays()
    {
        Mesh[] meshes = [.. level.colliderPart.Keys.Select(collider => collider.Mesh).OfType<Mesh>()];
        return Task.Run(() => Rays.Prepare(meshes.Where(mesh => mesh.TriangleCount > 0)));
    }

    /// <summary>
    /// The same work in small steps, for the dirt's preparation to run after its own. Only a job's first sweep makes marks.
    /// </summary>
    public IEnumerable<int> MountMarkSteps()
    {
        if (marksMade)
            yield break;
        marksMade = true;
        var sweep = new MountSweep(level);
        yield return 0;
        foreach (var mark in sweep.Steps())
        {
            if (mark != null)
                mountMarks.Add(mark);
            yield return 0;
        }
    }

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

    public void TickMountMarks()
    {
        if (!MountMarksOn)
            return;
        if (!mountMarksBuilt && level.time >= 0.3f && level.phase == Phase.Work && !level.Cleaning.Preparation.Pending
            && level.device.ActiveInScene && level.AllHomeStill)
        {
            BuildBeforeRecall();
            // Ahead of their need, so that the very first screw shows its hole as it turns.
            Holes.RefreshHoles();
        }
        foreach (var mark in mountMarks)
        {
            if (!mark.go.Exists())
                continue;
            mark.go.Active = (!mark.part.inDevice || mark.part.busy) && !mark.gone && mark.host.HasDirt;
            if (mark is not { dirty: true, tex: { } texture, px: { } pixels })
                continue;
            texture.Write<byte>(pixels);
            mark.dirty = false;
        }
    }

    public void BuildBeforeRecall()
    {
        if (!MountMarksOn || mountMarksBuilt)
            return;
        mountMarksBuilt = true;
        TryBuild("marks", BuildMountMarks);
        TryBuild("slots", Slots.BuildSlots);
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

    /// <summary>A part starts on its way back. The first one quietly takes the aged look off all that stayed in the device.</summary>
    public void OldPolish(Part part)
    {
        if (!OldLook.PolishOnInstall || !level.Order.tearDone || oldFirstBack)
            return;
        oldFirstBack = true;
        foreach (var other in level.parts.Where(other => other != part && other.inDevice))
            OldWipe(other, fx: false);
    }

    public void OldSeated(Part part)
    {
        if (OldLook.PolishOnInstall && level.Order.tearDone && part.inDevice)
            OldWipe(part, fx: !part.screw);
    }

    /// <summary>The light that came when all was fixed has taken its age. A part that is to be painted keeps it until then.</summary>
    public bool AgesNoMore(Part part) => OldLook.PolishOnInstall && level.Cleaning.Shine.RebuildSwept && !part.style.paintWant;

    /// <summary>For what goes back before all is fixed.</summary>
    public void OldWipe(Part part, bool fx)
    {
        if (!part.obj.Alive || part.style.paintWant || AgesNoMore(part) || DeviceLook.WearLeft(part.obj) <= 0.001f)
            return;
        if (Shine.RestoreFx)
            level.Cleaning.Shine.Restore(part, RestoreWhy.Install, sweep: fx, fx, 0.75f, () => DeviceLook.SetWear(part.obj, 0));
        else
            tw.Run(0.6f, DeviceLook.WearFader(part.obj));
    }

    public void LoadJob(JToken job) => oldFirstBack = (bool?)job["oldFirstBack"] ?? false;
}
