using System.Runtime.InteropServices;

namespace Velmora.Bench;

/// <summary>Draws the holes: one mesh of discs for each part that carries any. A hidden disc stays in its mesh, with no opacity.</summary>
public sealed class HoleMeshes(Level level) : Topic(level)
{
    public const int HoleQueue = 3050, HoleSeg = 20, HoleVerts = 1 + 3 * HoleSeg;

    /// <summary>Radii, in head widths.</summary>
    public const float HoleCoreR = 0.28f, HoleRimR = 0.43f;

    /// <summary>Stage units across, below which a hole is hard to make out.</summary>
    public const float LeastShown = 10;

    const string Name = "fake screw holes";

    [Lasts(As.Cache)] static Material? material;

    public static Material HoleMaterial => material = material.IfAlive() ?? new Material("Velmora/HoleMark") { Name = Name };

    /// <summary>None until they are built.</summary>
    public List<HoleBatch>? holeBatches { get; private set; }

    public HoleLooks Looks { get => field ??= new HoleLooks(level.plan); private set; }

    public void BuildHoleMeshes()
    {
        foreach (var batch in holeBatches ?? [])
        {
            batch.Go.DestroyNow();
            batch.Mesh.Destroy();
        }
        Looks = new HoleLooks(level.plan);
        var marks = level.Marks.Holes.All.Select(node => node.Get<HoleMark>()).OfType<HoleMark>().Where(mark => !Looks.IsOff(mark.screw));
        holeBatches = [.. marks.GroupBy(mark => mark.Node.Parent!).Select(group => Batch(group.Key, [.. group]))];
        SyncHoleMeshes(all: true);
    }

    public void SyncHoleMeshes(bool all)
    {
        if (holeBatches == null)
            return;
        foreach (var batch in holeBatches)
        {
            for (int i = 0; i < batch.Marks.Length; i++)
            {
                bool active = batch.Marks[i] is { Alive: true, Node.Active: true };
                if (!batch.Mesh.Alive || (!all && batch.Shown[i] == active))
                    continue;
                batch.Shown[i] = active;
                var colours = batch.Mesh.EditColours(i * HoleVerts, HoleVerts);
                for (int v = 0; v < HoleVerts; v++)
                    colours[v].A = active ? batch.FullA[i * HoleVerts + v] : 0;
            }
            batch.Go.Active = Array.IndexOf(batch.Shown, true) >= 0;
        }
    }

    /// <summary>For whoever tunes a plan: changes its entry, and the look at once.</summary>
    public void SetHoleSetup(
        float size, float dark, string? rim, string? core,
        List<string>? nudge, List<string> off, List<string>? colours, List<string>? scales)
    {
        if (level.plan is not { } plan)
            return;
        (plan.holeSize, plan.holeDark, plan.holeRim, plan.holeCore) = (size, dark, rim, core);
        (plan.holeNudge, plan.noHoles, plan.holeColor, plan.holeScale) = (nudge, off, colours, scales);
        plan.ReadLinesAgain();
        if (level.Marks.Holes.holesBuilt)
            BuildHoleMeshes();
    }

    /// <summary>The plan's size. Without one, a small screw's hole grows until it shows from the far side of the device too.</summary>
    public float SizeOf(HoleMark mark)
    {
        if (Looks.SizeOf(mark.screw) is { } planned)
            return planned;
        var far = world.anchor + world.cam.Node.Forward * world.radius;
        var across = world.cam.Node.Right * 2 * HoleRimR * mark.ownHead * level.View.baseScale;
        return Maths.Clamp(1.02f * LeastShown / Vector2.Distance(world.Project(far), world.Project(far + across)), 1, 3);
    }

    /// <summary>In its host's frame.</summary>
    public Vector3 CentreOf(HoleMark mark) => mark.Node.LocalPosition + mark.Node.LocalRotation * Looks.NudgeOf(mark.screw) * mark.ownHead;

    HoleBatch Batch(Node parent, HoleMark[] marks)
    {
        List<Vector3> places = [], onDisc = [];
        List<Colour> colours = [];
        List<int> triangles = [];
        foreach (var mark in marks)
            HoleDiscs(mark, places, onDisc, colours, triangles);

        var mesh = level.Own(new Mesh(Name));
        mesh.SetPositions(CollectionsMarshal.AsSpan(places));
        mesh.SetUvs(0, CollectionsMarshal.AsSpan(onDisc));
        mesh.SetColours(CollectionsMarshal.AsSpan(colours));
        mesh.SetIndices(CollectionsMarshal.AsSpan(triangles));
        return new HoleBatch(Marks.Lay(Name, parent, mesh, HoleMaterial), mesh, marks, [.. colours.Select(colour => colour.A)]);
    }

    /// <summary>A centre, the core's edge twice, so that core and rim meet sharply, and the rim's edge.</summary>
    void HoleDiscs(HoleMark mark, List<Vector3> places, List<Vector3> onDisc, List<Colour> colours, List<int> triangles)
    {
        var (first, centre, head) = (places.Count, CentreOf(mark), mark.ownHead * SizeOf(mark));
        var (rim, core) = Looks.ColoursOf(mark);
        for (int v = 0; v < HoleVerts; v++)
        {
            var (sin, cos) = MathF.SinCos((v - 1) * MathF.Tau / HoleSeg);
            var (radius, onRim) = (v == 0 ? 0 : v <= 2 * HoleSeg ? HoleCoreR : HoleRimR, v > HoleSeg);
            places.Add(centre + mark.Node.LocalRotation * new Vector3(cos, 0, sin) * radius * head);
            onDisc.Add(new Vector3(new Vector2(cos, sin) * radius / HoleRimR, onRim ? 1 : 0));
            colours.Add(onRim ? rim : core);
        }
        for (int k = 0; k < HoleSeg; k++)
        {
            var (here, next) = (first + 1 + k, first + 1 + (k + 1) % HoleSeg);
            triangles.AddRange(first, next, here);
            triangles.AddRange(here + HoleSeg, next + HoleSeg, next + 2 * HoleSeg);
            triangles.AddRange(here + HoleSeg, next + 2 * HoleSeg, here + 2 * HoleSeg);
        }
    }

    /// <param name="FullA">Each vertex's opacity while its mark shows.</param>
    public sealed record HoleBatch(Node Go, Mesh Mesh, HoleMark[] Marks, float[] FullA)
    {
        public bool[] Shown { get; } = new bool[Marks.Length];
    }
}
