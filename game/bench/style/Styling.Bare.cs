namespace Velmora.Bench;

// What is still bare, and how much of that the player has before him.
public sealed partial class Styling
{
    /// <summary>Stage units between two looks for flecks. With more, thin ones are missed.</summary>
    const float FleckStep = 6;

    /// <summary>
    /// In how many looks a fleck shows at most. With more, larger patches close by themselves, and no longer keep the player on this side.
    /// </summary>
    const int FleckCells = 10;

    /// <summary>Some of it is still to be painted, be it on another side, or has another colour than the asked one that is on the brush.</summary>
    public bool WantsPaint => WetCoat is { } coat && (!paintCanDone || !NothingHere(coat, GoesOver));

    /// <summary>Some of it is to be painted on this side, and nobody has just been told to turn to another.</summary>
    public bool WantsPaintHere => !Told && WetCoat is { } coat && !NothingHere(coat, GoesOver);

    /// <summary>Where on the stage bare samples can be brushed. On a coat that is no part's, hidden ones are among them.</summary>
    public List<Vector2> DryScreenPoints()
    {
        if (stylePart?.style.coat is not { } coat)
            return [];
        var dry = coat.part == null ? coat.Dry() : coat.DryOn(side => SideToCam(side) > FacesPlayer).FindAll(point => InSight(coat, point));
        return dry.ConvertAll(world.Project);
    }

    /// <summary>Between these two points of the stage, or so near, the brush would find something to paint.</summary>
    public bool BareWithin(Vector2 from, Vector2 to, float reach)
    {
        return WetCoat is { } coat && (coat.DryOn(MayShow, GoesOver).Exists(point => IsNear(world.Project(point)) && InSight(coat, point))
            || coat.BareInSight(RayAt, new Rect(Vector2.Min(from, to), Vector2.Abs(to - from)).Grown(reach), FleckStep).Count > 0);

        bool IsNear(Vector2 at)
        {
            float gone = Maths.Clamp01(Vector2.Dot(at - from, to - from) / MathF.Max((to - from).LengthSquared(), 1e-6f));
            return Vector2.Distance(at, Vector2.Lerp(from, to, gone)) < reach;
        }
    }

    /// <summary>Nothing bare lies plainly in view, and hardly any of it can be seen from here, such as a rim from its edge.</summary>
    /// <param name="orHas">Paints that count as bare.</param>
    bool NothingHere(PaintCoat coat, Func<int, bool>? orHas = null)
    {
        // So many bare samples are looked at.
        const int Looks = 40;
        // How much the surface looks at the player. With larger ones, what shows aslant counts less, and words name another side sooner.
        const float Faces = 0.35f, FacesPlainly = 0.6f;
        // Of all that is bare, or of the whole coat, and of the coat for what lies plainly in view. With larger shares, more bare paint in view
        // passes for none.
        const float HardlyAny = 0.05f, Few = 0.0075f, Specks = 0.003f;
        var near = coat.DryOn(MayShow, orHas);
        int every = near.Count / Looks + 1;
        var seen = near.Where((_, i) => i % every == 0).Where(point => InSight(coat, point, Faces)).ToList();
        return every * seen.Count <= MathF.Max(HardlyAny * coat.DryOn(_ => true, orHas).Count, Few * coat.SampleCount)
            && every * seen.Count(point => InSight(coat, point, FacesPlainly)) <= Specks * coat.SampleCount;
    }

    /// <param name="facing">How much the surface there looks at the camera at least, from 0 to 1.</param>
    bool InSight(PaintCoat coat, Vector3 point, float facing = 0)
    {
        var eye = world.cam.Node.Position;
        return !Rays.Nearest(new Ray(eye, point - eye), out var hit, Vector3.Distance(eye, point) + 0.02f * world.radius)
            || (coat.meshes.Contains(RendererOf(hit)!) && Vector3.Distance(hit.Point, point) <= 0.05f * world.radius
                && Vector3.Dot(level.NormalToCamera(hit), (eye - hit.Point).Normalised) >= facing);
    }

    /// <summary>A rounded side also shows where the box round it looks away.</summary>
    bool MayShow(string side)
    {
        // With a larger one, the rims of sides that look away no longer count.
        const float LooksAway = -0.35f;
        return SideToCam(side) > LooksAway;
    }

    /// <summary>With the asked colour on it, the brush is for any other, too.</summary>
    bool GoesOver(int paint) => MeetsWish(paintPick) && !MeetsWish(paint);

    /// <summary>The eye finds a bare place here that is large enough to be aimed at.</summary>
    bool ShowsPatch(PaintCoat coat) => coat.BareInSight(RayAt, OnStage(coat), FleckStep).Exists(patch => patch.Count > FleckCells);

    /// <summary>What is too small to be aimed at takes the paint round it once a stroke has passed.</summary>
    void CloseFlecks(PaintCoat coat)
    {
        // Stage units. With more, flecks farther from the stroke close, too.
        const float Beside = 40;
        if (brushedArea is not { } crossed)
            return;
        foreach (var patch in coat.BareInSight(RayAt, crossed.Grown(Beside).Within(OnStage(coat)), FleckStep))
        {
            if (patch.Count <= FleckCells)
                coat.Close(patch);
        }
    }

    Ray RayAt(Vector2 at) => world.RayAt(at.X, at.Y);

    Rect OnStage(PaintCoat coat) => level.StageRectOf(coat.meshes.Select(mesh => mesh.Bounds).Aggregate((all, each) => all.With(each)));
}
