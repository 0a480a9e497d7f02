namespace Velmora.Tools;

/// <summary>
/// What an eye can tell of a dirty part. The part is drawn as it hangs before the player, once as it is and once clean, in the same view
/// and light. The dirt layer is never asked.
/// </summary>
public sealed class PartSight(Level level) : IDisposable
{
    const float Matt = 0.8f;

    readonly RenderTarget target = new(PartView.Side, PartView.Side);
    readonly List<Action> undo = [];

    BenchWorld World => level.world;

    /// <summary>So near that a pixel of the picture is a unit of the stage.</summary>
    float Lens => 2 * MathF.Atan(MathF.Tan(World.Lens * Maths.DegToRad / 2) * PartView.Side / BenchWorld.StageH) * Maths.RadToDeg;

    /// <summary>The bench part as the player has it before him, with the tool where it is.</summary>
    public PartView Look()
    {
        var (part, camera) = (level.RepairBench.benchPart!, World.cam);
        var eye = camera.Node;
        var was = (eye.Rotation, camera.FieldOfView, WorldFx.Hidden);
        PartView view;
        try
        {
            (WorldFx.Hidden, camera.FieldOfView) = (true, Lens);
            eye.LookAt(WorldFx.BoundsOf(part.obj).Centre);
            TakeGlintsAway(part);
            Display.Prepare();
            var (dirty, looking) = (Draw(), eye.Rotation);
            HideDirt(part);
            view = new PartView(dirty, Draw(), pixel => OnStage(pixel, looking));
        }
        finally
        {
            undo.ForEach(step => step());
            undo.Clear();
            (eye.Rotation, camera.FieldOfView, WorldFx.Hidden) = was;
        }
        // Without its dirt, a part's shadow may end elsewhere.
        view.Patches.RemoveAll(patch => !patch.Spots().Exists(at => ShowsPart(part, at)));
        return view;
    }

    bool ShowsPart(Part part, Vector2 at)
    {
        World.PickShared(at.X, at.Y, out var hits);
        return hits.Exists(hit => part.colliders.Contains(hit.Collider));
    }

    /// <summary>The same from every side, as nobody could in one moment; the one with the worst blot.</summary>
    public PartView LookRound(IEnumerable<Vector3> ways)
    {
        var (part, bench) = (level.RepairBench.benchPart!.obj, level.RepairBench.Bench());
        var was = bench.Rotation;
        try
        {
            return ways.Select(LookFrom).MaxBy(view => view.WorstBlot)!;
        }
        finally
        {
            bench.Rotation = was;
        }

        PartView LookFrom(Vector3 way)
        {
            bench.Rotation = Maths.FromTo(part.Rotation * way, level.ToCamera(part.Position)) * bench.Rotation;
            return Look();
        }
    }

    public void Dispose()
    {
        target.Destroy();
        World.cam.ReleaseSpareBuffers();
    }

    /// <summary>Dirt dulls the glints of what is glossy, and nobody takes a missing glint for dirt.</summary>
    void TakeGlintsAway(Part part)
    {
        foreach (var shown in part.obj.AllUnder<MeshRenderer>())
            Override(shown, LookIds.Roughness, Matt);
    }

    Texture Draw()
    {
        World.cam.DrawInto(target);
        return target.Read();
    }

    /// <summary>What a pixel of a picture shows lies at this point of the stage.</summary>
    Vector2 OnStage(Vector2 pixel, Quaternion looking)
    {
        var slope = (2 * pixel / PartView.Side - Vector2.One) * MathF.Tan(Lens * Maths.DegToRad / 2);
        return World.Project(World.cam.Node.Position + 10 * (looking * new Vector3(slope, 1)));
    }

    /// <summary>Takes away for one picture what the clean finish will take for good. Wear that awaits refinishing stays.</summary>
    void HideDirt(Part part)
    {
        foreach (var shown in part.obj.AllUnder<MeshRenderer>())
        {
            if (shown.Node.Name.Contains("(dirt"))
                Hide(shown.Node);
            else if (!part.HasRefinish)
                Override(shown, LookIds.Wear, 0);
        }
        foreach (var mark in level.Marks.mountMarks.Where(mark => mark.host == part && mark.go.Exists()))
            Hide(mark.go!);
        var crumbs = DirtPlan.DirtPlanTask(level.plan, part)?.cleanHides ?? [];
        foreach (var node in part.obj.Tree().Where(node => crumbs.Contains(node.Name)).ToList())
            Hide(node);
    }

    void Hide(Node node)
    {
        if (!node.Active)
            return;
        node.Active = false;
        undo.Add(() => node.Active = true);
    }

    void Override(MeshRenderer shown, PropertyId property, float value)
    {
        shown.Overrides.Set(property, value);
        undo.Add(() => shown.Overrides.Remove(property));
    }
}
